#include "game/records/ScoreTable.h"

#include "game/records/JsonValues.h"
#include "game/records/NameValidation.h"

using Tarvik::Utils::Member;
using Tarvik::Utils::UpdateValueFromJson;

namespace {

ScoreTable::Row ReadRow(const nlohmann::ordered_json& json) {
    ScoreTable::Row row;
    UpdateValueFromJson(json, "rank", row.i_rank);
    UpdateValueFromJson(json, "name", row.s_name);
    if (!Tarvik::Utils::NameValidation(row.s_name)) row.s_name = Tarvik::Utils::NO_NAME;
    UpdateValueFromJson(json, "score", row.i_score);
    const auto* isOwn = Member(json, "own");
    row.b_isOwn = isOwn && *isOwn == true;
    return row;
}

}  // namespace

std::optional<ScoreTable> ScoreTable::Read(const nlohmann::ordered_json& json) {
    constexpr size_t MAX_ROWS = 50;
    try {
        ScoreTable table;
        const auto* rows = Member(json, "scores");
        if (!rows) return {};
        for (const auto& row : Tarvik::Utils::AsArray(*rows, "scores")) {
            if (table.l_rows.size() < MAX_ROWS) table.l_rows.push_back(ReadRow(row));
        }
        if (const auto* own = Member(json, "own")) table.own = ReadRow(Tarvik::Utils::AsObject(*own, "own"));
        UpdateValueFromJson(json, "players", table.i_players);
        return table;
    } catch (const std::exception& problem) {
        Log::Warning("scores: {}", problem.what());
        return {};
    }
}
