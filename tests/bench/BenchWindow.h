#pragma once

#include "engine/data/Preferences.h"
#include "engine/platform/Platform.h"

#include <filesystem>

// A window of 720x1280 and an empty data folder. The destructor removes both.
class BenchWindow {
public:
    BenchWindow() {
        std::filesystem::remove_all(m_folder);
        b_isThere = Platform::Start({720, 1280});
        Preferences::Open(m_folder);
    }
    ~BenchWindow() {
        if (b_isThere) Platform::Stop();
        Preferences::Open({});
        std::filesystem::remove_all(m_folder);
    }
    BenchWindow(const BenchWindow&) = delete;
    BenchWindow& operator=(const BenchWindow&) = delete;

    bool b_isThere = false;  // false: no window could be opened, so nothing can be drawn

private:
    const std::filesystem::path m_folder = std::filesystem::temp_directory_path() / "veldaria_bench";
};
