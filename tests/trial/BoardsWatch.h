#pragma once

#include <nlohmann/json.hpp>

#include <map>
#include <string>
#include <vector>

// Looks at the four boards of a match in all processes at once: how long each copy lags behind its owner's board.
class BoardsWatch {
public:
    struct Lag {
        double d_seconds = 0;
        std::string s_where;
        std::string s_copy, s_board;  // then
    };

    // What each process answered to "match", at that time of the match.
    void Look(double time, const std::map<std::string, nlohmann::json>& answers);
    void Exchanged(double time) { d_exchange = time; }  // boards have changed hands: copies may need longer

    const Lag& Longest() const { return m_longest; }
    const Lag& LongestAfterExchange() const { return m_longestExchange; }

    // The boards side by side, each as its owner has it.
    static std::string Draw(const std::map<std::string, nlohmann::json>& answers);

private:
    struct State {
        std::string s_board;
        double d_until;  // when it was last the owner's
    };
    static std::string BoardOf(const nlohmann::json& board);

    std::map<int, std::vector<State>> d_owned;                    // by seat, the newest last
    std::map<std::pair<std::string, int>, double> d_lastMatched;  // copies that fit no state of the owner's
    double d_exchange = -100;
    Lag m_longest, m_longestExchange;
};
