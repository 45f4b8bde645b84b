#include "game/match/GC_GhostWriter.h"

#include "engine/base/Clock.h"
#include "game/match/GC_Multiplayer.h"
#include "game/rules/Messages.h"
#include "game/session/GameController.h"

namespace GC {

std::string GC_GhostWriter::Resolve(const std::string& pID) const {
    return pID.empty() && m_gc()->m_mode == GameMode::Survival ? m_gc()->gc_multiplayer->s_selfID : pID;
}

void GC_GhostWriter::Update() {
    for (auto& [uID, pending] : d_pending) pending.f_sinceSync += Clock::FrameTime();
}

void GC_GhostWriter::WriteToSync(const std::string& pID) {
    const std::string uID = Resolve(pID);
    const TileMap* tileMap = m_gc()->gc_tileMap.TileMapOf(uID);
    if (!tileMap) return;
    PendingMessage& pending = d_pending[uID];
    tileMap->ToData(pending.m_sync);
    pending.m_sync.score = m_gc()->gc_score.score;
    pending.b_isSyncStaged = true;
}

void GC_GhostWriter::WriteToEvent(GhostEvent ev, const std::string& pID) {
    d_pending[Resolve(pID)].m_event = std::move(ev);
}

void GC_GhostWriter::FinishWrite(bool totalSync, const std::string& pID) {
    const std::string uID = Resolve(pID);
    PendingMessage& pending = d_pending[uID];
    std::optional<GhostEvent> event = std::exchange(pending.m_event, std::nullopt);
    const bool isStaged = std::exchange(pending.b_isSyncStaged, false);

    std::vector<CreateEventInfo> rest;  // new tiles that don't fit into one message
    const size_t created = event && event->cr ? event->cr->l_creates.size() : 0;
    if (totalSync) pending.f_sinceSync = f_syncInterval;
    const bool isDue = pending.f_sinceSync >= f_syncInterval && created <= GhostEvent::MAX_CREATES_WITH_SYNC;
    if (isDue) pending.f_sinceSync = 0;
    if (created > GhostEvent::MAX_CREATES) {
        std::vector<CreateEventInfo>& creates = event->cr->l_creates;
        rest.assign(creates.begin() + GhostEvent::MAX_CREATES, creates.end());
        creates.resize(GhostEvent::MAX_CREATES);
    }
    Send(uID, std::move(event), isDue && isStaged ? &pending.m_sync : nullptr);
    if (rest.empty()) return;
    WriteToEvent(GhostEvent{.cr = CreateEvent{std::move(rest)}}, uID);
    FinishWrite(false, uID);
}

void GC_GhostWriter::Send(const std::string& uID, std::optional<GhostEvent> event, const GhostSync* sync) {
    GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    const PlayerState* player = match.GetPlayerByID(uID);
    NetMessage_SYNC message;
    message.ghostData.t = m_gc()->gc_time.f_time;
    message.ghostData.index = player ? player->i_index : 0;
    message.ghostData.ev = std::move(event);
    if (sync) message.ghostData.sync = *sync;
    match.SendGhostData(message);
}

}  // namespace GC
