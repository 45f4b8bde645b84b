#pragma once

#include "game/rules/Abs_.h"
#include "game/rules/GhostData.h"

#include <map>

namespace GC {

// Records changes on the boards controlled by this client and sends them to the other players.
//
//   gc_ghostWriter->WriteToSync(uID);             // the board before the change
//   gc_ghostWriter->WriteToEvent(change, uID);    // the change
//   gc_ghostWriter->FinishWrite(false, uID);      // send both
//
// A snapshot of the board is included at most every five seconds. It corrects boards that have diverged.
class GC_GhostWriter : public Abs_ {
public:
    using Abs_::Abs_;

    static constexpr float f_syncInterval = 5;  // seconds

    // An empty ID means the local player.
    void WriteToSync(const std::string& pID);
    void WriteToEvent(GhostEvent ev, const std::string& pID);
    void FinishWrite(bool totalSync, const std::string& pID);  // true: always includes the snapshot

    void Update() override;

private:
    struct PendingMessage {
        GhostSync m_sync;  // reused
        bool b_isSyncStaged = false;
        std::optional<GhostEvent> m_event;
        float f_sinceSync = f_syncInterval;
    };
    std::string Resolve(const std::string& pID) const;
    void Send(const std::string& uID, std::optional<GhostEvent> event, const GhostSync* sync);

    std::map<std::string, PendingMessage> d_pending;  // by player
};

}  // namespace GC
