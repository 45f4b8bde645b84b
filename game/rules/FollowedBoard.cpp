#include "game/rules/FollowedBoard.h"

#include "engine/base/Random.h"
#include "game/records/Chars.h"
#include "game/rules/GameUtilsBase.h"
#include "game/rules/MatchRules.h"
#include "game/rules/tuning/DebugSettings.h"

#include <algorithm>
#include <ranges>

namespace {

constexpr size_t MAX_HISTORY = 60;  // boards, those of at least ten seconds
constexpr int ANY = -1;

using Kind = FollowedBoard::Landing::Kind;

GC::GC_TileMap& Rules() {
    static GC::GC_TileMap rules;
    return rules;
}

const DebugSettings& Tuning() { return DebugSettings::Instance(); }

void Append(auto& list, const auto& others) { list.insert(list.end(), others.begin(), others.end()); }

}  // namespace

void FollowedBoard::Begin(const PlayerState& player, float matchStart, int seat) {
    *this = {};
    *m_player = player;
    m_player->i_index = seat;
    f_matchStart = matchStart;
    Rules().SetSize(m_board, player.s_cID);
}

bool FollowedBoard::IsFull() const { return m_tiles.Count() >= m_board.size_x * m_board.size_y; }

bool FollowedBoard::Follow(const GhostData& data) {
#ifdef BUILD_DEVELOPMENT
    if (data.ev && data.ev->retry && data.sync) return Show(*data.sync), true;  // set by a command for developers
#endif
    if (data.sync && !Equals(*data.sync) && !Receive(*data.sync)) return false;
    const TileMap board = m_board;
    const TileInstances tiles = m_tiles;
    if (data.ev && !Change(*data.ev)) {
        m_board = board;
        m_tiles = tiles;
        return false;
    }
    Remember(Now());
    return true;
}

bool FollowedBoard::TakeBomb(int bomb) {
    Tile* tile = m_board.GetBomb(bomb);
    if (tile) tile->bID = 0;  // its player removes it in the next message
    return tile != nullptr;
}

bool FollowedBoard::IsOverdue(double now) {
    const auto isOld = [now](double& since) {
        if (since == Landing::NEW) since = now;
        return now - since > MAX_OMISSION;
    };
    std::erase_if(l_exchanges, [&](Exchanged& exchange) { return isOld(exchange.d_since); });
    return std::ranges::count_if(l_landings, [&](Landing& landing) { return isOld(landing.d_since); }) > 0;
}

// --- Snapshots

FollowedBoard::Levels FollowedBoard::ToLevels(const GhostSync& sync) {
    Levels levels;
    std::ranges::transform(sync.lvls, levels.begin(), [](int level) { return static_cast<int8_t>(level); });
    return levels;
}

FollowedBoard::Levels FollowedBoard::Now() const {
    Levels levels;
    levels.fill(GhostSync::NO_CELL);
    for (const std::vector<Tile>& column : m_board.ll_tiles) {
        for (const Tile& tile : column)
            levels[static_cast<size_t>(GameUtilsBase::Tile2Int(tile.x, tile.y))] = static_cast<int8_t>(tile.level);
    }
    return levels;
}

GhostSync FollowedBoard::Snapshot() const {
    GhostSync sync;
    m_board.ToData(sync);
    for (size_t i = 0; i < GhostSync::CELLS; ++i) {
        if (sync.lvls[i] == Tile::LEVEL_BOMB && sync.bids[i] == 0) sync.lvls[i] = 0, sync.ids[i].clear();
    }
    return sync;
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
    Remember(Now());
}

// --- Exchanges. Each client exchanges its copies when it learns of the skill: the caster takes the other board as they
// have seen it last, and the other player takes the board of the caster at that moment. Boards may be exchanged again
// before the others know.
//
// So the history contains all that somebody may have seen: also boards that the server has told, and those that are
// only shown until the two players tell theirs.

void FollowedBoard::Remember(const Levels& board) {
    if (!l_history.empty() && l_history.back() == board) return;
    l_history.push_back(board);
    if (l_history.size() > MAX_HISTORY) l_history.erase(l_history.begin());
}

void FollowedBoard::Exchange(FollowedBoard& caster, FollowedBoard& other) {
    Exchanged toCaster{other.l_history}, toOther{{caster.Now()}};
    for (const Exchanged& earlier : other.l_exchanges) Append(toCaster.l_boards, earlier.l_boards);
    for (Exchanged& earlier : caster.l_exchanges) {
        Append(toOther.l_boards, earlier.l_boards);
        earlier.l_boards.push_back(caster.Now());
    }
    caster.l_exchanges.push_back(std::move(toCaster));
    other.l_exchanges.push_back(std::move(toOther));
    const Levels casters = caster.Now();
    caster.Remember(other.Now());
    other.Remember(casters);
}

bool FollowedBoard::Receive(const GhostSync& sync) {
    const Levels told = ToLevels(sync), now = Now();
    // The edge of a larger board stays.
    const auto isTold = [&](const Levels& received) {
        for (size_t i = 0; i < told.size(); ++i) {
            const bool isShared = received[i] != GhostSync::NO_CELL && now[i] != GhostSync::NO_CELL;
            if (told[i] != (isShared ? received[i] : now[i])) return false;
        }
        return true;
    };
    const auto exchange = std::ranges::find_if(
        l_exchanges, [&](const Exchanged& one) { return std::ranges::any_of(one.l_boards, isTold); });
    if (exchange == l_exchanges.end()) return false;
    l_exchanges.erase(exchange);  // earlier ones may be on their way: players tell their own exchange at once
    Show(sync);
    return true;
}

// --- Changes

// Games tell what a slide has earned right after it. Only bombs that are passed on, and the stones that Mirelle leaves,
// are told before.
bool FollowedBoard::Change(const GhostEvent& change) {
    if (change.mv) return Slide(change);
    if (!change.rm && m_player->s_cID != Chars::mirelle) m_earned = {};
    if (change.cr)
        return std::ranges::all_of(change.cr->l_creates, [this](const CreateEventInfo& info) { return Place(info); });
    if (change.rm) return Remove({change.rm->x, change.rm->y}, Tile::LEVEL_BOMB);
    if (change.rs) return Remove({change.rs->x, change.rs->y}, Tile::LEVEL_DIAMOND);
    return change.fl ? Land(*change.fl) : Damage(change.damage);
}

bool FollowedBoard::Slide(const GhostEvent& change) {
    static MoveArg arg;
    arg.Init();
    if (!change.cr || change.cr->l_creates.size() != 1) return false;
    const CreateEventInfo& told = change.cr->l_creates.front();
    const bool hasMoved =
        Rules().MoveTiles(nullptr, m_board, m_tiles, change.mv->dir, arg._moves, arg._movedCol, arg._movedRow);
    const auto tile = hasMoved ? MatchRules::DrawTile(m_board, f_matchStart, m_player->i_index) : std::nullopt;
    if (!tile || tile->m_cell != Cell{told.x, told.y} || tile->i_level != told.level) return false;
    GC::GC_TileMap::AddTileInstance(m_board, m_tiles, tile->m_cell, tile->i_level);
    arg._creates = change.cr->l_creates;
    MatchRules::ApplyMerges(m_board, m_tiles, arg, m_player->s_cID);
    Earn(arg);
    return true;
}

void FollowedBoard::Earn(MoveArg& arg) {
    const std::string& character = m_player->s_cID;
    const int merges = MatchRules::CountTopMerges(arg), damage = MatchRules::CountGoodMerges(arg);
    // After a correction, Mirelle's game counts her charge differently: it may use the skill some slides later.
    if (character != Chars::mirelle) m_earned = {};
    m_earned.i_damage = damage;
    if (character == Chars::mirelle) {
        for (const MoveEventInfo& move : arg._moves) {
            const bool isTop = move.IsMerge() && move.toLevel == Tuning().i_surv_building2stone_lvl;
            if (isTop) l_landings.push_back({Kind::Stone, {move.toX, move.toY}, Tuning().i_surv_stone_init_lvl});
        }
        m_player->i_mirelle_charge += MatchRules::CountDamage(arg);
        if (m_player->i_mirelle_charge < MatchRules::HoleCharge(m_player->i_cLvl)) return;
        m_player->i_mirelle_charge -= MatchRules::HoleCharge(m_player->i_cLvl);
        m_earned = {1, 3, MatchRules::HoleStrength(m_player->i_cLvl), damage};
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
            if (!TakeLanding(Kind::Bomb, cell, info.bID)) return false;
            GC::GC_TileMap::AddBombInstance(m_board, m_tiles, cell, info.bID);
            return true;
        case TileType::Diamond:
            if (before == 0 && there.level != Tile::LEVEL_DIAMOND) return false;
            if (!TakeLanding(Kind::Stone, cell, ANY) && !Fall(there)) return false;
            break;
        case TileType::Stone:
            if (TakeLanding(Kind::Stone, cell, -info.level - before)) break;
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
    const auto isHard = [](const Tile& tile) { return tile.level < 0 && tile.level != Tile::LEVEL_BOMB; };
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
        if (m_board.HasCell(near.x, near.y)) l_landings.push_back({Kind::Stone, near, Tuning().i_surv_stone_init_lvl});
    }
    return true;
}

bool FollowedBoard::Land(const GhostEvent::_fl& flask) {
    const Cell cell{flask.x, flask.y};
    const bool isB = flask.type == MatchRules::FLASK_B;
    const std::optional<Landing> landing =
        TakeLanding(isB ? Kind::FlaskB : Kind::FlaskC, cell, Landing::ValueOfFlask(flask.from, flask.stype));
    if (!landing || !m_board.HasCell(cell.x, cell.y)) return false;
    MoveArg changes;
    if (isB) {
        const std::vector<Cell> line = MatchRules::LineOfFlaskB(m_board, cell.x, cell.y, flask.stype);
        GC::GC_TileMap::RemoveTiles(m_board, m_tiles, line, changes._removes, RemoveType::Flask_B);
        return true;
    }
    const MatchRules::FlaskTarget target = MatchRules::TargetOfFlaskC(m_board, cell.x, cell.y, flask.stype);
    if (!target.b_isHit) return true;
    Tile& tile = m_board.GetTile(target.m_cell);
    tile.level = MatchRules::LevelAfterFlaskC(tile.level, landing->i_lost);
    return true;
}

bool FollowedBoard::Damage(int points) {
    if (points > i_damage) return false;
    i_damage -= points;
    MoveArg changes;
    MatchRules::ChipStones(m_board, m_tiles, points, changes._levels, changes._removes);
    return true;
}

void FollowedBoard::CatchUp(int falls, double thrownBefore) {
    const auto isDue = [=](const Landing& landing) { return landing.d_since < thrownBefore; };
    std::vector<Landing> due;
    std::ranges::copy_if(l_landings, std::back_inserter(due), isDue);
    for (; i_falls + i_explosions < falls; ++i_falls) {
        const Cell cell{Random::Shared().Int(0, m_board.size_x), Random::Shared().Int(0, m_board.size_y)};
        due.push_back({Kind::Stone, cell, Tuning().i_surv_stone_init_lvl});
    }
    for (const Landing& landing : due) {
        const Cell cell = landing.m_cell;
        const int from = landing.i_value / 4, stype = landing.i_value % 4;
        if (landing.m_kind == Kind::FlaskB) Land({MatchRules::FLASK_B, stype, cell.x, cell.y, from});
        if (landing.m_kind == Kind::FlaskC) Land({MatchRules::FLASK_C, stype, cell.x, cell.y, from});
        if (!m_board.HasCell(cell.x, cell.y)) continue;
        const Tile& there = m_board.GetTile(cell);
        if (there.level == Tile::LEVEL_DIAMOND || there.level == Tile::LEVEL_BOMB) continue;
        if (landing.m_kind == Kind::Bomb) GC::GC_TileMap::AddBombInstance(m_board, m_tiles, cell, landing.i_value);
        if (landing.m_kind != Kind::Stone) continue;
        GC::GC_TileMap::AddTileInstance(m_board, m_tiles, cell, MatchRules::LevelAfterStone(there, landing.i_value));
    }
    std::erase_if(l_landings, isDue);
    Remember(Now());
}

bool FollowedBoard::Build() {
    std::vector<Cell> empty;
    m_board.GetEmpties(empty);
    if (empty.empty()) return false;
    const int cell = Random::Shared().Int(0, static_cast<int>(empty.size()));
    GC::GC_TileMap::AddTileInstance(m_board, m_tiles, empty[static_cast<size_t>(cell)], 1);
    return true;
}

// If two are alike, takes the one that has to be told.
std::optional<FollowedBoard::Landing> FollowedBoard::TakeLanding(Landing::Kind kind, Cell cell, int value) {
    auto alike =
        l_landings | std::views::filter([&](const Landing& landing) {
            return landing.m_kind == kind && landing.m_cell == cell && (value == ANY || landing.i_value == value);
        });
    const auto found = std::ranges::min_element(alike, {}, &Landing::d_since);
    if (found == alike.end()) return {};
    const Landing landing = *found;
    l_landings.erase(found.base());
    return landing;
}
