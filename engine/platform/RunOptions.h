#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

// Command line options.
struct RunOptions {
    bool b_isDriven = false;
    bool b_isClockManual = false;
    bool b_isOffline = false;
    std::optional<int> i_seed;
    double d_now = 1704067200;      // start of the manual clock, in Unix seconds
    int i_width = 0, i_height = 0;  // 0: as the player left the window
    std::string s_scene;            // empty: the default first scene
    std::string s_link;             // link that opened the game
    std::filesystem::path m_dataFolder;
    bool b_isDataTemporary = false;  // deletes the folder at the end of the run
    bool b_isStartedAgain = false;
    bool b_isReminding = false;  // shows due reminders on the desktop and exits

    // Returns nothing if the program should exit: after --help, --version or an error. Sets the exit code then.
    static std::optional<RunOptions> Parse(int count, char** words, int& exitCode);

    // Applies the options: data folder, clock and random seed.
    void Apply();
    // Removes the data of a driven run.
    void CleanUp() const;
    // Replaces this process by a new one with the same options and data folder; the clock continues. Only returns on
    // failure.
    void RestartProcess() const;
};
