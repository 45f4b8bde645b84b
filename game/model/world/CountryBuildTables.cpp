/*
 * Supplies the nine number tables of the world map's buildings, either from the values compiled in
 * here or from JSON. One list, SOURCES, drives both ways: for each table it names the member to
 * fill, the built-in value to take and the key and range to check. BuiltIn() fills the tables once
 * and shares them, while Read() fills a separate object and replaces the current tables after the
 * last list has passed. The lists are keyed by the codes in MAP_COUNTRIES and ordered by building,
 * so an index means the same building in each table.
 */
#include "game/model/world/CountryBuildTables.h"

#include "game/model/player/ServedJson.h"
#include "game/model/world/WorldMapKinds.h"

#include <limits>
#include <optional>

namespace {

using Table = CountryBuildTables::Table;

// Initial values of a building, in the order of the tables.
struct Building {
    // The rows below are initialised by position and all columns after the first are plain int.
    // Swapping two fields here without swapping the columns still compiles, but puts the numbers
    // into the wrong tables.
    WorldMapReward yields;
    int units, merges, starPrice, levelPrice, store, seconds, tile, stage;
};
using Buildings = std::array<Building, CountryBuildTables::BUILDINGS_PER_COUNTRY>;

// clang-format off
constexpr auto DEFAULT_BUILDINGS = [] {
    using enum WorldMapReward;
    // The country blocks are matched to MAP_COUNTRIES by index alone; the codes beside them are
    // just comments, so both orders must change together.
    return std::array<Buildings, MAP_COUNTRIES.size()>{{
    {{  // US
        {Diamond,   30,  500,  5000,  1000,   300,  1800,  4,   5},
        {Renew,      1,  250, 30000, 30000,     1, 43200,  6,  60},
        {Diamond,  270,  250, 30000,  5000,  1000,  5400,  7, 140},
        {Diamond,  720,   40, 60000, 10000,  2500,  7200, 11, 260},
        {Upgrade,    1,   20, 70000, 70000,     1, 43200, 12, 380},
        {Diamond,  480,   10, 50000, 30000,  3200,  3600, 14, 500},
    }},
    {{  // RU
        {Diamond,  120,  500, 15000,  3500,   720,  7200,  4,  10},
        {Diamond,  600,  250, 10000, 10000,  1500, 14400,  6,  70},
        {Upgrade,    1,   40, 40000, 40000,     1, 43200,  9, 160},
        {Diamond, 1800,   40, 40000, 15000,  3600, 21600, 11, 280},
        {Diamond, 1200,   20, 60000, 30000,  1500,  7200, 12, 400},
        {Remove,     1,   15, 50000, 60000,     1, 43200, 13, 520},
    }},
    {{  // UK
        {Rewind,     1, 1000, 10000, 10000,     1, 21600,  3,  20},
        {Diamond,  130,  180, 30000,  4000,  1300,  3600,  7,  80},
        {Diamond,  400,   60, 40000,  7000,  2000,  7200,  9, 180},
        {Ticket,    10,   20, 70000, 50000,    20, 21600, 12, 300},
        {Diamond,  600,   10, 50000, 16000,  4200,  5400, 14, 420},
        {Diamond, 1700,    2, 70000, 30000,  5100,  9600, 16, 540},
    }},
    {{  // FR
        {Diamond,    9,  500, 25000,  5000,  1100,   600,  3,  30},
        {Rewind,     1,  250, 30000, 20000,     1, 21600,  6,  90},
        {Diamond,   85,  200, 30000,  9000,  3400,  1800,  7, 200},
        {Diamond,  115,  500, 60000, 15000,  6500,  1200,  9, 320},
        {Renew,      1,  250, 50000, 60000,     1, 21600, 11, 440},
        {Diamond,  270,  200, 30000, 35000, 10000,  1800, 16, 560},
    }},
    {{  // HK
        {Diamond,    3,  500, 10000,  5000,   180,   120,  4,  40},
        {Diamond,   12,  500, 40000, 10000,   360,   240,  5, 100},
        {Remove,     1,  200, 40000, 40000,     1, 32400,  7, 220},
        {Diamond,   90,   20, 50000, 20000,  1000,   600, 12, 340},
        {Diamond,   75,   10, 60000, 30000,  2250,   300, 13, 460},
        {Ticket,    15,    4, 50000, 80000,    15, 21600, 15, 580},
    }},
    {{  // CN
        {Remove,     1,  500, 20000, 20000,     1, 32400,  4,  50},
        {Diamond,  120,  180, 30000,  3000,  1800,  3600,  6, 120},
        {Diamond,  360,   60, 40000, 10000,  2700,  7200,  8, 240},
        {Rewind,     1,  200, 60000, 60000,     1, 21600,  9, 360},
        {Diamond,  720,  100, 40000, 22000,  5500,  7200, 10, 480},
        {Diamond,  600,    4, 70000, 35000,  8400,  3600, 15, 600},
    }},
    }};
}();
// Aggregate initialisation fills missing trailing elements with zeros. A country added to
// MAP_COUNTRIES without a block above would therefore end with 0 seconds and stop the build here.
static_assert(DEFAULT_BUILDINGS.back().back().seconds > 0, "a country without buildings");

constexpr int MIN_INT = std::numeric_limits<int>::min(), MAX_INT = std::numeric_limits<int>::max();
// 2147483647 / 6 rounds down to 357913941. Six times that is 2147483646, which still fits an int;
// starting from 357913942 it would overflow.
constexpr int MAX_MULTIPLIED = MAX_INT / (CountryBuildTables::MAX_STARS + 1);  // the last star multiplies by 6

// Where each table comes from: its member here, the built-in value, the name in a configuration, and the valid range.
struct Source {
    // A pointer to the member, so that one loop can fill all tables, whichever object they belong
    // to.
    Table CountryBuildTables::*table;
    int (*defaultValue)(const Building&);
    std::string_view name;
    // Both limits are inclusive and apply to numbers from a configuration; the built-in values
    // aren't checked against them.
    int min, max;
};
using T = CountryBuildTables;
// The size must match the number of rows: with a row too few, the last entry would hold null
// pointers, which MakeBuiltIn() and Read() use without a check. MIN_INT to MAX_INT accepts
// whatever fits an int. The lower limit of 1 keeps zero out of the counts, stores and times,
// whereas prices may be 0.
constexpr std::array<Source, 9> SOURCES{{
    {&T::RewardBuildMap,        [](const Building& b) { return static_cast<int>(b.yields); }, "REWARD_TYPE", MIN_INT, MAX_INT},
    {&T::genNumsMap,            [](const Building& b) { return b.units; },      "GEN_NUM",                   1, MAX_MULTIPLIED},
    {&T::reqMergeTimesBuildMap, [](const Building& b) { return b.merges; },     "REQ_MERGETIMES",            1, MAX_INT},
    {&T::upgradeStarPriceMap,   [](const Building& b) { return b.starPrice; },  "PRICE_STAR_UPGRADE",        0, MAX_MULTIPLIED},
    {&T::upgradeLevelPriceMap,  [](const Building& b) { return b.levelPrice; }, "PRICE_LEVEL_UPGRADE",       0, MAX_INT},
    {&T::baseStoreMap,          [](const Building& b) { return b.store; },      "BASE_STORE",                1, MAX_INT},
    {&T::baseEachGenTimesMap,   [](const Building& b) { return b.seconds; },    "BASE_EACHGENTIMES",         1, MAX_INT},
    {&T::countryBuildLvMap,     [](const Building& b) { return b.tile; },       "UNLOCK_BUILDING_LV",        MIN_INT, MAX_INT},
    {&T::stageBuildLvMap,       [](const Building& b) { return b.stage; },      "UNLOCK_REQUIRE_STAGE_LV",   MIN_INT, MAX_INT},
}};
// clang-format on

CountryBuildTables MakeBuiltIn() {
    CountryBuildTables tables;
    for (const Source& source : SOURCES) {
        for (size_t country = 0; country < MAP_COUNTRIES.size(); ++country) {
            // The entry is created empty on first access and filled in building order. For
            // genNumsMap and the first country this gives 30, 1, 270, 720, 1, 480.
            std::vector<int>& numbers = (tables.*source.table)[std::string(MAP_COUNTRIES[country])];
            for (const Building& building : DEFAULT_BUILDINGS[country])
                numbers.push_back(source.defaultValue(building));
        }
    }
    return tables;
}

// Returns the whole list or nothing: a single bad item rejects it. A list longer than six is kept
// at full length, and its extra items must be valid too.
std::optional<std::vector<int>> ReadNumbers(const ServedJson::Value& list, int least, int most) {
    if (!list.is_array() || list.size() < CountryBuildTables::BUILDINGS_PER_COUNTRY) return std::nullopt;
    std::vector<int> numbers;
    for (const ServedJson::Value& item : list) {
        // Accepts whole numbers only; a fraction such as 1.5 or a text such as "30" rejects the
        // list rather than being converted.
        if (!item.is_number_integer()) return std::nullopt;
        // Unsigned values are compared before the conversion to int64_t, which would wrap the
        // largest ones. For example, 18446744073709551615 would become -1 and pass where negative
        // numbers are allowed. The cast of the limit is harmless because each maximum in SOURCES
        // is positive.
        const bool isTooLarge = item.is_number_unsigned() && item.get<uint64_t>() > static_cast<uint64_t>(most);
        if (isTooLarge || item.get<int64_t>() < least || item.get<int64_t>() > most) return std::nullopt;
        numbers.push_back(item.get<int>());
    }
    return numbers;
}

}  // namespace

const CountryBuildTables& CountryBuildTables::BuiltIn() {
    // Built on the first call and kept until the program ends, so callers may hold on to the
    // reference.
    static const CountryBuildTables TABLES = MakeBuiltIn();
    return TABLES;
}

bool CountryBuildTables::Read(std::string_view text) {
    const std::optional<ServedJson::Value> lists = ServedJson::Parse(text);
    if (!lists) return false;

    // Collects into a separate object, so that a failure halfway through leaves the current tables
    // as they were.
    CountryBuildTables read;
    for (const Source& source : SOURCES) {
        for (std::string_view country : MAP_COUNTRIES) {
            // Joins table and country to the key, for example "GEN_NUM" and "US" to "GEN_NUM_US".
            const std::string name = std::string(source.name) + "_" + std::string(country);
            auto numbers = ReadNumbers(ServedJson::Member(*lists, name), source.min, source.max);
            if (!numbers) return false;
            (read.*source.table)[std::string(country)] = std::move(*numbers);
        }
    }
    *this = std::move(read);
    return true;
}
