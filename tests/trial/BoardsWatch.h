#pragma once

#include <nlohmann/json.hpp>

#include <map>
#include <string>
#include <vector>

// Compares the four boards of a match across all processes and measures how long each copy lags behind its owner's
// board.
class BoardsWatch {
public:
    struct Lag {
        double d_seconds = 0;
        std::string s_where;
        std::string s_copy, s_board;  // both boards at that moment
    };

    // Takes the answers of all processes to the command "match" at the match time `time`.
    void Update(double time, const std::map<std::string, nlohmann::json>& answers);
    void Resume() { d_boardHistory.clear(), d_lastMatched.clear(); }  // after a pause, which isn't part of any lag
    void NoteExchange(double time) {
        d_lastExchange = time;
    }  // Boards were exchanged: copies may lag longer for a moment.

    const Lag& Longest() const { return m_longest; }
    const Lag& LongestAfterExchange() const { return m_longestAfterExchange; }

    // Prints the boards side by side, each from the process that runs it.
    static std::string Draw(const std::map<std::string, nlohmann::json>& answers);

private:
    struct State {
        std::string s_board;
        double d_until;  // last time at which the owner had this board
    };
    static std::string BoardOf(const nlohmann::json& board);

    std::map<int, std::vector<State>> d_boardHistory;  // by seat, newest last
    // Last time at which each copy matched its owner's board.
    std::map<std::pair<std::string, int>, double> d_lastMatched;
    double d_lastExchange = -100;
    Lag m_longest, m_longestAfterExchange;
};
