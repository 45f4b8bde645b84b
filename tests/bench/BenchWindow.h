#pragma once

#include "engine/data/Preferences.h"
#include "engine/platform/Platform.h"
#include "tests/support/TemporaryFolder.h"

// A window of 720x1280 and an empty data folder. The destructor removes both.
class BenchWindow {
public:
    BenchWindow() {
        b_isThere = Platform::Start({720, 1280});
        Preferences::Open(m_folder);
    }
    ~BenchWindow() {
        if (b_isThere) Platform::Stop();
        Preferences::Open({});
    }
    BenchWindow(const BenchWindow&) = delete;
    BenchWindow& operator=(const BenchWindow&) = delete;

    bool b_isThere = false;  // false: no window could be opened, so nothing can be drawn

private:
    const TemporaryFolder m_folder;
};
