/*
 * Converts stages between an editable text line, the StageLine struct and the packed text that the
 * game reads. StageList::Read goes through the text files of a folder, turns each line into a
 * StageLine with ReadLine, and packs it once as a check. Write is the way back to the editable
 * line, while Stage sends the packed text through the game's own reader. The parsing helpers
 * report bad input by throwing std::runtime_error, which Read turns into a message with file and
 * line.
 */
#include "tools/stages/StageList.h"

#include "engine/data/Format.h"
#include "game/rules/BoardText.h"
#include "game/rules/LevelDataReader.h"

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <stdexcept>

namespace {

// Returns at least one part, even for empty text, and keeps empty parts between neighbouring
// symbols. Two spaces in "3  L4" therefore give three parts, which ReadAims rejects.
std::vector<std::string> Split(std::string_view text, char symbol) {
    std::vector<std::string> parts;
    while (true) {
        const size_t end = text.find(symbol);
        // Trimming drops the padding that Write puts around columns; without it, splitting the
        // tiles column at spaces would give extra parts.
        parts.emplace_back(Parse::Trim(text.substr(0, end)));
        if (end == std::string_view::npos) return parts;
        text.remove_prefix(end + 1);
    }
}

template <class Number>
Number RequireNumber(const std::optional<Number>& number, std::string_view text) {
    if (!number) throw std::runtime_error(fmt::format("'{}' isn't a number", text));
    return *number;
}
int ReadInt(std::string_view text) { return RequireNumber(Parse::Int(text), text); }

// Parses aims such as "ice", "200 points" or "3 L4" (three buildings of level 4).
LevelTarget ReadAims(const std::string& text) {
    LevelTarget target;
    // Empty text still yields one empty aim, which fails the check for two words, so a stage must
    // have at least one aim.
    for (const std::string& aim : Split(text, ',')) {
        if (aim == "ice") {
            target.clearFreezeCount = true;
            continue;
        }
        const auto words = Split(aim, ' ');
        if (words.size() != 2) throw std::runtime_error(fmt::format("'{}' isn't a valid aim", aim));
        if (words[1] == "points") {
            target.score = ReadInt(words[0]);
        } else if (words[1].starts_with('L')) {
            // The text has the count first, but the target stores the level first: "3 L4" becomes
            // {4, 3}.
            target.buildingTarget.push_back({ReadInt(words[1].substr(1)), ReadInt(words[0])});
        } else {
            throw std::runtime_error(fmt::format("'{}' isn't a valid aim", aim));
        }
    }
    return target;
}

// Writes the aims in a fixed order, whatever order they were read in. A score of 0 means that
// there is no score aim.
std::string WriteAims(const LevelTarget& target) {
    std::string text;
    const auto add = [&text](const std::string& aim) { text += (text.empty() ? "" : ", ") + aim; };
    if (target.clearFreezeCount) add("ice");
    for (const auto& [level, count] : target.buildingTarget) add(fmt::format("{} L{}", count, level));
    if (target.score > 0) add(fmt::format("{} points", target.score));
    return text;
}

// Parses limits such as "60 s" or "without 1 3" (numbers of tools).
LevelRestrict ReadLimits(const std::string& text) {
    constexpr std::string_view SECONDS_SUFFIX = " s", WITHOUT_PREFIX = "without ";
    LevelRestrict limits;
    // No limits is valid. Without this return, Split would hand over one empty limit and the loop
    // would throw.
    if (text.empty()) return limits;
    for (const std::string& limit : Split(text, ',')) {
        if (limit.starts_with(WITHOUT_PREFIX)) {
            limits.BarredItemList = limit.substr(WITHOUT_PREFIX.size());
            // Commas already separate the limits, so tools are listed with spaces in the text and
            // with commas in the struct: "without 1 3" is stored as "1,3".
            std::ranges::replace(limits.BarredItemList, ' ', ',');
        } else if (limit.ends_with(SECONDS_SUFFIX)) {
            limits.time = ReadInt(limit.substr(0, limit.size() - SECONDS_SUFFIX.size()));
        } else {
            throw std::runtime_error(fmt::format("'{}' isn't a valid limit", limit));
        }
    }
    return limits;
}

std::string WriteLimits(const LevelRestrict& limits) {
    std::string text = limits.time > 0 ? fmt::format("{} s", limits.time) : "";
    if (limits.BarredItemList.empty()) return text;
    std::string tools = limits.BarredItemList;
    std::ranges::replace(tools, ',', ' ');
    return text + (text.empty() ? "" : ", ") + "without " + tools;
}

// Joins the parts that are set with "|": 60 seconds without tools 1 and 3 gives "t:60|i:1,3", and
// no limits give an empty string.
std::string PackLimits(const LevelRestrict& limits) {
    std::string text = limits.time > 0 ? fmt::format("t:{}", limits.time) : "";
    if (!limits.BarredItemList.empty()) text += (text.empty() ? "i:" : "|i:") + limits.BarredItemList;
    return text;
}

// Buildings become one flat list of level and count pairs. 200 points, three buildings of level 4
// and ice give "s:200|l:4,3|i:1". The "i" stands for ice here, but for barred tools in PackLimits.
std::string PackAims(const LevelTarget& target) {
    std::string text = target.score > 0 ? fmt::format("s:{}", target.score) : "";
    std::string buildings;
    for (const auto& [level, count] : target.buildingTarget) {
        buildings += fmt::format("{}{},{}", buildings.empty() ? "" : ",", level, count);
    }
    if (!buildings.empty()) text += (text.empty() ? "l:" : "|l:") + buildings;
    if (target.clearFreezeCount) text += text.empty() ? "i:1" : "|i:1";
    return text;
}

std::string PackCell(const Tile& tile) {
    using Type = TileProperty::TILE_TYPE;
    // An empty cell packs to an empty string, so Pack writes its number and "=" with nothing after
    // it.
    if (tile.IsPlain()) return tile.level == 0 ? "" : fmt::format("l:{}", tile.level);
    const TileProperty& cell = *tile.tileProperty;
    switch (cell.type) {
        case Type::UNFILLED: return "t:UNFILLED|l:0";
        case Type::FREEZE: return fmt::format("t:FREEZE|c:{}|l:{}", cell.count, cell.level);
        case Type::UNMOVABLE: return fmt::format("t:UNMOVABLE|l:{}", cell.level);
        // Stops with an error instead of silently dropping a tile type that has no packed form
        // here.
        default: throw std::runtime_error(fmt::format("tile type {} can't be packed", static_cast<int>(cell.type)));
    }
}

}  // namespace

StageLine StageList::ReadLine(const std::string& text) {
    const auto columns = Split(text, '|');
    // The limits may be empty, but the "|" before them must still be there to make the sixth
    // column.
    if (columns.size() != 6) throw std::runtime_error("a stage needs six columns");
    const auto tiles = Split(columns[2], ' ');
    if (tiles.size() != 2) throw std::runtime_error("new tiles need a level and a share");
    StageLine line;
    line.i_stageNumber = ReadInt(columns[0]);
    line.s_country = columns[1];
    line.i_baseLevel = ReadInt(tiles[0]);
    line.f_baseLevelRatio = RequireNumber(Parse::Float(tiles[1]), tiles[1]);
    // The board is only stored as text here; mistakes in it come to light when Pack parses it.
    line.s_board = columns[3];
    line.m_target = ReadAims(columns[4]);
    line.m_limits = ReadLimits(columns[5]);
    return line;
}

std::string StageLine::Write() const {
    return fmt::format("{:3} | {} | {} {:<3} | {:47} | {:24} | {}", i_stageNumber, s_country, i_baseLevel,
                       f_baseLevelRatio, s_board, WriteAims(m_target), WriteLimits(m_limits));
}

std::string StageLine::Pack() const {
    TileMap board;
    TileInstances tiles;
    std::string error;
    // Parses the board anew on each call, since the struct holds only its text.
    if (!BoardText::Read(s_board, board, tiles, error)) throw std::runtime_error(error);
    if (board.size_x != LevelConfigData::SIDE) throw std::runtime_error("a board needs four rows of four cells");

    std::string text =
        fmt::format("id={}@map={},{}@base={},{}@limit={}@goal={}", i_stageNumber, s_country, LevelConfigData::SIDE,
                    i_baseLevel, f_baseLevelRatio, PackLimits(m_limits), PackAims(m_target));
    // The first cell follows "#", which ends the header; later ones follow "@", as the header
    // fields do. The result looks like "...@goal=i:1#0=l:2@1=@2=l:1".
    char between = '#';
    // Cells are numbered with y running fastest, so on a board of side 4 cell (1, 2) is number 6,
    // the same index as in SmallBoard.
    for (int x = 0, cell = 0; x < board.size_x; ++x) {
        for (int y = 0; y < board.size_y; ++y, ++cell) {
            text += fmt::format("{}{}={}", between, cell, PackCell(board.GetTile(x, y)));
            between = '@';
        }
    }
    return text;
}

// Going through the packed text means that tools work with the stage just as the game's reader
// understands it.
LevelConfigData StageLine::Stage() const {
    std::optional<LevelConfigData> stage = LevelDataReader::ParseLevelData(Pack());
    if (!stage) throw std::runtime_error("the game can't read the converted stage");
    return *stage;
}

std::vector<StageLine> StageList::Read(const std::filesystem::path& folder) {
    std::vector<StageLine> stages;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (entry.path().extension() != ".txt") continue;
        std::ifstream file(entry.path());
        int number = 0;
        for (std::string text; std::getline(file, text);) {
            // Counts skipped lines too, so that the number in an error message matches the line in
            // the file.
            ++number;
            if (text.empty() || text.starts_with('#')) continue;
            try {
                stages.push_back(ReadLine(text));
                // The result is dropped; the call is there for its exceptions, so that a bad board
                // is reported with its location while the file is being read.
                stages.back().Pack();
            } catch (const std::runtime_error& error) {
                fmt::print(stderr, "{}:{}: {}\n", entry.path().string(), number, error.what());
                std::exit(1);
            }
        }
    }
    // Directory iteration has no specified order, so sorting makes the list independent of how
    // stages are spread over files. Stages with equal numbers may come out in either order.
    std::ranges::sort(stages, {}, &StageLine::i_stageNumber);
    return stages;
}
