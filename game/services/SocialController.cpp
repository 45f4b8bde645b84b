#include "game/services/SocialController.h"

#include "game/ui/screens/root/UIController.h"

REGISTER_COMPONENT(SocialController);

void SocialController::ShowLeaderboard() {
    if (UIController::Instance) UIController::Instance->NewComingSoonPopup();
}
