#include "tests/trial/BoardsWatch.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <sstream>

using nlohmann::json;

std::string BoardsWatch::BoardOf(const json& board) { return board["rows"].get<std::string>() + board["bombs"].dump(); }

void BoardsWatch::Update(double time, const std::map<std::string, json>& answers) {
    constexpr double HISTORY_SECONDS = 20, EXCHANGE = 3;
    for (const auto& [process, answer] : answers) {
        for (const json& board : answer["boards"]) {
            if (!board["runsHere"].get<bool>()) continue;
            std::vector<State>& states = d_boardHistory[board["seat"]];
            const std::string now = BoardOf(board);
            if (states.empty() || states.back().s_board != now) states.push_back({now, time});
            states.back().d_until = time;
            std::erase_if(states, [time](const State& state) { return time - state.d_until > HISTORY_SECONDS; });
        }
    }
    for (const auto& [process, answer] : answers) {
        for (const json& board : answer["boards"]) {
            const int seat = board["seat"];
            double& matched = d_lastMatched.try_emplace({process, seat}, time).first->second;
            if (board["runsHere"].get<bool>()) matched = time;  // a later owner's lag counts from here
            if (board["runsHere"].get<bool>() || d_boardHistory[seat].empty()) continue;
            const std::string copy = BoardOf(board);
            for (const State& state : d_boardHistory[seat]) {
                if (state.s_board == copy) matched = std::max(matched, state.d_until);
            }
            const double lag = time - matched;
            Lag& longest = time - d_lastExchange < EXCHANGE ? m_longestAfterExchange : m_longest;
            if (lag <= longest.d_seconds) continue;
            longest = {lag, fmt::format("seat {} as {} sees it, at {:.1f} s", seat, process, time), copy,
                       d_boardHistory[seat].back().s_board};
        }
    }
}

std::string BoardsWatch::Draw(const std::map<std::string, json>& answers) {
    constexpr size_t WIDTH = 24, HEIGHT = 6;
    std::vector<std::string> lines(HEIGHT);
    for (int seat = 1; seat <= 4; ++seat) {
        std::vector<std::string> column{fmt::format("seat {}", seat)};
        for (const auto& [process, answer] : answers) {
            for (const json& board : answer["boards"]) {
                if (board["seat"] != seat || !board["runsHere"].get<bool>()) continue;
                for (const json& player : answer["players"]) {
                    if (player["i_index"] != seat) continue;
                    column.front() += fmt::format(
                        " {}{}", player["s_cID"].get<std::string>(),
                        player["b_finished"].get<bool>() ? fmt::format(" place {}", player["i_place"].get<int>()) : "");
                }
                std::istringstream rows(board["rows"].get<std::string>());
                for (std::string row; std::getline(rows, row);) column.push_back(row);
            }
        }
        column.resize(HEIGHT);
        for (size_t i = 0; i < HEIGHT; ++i) lines[i] += fmt::format("{:<{}}", column[i], WIDTH);
    }
    return fmt::format("{}\n", fmt::join(lines, "\n"));
}
