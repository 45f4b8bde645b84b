#include "game/rules/GameUtilsBase.h"
#include "engine/base/Enums.h"
#include "engine/base/Log.h"
#include "game/records/Chars.h"
#include "game/rules/tuning/GameTuning.h"

namespace {
constexpr std::array<std::string_view, 4> FIRST_FOUR_CHARACTERS{Chars::hathren, Chars::quiller, Chars::mirelle,
                                                                Chars::renkin};
}

TileType GameUtilsBase::GetTileType(int level) {
    if (level > 0) return TileType::Building;
    if (level == 0) return TileType::Empty;
    if (level == Tile::LEVEL_DIAMOND) return TileType::Diamond;
    if (level == Tile::LEVEL_BOMB) return TileType::Bomb;
    return TileType::Stone;
}

int GameUtilsBase::TileTypeSpToLvl(TileType type) {
    if (type == TileType::Diamond) return Tile::LEVEL_DIAMOND;
    if (type == TileType::Bomb) return Tile::LEVEL_BOMB;
    static constexpr EnumNames<TileType> NAMES{"Building", "Empty", "Stone", "Diamond", "Bomb"};
    Log::Error("cannot convert tile type to level: {}", NAMES[type]);
    return 0;
}

bool GameUtilsBase::IsMergeable(const Tile& tile_last, const Tile& tile) {
    const TileType lastType = GetTileType(tile_last.level);
    const TileType type = GetTileType(tile.level);
    if (lastType == TileType::Stone && type == TileType::Stone) return true;
    if (lastType != TileType::Building || type != TileType::Building) return false;
    if (tile_last.level == tile.level) return true;

    const int top = GameTuning::Instance().i_levels;
    return tile.level >= top && tile_last.level >= top && tile.level + tile_last.level < 256;
}

int GameUtilsBase::RotateBoard(int size, int x, int y, Cell& first, Cell& final, bool anticlockwise) {
    // Distance to the edge, which is the number of the cell's ring.
    const int near = std::min({x, y, size - 1 - x, size - 1 - y});
    const int far = size - 1 - near;
    if (anticlockwise) {
        final = {size - 1 - y, x};
        if (y == near)
            first = {far, near};
        else if (x == near)
            first = {near, near};
        else if (y == far)
            first = {near, far};
        else
            first = {far, far};
    } else {
        final = {y, size - 1 - x};
        if (y == near)
            first = {near, near};
        else if (x == near)
            first = {near, far};
        else if (y == far)
            first = {far, far};
        else
            first = {far, near};
    }
    return far - near;
}

// --- characters

int GameUtilsBase::cID2Index(std::string_view characterID) {
    const auto found = std::ranges::find(FIRST_FOUR_CHARACTERS, characterID);
    return found == FIRST_FOUR_CHARACTERS.end() ? 0 : static_cast<int>(found - FIRST_FOUR_CHARACTERS.begin());
}

std::string GameUtilsBase::Index2CID(int index) {
    return std::string(FIRST_FOUR_CHARACTERS[static_cast<size_t>(std::max(index % 4, 0))]);
}

std::string GameUtilsBase::DefaultSkin(std::string_view characterID) {
    std::string skin(characterID);
    std::replace(skin.begin(), skin.end(), 'c', 's');
    return skin + "_1";
}
