/*
 * Decides whether a tool can be used, takes its payment and has GameController change the board.
 * Rewind, Remove2 and Shuffle do this in one call. The others open a selection with a list of
 * excluded cells, and FinishSelection or FinishSelection2 later checks the chosen cells and acts.
 * Payment waits until then, so a cancelled selection costs nothing. The use counters belong to one
 * game and set both the remaining perks and the gem price.
 */
#include "game/session/GC_Power.h"

#include <limits>

#include "engine/base/Log.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/Purse.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/Callback.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/world/BuildShopCellData.h"
#include "game/model/world/KeshShopBuildingController.h"
#include "game/session/GameController.h"

namespace GC {

// Pointers to members let the same payment code serve four tools: they are applied to this object,
// to PlayerData and to GameSettings.
struct GC_Power::Tool {
    int GC_Power::* m_paidUses;  // counter of uses paid with gems
    int GC_Power::* m_freeUses;  // counter of uses paid by perks
    int PlayerData::* m_ownedUses;
    int GameSettings::* m_price;
};

namespace {

bool IsEmptyCell(const Tile& tile) { return tile.b_empty() && !tile.UnMoveableForever(); }

// Frozen tiles stay on the board but count as fixed, so Remove can't take them.
bool IsLoose(const Tile& tile) { return !tile.b_empty() && !tile.UnMoveableForever() && !tile.Freeze(); }

bool IsRemovable(const Tile& tile) { return GameUtils::IsBuilding(tile) && IsLoose(tile); }

}  // namespace

const TileMap& GC_Power::Board() const { return m_gc()->gc_tileMap.self_tileMap; }

// The limit moves with BaseTileLvl: if that is 2, plain tiles of level 1 and 2 are low and level 3
// is high.
bool GC_Power::IsLow(const Tile& tile) const {
    return !tile.b_empty() && tile.IsPlain() && tile.level <= m_gc()->BaseTileLvl();
}

template <class Match>
bool GC_Power::HasTile(Match match) const {
    // Stops at the first match. A predicate that returns false every time therefore visits the
    // whole board, which FindUpgradeExcludes relies on.
    return std::ranges::any_of(Board().ll_tiles,
                               [&](const auto& column) { return std::ranges::any_of(column, match); });
}

// Clearing the counters brings gem prices back to their base and renews the perks for the new
// game. Owned tools are in PlayerData and stay as they are.
void GC_Power::Init() {
    i_used_rewind = i_used_remove = i_used_remove2 = i_used_upgrade = i_used_remove_stone = 0;
    i_used_rewind_free = i_used_remove_free = i_used_remove2_free = i_used_upgrade_free = 0;
    i_used_remove_stone_free = 0;
    b_openedSelection = false;
}

// --- What a use costs

const GC_Power::Tool& GC_Power::ToolOf(Type type) {
    // The rows must keep the order of the first four values of Type, because the type is used as
    // the index. Any later type makes at() throw, so Shuffle, Swap and the rest must not get here.
    static constexpr std::array<Tool, 4> TOOLS{{
        {&GC_Power::i_used_rewind, &GC_Power::i_used_rewind_free, &PlayerData::rewind_count,
         &GameSettings::i_cost_rewind},
        {&GC_Power::i_used_remove, &GC_Power::i_used_remove_free, &PlayerData::remove_count,
         &GameSettings::i_cost_remove},
        {&GC_Power::i_used_remove2, &GC_Power::i_used_remove2_free, &PlayerData::renew_count,
         &GameSettings::i_cost_remove2},
        {&GC_Power::i_used_upgrade, &GC_Power::i_used_upgrade_free, &PlayerData::upgrade_count,
         &GameSettings::i_cost_upgrade},
    }};
    return TOOLS.at(static_cast<size_t>(type));  // other tools have no price
}

int GC_Power::FreeUsesLeft(const Tool& tool) const {
    const PlayerData& data = PlayerData::Instance();
    // The perks don't add up: with both, the larger one counts. After 3 free uses of a tool, five
    // leave 2 and two leave 0.
    const int each = data.b_freeItemFiveTimes ? 5 : data.b_freeItemTwoTimes ? 2 : 0;
    // The counter can exceed the allowance, for instance 5 uses against a perk of 2, so the result
    // is kept from going negative.
    return std::max(each - this->*tool.m_freeUses, 0);
}

int GC_Power::Left(Type type) const {
    const Tool& tool = ToolOf(type);
    // A copy, so adding the free uses doesn't change the number of tools the player owns.
    int left = PlayerData::Instance().*tool.m_ownedUses;
    PlayerData::AddClamped(left, FreeUsesLeft(tool));
    return left;
}

int GC_Power::Cost(Type type) const {
    const Tool& tool = ToolOf(type);
    // Multiplies the base price by 2 for each use already paid with gems: a base of 50 after 3
    // such uses costs 400. The calculation is in double, so many uses reach the limit below
    // instead of overflowing int.
    const double price = std::ldexp(GameSettings::Instance().*tool.m_price, this->*tool.m_paidUses);
    return static_cast<int>(std::min<double>(price, std::numeric_limits<int>::max()));
}

bool GC_Power::TryPay(Type type, bool _b_isFree) {
    if (_b_isFree) return true;
    const Tool& tool = ToolOf(type);
    PlayerData& data = PlayerData::Instance();
    // Perks go first because they are renewed with each game, while owned tools would be gone for
    // good. Gems are touched only when both have run out.
    if (FreeUsesLeft(tool) > 0) {
        ++(this->*tool.m_freeUses);
    } else if (data.*tool.m_ownedUses > 0) {
        --(data.*tool.m_ownedUses);
    } else {
        // The purse leaves saving to the caller, which is why users of TryPay hold a SaveBatch
        // while they pay.
        if (!Purse::Take({.i_gems = Cost(type)}, Purse::Saving::ByCaller)) return false;
        // Raised only after the gems were taken, so a refused payment doesn't double the next
        // price.
        ++(this->*tool.m_paidUses);
    }
    return true;
}

void GC_Power::Announce(Type type, bool _b_isFree) {
    OnUsedPower(type);
    // Listeners of OnUsedPowerPaid hear only of uses that no reward paid for; perks and owned
    // tools count as paid here.
    if (!_b_isFree) Tarvik::Utils::Callback(OnUsedPowerPaid, type);
}

// --- Whether a tool can be used now

bool GC_Power::CanUse(UFOReward tool, bool _b_isFree) {
    switch (tool) {
        case UFOReward::Rewind: return b_canRewind(_b_isFree);
        case UFOReward::Remove: return b_canRemove(_b_isFree);
        case UFOReward::Renew: return b_canRemove2(_b_isFree);
        case UFOReward::Upgrade: return b_canUpgrade(_b_isFree);
        case UFOReward::Swap: return b_canSwap(_b_isFree);
        case UFOReward::Shuffle: return b_canShuffle(_b_isFree);
        default: return true;
    }
}

bool GC_Power::CanUseAny(bool _b_isFree) {
    return b_canRewind(_b_isFree) || b_canRemove(_b_isFree) || b_canRemove2(_b_isFree) || b_canUpgrade(_b_isFree);
}

// The stage names them by number: "1" is Rewind, "4" is Upgrade.
bool GC_Power::IsBarred(Type type) const {
    const LevelRestrict* restricts = m_gc()->IsLevelMode() ? m_gc()->Restricts() : nullptr;
    // The digit is '1' plus the type, so Rewind gives '1' and Upgrade '4'. Later types have no
    // digit in the list and are never barred, nor is anything outside stages.
    return restricts && type <= Type::Upgrade &&
           restricts->BarredItemList.find(static_cast<char>('1' + static_cast<int>(type))) != std::string::npos;
}

bool GC_Power::IsAvailable(Type type, bool _b_isFree) const {
    // A reward replaces payment but doesn't lift a ban of the stage. Without a reward this asks
    // Left, so only the four tools in ToolOf's table may be passed.
    return !IsBarred(type) && (_b_isFree || CanAfford(type));
}

bool GC_Power::b_canRewind(bool _b_isFree) {
    return IsAvailable(Type::Rewind, _b_isFree) && !m_gc()->gc_stack.l_stack.IsEmpty();
}

bool GC_Power::b_canRemove(bool _b_isFree) { return IsAvailable(Type::Remove, _b_isFree) && HasTile(IsRemovable); }

// At least one tile must remain.
bool GC_Power::b_canRemove2(bool _b_isFree) {
    const auto isLow = [this](const Tile& tile) { return IsLow(tile); };
    const auto isHigh = [this](const Tile& tile) { return !tile.b_empty() && tile.IsPlain() && !IsLow(tile); };
    return IsAvailable(Type::Remove2, _b_isFree) && HasTile(isLow) && HasTile(isHigh);
}

bool GC_Power::b_canUpgrade(bool _b_isFree) {
    // Refreshes _upgrade_excludes, which Upgrade passes on right afterwards. If the list is
    // shorter than the number of cells, at least one building can be upgraded.
    FindUpgradeExcludes();
    const auto cells = static_cast<size_t>(Board().size_x * Board().size_y);
    return IsAvailable(Type::Upgrade, _b_isFree) && _upgrade_excludes.size() < cells;
}

bool GC_Power::b_canShuffle(bool _b_isFree) {
    return _b_isFree || PlayerData::Instance().i_coins >= GameSettings::Instance().i_cost_shuffle;
}

// Swapping needs two occupied cells, so one tile alone isn't enough.
bool GC_Power::b_canSwap(bool _b_isFree) { return b_canShuffle(_b_isFree) && Board().GetFilledCount() > 1; }

bool GC_Power::b_canRemoveStone(bool _b_isFree) {
    return (_b_isFree || PlayerData::Instance().i_coins >= Cost_Remove_Stone()) && Board().HasStone();
}

bool GC_Power::b_canPutBuild() const { return HasTile(IsEmptyCell); }

// --- Tools that work immediately

void GC_Power::Rewind(bool _b_isFree) {
    // A stored move isn't sufficient: the session must also be ready to reverse. Both are checked
    // before anything is announced or paid.
    if (!b_canRewind(_b_isFree) || !m_gc()->CanReverse()) return;
    const PlayerData::SaveBatch together;
    Announce(Type::Rewind, _b_isFree);
    AudioSet::playSFX("rewind");
    TryPay(Type::Rewind, _b_isFree);  // always succeeds, because the price was checked above
    m_gc()->Reverse();
}

void GC_Power::Remove2(bool _b_isFree) {
    if (!b_canRemove2(_b_isFree)) return;
    // Lives until the method returns, so the payment and the changed board are saved as one.
    const PlayerData::SaveBatch together;
    Announce(Type::Remove2, _b_isFree);
    AudioSet::playSFX("renew");
    std::vector<Cell> cells;
    // The cells are listed before the board changes; b_canRemove2 has made sure that a higher tile
    // stays behind.
    ListCells(cells, [this](const Tile& tile) { return IsLow(tile); });
    TryPay(Type::Remove2, _b_isFree);
    VantorController::ReportStateTools("3");
    m_gc()->Remove(cells);
}

void GC_Power::Shuffle(bool _b_isFree) {
    if (!b_canShuffle(_b_isFree)) return;
    OnUsedPower(Type::Shuffle);
    m_gc()->Shuffle();
}

// --- Tools that need a cell

template <class Match>
void GC_Power::ListCells(std::vector<Cell>& cells, Match match) const {
    // Emptied first because _upgrade_excludes is filled again and again.
    cells.clear();
    for (const std::vector<Tile>& column : Board().ll_tiles) {
        for (const Tile& tile : column) {
            if (match(tile)) cells.push_back(tile.Position());
        }
    }
}

bool GC_Power::Open(const std::vector<Cell>& excludes, Type type) {
    // Set before the event, so its listeners already find the selection open. The result is true
    // every time, which lets the callers return it directly.
    b_openedSelection = true;
    GameController::OnOpenSelection(excludes, type);
    return true;
}

bool GC_Power::Remove(bool _b_isFree) {
    if (!b_canRemove(_b_isFree)) return false;
    std::vector<Cell> excludes;
    ListCells(excludes, std::not_fn(IsLoose));
    return Open(excludes, Type::Remove);
}

// The highest buildings can't be upgraded.
void GC_Power::FindUpgradeExcludes() {
    int top = 0;
    // Used as a loop over all tiles, not as a question: returning false keeps the search going
    // until the highest level is known.
    HasTile([&top](const Tile& tile) {
        if (!tile.b_empty() && !tile.UnMoveableForever()) top = std::max(top, tile.level);
        return false;
    });
    // With buildings of levels 3, 5 and 5 the top is 5 and only the 3 can be upgraded. If all have
    // the same level, none can, because an upgrade may not exceed the present top.
    ListCells(_upgrade_excludes,
              [top](const Tile& tile) { return !tile.IsPlain() || !GameUtils::IsBuilding(tile) || tile.level >= top; });
}

// The order matters: b_canUpgrade fills the list that Open then sends.
bool GC_Power::Upgrade(bool _b_isFree) { return b_canUpgrade(_b_isFree) && Open(_upgrade_excludes, Type::Upgrade); }

bool GC_Power::RemoveStone(bool _b_isFree) {
    if (!b_canRemoveStone(_b_isFree)) return false;
    std::vector<Cell> excludes;
    ListCells(excludes, std::not_fn(GameUtils::IsStone));
    return Open(excludes, Type::Remove_Stone);
}

bool GC_Power::Swap(bool /*_b_isFree*/) {
    std::vector<Cell> excludes;
    ListCells(excludes, [](const Tile& tile) { return tile.b_empty() || !tile.IsPlain(); });
    return Open(excludes, Type::Swap);
}

bool GC_Power::PutBuild() {
    if (!b_canPutBuild()) return false;
    std::vector<Cell> excludes;
    ListCells(excludes, std::not_fn(IsEmptyCell));
    return Open(excludes, Type::Add);
}

void GC_Power::FinishSelection(int x, int y, Type _type, bool _b_isFree) {
    // Cleared before any check, so even a cell outside the board ends the selection and swipes
    // work again.
    b_openedSelection = false;
    if (!Board().HasCell(x, y)) return;
    const PlayerData::SaveBatch together;  // saves the payment together with the changed board
    switch (_type) {
        case Type::Remove: return FinishRemove({x, y}, _b_isFree);
        case Type::Upgrade: return FinishUpgrade({x, y}, _b_isFree);
        case Type::Remove_Stone: return FinishRemoveStone({x, y});
        case Type::Add: return FinishPutBuild({x, y});
        // Swap needs two cells and ends in FinishSelection2; the remaining types don't open a
        // selection.
        default: return;
    }
}

void GC_Power::FinishRemove(Cell cell, bool _b_isFree) {
    // The cell is checked before paying, so a wrong choice costs nothing, and with too few gems
    // the tile stays.
    if (!IsRemovable(Board().GetTile(cell)) || !TryPay(Type::Remove, _b_isFree)) return;
    Announce(Type::Remove, _b_isFree);
    VantorController::ReportStateTools("2");
    m_gc()->Remove({cell});
    AudioSet::playSFX("remove");
}

void GC_Power::FinishUpgrade(Cell cell, bool _b_isFree) {
    FindUpgradeExcludes();  // the board may have changed during the selection
    const bool isTarget = std::ranges::find(_upgrade_excludes, cell) == _upgrade_excludes.end();
    if (!isTarget || !TryPay(Type::Upgrade, _b_isFree)) return;
    Announce(Type::Upgrade, _b_isFree);
    m_gc()->Upgrade(cell.x, cell.y, 0);
    AudioSet::playSFX("upgrade");
}

void GC_Power::FinishRemoveStone(Cell cell) {
    // There is no payment step here, in line with Cost_Remove_Stone being 0.
    if (!GameUtils::IsStone(Board().GetTile(cell))) return;
    OnUsedPower(Type::Remove_Stone);
    m_gc()->Remove({cell});
    AudioSet::playSFX("remove");
}

void GC_Power::FinishPutBuild(Cell cell) {
    BuildShopCellData* bought = KeshShopBuildingController::curSelected();
    // Set comes last because it acts on the cell; it is reached only with a selected building and
    // an empty cell. If it returns false, the building stays selected for another try.
    if (!bought || !IsEmptyCell(Board().GetTile(cell)) || !bought->Set(cell.x, cell.y)) return;
    KeshShopBuildingController::Deselect();  // each purchase is for one tile
    // IC_AD takes the place of the free flag, so such a building doesn't raise OnUsedPowerPaid.
    Announce(Type::Add, bought->IC_AD);
    AudioSet::playSFX("upgrade");
}

void GC_Power::FinishSelection2(Cell a, Cell b, Type _type, bool /*_b_isFree*/) {
    b_openedSelection = false;
    if (_type != Type::Swap || !Board().HasCell(a.x, a.y) || !Board().HasCell(b.x, b.y)) return;
    OnUsedPower(Type::Swap);
    m_gc()->Swap(a, b);
    AudioSet::playSFX("remove");
}

// --- For screens

bool GC_Power::IsThreeOfFourMapAdded() const {
    // Multiplying both sides avoids fractions: of 25 cells, 19 are enough (76 against 75) and 18
    // are not (72).
    return 4 * Board().GetFilledCount() >= 3 * Board().size_x * Board().size_y;
}

int GC_Power::GetBuildingsNum(int buildingLevel) const {
    int count = 0;
    for (const std::vector<Tile>& column : Board().ll_tiles) {
        // Compares only the level, so any occupied tile of that level counts, whatever its kind.
        count += static_cast<int>(std::ranges::count_if(
            column, [buildingLevel](const Tile& tile) { return !tile.b_empty() && tile.level == buildingLevel; }));
    }
    return count;
}

void GC_Power::ReportVantorTools(std::string_view toolsType, int gems) const {
    static constexpr std::array<std::string_view, 4> TOOL_NAMES{"rewind", "remove", "rebuild", "upgrade"};
    const auto name = std::ranges::find(TOOL_NAMES, toolsType);
    // Codes start at 1, so "rebuild" gives "3". An unknown name is still reported, with an empty
    // code.
    const std::string code = name == TOOL_NAMES.end() ? "" : std::to_string(name - TOOL_NAMES.begin() + 1);
    VantorController::ReportToolsUsage(m_gc()->IsLevelMode() ? "stage" : "single", code, m_gc()->LevelId, gems);
}

}  // namespace GC
