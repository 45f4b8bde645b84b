#include "game/older/screens/MpComponent.h"

#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "game/match/GC_Ghost.h"
#include "game/match/GC_Multiplayer.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/older/screens/ScenePart.h"
#include "game/rules/GhostData.h"
#include "game/screens/matches/PlayerLook.h"
#include "game/session/GameController.h"

#include <cmath>
#include <optional>

REGISTER_COMPONENT(MpComponent);

using Power = GC::GC_Power::Type;

namespace {

// The tool used in a message, by the first matching type; nothing for plain moves.
std::optional<Power> ToolIn(const GhostData& data) {
    if (!data.ev) return {};
    if (data.ev->rw) return Power::Rewind;
    if (data.ev->rm) return Power::Remove;
    if (data.ev->rs) return Power::Remove_Stone;
    if (data.ev->rn) return Power::Remove2;
    if (data.ev->ug) return Power::Upgrade;
    return {};
}

// The total points of all merges that lead to a building.
int PointsFor(int level) {
    constexpr int MAX_LEVEL = 16;
    int points = 0;
    for (int step = 2; step <= std::min(level, MAX_LEVEL); ++step)
        points = 2 * points + GameSettings::Instance().GetScore(step);
    return points;
}

// Matches have no score, so the players are ranked by the buildings on their boards.
int RankingScore(int score, const TileMap& board) {
    if (score > 0) return score;
    for (const std::vector<Tile>& column : board.ll_tiles) {
        for (const Tile& tile : column) score += PointsFor(tile.level);
    }
    return score;
}

template <class Map>
auto Find(const Map& map, const std::string& id) -> decltype(map.begin()->second.Get()) {
    const auto found = map.find(id);
    return found == map.end() ? nullptr : found->second.Get();
}

}  // namespace

int MpComponent::Player::CompareTo(const Player& other) const {
    return score != other.score ? other.score - score : rank - other.rank;
}

void MpComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(b_ranking, {.readOnly = true});
    FIELD(scoreViewSelf, PART);
    FIELD(l_scoreViewsOthers, PART);
    FIELD(trans_from_line, PART);
    FIELD(trans_to_line, PART);
    FIELD(trans_from_tag, PART);
    FIELD(trans_to_tag, PART);
    FIELD(lbl_from_score, PART);
    FIELD(lbl_to_score, PART);
    FIELD(v2_range_score, {.readOnly = true});
    FIELD(lbl_countdown, PART);
    FIELD(l_statusView, PART);
    FIELD(trans_rank, PART);
    FIELD(l_scoreView, PART);
    binder.Method("SetRanking", this, &MpComponent::SetRanking);
}

GC::GC_Multiplayer& MpComponent::Match() { return *GameController::Instance->gc_multiplayer; }

// --- events

void MpComponent::addListeners() {
    GC::GC_Ghost::OnProcessData.Add(this, &MpComponent::_OnProcessData);
    GC::GC_Power::OnUsedPower.Add(this, &MpComponent::_OnUsedPower);
}

void MpComponent::removeListeners() {
    GC::GC_Ghost::OnProcessData.Remove(this);
    GC::GC_Power::OnUsedPower.Remove(this);
}

void MpComponent::_OnProcessData(std::string id, const GhostData& data) {
    if (!isShowing()) return;
    if (b_ranking) return old_OnProcessData(id, data);
    DebugMPView* view = Find(d_scoreViews, id);
    const std::optional<Power> tool = ToolIn(data);
    if (view && tool) view->PlayUseItem(*tool);
}

void MpComponent::_OnUsedPower(Power type) {
    if (isShowing()) scoreViewSelf->PlayUseItem(type);
}

// --- players

void MpComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    old_Init();
    Init();
    if (b_ranking) _OnSync_MP();
}

void MpComponent::OnBeginHide() { GenericMenuViewComponent::OnBeginHide(); }

void MpComponent::Init() {
    d_scoreViews.clear();
    d_players.clear();
    l_players.clear();
    d_statusViews.clear();
    lbl_countdown->SetEnabled(false);
    std::vector<Ref<DebugMPView>> views = l_scoreViewsOthers;
    views.push_back(scoreViewSelf);
    for (const auto& view : views) {
        view->Object().SetActive(false);
        view->b_inited = false;
    }
    i_pool_scoreViews = 0;
    for (const auto& row : l_statusView) row->Object().SetActive(false);
}

MpComponent::Player& MpComponent::FindOrAddPlayer(const std::string& id) {
    Entry& entry = d_players[id];
    if (!entry) {
        entry = std::make_shared<Player>();
        entry->ID = id;
        l_players.push_back(entry);
    }
    return *entry;
}

void MpComponent::Refresh(Player& entry, const PlayerState& player) {
    entry.ID = player.s_uID;
    entry.name = PlayerLook::DisplayName(player);
    entry.self = Match().IsSelf(player.s_uID);
    entry.color = GameUtils::PlayerIndexToColor(player.i_index);
}

void MpComponent::AddSelfViewEntry(const std::string& id, const PlayerState& player) {
    Refresh(FindOrAddPlayer(id), player);
    d_scoreViews[id] = scoreViewSelf;
    scoreViewSelf->Object().SetActive(true);
    const auto& row = l_statusView.front();
    d_statusViews[id] = row;
    row->Init(id, PlayerLook::DisplayName(player));
    row->Object().SetActive(true);
}

void MpComponent::AddViewEntry(const std::string& id, const PlayerState& player) {
    Refresh(FindOrAddPlayer(id), player);
    const auto place = static_cast<size_t>(i_pool_scoreViews);
    if (place >= l_scoreViewsOthers.size()) return Log::Error("Too many players to display");
    const auto& row = l_statusView[place + 1];
    d_statusViews[id] = row;
    row->Init(id, PlayerLook::DisplayName(player));
    row->Object().SetActive(true);
    d_scoreViews[id] = l_scoreViewsOthers[place];
    l_scoreViewsOthers[place]->Object().SetActive(true);
    ++i_pool_scoreViews;
}

// --- per frame

void MpComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (!isShowing() || !GameController::Instance || !GameController::Instance->gc_multiplayer) return;
    if (b_ranking) old_Update();
    ShowCountdown();
    AddNewPlayers();
    if (!UpdatePlayers() || l_players.empty()) return;
    UpdateRanks();
    ShowScoreRange();
    UpdateScoreLine();
}

void MpComponent::ShowCountdown() {
    constexpr float MAX_WAIT = 5;
    const GC::GC_Time& time = GameController::Instance->gc_time;
    const bool isRunning = time.b_time_mp_started && time.f_time_wait < MAX_WAIT;
    lbl_countdown->SetEnabled(isRunning || time.b_time_mp);
    if (!isRunning) return lbl_countdown->SetText("Ready");
    const bool waits = time.f_time_wait > 0;
    lbl_countdown->SetText(waits ? std::to_string(static_cast<int>(std::ceil(time.f_time_wait)))
                                 : Format::Number(time.f_time_left(), "N1"));
}

void MpComponent::AddNewPlayers() {
    for (const auto& player : Match().l_players) {
        if (d_players.contains(player->s_uID)) continue;
        if (Match().IsSelf(player->s_uID))
            AddSelfViewEntry(player->s_uID, *player);
        else
            AddViewEntry(player->s_uID, *player);
    }
}

// Returns false if a player has left; then everything is rebuilt in the next frame.
bool MpComponent::UpdatePlayers() {
    for (const Entry& entry : l_players) {
        const PlayerState* player = Match().GetPlayerByID(entry->ID);
        if (!player) {
            Log::Warning("View desynced, reinitializing");
            Init();
            if (b_ranking) _OnSync_MP();
            return false;
        }
        Refresh(*entry, *player);
    }
    return true;
}

void MpComponent::UpdateRanks() {
    std::ranges::stable_sort(l_players, [](const Entry& a, const Entry& b) { return a->CompareTo(*b) < 0; });
    const int top = l_players.front()->score;
    for (size_t i = 0; i < l_players.size(); ++i) {
        Player& player = *l_players[i];
        player.rank = static_cast<int>(i) + 1;
        if (StatusView_mp* row = Find(d_statusViews, player.ID)) row->SetRank(player.score == top);
    }
}

void MpComponent::ShowScoreRange() {
    constexpr int WIDTH = 5000;
    const int top = l_players.front()->score;
    const int low = static_cast<int>(std::floor(static_cast<float>(top) / WIDTH)) * WIDTH;
    v2_range_score = {static_cast<float>(low), static_cast<float>(low + WIDTH)};
    lbl_from_score->SetText(Format::Number(low, "N0"));
    lbl_to_score->SetText(Format::Number(low + WIDTH, "N0"));
}

void MpComponent::UpdateScoreLine() {
    const auto at = [](const Ref<SceneObject>& end, float height) { return Vec3{end->Position().x, height, 0}; };
    // The layout has changed: running animations would end at the old position.
    const bool hasMoved = std::exchange(v3_line, trans_from_line->Position()) != trans_from_line->Position();
    for (const auto& [id, view] : d_scoreViews) {
        const auto entry = d_players.find(id);
        if (entry == d_players.end()) continue;
        view->b_inited &= !hasMoved;
        const Player& player = *entry->second;
        const DebugMPView::Track track{
            .v3_tagStart = at(trans_from_tag, view->TagHeight()),
            .v3_tagEnd = at(trans_to_tag, view->TagHeight()),
            .v3_lineStart = at(trans_from_line, view->LineHeight()),
            .v3_lineEnd = at(trans_to_line, view->LineHeight()),
        };
        const auto [low, high] = v2_range_score;
        const float goal = Maths::Clamp01((static_cast<float>(view->twn_score->Number()) - low) / (high - low));
        view->UpdateEntry(player.name, player.color, player.score, player.level, goal, track);
    }
}

// --- the ranking

void MpComponent::SetRanking(bool on) {
    if (b_ranking == on) return;
    b_ranking = on;
    if (!isShowing() || !GameController::Instance) return;
    old_Init();
    Init();
    if (on) _OnSync_MP();
}

void MpComponent::old_Init() {
    d_scoreView.clear();
    d_statusView.clear();
    for (size_t i = 0; i < l_scoreView.size(); ++i) {
        l_scoreView[i]->Object().SetActive(false);
        if (i < l_statusView.size()) l_statusView[i]->Object().SetActive(false);
    }
}

void MpComponent::_OnSync_MP() {
    i_pool_scoreViews = 0;
    scoreViewSelf->Object().SetActive(false);
    for (const auto& view : l_scoreViewsOthers) view->Object().SetActive(false);
    d_scoreViews.clear();
    for (const auto& [id, entry] : d_players) {
        if (ScoreView_mp* row = Find(d_scoreView, id)) row->Object().SetActive(false);
        if (StatusView_mp* row = Find(d_statusView, id)) row->Object().SetActive(false);
    }
    d_scoreView.clear();
    d_statusView.clear();
    d_players.clear();
    l_players.clear();

    const PlayerState* self = Match().selfPlayer();
    if (!self) return;
    AddToRanking(self->s_uID, PlayerLook::DisplayName(*self), 0);
    d_scoreViews[self->s_uID] = scoreViewSelf;
    scoreViewSelf->Object().SetActive(true);
    size_t row = 1;
    for (const std::string& id : GameController::Instance->gc_ghost->l_IDs) {
        const PlayerState* player = Match().GetPlayerByID(id);
        if (!player || row >= l_scoreView.size()) continue;
        AddToRanking(id, PlayerLook::DisplayName(*player), row++);
        const auto place = static_cast<size_t>(i_pool_scoreViews);
        if (place >= l_scoreViewsOthers.size()) continue;
        d_scoreViews[id] = l_scoreViewsOthers[place];
        l_scoreViewsOthers[place]->Object().SetActive(true);
        ++i_pool_scoreViews;
    }
}

void MpComponent::AddToRanking(const std::string& id, const std::string& name, size_t row) {
    Player& entry = FindOrAddPlayer(id);
    entry.name = name;
    entry.self = row == 0;
    entry.rank = static_cast<int>(row) + 1;
    d_scoreView[id] = l_scoreView[row];
    l_scoreView[row]->Object().SetActive(true);
    l_scoreView[row]->Init(id, name, trans_rank[row].Get());
    d_statusView[id] = d_statusViews[id] = l_statusView[row];
    l_statusView[row]->Object().SetActive(true);
    l_statusView[row]->Init(id, name);
}

void MpComponent::ReadBoards() {
    GameController& session = *GameController::Instance;
    for (const Entry& entry : l_players) {
        if (entry->self) {
            entry->score = RankingScore(session.gc_score.score, session.gc_tileMap.self_tileMap);
            entry->level = session.gc_tileMap.self_tileMap.BestLevel();
        } else if (const GhostPlayer* board = session.gc_ghost->GetPlayer(entry->ID)) {
            entry->score = RankingScore(board->i_score, board->tileMap);
            entry->level = board->tileMap.BestLevel();
        }
    }
}

void MpComponent::old_Update() {
    if (!isShowing() || Match().l_players.empty() || l_players.empty()) return;
    ReadBoards();
    UpdateRanks();
    const int top = l_players.front()->score;
    for (size_t i = 0; i < l_players.size(); ++i) {
        const Player& player = *l_players[i];
        const bool isFirst = player.score == top;
        if (ScoreView_mp* row = Find(d_scoreView, player.ID)) {
            row->SetScore(player.score);
            row->SetRank(trans_rank[std::min(i, trans_rank.size() - 1)].Get(), isFirst);
        }
        if (StatusView_mp* row = Find(d_statusView, player.ID)) row->SetRank(isFirst);
    }
}

void MpComponent::old_OnProcessData(const std::string& id, const GhostData& data) {
    StatusView_mp* row = Find(d_statusView, id);
    DebugMPView* view = Find(d_scoreViews, id);
    const std::optional<Power> tool = ToolIn(data);
    if (!row || !view || !tool) return;
    row->UsedPower(*tool);
    view->PlayUseItem(*tool);
}
