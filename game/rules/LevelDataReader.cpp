#include "game/rules/LevelDataReader.h"

#include "engine/base/Enums.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Resources.h"

#include <stdexcept>

namespace {

enum Field : size_t { INDEX_ID, INDEX_MAPID, INDEX_TILE_BASE, INDEX_RESTRICT, INDEX_TARGET, FIELDS };

// Caught in ParseLevelData, which logs it.
struct ParseError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

std::string_view GetValue(std::string_view text, size_t index, char symbol) {
    const auto parts = Parse::Split(text, symbol);
    if (index >= parts.size()) throw ParseError(fmt::format("'{}' has no '{}'", text, symbol));
    return parts[index];
}

int ReadInt(std::string_view text) {
    const std::optional<int> number = Parse::Int(text);
    if (!number) throw ParseError(fmt::format("'{}' is not a number", text));
    return *number;
}

float ReadFloat(std::string_view text) {
    const std::optional<float> number = Parse::Float(text);
    if (!number) throw ParseError(fmt::format("'{}' is not a number", text));
    return *number;
}

// Items are "key:value", separated by "|".
template <class Take>
void ForEachItem(std::string_view items, Take take) {
    if (items.empty()) return;
    for (const std::string_view item : Parse::Split(items, '|')) take(GetValue(item, 0, ':'), GetValue(item, 1, ':'));
}

void ParseMapConf(std::string_view value, LevelConfigData& data) {
    if (!Ensure(!value.empty(), "stages: {} has no country", data.id)) {
        data.mapSize = 0;
        return;
    }
    const auto parts = Parse::Split(value, ',');
    data.mapid = parts[0];
    for (char& letter : data.mapid) {
        if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - 'a' + 'A');
    }
    const int side = parts.size() > 1 ? Parse::Int(parts[1]).value_or(0) : 0;
    data.mapSize = side == 0 ? LevelConfigData::SIDE : side;
}

void ParseBase(std::string_view value, LevelConfigData& data) {
    const auto parts = Parse::Split(value, ',');
    data.RandomBaseTileLevel = ReadInt(parts[0]);
    if (parts.size() > 1) data.BaseHighRatio = ReadFloat(parts[1]);
}

void ParseRestricts(std::string_view value, LevelConfigData& data) {
    if (value.empty()) return;
    LevelRestrict& restricts = data.restricts.emplace();
    ForEachItem(value, [&](std::string_view key, std::string_view what) {
        if (key == "t") restricts.time = ReadInt(what);
        if (key == "i") restricts.BarredItemList = what;
    });
}

void ParseTarget(std::string_view value, LevelConfigData& data) {
    Ensure(!value.empty(), "stages: {} has no aim", data.id);
    LevelTarget& target = data.target;
    ForEachItem(value, [&](std::string_view key, std::string_view what) {
        if (key == "s") target.score = ReadInt(what);
        if (key == "i") target.clearFreezeCount = ReadInt(what) >= 0;
        if (key != "l") return;
        const auto numbers = Parse::Split(what, ',');
        for (size_t i = 0; i + 1 < numbers.size(); i += 2) {
            target.buildingTarget.push_back({ReadInt(numbers[i]), ReadInt(numbers[i + 1])});
        }
    });
}

TileProperty::TILE_TYPE ReadType(std::string_view name) {
    constexpr EnumNames<TileProperty::TILE_TYPE> NAMES{"TILE", "UNFILLED", "UNMOVABLE", "FREEZE", "NONE"};
    const auto found = std::ranges::find(NAMES, name);
    if (found == NAMES.end()) throw ParseError(fmt::format("no cell is a '{}'", name));
    return static_cast<TileProperty::TILE_TYPE>(found - NAMES.begin());
}

void ParseTilePropertyParams(std::string_view items, TileProperty& cell) {
    constexpr auto FREEZE = TileProperty::TILE_TYPE::FREEZE;
    ForEachItem(items, [&](std::string_view key, std::string_view what) {
        if (key == "l") cell.level = ReadInt(what);
        if (key == "t") {
            cell.type = ReadType(what);
            if (cell.type == FREEZE) cell.rewindData.type = FREEZE;
        }
        if (key == "c") {
            cell.count = ReadInt(what);
            if (cell.rewindData.type == FREEZE) cell.rewindData.count = cell.count;
            if (cell.type == FREEZE) cell.count = std::min(cell.count, 2);
        }
    });
}

void ParseTileProperties(std::string_view text, LevelConfigData& data) {
    const auto cells = Parse::Split(text, '@');
    if (!Ensure(cells.size() == data.tileProperties.size(), "stages: {} has {} cells instead of {}", data.id,
                cells.size(), data.tileProperties.size())) {
        return;
    }
    for (size_t i = 0; i < cells.size(); ++i) {
        const std::string_view items = GetValue(cells[i], 1, '=');
        if (items.empty()) continue;
        data.tileProperties[i] = std::make_shared<TileProperty>();
        data.tileProperties[i]->id = ReadInt(GetValue(cells[i], 0, '='));
        ParseTilePropertyParams(items, *data.tileProperties[i]);
    }
}

LevelConfigData ParseText(std::string_view text) {
    const auto parts = Parse::Split(text, '#');
    if (parts.size() != 2) throw ParseError("a text has two parts, with one '#' between");
    const auto fields = Parse::Split(parts[0], '@');
    if (fields.size() < FIELDS) throw ParseError("fields are missing");

    LevelConfigData data;
    data.id = GetValue(fields[INDEX_ID], 1, '=');
    ParseMapConf(GetValue(fields[INDEX_MAPID], 1, '='), data);
    ParseBase(GetValue(fields[INDEX_TILE_BASE], 1, '='), data);
    ParseRestricts(GetValue(fields[INDEX_RESTRICT], 1, '='), data);
    ParseTarget(GetValue(fields[INDEX_TARGET], 1, '='), data);
    ParseTileProperties(parts[1], data);
    return data;
}

}  // namespace

std::optional<LevelConfigData> LevelDataReader::Load(int levelId) {
    if (!Ensure(levelId > 0, "LevelId need >= 1")) return std::nullopt;
    const std::string path = fmt::format("LevelMode/level{}", levelId);
    const auto text = Resources::Has<std::string>(path) ? Resources::Load<std::string>(path) : nullptr;
    if (!Ensure(text, "levelId {}is not exist! please check your level file!", levelId)) return std::nullopt;
    return ParseLevelData(*text);
}

std::optional<LevelConfigData> LevelDataReader::ParseLevelData(std::string_view text) {
    try {
        return ParseText(Parse::Trim(text));
    } catch (const ParseError& error) {
        Log::Error("Oh,Dear,It must be some wrong,please check your level data qucikly![level data] {}", error.what());
        return std::nullopt;
    }
}
