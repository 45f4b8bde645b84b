#include "engine/platform/Programs.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <mutex>

namespace Programs {
namespace {

std::mutex m_lock;
std::vector<pid_t> l_running;  // child processes that still have to be reaped

void ReapChildren() {
    std::erase_if(l_running, [](pid_t process) { return waitpid(process, nullptr, WNOHANG) != 0; });
}

// Returns 0 on failure.
pid_t Spawn(std::vector<std::string> words) {
    std::vector<char*> list;
    for (std::string& word : words) list.push_back(word.data());
    list.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    for (const int file : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO}) {
        posix_spawn_file_actions_addopen(&files, file, "/dev/null", O_RDWR, 0);
    }
    posix_spawnattr_t how;
    posix_spawnattr_init(&how);
    posix_spawnattr_setflags(&how, POSIX_SPAWN_SETSID);

    pid_t process = 0;
    const bool hasStarted = posix_spawnp(&process, list[0], &files, &how, list.data(), environ) == 0;
    posix_spawnattr_destroy(&how);
    posix_spawn_file_actions_destroy(&files);
    return hasStarted ? process : 0;
}

}  // namespace

bool Start(std::vector<std::string> words) {
    const std::lock_guard lock(m_lock);
    ReapChildren();
    const pid_t process = Spawn(std::move(words));
    if (process > 0) l_running.push_back(process);
    return process > 0;
}

bool RunAndWait(std::vector<std::string> words) {
    const pid_t process = Spawn(std::move(words));
    if (process == 0) return false;
    int code = 0;
    pid_t ended = 0;
    do ended = waitpid(process, &code, 0);
    while (ended < 0 && errno == EINTR);
    return ended == process && code == 0;  // its code is unknown if the program that started the game ignores SIGCHLD
}

}  // namespace Programs
