#pragma once

#include "engine/scene/Frame.h"

#include <chrono>
#include <functional>
#include <thread>

// Runs frames until the condition holds. Returns false after the timeout, which only ends a test that has failed.
inline bool WaitUntil(const std::function<bool()>& isSo, double seconds = 60) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (!isSo()) {
        if (std::chrono::steady_clock::now() > end) return false;
        Frame::Run();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}
