/*
 * Fills one GameSettings object and two level tables for the rest of the game. OnCreate publishes
 * the settings through GameSettings, and Init then layers local values, tables and custom
 * configuration. The tables come from CSV text: ReadLevels finds columns by their headings, turns
 * rows into integers and tracks the highest level, and the two loaders convert the result into
 * typed rows plus a dictionary by level. When a fetch finishes, ApplyRemoteConfig updates the
 * saucer's settings and remaps the buildings again.
 */
#include "game/model/player/GameSettingsController.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Csv.h"
#include "engine/data/Format.h"
#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "game/model/player/AppConfigController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/shell/Collections.h"
#include "game/model/world/CountryBuildDataBuilder.h"

REGISTER_COMPONENT(GameSettingsController);

void GameSettingsController::OnCreate() {
    Instance = this;
    // Stored values are read before the object is published, so code that gets it through
    // GameSettings sees them from the start.
    settings.ReadStoredValues();
    GameSettings::SetInstance(&settings);
    DraveloData::OnFetchFinish.Add(this, &GameSettingsController::ApplyRemoteConfig);
}

// The settings are a member and die with this component. Null makes GameSettings fall back to its
// own static object instead of keeping a dangling pointer.
void GameSettingsController::OnDestroy() { GameSettings::SetInstance(nullptr); }

void GameSettingsController::Init() {
    settings.InitUfoSettingsFromLocal();
    LoadMPLv_CSV();
    LoadMPCharLv_CSV();
    RefreshConfig();  // after the saucer's own settings, which it overrides
    CountryBuildDataBuilder::RemapDictionary();
}

void GameSettingsController::ApplyRemoteConfig() {
    GameSettings::InitUfoSettingsFromRemote();
    CountryBuildDataBuilder::RemapDictionary();
}

namespace {

// Reads a document over the current values. The v1040 block is kept beside the record: an optional is reset before it
// is read, which would set all tool prices to 0.
struct PartialConfig {
    GameConfig m_config;
    GameConfig_v1040 m_v1040;

    void Bind(Binder& binder) {
        m_config.Bind(binder);
        binder.Field("v1040", m_v1040);
    }
};

}  // namespace

void GameSettingsController::RefreshConfig() {
    const std::optional<std::string> text = AppConfigController::GetInstance()->getCustomData("gameConfig");
    if (!text) return;
    // Starts from the current values, so keys missing from the text keep them.
    PartialConfig remote{settings.MakeConfig(), {}};
    // MakeConfig must have filled v1040, because an empty optional may not be dereferenced.
    remote.m_v1040 = *remote.m_config.v1040;
    // The document is read into a copy, so a failed parse leaves the live settings as they were.
    if (!Json::Update(*text, remote)) return;
    remote.m_config.v1040 = remote.m_v1040;
    settings.InitFromConfig(remote.m_config);
}

// --- tables of levels

namespace {

struct Column {
    const char* s_name;
    // The heading row that names this column, counted from 0 without blank lines. ReadLevels takes
    // the number of heading rows from the last column, so that one must have the highest value.
    size_t i_headerRow = 0;
    bool b_isPercent = false;
};
using Columns = std::array<Column, 4>;  // the first column is the level
using Row = std::array<int, 4>;

// Searches from the right, so the last of several equal headings wins: for "Lv" in {"Lv", "Exp",
// "Lv"} the distance to rend is 3 and the result 2. A name that isn't found gives column 0.
size_t ColumnIndex(const Csv::Row& header, std::string_view name) {
    const auto found = std::find(header.rbegin(), header.rend(), name);
    return found == header.rend() ? 0 : static_cast<size_t>(header.rend() - found) - 1;
}

std::optional<int> ReadCell(const Csv::Row& cells, size_t column, bool isPercent) {
    // A row can be shorter than the heading; a missing cell becomes empty text instead of an
    // access past the end.
    std::string text = column < cells.size() ? cells[column] : "";
    if (isPercent) std::erase(text, '%');
    return Parse::Int(text);
}

// Updates the highest level even if the rest of the row is malformed.
std::optional<Row> ReadRow(const Csv::Row& cells, const Columns& columns, const std::array<size_t, 4>& indices,
                           int& highestLevel) {
    Row row{};
    for (size_t i = 0; i < row.size(); ++i) {
        const std::optional<int> value = ReadCell(cells, indices[i], columns[i].b_isPercent);
        if (!value) return std::nullopt;
        row[i] = *value;
        // The level is read first, so a row with level 12 and a broken price still raises the
        // highest level to 12 before it is dropped.
        if (i == 0) highestLevel = std::max(highestLevel, *value);
    }
    return row;
}

void ReadHeader(const Csv::Row& cells, size_t headerRow, const Columns& columns, std::array<size_t, 4>& indices) {
    for (size_t i = 0; i < columns.size(); ++i) {
        // Indices of columns named in another heading row stay as they are, so successive calls
        // complete the array.
        if (columns[i].i_headerRow == headerRow) indices[i] = ColumnIndex(cells, columns[i].s_name);
    }
}

std::vector<Row> ReadLevels(const std::string& path, const Columns& columns, int& highestLevel) {
    std::vector<Row> rows;
    const auto text = Resources::Load<std::string>(path);
    if (!text) return rows;

    const size_t headerRows = columns.back().i_headerRow + 1;
    std::array<size_t, 4> indices{};
    size_t headers = 0;
    // Blank lines are kept and counted, so the number in the error is the row's position in the
    // file, starting at 0.
    int line = -1;
    for (const Csv::Row& cells : Csv::Rows(*text, Csv::BlankLines::Keep)) {
        ++line;
        if (cells.empty()) continue;
        if (headers < headerRows) {
            ReadHeader(cells, headers++, columns, indices);
            continue;
        }
        const std::optional<Row> row = ReadRow(cells, columns, indices, highestLevel);
        if (!Ensure(row, "error at line {}", line)) continue;
        const bool isNew = std::ranges::none_of(rows, [&row](const Row& other) { return other[0] == (*row)[0]; });
        if (Ensure(isNew, "settings: duplicate level {} in '{}'; using the first one", (*row)[0], path)) {
            rows.push_back(*row);
        }
    }
    return rows;
}

}  // namespace

void GameSettingsController::LoadMPLv_CSV() {
    // The order must match the names unpacked below, since ReadLevels returns cells by position.
    // Percentages arrive as whole numbers: "15%" is read as 15 and stored as 0.15.
    constexpr Columns COLUMNS{{{"Lv"}, {"Lv Up Exp"}, {"Coin Multiplier", 0, true}, {"Exp Multiplier", 0, true}}};
    l_mpLv.clear();
    for (const auto& [level, experience, coins, charExperience] : ReadLevels(csv_mpLv, COLUMNS, i_maxMpLvl)) {
        l_mpLv.push_back({level, static_cast<float>(experience), static_cast<float>(coins) * 0.01f,
                          static_cast<float>(charExperience) * 0.01f});
    }
    d_mpLvl = Tarvik::Utils::ListToNonStringDictionary(l_mpLv, &MPLvlData::i_lvl);
}

void GameSettingsController::LoadMPCharLv_CSV() {
    // The two prices have their headings in a second row, so the data starts after two rows that
    // aren't blank.
    constexpr Columns COLUMNS{{{"Char Lv"}, {"Char Exp Needs"}, {"Normal Coin", 1}, {"MP Coin", 1}}};
    l_mpCharLv.clear();
    for (const auto& [level, experience, coins, mpCoins] : ReadLevels(csv_mpCharLv, COLUMNS, i_maxCharLvl)) {
        l_mpCharLv.push_back({level, static_cast<float>(experience), coins, mpCoins});
    }
    d_mpCharLvl = Tarvik::Utils::ListToNonStringDictionary(l_mpCharLv, &MPCharLvlData::i_lvl);
}

// The rows, dictionaries and highest levels aren't bound, because Init rebuilds them from the
// assets.
void GameSettingsController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(settings);
    FIELD(csv_mpLv);
    FIELD(csv_mpCharLv);
}
