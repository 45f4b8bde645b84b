#pragma once

#include "engine/platform/Driver.h"
#include "game/session/GameController.h"

// The session of the current scene, for the driver's commands. Without one, the command fails with a message.
inline GameController& RunningSession() {
    if (GameController* session = GameController::Instance) return *session;
    throw Driver::Error("no session in this scene");
}
