#include "tests/tour/ForkedTasks.h"

#include "engine/data/Store.h"
#include "game/screens/ads/clips/ClipNetwork.h"
#include "tests/tour/FontThreads.h"

#include <poll.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <system_error>
#include <thread>

namespace ForkedTasks {
namespace {

namespace fs = std::filesystem;

// A task that never ends either computes, which its processor time tells on a busy machine too, or waits forever.
constexpr rlim_t MAX_PROCESSOR_SECONDS = 60;
constexpr unsigned MAX_SECONDS = 600;

bool b_isChild = false;  // a child process runs its own children one at a time

struct Child {
    pid_t i_process;
    int i_pipe;
    size_t i_task = 0;
    std::string s_result = {};
};

// Each child process has a copy of the data folder, within that of its parent, which deletes it.
fs::path CopyFor(pid_t child) { return Store::Folder() / fmt::format("copy{}", child); }

void UseCopyOfDataFolder() {
    const fs::path from = Store::Folder(), to = CopyFor(getpid());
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
    FontThreads::StartAgain();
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
    if (pipe(ends.data()) != 0) throw std::system_error(errno, std::generic_category(), "pipe");
    const pid_t process = fork();
    if (process < 0) throw std::system_error(errno, std::generic_category(), "fork");
    if (process == 0) {
        close(ends[0]);
        RunChild(task, ends[1]);
    }
    close(ends[1]);
    return {process, ends[0]};
}

// Returns false at the end of the child's result.
bool Read(Child& child) {
    std::array<char, 65536> part{};
    const ssize_t count = read(child.i_pipe, part.data(), part.size());
    if (count > 0) child.s_result.append(part.data(), static_cast<size_t>(count));
    return count > 0;
}

std::optional<std::string> Finish(Child child) {
    close(child.i_pipe);
    int state = 0;
    waitpid(child.i_process, &state, 0);
    std::error_code ignored;
    fs::remove_all(CopyFor(child.i_process), ignored);
    // "Alarm clock": waited for too long, or other programs have left it no processor time.
    if (WIFSIGNALED(state)) std::fprintf(stderr, "A game was ended by a signal: %s\n", strsignal(WTERMSIG(state)));
    if (!WIFEXITED(state) || WEXITSTATUS(state) != 0) return {};
    return std::move(child.s_result);
}

// Waits until a child process has written something, or has ended.
std::vector<Child>::iterator WaitForAny(std::vector<Child>& running) {
    std::vector<pollfd> pipes;
    for (const Child& child : running) pipes.push_back({.fd = child.i_pipe, .events = POLLIN, .revents = 0});
    while (poll(pipes.data(), pipes.size(), -1) < 0 && errno == EINTR) {
    }
    const auto ready = std::ranges::find_if(pipes, [](const pollfd& one) { return one.revents != 0; });
    return running.begin() + (ready == pipes.end() ? 0 : ready - pipes.begin());
}

}  // namespace

bool IsChild() { return b_isChild; }

std::vector<std::optional<std::string>> Run(const std::vector<Task>& tasks) {
    // Forked processes have no other threads, so nothing may be half written, locked or awaited.
    Store::Flush();
    ClipNetwork::RestThread();
    const size_t most = b_isChild ? 1 : std::max(std::thread::hardware_concurrency(), 1u);
    std::vector<std::optional<std::string>> results(tasks.size());
    std::vector<Child> running;
    for (size_t next = 0; next < tasks.size() || !running.empty();) {
        if (next < tasks.size() && running.size() < most) {
            running.push_back(Start(tasks[next]));
            running.back().i_task = next++;
            continue;
        }
        const auto child = WaitForAny(running);
        if (Read(*child)) continue;
        const size_t task = child->i_task;
        results[task] = Finish(std::move(*child));
        running.erase(child);
    }
    return results;
}

}  // namespace ForkedTasks
