#include "game/match/GC_AI.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "game/match/GC_Character.h"
#include "game/match/GC_Ghost.h"
#include "game/match/GC_GhostWriter.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Skill.h"
#include "game/match/GC_Survival.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/records/Skill.h"
#include "game/session/GameController.h"

#include <algorithm>

namespace {

using enum MoveDirection;

struct Preference {
    std::array<MoveDirection, 3> l_directions;  // preferred directions; the first wins a tie
    MoveDirection m_fallback;                   // used when none of them moves anything
};
constexpr std::array<Preference, 4> PREFERENCES{{
    {{UP, RIGHT, LEFT}, DOWN},
    {{LEFT, UP, DOWN}, RIGHT},
    {{RIGHT, DOWN, UP}, LEFT},
    {{DOWN, LEFT, RIGHT}, UP},
}};

float Draw(float from, float to) { return Random::Shared().Float(from, to); }

// Pairs of tiles that would merge, in the order of the slide.
class Pairing {
public:
    explicit Pairing(std::vector<std::string>* mergingIDs) : l_mergingIDs(mergingIDs) {}

    void BeginLine() { m_mergeCandidate = nullptr; }
    void AddTile(const Tile& tile) {
        if (tile.b_empty()) return;
        if (!m_mergeCandidate || !GameUtils::IsMergeable(*m_mergeCandidate, tile)) {
            m_mergeCandidate = &tile;
            return;
        }
        if (GameUtils::IsBuilding(*m_mergeCandidate) && GameUtils::IsBuilding(tile))
            i_score += 10 * (std::max(m_mergeCandidate->level, tile.level) + 1);
        if (l_mergingIDs) {
            l_mergingIDs->push_back(tile.ID);
            l_mergingIDs->push_back(m_mergeCandidate->ID);
        }
        m_mergeCandidate = nullptr;
    }
    int Score() const { return i_score; }

private:
    std::vector<std::string>* l_mergingIDs;
    const Tile* m_mergeCandidate = nullptr;
    int i_score = 0;
};

}  // namespace

namespace GC {

// --- Thinking

GC_AI::ThinkTimer GC_AI::ThinkTimer::Draw() {
    ThinkTimer thinking;
    thinking.type = Random::Shared().Int(0, 4);
    thinking.aiType = Random::Shared().Int(1, 4);
    return thinking;
}

void GC_AI::Update() {
    const GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    if (m_gc()->m_mode != GameMode::Survival || !match.b_started || match.b_finished) return;
    if (m_gc()->gc_time.f_time_wait > 0) return;
    _l_ids = match.GetAuthoritativeAIIDs();
    for (const std::string& uID : _l_ids) {
        const PlayerState* player = match.GetPlayerByID(uID);
        // In private matches the computer doesn't replace players who have left.
        if (!player || player->b_finished || (!player->b_AI && match.b_private)) continue;
        auto found = d_thinkTimer.find(uID);
        if (found == d_thinkTimer.end()) {
            found = d_thinkTimer.emplace(uID, ThinkTimer::Draw()).first;
            found->second.timer = ::Draw(0.5f, 1);
        }
        ThinkTimer& thinking = found->second;
        thinking.timer -= Clock::FrameTime();
        if (thinking.timer <= 0) ResetTimer(uID, NextMove(uID, thinking.type, thinking.aiType));
    }
}

void GC_AI::ResetTimer(const std::string& _ID, bool _predictMulti) {
    const auto found = d_thinkTimer.find(_ID);
    if (found == d_thinkTimer.end()) return;
    ThinkTimer& thinking = found->second;
    if (_predictMulti) {
        thinking.timer = ::Draw(0.3f, 0.35f);
    } else if (thinking.aiType == 1) {
        thinking.timer = ::Draw(0.2f, 0.7f);
    } else {
        // The fuller the board, the longer it thinks.
        const float quick = ::Draw(0.1f, 0.7f);
        const float slow = thinking.aiType == 2 ? ::Draw(0.2f, 1.4f) : ::Draw(0.4f, 1.2f);
        const TileMap* tileMap = m_gc()->gc_tileMap.TileMapOf(_ID);
        const int tiles = tileMap ? tileMap->GetFilledCount() : 0;
        thinking.timer = std::lerp(quick, slow, std::min(static_cast<float>(tiles) / 16, 1.0f));
    }
    if (m_gc()->gc_skill->IsSkillActive(_ID, Skill::quiller)) thinking.timer *= 3;
}

// --- Playing

void GC_AI::AddFirstTile(const std::string& uID, std::vector<CreateEventInfo>& creates) {
    GC_TileMap& rules = m_gc()->gc_tileMap;
    const int level = Random::Shared().Value() < GameSettings::Instance().f_genLvl2Chance ? 2 : 1;
    rules.AddRandomEmptyTile(*rules.TileMapOf(uID), *rules.TileInstanceOf(uID), level, creates);
}

void GC_AI::Start_Survival() {
    const std::vector<std::string> players = m_gc()->gc_multiplayer->GetAuthoritativeAIIDs();
    for (const std::string& uID : players) {
        if (!m_gc()->gc_tileMap.TileMapOf(uID)) continue;
        d_thinkTimer[uID] = ThinkTimer::Draw();
        ResetTimer(uID, false);
        m_gc()->gc_ghostWriter->WriteToSync(uID);
        CreateEvent event;
        for (int i = 0; i < 2; ++i) AddFirstTile(uID, event.l_creates);
        GC_Ghost::OnCreate(uID, event);
        m_gc()->gc_ghostWriter->WriteToEvent(GhostEvent{.cr = std::move(event)}, uID);
        m_gc()->gc_ghostWriter->FinishWrite(true, uID);
    }
}

bool GC_AI::NextMove(const std::string& _ID, int _type, int _aiType) {
    const TileMap* tileMap = m_gc()->gc_tileMap.TileMapOf(_ID);
    if (!Ensure(tileMap, "find no tilemap ,ID:{}", _ID)) return false;
    if (m_gc()->gc_tileMap.IsGameOver(*tileMap)) {
        m_gc()->gc_multiplayer->SendFinish(_ID, false);
        return false;
    }
    const MoveEvent* event = Move(_ID, GetNextBestMove(*tileMap, _type, _aiType, nullptr));
    if (!event || _aiType == 1) return false;

    GetNextBestMove(*tileMap, _type, _aiType, &_mergingIDs_nextMove);
    const auto isNext = [this](const std::string& id) {
        return std::ranges::find(_mergingIDs_nextMove, id) != _mergingIDs_nextMove.end();
    };
    return std::ranges::any_of(event->l_moves,
                               [&](const MoveEventInfo& info) { return info.b_merged && isNext(info.ID); }) &&
           std::ranges::none_of(event->l_creates, [&](const CreateEventInfo& info) { return isNext(info.ID); });
}

// The same steps as for the player's own swipe: the move is sent before anything that it triggers.
const MoveEvent* GC_AI::Move(const std::string& _ID, MoveDirection _movDirection) {
    GameController& session = *m_gc();
    GhostPlayer* player = session.gc_ghost->GetPlayer(_ID);
    if (!player) return nullptr;
    TileMap& tileMap = player->tileMap;
    TileInstances& tileInstances = player->d_tileInstances;
    MoveArg& arg = player->m_mvArg.Init();
    session.gc_ghostWriter->WriteToSync(_ID);
    const bool hasMoved = session.gc_tileMap.MoveTiles(player, tileMap, tileInstances, _movDirection, arg._moves,
                                                       arg._movedCol, arg._movedRow);
    if (!hasMoved && session.gc_tileMap.IsGameOver(tileMap)) {
        session.gc_multiplayer->SendFinish(_ID, false);
        return nullptr;
    }
    session.gc_multiplayer->BeginMove();
    if (hasMoved) {
        session.gc_surv->AddTile(_ID, arg._creates);
        session.gc_surv->UpdateStoneFromMerges(tileMap, tileInstances, arg, _ID);
        session.gc_char->UpdateMerges(tileMap, tileInstances, arg, _ID);
        PublishMove(_ID, _movDirection, arg._creates);
        session.gc_char->UpdateMergesAfter(tileMap, tileInstances, arg, _ID);
        session.gc_surv->UpdateStoneFromMergesAfter(tileMap, tileInstances, arg, _ID);
    }
    const MoveEvent& event = player->NextMoveEvent().Init(_movDirection, arg);
    player->l_stack.Add().mov = event;
    GC_Ghost::OnMove(_ID, event);
    session.gc_multiplayer->EndMove();
    if (hasMoved) session.gc_skill->UpdateMergesQuiller(arg, _ID);
    return &event;
}

void GC_AI::PublishMove(const std::string& uID, MoveDirection direction, const std::vector<CreateEventInfo>& creates) {
    m_gc()->gc_ghostWriter->WriteToEvent(GhostEvent{.mv = GhostEvent::_mv{direction}, .cr = CreateEvent{creates}}, uID);
    m_gc()->gc_ghostWriter->FinishWrite(false, uID);
}

// --- Choosing

MoveDirection GC_AI::GetNextBestMove(const TileMap& _tileMap, int _type, int _aiType,
                                     std::vector<std::string>* _mergingIDs) {
    if (_type < 0 || _type >= static_cast<int>(PREFERENCES.size())) return UP;
    const Preference& preference = PREFERENCES[static_cast<size_t>(_type)];
    MoveDirection best = preference.l_directions.front();
    int bestScore = GetMoveScore(_tileMap, best, nullptr);
    for (const MoveDirection direction : {preference.l_directions[1], preference.l_directions[2]}) {
        const int score = GetMoveScore(_tileMap, direction, nullptr);
        if (score > bestScore) best = direction, bestScore = score;
    }
    if (_aiType == 1 && bestScore >= 1) return preference.l_directions[static_cast<size_t>(Random::Shared().Int(0, 3))];
    if (bestScore < std::min(0, GetMoveScore(_tileMap, preference.m_fallback, nullptr))) best = preference.m_fallback;
    if (_mergingIDs && _aiType != 1) GetMoveScore(_tileMap, best, _mergingIDs);
    return best;
}

int GC_AI::GetMoveScore(const TileMap& _tileMap, MoveDirection _direction, std::vector<std::string>* _mergingIDs) {
    if (_mergingIDs) _mergingIDs->clear();
    if (!GC_TileMap::IsMovable(_tileMap, _direction)) return -1;
    const bool isColumn = _direction == UP || _direction == DOWN;
    const bool isFromEnd = _direction == UP || _direction == RIGHT;
    const int lines = isColumn ? _tileMap.size_x : _tileMap.size_y,
              cells = isColumn ? _tileMap.size_y : _tileMap.size_x;
    Pairing pairing(_mergingIDs);
    for (int line = 0; line < lines; ++line) {
        pairing.BeginLine();
        for (int i = 0; i < cells; ++i) {
            const int cell = isFromEnd ? cells - 1 - i : i;
            pairing.AddTile(isColumn ? _tileMap.GetTile(line, cell) : _tileMap.GetTile(cell, line));
        }
    }
    return pairing.Score();
}

}  // namespace GC
