#pragma once

#include "engine/platform/Driver.h"
#include "game/match/GC_GhostWriter.h"
#include "game/session/GameController.h"

// The session of the current scene, for the driver's commands. Without one, the command fails with a message.
inline GameController& RunningSession() {
    if (GameController* session = GameController::Instance) return *session;
    throw Driver::Error("no session in this scene");
}

// Tells the others, and the server's referee, that a command has changed a player's board in a match.
inline void TellSetBoard(const std::string& uID) {
    GC::GC_GhostWriter& writer = *RunningSession().gc_ghostWriter;
    writer.WriteToSync(uID);
    writer.WriteToEvent(GhostEvent{.retry = true}, uID);
    writer.FinishWrite(true, uID);
}
