#include "game/rules/FollowedBoard.h"

#include "game/records/Chars.h"
#include "game/rules/GameUtilsBase.h"
#include "game/rules/MatchRules.h"
#include "game/rules/tuning/DebugSettings.h"

#include <algorithm>

namespace {

constexpr size_t MAX_HISTORY = 40;  // boards, those of about ten seconds
constexpr int ANY = -1;

GC::GC_TileMap& Rules() {
    static GC::GC_TileMap rules;
    return rules;
}

const DebugSettings& Tuning() { return DebugSettings::Instance(); }

bool IsStone(int level) { return GameUtilsBase::GetTileType(level) == TileType::Stone; }

}  // namespace

void FollowedBoard::Begin(const Player& player) {
    *this = {};
    m_player = player;
    Rules().SetSize(m_board, player.s_character);
    b_isKnown = true;
}

bool FollowedBoard::Follow(const GhostData& data) {
#ifdef BUILD_DEVELOPMENT
    if (data.ev && data.ev->retry && data.sync) return Show(*data.sync), true;  // set by a command for developers
#endif
    if (!b_isKnown && !data.sync) return true;
    if (data.sync) {
        Levels told;
        std::ranges::transform(data.sync->lvls, told.begin(), [](int level) { return static_cast<int8_t>(level); });
        const bool isSame = told == Now();
        if (!isSame && b_isKnown && !Explains(told)) return false;
        if (!isSame) Show(*data.sync);
        b_isKnown = true;
    }
    const TileMap board = m_board;
    const TileInstances tiles = m_tiles;
    if (data.ev && !Change(*data.ev)) {
        m_board = board;
        m_tiles = tiles;
        return false;
    }
    l_history.push_back(Now());
    if (l_history.size() > MAX_HISTORY) l_history.erase(l_history.begin());
    return true;
}

std::optional<GhostSync> FollowedBoard::Snapshot() const {
    if (!b_isKnown) return {};
    GhostSync sync;
    m_board.ToData(sync);
    for (size_t i = 0; i < GhostSync::CELLS; ++i) {
        if (sync.lvls[i] == Tile::LEVEL_BOMB && sync.bids[i] == 0) sync.lvls[i] = 0, sync.ids[i].clear();
    }
    return sync;
}

bool FollowedBoard::IsAwaited(Cell cell) const {
    return std::ranges::find(l_landings, cell, &Landing::m_cell) != l_landings.end() ||
           std::ranges::find(l_flasks, cell, &Flask::m_cell) != l_flasks.end();
}

bool FollowedBoard::TakeBomb(int bomb) {
    Tile* tile = m_board.GetBomb(bomb);
    if (tile) tile->bID = 0;  // its player removes it in the next message
    return tile != nullptr;
}

// The caster takes the other board as they have seen it last.
void FollowedBoard::Exchange(FollowedBoard& caster, FollowedBoard& other) {
    caster.l_received = other.l_history;
    other.l_received.push_back(caster.Now());
    caster.d_exchanged = other.d_exchanged = 0;
}

bool FollowedBoard::IsOverdue(double now) {
    const auto isOld = [now](double& since) {
        if (since == 0) since = now;
        return now - since > MAX_OMISSION;
    };
    std::erase_if(l_flasks, [&](Flask& flask) { return isOld(flask.d_since); });
    if (!l_received.empty() && isOld(d_exchanged)) l_received.clear();
    constexpr int TOLERANCE = 3;  // two stones for the same cell can be mistaken for each other
    return std::ranges::count_if(l_landings, [&](Landing& landing) { return isOld(landing.d_since); }) > TOLERANCE;
}

// --- Snapshots

FollowedBoard::Levels FollowedBoard::Now() const {
    Levels levels;
    levels.fill(GhostSync::NO_CELL);
    for (const std::vector<Tile>& column : m_board.ll_tiles) {
        for (const Tile& tile : column)
            levels[static_cast<size_t>(GameUtilsBase::Tile2Int(tile.x, tile.y))] = static_cast<int8_t>(tile.level);
    }
    return levels;
}

void FollowedBoard::Show(const GhostSync& sync) {
    m_tiles.Clear();
    m_board.Init();
    for (int x = 0; x < m_board.size_x; ++x) {
        for (int y = 0; y < m_board.size_y; ++y) {
            const auto i = static_cast<size_t>(GameUtilsBase::Tile2Int(x, y));
            const int level = sync.lvls[i];
            if (level == Tile::LEVEL_BOMB)
                GC::GC_TileMap::AddBombInstance(m_board, m_tiles, {x, y}, sync.bids[i]);
            else if (level != 0 && level != GhostSync::NO_CELL)
                GC::GC_TileMap::AddTileInstance(m_board, m_tiles, {x, y}, level);
        }
    }
}

bool FollowedBoard::Explains(const Levels& told) {
    const Levels now = Now();
    // The edge of a larger board stays.
    const auto isReceived = [&](const Levels& other) {
        for (size_t i = 0; i < told.size(); ++i) {
            const bool isShared = other[i] != GhostSync::NO_CELL && now[i] != GhostSync::NO_CELL;
            if (told[i] != (isShared ? other[i] : now[i])) return false;
        }
        return true;
    };
    if (std::ranges::any_of(l_received, isReceived)) {
        l_received.clear();
        return true;
    }
    const auto flask = std::ranges::find_if(l_flasks, [&](const Flask& one) { return HasLanded(one, told); });
    if (flask != l_flasks.end()) {
        l_flasks.erase(flask);
        return true;
    }
    return IsDamaged(told);
}

// While Quiller's skill is active, the merges of others damage all stones.
bool FollowedBoard::IsDamaged(const Levels& told) {
    const Levels now = Now();
    int damage = 0;
    for (size_t i = 0; i < told.size(); ++i) {
        if (told[i] == now[i]) continue;
        if (!IsStone(now[i]) || told[i] > 0 || told[i] < now[i]) return false;
        damage = std::max(damage, told[i] - now[i]);
    }
    if (damage > i_damage) return false;
    i_damage -= damage;
    return true;
}

bool FollowedBoard::HasLanded(const Flask& flask, const Levels& told) const {
    constexpr int LINE = 1, NEIGHBOUR = 2, MAX_LOST_LEVELS = 2;
    std::vector<Cell> cells;
    if (!m_board.HasCell(flask.m_cell.x, flask.m_cell.y)) return false;
    if (flask.i_type == LINE) cells = MatchRules::LineOfFlaskB(m_board, flask.m_cell.x, flask.m_cell.y, flask.i_stype);
    if (flask.i_type == NEIGHBOUR)
        cells = {MatchRules::TargetOfFlaskC(m_board, flask.m_cell.x, flask.m_cell.y, flask.i_stype).m_cell};
    const Levels now = Now();
    for (size_t i = 0; i < told.size(); ++i) {
        if (told[i] == now[i]) continue;
        const bool isHit = std::ranges::find(cells, GameUtilsBase::Int2Tile(static_cast<int>(i))) != cells.end();
        const bool isLower = told[i] > 0 && told[i] < now[i] && told[i] >= now[i] - MAX_LOST_LEVELS;
        if (!isHit || !(flask.i_type == LINE ? told[i] == 0 : isLower)) return false;
    }
    return true;
}

// --- Changes

bool FollowedBoard::Change(const GhostEvent& change) {
    if (change.mv) return Slide(change);
    if (change.cr)
        return std::ranges::all_of(change.cr->l_creates, [this](const CreateEventInfo& info) { return Place(info); });
    if (change.rm) return Remove({change.rm->x, change.rm->y}, Tile::LEVEL_BOMB);
    return change.rs && Remove({change.rs->x, change.rs->y}, Tile::LEVEL_DIAMOND);
}

bool FollowedBoard::Slide(const GhostEvent& change) {
    static MoveArg arg;
    arg.Init();
    if (!change.cr || change.cr->l_creates.size() != 1 || change.cr->l_creates.front().level <= 0) return false;
    const bool hasMoved =
        Rules().MoveTiles(nullptr, m_board, m_tiles, change.mv->dir, arg._moves, arg._movedCol, arg._movedRow);
    if (!hasMoved || !Place(change.cr->l_creates.front())) return false;
    arg._creates = change.cr->l_creates;
    MatchRules::ApplyMerges(m_board, m_tiles, arg, m_player.s_character);
    Earn(arg);
    return true;
}

void FollowedBoard::Earn(MoveArg& arg) {
    const std::string& character = m_player.s_character;
    const int merges = MatchRules::CountTopMerges(arg), damage = MatchRules::CountGoodMerges(arg);
    m_earned = {.i_damage = damage};
    if (character == Chars::mirelle) {
        for (const MoveEventInfo& move : arg._moves) {
            const bool isTop = move.IsMerge() && move.toLevel == Tuning().i_surv_building2stone_lvl;
            if (isTop) l_landings.push_back({{move.toX, move.toY}, Tuning().i_surv_stone_init_lvl});
        }
        i_holeCharge += MatchRules::CountDamage(arg);
        if (i_holeCharge < MatchRules::HoleCharge(m_player.i_level)) return;
        i_holeCharge -= MatchRules::HoleCharge(m_player.i_level);
        m_earned = {1, 3, MatchRules::HoleStrength(m_player.i_level), damage};
    } else if (merges > 0 && character == Chars::hathren) {
        const auto stones = MatchRules::RemoveHathPattern(m_board, m_tiles, arg, Skill::LEVEL);
        m_earned = {1, static_cast<int>(stones.size()), stones.empty() ? 0 : stones.front().i_points, damage};
    } else if (merges > 0 && character != Chars::ysolde) {
        m_earned = {1, character == Chars::renkin || character == Chars::baszel ? merges : 0, 0, damage};
    }
}

bool FollowedBoard::Place(const CreateEventInfo& info) {
    const Cell cell{info.x, info.y};
    if (!m_board.HasCell(cell.x, cell.y)) return false;
    const Tile& there = m_board.GetTile(cell);
    const int before = GameUtilsBase::IsStone(there) ? -there.level : 0;
    switch (GameUtilsBase::GetTileType(info.level)) {
        case TileType::Building:
            if (!there.b_empty() || info.level > 2) return false;
            break;
        case TileType::Bomb:
            if (!TakeLanding(cell, ANY, info.bID)) return false;
            GC::GC_TileMap::AddBombInstance(m_board, m_tiles, cell, info.bID);
            return true;
        case TileType::Diamond:
            if (before == 0 && there.level != Tile::LEVEL_DIAMOND) return false;
            if (!TakeLanding(cell, ANY, 0) && !Fall(there)) return false;
            break;
        case TileType::Stone:
            if (TakeLanding(cell, -info.level - before, 0)) break;
            if (-info.level - before != Tuning().i_surv_stone_init_lvl || !Fall(there)) return false;
            break;
        case TileType::Empty: return false;
    }
    GC::GC_TileMap::AddTileInstance(m_board, m_tiles, cell, info.level);
    return true;
}

// Its player tells where a stone falls, but nobody is lucky all the time.
bool FollowedBoard::Fall(const Tile& there) {
    if (i_falls >= i_maxFalls) return false;
    constexpr double LUCK = 6, MAX_LUCK_FACTOR = 3;
    const auto isHard = [](const Tile& tile) { return IsStone(tile.level) || tile.level == Tile::LEVEL_DIAMOND; };
    for (const std::vector<Tile>& column : m_board.ll_tiles)
        d_expectedHits +=
            static_cast<double>(std::ranges::count_if(column, isHard)) / (m_board.size_x * m_board.size_y);
    ++i_falls;
    i_hits += isHard(there);
    return i_hits <= LUCK + MAX_LUCK_FACTOR * d_expectedHits;
}

// An exploding bomb leaves stones around it.
bool FollowedBoard::Remove(Cell cell, int level) {
    if (!m_board.HasCell(cell.x, cell.y) || m_board.GetTile(cell).level != level) return false;
    const Tile& tile = m_board.GetTile(cell);
    const bool isPassedOn = level == Tile::LEVEL_BOMB && tile.bID == 0;
    GC::GC_TileMap::RemoveTileInstance(m_board, m_tiles, std::string(tile.ID));
    if (isPassedOn) return true;
    // Perhaps something has hit it.
    ++i_explosions;
    for (Landing& landing : l_landings) {
        if (landing.m_cell == cell) landing.d_since = Landing::EXCUSED;
    }
    for (const Cell near :
         {Cell{cell.x - 1, cell.y}, {cell.x + 1, cell.y}, {cell.x, cell.y - 1}, {cell.x, cell.y + 1}}) {
        if (m_board.HasCell(near.x, near.y)) l_landings.push_back({near, Tuning().i_surv_stone_init_lvl});
    }
    return true;
}

bool FollowedBoard::TakeLanding(Cell cell, int strength, int bomb) {
    const auto found = std::ranges::find_if(l_landings, [&](const Landing& landing) {
        return landing.m_cell == cell && (strength == ANY || landing.i_strength == strength) && landing.i_bomb == bomb;
    });
    if (found == l_landings.end()) return false;
    l_landings.erase(found);
    return true;
}
