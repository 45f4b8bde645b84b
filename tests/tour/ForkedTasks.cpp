#include "tests/tour/ForkedTasks.h"

#include "engine/data/Store.h"
#include "game/screens/ads/clips/ClipNetwork.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <deque>
#include <filesystem>
#include <thread>

namespace ForkedTasks {
namespace {

// A task that never ends either computes, which its processor time tells on a busy machine too, or waits forever.
constexpr rlim_t MAX_PROCESSOR_SECONDS = 60;
constexpr unsigned MAX_SECONDS = 600;

bool b_isChild = false;  // a child process runs its own children one at a time

struct Child {
    pid_t i_process = -1;
    int i_pipe = -1;
};

// Uses a copy of the data folder. It lies within the original one, so it is deleted with that.
void UseCopyOfDataFolder() {
    namespace fs = std::filesystem;
    const fs::path from = Store::Folder(), to = from / fmt::format("copy{}", getpid());
    fs::remove_all(to);  // of an earlier copy: the system uses process numbers again
    fs::create_directory(to);
    for (const auto& entry : fs::directory_iterator(from)) {
        if (entry.is_regular_file()) fs::copy_file(entry.path(), to / entry.path().filename());
    }
    Store::Open(to);
}

[[noreturn]] void RunChild(const Task& task, int pipe) {
    const rlimit time{MAX_PROCESSOR_SECONDS, MAX_PROCESSOR_SECONDS};
    setrlimit(RLIMIT_CPU, &time);
    alarm(MAX_SECONDS);
    b_isChild = true;
    UseCopyOfDataFolder();
    const std::string result = task();
    for (size_t written = 0; written < result.size();) {
        const ssize_t count = write(pipe, result.data() + written, result.size() - written);
        if (count <= 0) _exit(1);
        written += static_cast<size_t>(count);
    }
    _exit(0);  // without destructors: threads and graphics memory belong to the parent process
}

Child Start(const Task& task) {
    std::array<int, 2> ends{};
    if (pipe(ends.data()) != 0) return {};
    const pid_t process = fork();
    if (process == 0) {
        close(ends[0]);
        RunChild(task, ends[1]);
    }
    close(ends[1]);
    return {process, ends[0]};
}

std::optional<std::string> Finish(const Child& child) {
    if (child.i_process < 0) return {};
    std::string result;
    std::array<char, 65536> part{};
    for (ssize_t count = 0; (count = read(child.i_pipe, part.data(), part.size())) > 0;)
        result.append(part.data(), static_cast<size_t>(count));
    close(child.i_pipe);
    int state = 0;
    waitpid(child.i_process, &state, 0);
    if (!WIFEXITED(state) || WEXITSTATUS(state) != 0) return {};
    return result;
}

}  // namespace

bool IsChild() { return b_isChild; }

std::vector<std::optional<std::string>> Run(const std::vector<Task>& tasks) {
    // Forked processes have no other threads, so nothing may be half written, locked or awaited.
    Store::Flush();
    ClipNetwork::RestThread();
    const size_t most = b_isChild ? 1 : std::max(std::thread::hardware_concurrency(), 1u);
    std::vector<std::optional<std::string>> results;
    std::deque<Child> running;
    for (const Task& task : tasks) {
        if (running.size() == most) {
            results.push_back(Finish(running.front()));
            running.pop_front();
        }
        running.push_back(Start(task));
    }
    for (const Child& child : running) results.push_back(Finish(child));
    return results;
}

}  // namespace ForkedTasks
