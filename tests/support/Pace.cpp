#include "tests/support/Pace.h"

#include "engine/scene/Frame.h"

#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <string>
#include <thread>

namespace Pace {
namespace {

// Whether a thread is running (R) or waiting for a disk (D). Its file "stat" begins with "id (name) state"; the name
// may contain any character, so the last ")" ends it.
bool IsAtWork(const std::filesystem::path& thread) {
    std::string line;
    std::getline(std::ifstream(thread / "stat"), line);
    const size_t nameEnd = line.rfind(')');
    if (nameEnd == std::string::npos) return false;  // the thread has ended
    return line.compare(nameEnd, 3, ") R") == 0 || line.compare(nameEnd, 3, ") D") == 0;
}

bool IsAnotherThreadBusy() {
    const std::string own = std::to_string(gettid());
    std::error_code error;
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task", error)) {
        if (thread.path().filename() != own && IsAtWork(thread)) return true;
    }
    return false;
}

}  // namespace

void WaitForThreads() {
    constexpr std::chrono::seconds MAX_WAIT{10};
    const auto end = std::chrono::steady_clock::now() + MAX_WAIT;
    while (IsAnotherThreadBusy() && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(std::chrono::microseconds(200));
}

void Frames(int count) {
    for (int i = 0; i < count; ++i) {
        Frame::Run();
        WaitForThreads();
    }
}

}  // namespace Pace
