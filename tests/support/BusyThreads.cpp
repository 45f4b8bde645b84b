#include "tests/support/BusyThreads.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <string>
#include <thread>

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

}  // namespace

bool HasBusyThread(pid_t process, pid_t except) {
    const std::string ignored = std::to_string(except);
    std::error_code error;
    const std::filesystem::path threads = "/proc/" + std::to_string(process) + "/task";
    for (std::filesystem::directory_iterator thread(threads, error), end; !error && thread != end;
         thread.increment(error)) {
        if (thread->path().filename() != ignored && IsAtWork(thread->path())) return true;
    }
    return false;
}

void WaitWhile(const std::function<bool()>& isBusy) {
    constexpr std::chrono::seconds MAX_WAIT{10};
    const auto end = std::chrono::steady_clock::now() + MAX_WAIT;
    while (isBusy() && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(std::chrono::microseconds(200));
}
