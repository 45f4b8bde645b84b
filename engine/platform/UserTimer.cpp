#include "engine/platform/UserTimer.h"

#include "engine/base/Log.h"
#include "engine/data/DateTime.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>

namespace UserTimer {
namespace {

std::vector<pid_t> l_running;  // started, not waited for

void TakeLeaveOfEnded() {
    std::erase_if(l_running, [](pid_t process) { return waitpid(process, nullptr, WNOHANG) != 0; });
}

bool HasManager() {
    const char* folder = std::getenv("XDG_RUNTIME_DIR");
    std::error_code error;
    return folder && std::filesystem::exists(std::filesystem::path(folder) / "systemd", error);
}

// Without a shell and without our input and output, in a session of its own: it outlives a closed terminal.
bool Run(std::vector<std::string> words, Wait wait) {
    TakeLeaveOfEnded();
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
    if (!hasStarted) return false;

    if (wait == Wait::No) {
        l_running.push_back(process);
        return true;
    }
    int code = 0;
    while (waitpid(process, &code, 0) < 0 && errno == EINTR) {
    }
    return code == 0;
}

// The manager would read "$NAME" as a variable.
std::string Escape(const std::string& word) {
    std::string escaped;
    for (const char letter : word) escaped.append(letter == '$' ? 2 : 1, letter);
    return escaped;
}

std::string ToCalendar(double unixSeconds) {
    const DateTime time = DateTime::Utc(std::ceil(unixSeconds));
    return fmt::format("{:04}-{:02}-{:02} {:02}:{:02}:{:02} UTC", time.i_year, time.i_month, time.i_day, time.i_hour,
                       time.i_minute, time.i_second);
}

}  // namespace

bool Set(const std::string& name, double unixSeconds, const std::vector<std::string>& command, Wait wait) {
    std::vector<std::string> words{"systemd-run",
                                   "--user",
                                   "--quiet",
                                   "--collect",
                                   "--unit=" + name,
                                   "--on-calendar=" + ToCalendar(unixSeconds),
                                   "--timer-property=RemainAfterElapse=no",
                                   "--"};
    for (const std::string& word : command) words.push_back(Escape(word));
    return HasManager() && Run(std::move(words), wait);
}

void Stop(const std::string& name, Wait wait) {
    Run({"systemctl", "--user", "--quiet", "stop", name + ".timer"}, wait);
}

}  // namespace UserTimer
