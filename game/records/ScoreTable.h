#pragma once

#include <nlohmann/json_fwd.hpp>

#include <optional>
#include <string>
#include <vector>

// Who plays best on this server: the first fifty, and the player himself.
struct ScoreTable {
    struct Row {
        int i_rank = 0;  // equal scores share one
        std::string s_name;
        int i_score = 0;
        bool b_isOwn = false;
    };
    std::vector<Row> l_rows;
    std::optional<Row> own;  // wherever he stands; none without a score
    int i_players = 0;

    // As the server answers; none: it makes no sense.
    static std::optional<ScoreTable> Read(const nlohmann::ordered_json& json);
};
