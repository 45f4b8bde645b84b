#include "engine/platform/UserTimer.h"

#include "engine/data/DateTime.h"
#include "engine/platform/Programs.h"

#include <cstdlib>
#include <filesystem>

namespace UserTimer {
namespace {

bool HasManager() {
    const char* folder = std::getenv("XDG_RUNTIME_DIR");
    std::error_code error;
    return folder && std::filesystem::exists(std::filesystem::path(folder) / "systemd", error);
}

bool Run(std::vector<std::string> words, Wait wait) {
    return wait == Wait::Yes ? Programs::RunAndWait(std::move(words)) : Programs::Start(std::move(words));
}

// Escapes "$", which the service manager would treat as the start of a variable.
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
