#include "game/rules/BoardText.h"

#include "game/rules/GC_TileMap.h"
#include "game/rules/GameUtilsBase.h"

#include <charconv>
#include <sstream>

namespace {

using Type = TileProperty::TILE_TYPE;

struct ParsedCell {
    int level = 0;
    Type type = Type::TILE;
    int layers = 0;
};

bool ReadNumber(std::string_view text, int& number) {
    const auto [stop, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && stop == text.data() + text.size() && std::abs(number) < 100;
}

bool ReadContent(std::string_view text, int& level) {
    if (text == ".") return true;
    if (text == "D" || text == "B") {
        level = GameUtilsBase::TileTypeSpToLvl(text == "D" ? TileType::Diamond : TileType::Bomb);
        return true;
    }
    if (!text.starts_with('s')) return ReadNumber(text, level);
    if (!ReadNumber(text.substr(1), level) || level <= 0 || level >= -Tile::LEVEL_DIAMOND) return false;
    level = GameUtilsBase::TileTypeStoneToLvl(level);
    return true;
}

bool ParseCell(std::string_view text, ParsedCell& parsed) {
    if (text == "#") {
        parsed.type = Type::UNFILLED;
        return true;
    }
    if (text.starts_with('x')) {
        parsed.type = Type::UNMOVABLE;
        text.remove_prefix(1);
    }
    while (text.starts_with('~') && parsed.type != Type::UNMOVABLE && parsed.layers < 2) {
        parsed.type = Type::FREEZE;
        ++parsed.layers;
        text.remove_prefix(1);
    }
    return ReadContent(text, parsed.level);
}

std::vector<std::vector<std::string>> SplitRows(std::string text) {
    std::replace(text.begin(), text.end(), '/', '\n');
    std::replace(text.begin(), text.end(), ',', ' ');
    std::vector<std::vector<std::string>> rows;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::vector<std::string> row;
        for (std::string word; words >> word;) row.push_back(word);
        if (!row.empty()) rows.push_back(row);
    }
    return rows;
}

void Put(const ParsedCell& parsed, Cell cell, TileMap& tileMap, TileInstances& tileInstances) {
    if (parsed.type != Type::TILE) {
        auto property = std::make_shared<TileProperty>();
        property->id = GameUtilsBase::Tile2Int(cell.x, cell.y);
        property->level = parsed.level;
        property->type = parsed.type;
        property->count = parsed.layers;
        if (parsed.type == Type::FREEZE) property->rewindData = {parsed.type, parsed.layers};
        tileMap.GetTile(cell).tileProperty = property;
    }
    if (parsed.level == Tile::LEVEL_BOMB) {
        GC::GC_TileMap::AddBombInstance(tileMap, tileInstances, cell, 0);
    } else if (parsed.level != 0) {
        GC::GC_TileMap::AddTileInstance(tileMap, tileInstances, cell, parsed.level);
    }
}

std::string FormatCell(const Tile& tile) {
    std::string text;
    if (tile.tileProperty) {
        const TileProperty& property = *tile.tileProperty;
        if (property.type == Type::UNFILLED && tile.b_empty()) return "#";
        if (property.type == Type::UNMOVABLE) text = "x";
        if (property.type == Type::FREEZE) text.assign(static_cast<size_t>(property.count), '~');
    }
    if (tile.b_empty()) return text + ".";
    switch (GameUtilsBase::GetTileType(tile.level)) {
        case TileType::Diamond: return text + "D";
        case TileType::Bomb: return text + "B";
        case TileType::Stone: return text + "s" + std::to_string(-tile.level);
        default: return text + std::to_string(tile.level);
    }
}

}  // namespace

bool BoardText::Read(const std::string& text, TileMap& tileMap, TileInstances& tileInstances, std::string& error) {
    const auto rows = SplitRows(text);
    const int side = static_cast<int>(rows.size());
    if (side < 4 || side > TileMap::MAX_SIDE) {
        error = fmt::format("{} rows: a board has 4, 5 or 6", side);
        return false;
    }
    TileMap newMap;
    TileInstances newInstances;
    newMap.Init(side, side);
    for (int row = 0; row < side; ++row) {
        const auto& cells = rows[static_cast<size_t>(row)];
        if (static_cast<int>(cells.size()) != side) {
            error = fmt::format("row {}: {} cells instead of {}", row + 1, cells.size(), side);
            return false;
        }
        for (int x = 0; x < side; ++x) {
            ParsedCell parsed;
            if (!ParseCell(cells[static_cast<size_t>(x)], parsed)) {
                error =
                    fmt::format("row {}, cell {}: unknown text '{}'", row + 1, x + 1, cells[static_cast<size_t>(x)]);
                return false;
            }
            Put(parsed, {x, side - 1 - row}, newMap, newInstances);
        }
    }
    tileMap = std::move(newMap);
    tileInstances = std::move(newInstances);
    return true;
}

std::string BoardText::Write(const TileMap& tileMap) {
    std::string text;
    if (tileMap.ll_tiles.empty()) return text;
    for (int y = tileMap.size_y - 1; y >= 0; --y) {
        for (int x = 0; x < tileMap.size_x; ++x) {
            text += fmt::format("{:>4}", FormatCell(tileMap.GetTile(x, y)));
        }
        text += "\n";
    }
    return text;
}
