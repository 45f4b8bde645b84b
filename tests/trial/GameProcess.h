#pragma once

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <filesystem>
#include <stdexcept>
#include <string>

#include <sys/types.h>

// The real game in a process of its own, played by its driver and ended at will.
class GameProcess {
public:
    struct Options {
        std::filesystem::path m_dataFolder;
        double d_now = 0;          // Unix seconds
        std::string s_scene = {};  // empty: the game's first one
        int i_seed = -1;           // -1: chance
        size_t i_mostBytes = 0;    // of a file: writing beyond fails, as on a full disk; 0: no limit
        bool b_isOffline = true;
    };
    explicit GameProcess(const Options& options);
    ~GameProcess() { Kill(); }

    // Sends a line without waiting for its answer.
    void Send(const std::string& line);
    // The next answer; null when the game has ended.
    nlohmann::json Read();
    struct Refused : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    // Throws when the game ends, or Refused.
    nlohmann::json Ask(const std::string& line);
    nlohmann::json Get(const std::string& path) { return Ask(fmt::format("get {}", path))["value"]; }

    int Megabytes() const;  // that it holds in memory

    void Kill();
    bool HasEndedInOrder();  // by itself, with success, after it stopped answering
    bool QuitInOrder();      // true: it ended by itself, with success

private:
    pid_t i_process = -1;
    int i_input = -1, i_output = -1;
    std::string s_read;
};
