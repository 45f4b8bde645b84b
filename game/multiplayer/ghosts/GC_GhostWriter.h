#pragma once

#include "game/core/rules/Abs_.h"
#include "game/multiplayer/ghosts/GhostData.h"

namespace GC {

// Writes down what happens on the boards that this client runs, for the others of a match. Nothing is written yet.
// A record: a snapshot before the change, the change, then the end.
class GC_GhostWriter : public Abs_ {
public:
    void WriteToSync(const std::string& /*pID*/) {}
    void WriteToEvent(GhostEvent /*ev*/, const std::string& /*pID*/) {}
    void FinishWrite(bool /*totalSync*/, const std::string& /*pID*/) {}  // true: with the snapshot in any case
};

}  // namespace GC
