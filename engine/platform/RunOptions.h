#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

// What the command line says about one run.
struct RunOptions {
    bool b_isDriven = false;
    bool b_isClockManual = false;
    bool b_isOffline = false;
    std::optional<int> i_seed;
    std::optional<double> d_now;    // Unix seconds at the start of the manual clock
    int i_width = 0, i_height = 0;  // 0: as the settings or the display say
    std::string s_scene;            // empty: the game's first one
    std::string s_link;             // with which the game was opened
    std::filesystem::path m_dataFolder;
    bool b_isDataTemporary = false;  // the folder goes when the run ends
    bool b_isStartedAgain = false;
    bool b_isReminding = false;  // shows what is due on the desktop, and ends

    // None after saying why, or after the help; the exit code then.
    static std::optional<RunOptions> Parse(int count, char** words, int& exitCode);

    // Settles where the player's data lies, fixes clock and chance.
    void Apply();
    // Removes the data of a driven run.
    void CleanUp() const;
    // Replaces this program by a new one with the same options, the same folder and a clock that goes
    // on. Comes back only when that fails.
    void StartAgain() const;
};
