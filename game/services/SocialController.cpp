#include "game/services/SocialController.h"

#include "game/ui/screens/root/Questions.h"

REGISTER_COMPONENT(SocialController);

void SocialController::ShowLeaderboard() {
    if (Questions::Instance) Questions::Instance->NewComingSoonPopup();
}
