/*
 * Knocks at the closed door on every sign-in and tells the caller at once that it failed.
 */
#include "game/services/SocialController.h"

#include "game/services/ClosedDoor.h"

REGISTER_COMPONENT(SocialController);

void SocialController::SignIn(const std::function<void(bool)>& _callback) {
    ClosedDoor::OnKnock();
    if (_callback) _callback(false);
}

void SocialController::ShowLeaderboard() { ClosedDoor::OnKnock(); }
