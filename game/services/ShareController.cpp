#include "game/services/ShareController.h"

#include "game/ui/screens/root/UIController.h"

void ShareController::ShareText() {
    if (UIController::Instance) UIController::Instance->NewComingSoonPopup();
}

void ShareController::ShareText_Score(int /*score*/) { ShareText(); }

void ShareController::ShareScreenshot() { ShareText(); }
