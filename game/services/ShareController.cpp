#include "game/services/ShareController.h"

#include "game/ui/screens/root/Questions.h"

void ShareController::ShareText() {
    if (Questions::Instance) Questions::Instance->NewComingSoonPopup();
}

void ShareController::ShareText_Score(int /*score*/) { ShareText(); }

void ShareController::ShareScreenshot() { ShareText(); }
