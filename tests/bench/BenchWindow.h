#pragma once

#include "engine/data/Preferences.h"
#include "engine/platform/Platform.h"
#include "tests/support/TemporaryFolder.h"

// A window of 720x1280 and an empty data folder. The destructor removes both.
class BenchWindow {
public:
    BenchWindow() {
        b_isOpen = Platform::Start({720, 1280});
        Preferences::Open(m_folder);
    }
    ~BenchWindow() {
        if (b_isOpen) Platform::Stop();
        Preferences::Open({});
    }
    BenchWindow(const BenchWindow&) = delete;
    BenchWindow& operator=(const BenchWindow&) = delete;

    bool b_isOpen = false;  // false: no window could be opened, so nothing can be drawn

private:
    const TemporaryFolder m_folder;
};
