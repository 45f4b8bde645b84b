#pragma once

#include "engine/base/Event.h"

#include <string>

// Tells with which link the game was opened: --link ADDRESS, once after the start. The driver's `link ADDRESS`
// brings another one while it runs.
namespace InviteService {

inline Event<const std::string&> OnInviteReceived{"InviteService.OnInviteReceived"};
inline Event<> OnInviteNotReceived{"InviteService.OnInviteNotReceived"};
inline Event<const std::string&> OnErrorReceived{"InviteService.OnErrorReceived"};

void SetStartLink(std::string link);
void Start();  // once somebody listens
void Receive(const std::string& link);

}  // namespace InviteService
