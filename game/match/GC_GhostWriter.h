#pragma once

#include "game/match/GhostData.h"
#include "game/rules/Abs_.h"

#include <map>

namespace GC {

// Writes down what happens on the boards that this client runs, for the others of a match.
//
//   gc_ghostWriter->WriteToSync(uID);             // the board before the change
//   gc_ghostWriter->WriteToEvent(change, uID);    // what changes
//   gc_ghostWriter->FinishWrite(false, uID);      // out it goes
//
// The snapshot travels every five seconds at most, so that mirrors which went wrong come right again.
class GC_GhostWriter : public Abs_ {
public:
    using Abs_::Abs_;

    static constexpr float f_syncInterval = 5;  // seconds

    // No ID: the own player.
    void WriteToSync(const std::string& pID);
    void WriteToEvent(GhostEvent ev, const std::string& pID);
    void FinishWrite(bool totalSync, const std::string& pID);  // true: the snapshot goes along in any case

    void Update() override;

private:
    struct Page {
        GhostSync m_sync;  // keeps its memory
        bool b_isSyncStaged = false;
        std::optional<GhostEvent> m_event;
        float f_sinceSync = f_syncInterval;
    };
    std::string Resolve(const std::string& pID) const;
    void Send(const std::string& uID, std::optional<GhostEvent> event, const GhostSync* sync);

    std::map<std::string, Page> d_pages;  // by player
};

}  // namespace GC
