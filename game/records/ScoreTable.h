#pragma once

#include <nlohmann/json_fwd.hpp>

#include <optional>
#include <string>
#include <vector>

// The server's high scores: the top fifty and the player's own row.
struct ScoreTable {
    struct Row {
        int i_rank = 0;  // equal scores share a rank
        std::string s_name;
        int i_score = 0;
        bool b_isOwn = false;
    };
    std::vector<Row> l_rows;
    std::optional<Row> own;  // empty if the player has no score
    int i_players = 0;

    // Parses the server's answer. Returns nothing if it is invalid.
    static std::optional<ScoreTable> Read(const nlohmann::ordered_json& json);
};
