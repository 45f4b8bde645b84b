#include "game/rules/GC_TileMap.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "game/records/Chars.h"
#include "game/rules/GameUtilsBase.h"
#include "game/rules/GhostPlayer.h"
#include "game/rules/RulesSession.h"
#include "game/rules/random/Picks.h"

#include <cassert>

namespace GC {

GC_TileMap::GC_TileMap(RulesSession* session) : m_host(&m_headless), m_session(session) {
    _poss.reserve(TileMap::MAX_CELLS);
    _aret_emptyTiles.reserve(TileMap::MAX_CELLS);
}

void GC_TileMap::Init() {
    self_tileMap.Init();
    d_self_tileInstances.Clear();
    _pool_cre_info.fill({});
    _pool_mv_info.fill({});
    _pool_cre_info_index = _pool_mv_info_index = 0;
}

void GC_TileMap::Update() {
    if (f_timer > 0) f_timer = std::max(0.0f, f_timer - Clock::FrameTime());
}

void GC_TileMap::Init(TileMap map, int ID) {
    Init();
    self_tileMap = std::move(map);
    self_tileMap.i_ID_index = ID;
    for (const std::vector<Tile>& column : self_tileMap.ll_tiles) {
        for (const Tile& tile : column) {
            if (tile.b_empty()) continue;
            self_tileMap.ReserveID(tile.ID);
            d_self_tileInstances.Set(tile.ID, tile.Position());
        }
    }
    CheckIDMap(self_tileMap, d_self_tileInstances);
}

void GC_TileMap::SetHost(IBoardHost* host) { m_host = host ? host : &m_headless; }

// --- Sizes and players

void GC_TileMap::SetSize(TileMap& tileMap, const std::string& cID) {
    const int side = Character::BoardSideOf(cID);
    tileMap.Init(side, side);
    if (&tileMap != &self_tileMap) return;
    d_self_tileInstances.Clear();
    m_host->SetShadow(side);
}

void GC_TileMap::SetSize(int x, int y) {
    self_tileMap.Init(x, y);
    d_self_tileInstances.Clear();
    ApplyStageObstacles();
}

// Done here instead of in the view, because obstacles also apply without a window.
void GC_TileMap::ApplyStageObstacles() {
    constexpr int STAGE_SIZE = 4;  // of all stages
    if (!m_session || !m_session->IsLevelMode()) return;
    for (std::vector<Tile>& column : self_tileMap.ll_tiles) {
        for (Tile& tile : column) {
            if (tile.x < STAGE_SIZE && tile.y < STAGE_SIZE)
                tile.tileProperty = m_session->GetTileProperty(STAGE_SIZE * tile.x + tile.y);
        }
    }
}

TileMap* GC_TileMap::TileMapOf(const std::string& uID) {
    if (uID.empty() || (m_session && uID == m_session->SelfID())) return &self_tileMap;
    if (GhostPlayer* player = m_session ? m_session->FindPlayer(uID) : nullptr) return &player->tileMap;
    Log::Error("TileMapOf no _uID:{0},have:{1}", uID, m_session ? m_session->PlayerIDs() : "");
    return nullptr;
}

TileInstances* GC_TileMap::TileInstanceOf(const std::string& uID) {
    if (uID.empty() || (m_session && uID == m_session->SelfID())) return &d_self_tileInstances;
    GhostPlayer* player = m_session ? m_session->FindPlayer(uID) : nullptr;
    return player ? &player->d_tileInstances : nullptr;
}

void GC_TileMap::SyncSelf(const GhostIDSync& data) {
    self_tileMap.Sync(data.sync, d_self_tileInstances);
    CheckIDMap(self_tileMap, d_self_tileInstances);
}

// --- Placing

CreateEventInfo& GC_TileMap::NextCreateInfo() {
    CreateEventInfo& info = _pool_cre_info[_pool_cre_info_index];
    _pool_cre_info_index = (_pool_cre_info_index + 1) % _pool_cre_info.size();
    return info;
}

bool GC_TileMap::AddRandomEmptyTile(TileMap& tileMap, TileInstances& tileInstances, int level,
                                    std::vector<CreateEventInfo>& creates) {
    tileMap.GetEmpties(_aret_emptyTiles);
    if (_aret_emptyTiles.empty()) return false;
    _poss.clear();
    Tarvik::Utils::PickFromList(_aret_emptyTiles, 1, _poss);
    AddSpecialTile(tileMap, tileInstances, level, _poss.front(), creates);
    return true;
}

bool GC_TileMap::AddRandomEmptyTile(int level, std::vector<CreateEventInfo>& creates) {
    return AddRandomEmptyTile(self_tileMap, d_self_tileInstances, level, creates);
}

void GC_TileMap::AddTile(TileMap& tileMap, TileInstances& tileInstances, int x, int y, int level,
                         std::vector<CreateEventInfo>& creates, CreateType type, int belong) {
    const std::string id = AddTileInstance(tileMap, tileInstances, {x, y}, level, {}, belong);
    creates.push_back(NextCreateInfo().Init(id, x, y, level, type, belong));
    CheckIDMap(tileMap, tileInstances);
}

void GC_TileMap::AddBomb(TileMap& tileMap, TileInstances& tileInstances, int x, int y, int /*level*/,
                         std::vector<CreateEventInfo>& creates, int bID, CreateType type) {
    const std::string id = AddBombInstance(tileMap, tileInstances, {x, y}, bID);
    creates.push_back(NextCreateInfo().InitBomb(id, x, y, bID, type));
    CheckIDMap(tileMap, tileInstances);
}

void GC_TileMap::AddSpecialTile(TileMap& tileMap, TileInstances& tileInstances, int level, Cell position,
                                std::vector<CreateEventInfo>& creates) {
    AddTile(tileMap, tileInstances, position.x, position.y, level, creates);
}

void GC_TileMap::AddTileWithLevelMode(const TileProperty& tileProperty, Cell position,
                                      std::vector<CreateEventInfo>& creates) {
    AddSpecialTile(self_tileMap, d_self_tileInstances, tileProperty.level, position, creates);
}

// --- Basic operations

namespace {

// Clears the cell for the new id, so that the id map stays correct.
void ClearFor(const std::string& id, TileMap& tileMap, TileInstances& tileInstances, Tile& tile) {
    if (!tile.b_empty()) {
        tileInstances.Remove(tile.ID);
        tile.Empty();
    }
    Tile* other = tileMap.FindTile(tileInstances, id);
    if (!tileInstances.Contains(id)) return;
    Log::Error("Already Contains key: {}", id);
    if (other && other->ID == id) other->Empty();
}

std::string NextID(TileMap& tileMap) { return std::to_string(tileMap.i_ID_index++); }

}  // namespace

std::string GC_TileMap::AddTileInstance(TileMap& tileMap, TileInstances& tileInstances, Cell position, int level,
                                        const std::string& fixedID, int belong) {
    std::string id = fixedID.empty() ? NextID(tileMap) : fixedID;
    Tile& tile = tileMap.GetTile(position);
    ClearFor(id, tileMap, tileInstances, tile);
    tile.Create(id, level, belong);
    tileInstances.Set(id, position);
    return id;
}

std::string GC_TileMap::AddBombInstance(TileMap& tileMap, TileInstances& tileInstances, Cell position, int bID,
                                        const std::string& fixedID) {
    std::string id = fixedID.empty() ? NextID(tileMap) : fixedID;
    Tile& tile = tileMap.GetTile(position);
    ClearFor(id, tileMap, tileInstances, tile);
    tile.CreateBomb(id, bID, -1);
    tileInstances.Set(id, position);
    return id;
}

void GC_TileMap::RemoveTileInstance(TileMap& tileMap, TileInstances& tileInstances, const std::string& ID) {
    Tile* tile = tileMap.FindTile(tileInstances, ID);
    if (!Ensure(tile, "Does not contains key: {}", ID)) return;
    tileInstances.Remove(ID);  // first, because the id may be a reference to the tile's own text
    tile->Empty();
}

Tile& GC_TileMap::ChangeTileInstance(TileMap& tileMap, TileInstances& tileInstances, Tile& tile, int toX, int toY) {
    return ChangeTileInstance(tileMap, tileInstances, tile, toX, toY, tile.level);
}

Tile& GC_TileMap::ChangeTileInstance(TileMap& tileMap, TileInstances& tileInstances, Tile& tile, int toX, int toY,
                                     int level) {
    Tile& target = tileMap.GetTile(toX, toY);
    assert(&target != &tile);
    if (!target.b_empty()) tileInstances.Remove(target.ID);
    target.ID = tile.ID;
    target.level = level;
    target.bID = tile.bID;
    target.belong = tile.belong;
    tileInstances.Set(target.ID, {toX, toY});
    tile.Empty();
    return target;
}

void GC_TileMap::SwapTileInstance(TileMap& /*tileMap*/, TileInstances& tileInstances, Tile& tileA, Tile& tileB) {
    std::swap(tileA.ID, tileB.ID);
    std::swap(tileA.level, tileB.level);
    std::swap(tileA.belong, tileB.belong);
    std::swap(tileA.bID, tileB.bID);
    tileInstances.Set(tileA.ID, tileA.Position());
    tileInstances.Set(tileB.ID, tileB.Position());
}

void GC_TileMap::SwapTileInstance(Tile& tileA, Tile& tileB) {
    SwapTileInstance(self_tileMap, d_self_tileInstances, tileA, tileB);
}

// --- Checking the id map

bool GC_TileMap::IsIDMapRight(const TileMap& tileMap, const TileInstances& tileInstances) {
    int count = 0;
    for (const std::vector<Tile>& column : tileMap.ll_tiles) {
        for (const Tile& tile : column) {
            if (tile.b_empty()) continue;
            const Cell* cell = tileInstances.Find(tile.ID);
            if (!cell || *cell != tile.Position()) return false;
            ++count;
        }
    }
    return count == tileInstances.Count();
}

void GC_TileMap::CheckIDMap([[maybe_unused]] const TileMap& tileMap,
                            [[maybe_unused]] const TileInstances& tileInstances) {
    assert(!b_checkIDMap || IsIDMapRight(tileMap, tileInstances));
}

}  // namespace GC
