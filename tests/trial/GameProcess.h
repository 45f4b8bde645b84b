#pragma once

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <filesystem>
#include <stdexcept>
#include <string>
#include <vector>

#include <sys/types.h>

// The real game in a process of its own, controlled through its driver. Can be killed at any moment. If it crashes, its
// error output is printed.
class GameProcess {
public:
    struct Options {
        std::filesystem::path m_dataFolder;
        double d_now = 0;           // Unix seconds
        std::string s_scene = {};   // empty: the first scene
        int i_seed = -1;            // -1: random
        size_t i_maxFileBytes = 0;  // maximum file size: writing more fails, as on a full disk; 0: no limit
        bool b_isOffline = true;
        std::filesystem::path m_program = {};  // empty: the game beside the calling program
        // Begins the command that starts the game, such as {"env", "HOME=/tmp/ann"}.
        std::vector<std::string> l_launcher = {};
    };
    explicit GameProcess(const Options& options);
    ~GameProcess() { Kill(); }

    // Sends a command without waiting for its answer.
    void Send(const std::string& line);
    // Returns the next answer, or null when the game has ended.
    nlohmann::json Read();
    struct Refused : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    // Sends a command and returns its answer. Throws when the game has ended; throws Refused when the command fails.
    nlohmann::json Ask(const std::string& line);
    nlohmann::json Get(const std::string& path) { return Ask(fmt::format("get {}", path))["value"]; }

    pid_t Process() const { return i_process; }
    int Megabytes() const;           // resident memory
    std::string FirstError() const;  // that the game has logged; empty: none

    void Kill();
    bool WaitForCleanExit();  // after it stopped answering: true if it exited by itself with code 0
    bool QuitCleanly();       // asks it to quit; true if it exits by itself with code 0

private:
    void ReportCrash() const;
    int Reap();

    pid_t i_process = -1;
    int i_input = -1, i_output = -1, i_errors = -1;
    std::string s_readBuffer;
};
