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

// The line begins with "id (name) state". The name may contain any character, so the last ")" ends it.
bool IsAtWork(const std::filesystem::path& thread) {
    std::string line;
    std::getline(std::ifstream(thread / "stat"), line);
    const size_t name = line.rfind(')');
    if (name == std::string::npos) return false;  // the thread has ended
    return line.compare(name, 3, ") R") == 0 || line.compare(name, 3, ") D") == 0;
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
    constexpr std::chrono::seconds LONGEST{10};
    const auto end = std::chrono::steady_clock::now() + LONGEST;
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
