/*
 * Sends every share request, whether text, score or screenshot, to the same closed door.
 */
#include "game/services/ShareController.h"

#include "game/services/ClosedDoor.h"

void ShareController::ShareText() { ClosedDoor::OnKnock(); }

void ShareController::ShareText_Score(int /*score*/) { ShareText(); }

void ShareController::ShareScreenshot() { ShareText(); }
