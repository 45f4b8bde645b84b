#pragma once

#include "engine/base/Event.h"

#include <string>

// Reports the link that the game was opened with: --link ADDRESS, once after the start. The driver's command `link
// ADDRESS` simulates another one while the game is running.
namespace InviteService {

inline Event<const std::string&> OnInviteReceived{"InviteService.OnInviteReceived"};
inline Event<> OnInviteNotReceived{"InviteService.OnInviteNotReceived"};
inline Event<const std::string&> OnErrorReceived{"InviteService.OnErrorReceived"};

void SetStartLink(std::string link);
void Start();  // call it when the listeners have been added
void Receive(const std::string& link);

}  // namespace InviteService
