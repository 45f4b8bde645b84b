// Complete games, each a process of its own, play matches over a real server: from the title screen through a match to
// the rematch, and back again after a player or a connection fails. During matches no copy of a board may lag behind
// its owner's for long.
//
//   build/development/whole_games [SCENARIO...]     default: all; "list" prints the scenarios

#include "tests/support/TemporaryFolder.h"
#include "tests/trial/matches/Scenario.h"

#include <algorithm>
#include <csignal>
#include <deque>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <set>

namespace {

// Indented, because ./check hides lines that begin with the level of a log message.
void PrintServerLogs(const std::filesystem::path& folder) {
    constexpr size_t MAX_LINES = 40;  // of each server, the last ones
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (entry.path().extension() != ".log") continue;
        std::deque<std::string> lines;
        std::ifstream log(entry.path());
        for (std::string line; std::getline(log, line);) {
            lines.push_back(line);
            if (lines.size() > MAX_LINES) lines.pop_front();
        }
        for (const std::string& line : lines)
            std::cout << "    " << entry.path().stem().string() << ": " << line << '\n';
    }
}

// The exit codes of this program
enum Result { COMPLETE = 0, FAILED = 1, INCOMPLETE = 77 };

Result Run(const std::string& name, void (*scenario)(Scenario&)) {
    const TemporaryFolder folder;
    std::cout << name << '\n';
    try {
        Scenario one(folder);
        scenario(one);
        Expect(!one.HasServerDropped(), "the server has passed on every message");
        return one.HasLeftOut() ? INCOMPLETE : COMPLETE;
    } catch (const std::exception& problem) {
        PrintServerLogs(folder);
        std::cout << "    FAILED: " << problem.what() << '\n';
        return FAILED;
    }
}

}  // namespace

int main(int count, char** words) {
    std::signal(SIGPIPE, SIG_IGN);
    std::cout << std::unitbuf;
    const std::vector<std::string> wanted(words + 1, words + count);
    std::set<Result> results;
    for (const Scenarios& scenarios :
         {MatchScenarios(), LossScenarios(), StallScenarios(), ServerScenarios(), HomeScenarios(), OlderScenarios()}) {
        for (const auto& [name, scenario] : scenarios) {
            if (wanted == std::vector<std::string>{"list"})
                std::cout << name << '\n';
            else if (wanted.empty() || std::ranges::find(wanted, name) != wanted.end())
                results.insert(Run(name, scenario));
        }
    }
    if (results.contains(FAILED)) return FAILED;
    return results.contains(INCOMPLETE) ? INCOMPLETE : COMPLETE;
}
