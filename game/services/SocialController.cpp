#include "game/services/SocialController.h"

#include "game/services/ClosedDoor.h"

REGISTER_COMPONENT(SocialController);

void SocialController::ShowLeaderboard() { ClosedDoor::OnKnock(); }
