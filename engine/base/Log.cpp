#include "engine/base/Log.h"

#include "engine/base/LogFormat.h"

#include <spdlog/sinks/stdout_sinks.h>
#include <spdlog/spdlog.h>

#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cstdlib>
#include <mutex>
#include <string>

namespace Log {
namespace {

std::atomic<bool> b_isEnabled = true, b_hasPriorities = false;
std::array<std::atomic<int>, 3> l_counts;
std::mutex m_lastTextLock;
std::string s_lastText;

spdlog::logger& Sink() {
    static std::shared_ptr<spdlog::logger> logger = [] {
        auto made = std::make_shared<spdlog::logger>("engine", std::make_shared<spdlog::sinks::stderr_sink_mt>());
        made->set_pattern("%L %v");
        return made;
    }();
    return *logger;
}

spdlog::level::level_enum ToSinkLevel(Level level) {
    if (level == Level::Error) return spdlog::level::err;
    return level == Level::Warning ? spdlog::level::warn : spdlog::level::info;
}

const char* PriorityOf(Level level) {
    if (level == Level::Error) return "<3>";
    return level == Level::Warning ? "<4>" : "<6>";
}

// The journal names the file that a service's standard error is connected to. It may have been redirected since.
bool WritesToJournal() {
    const char* stream = std::getenv("JOURNAL_STREAM");
    struct stat file{};
    return stream && fstat(STDERR_FILENO, &file) == 0 && stream == fmt::format("{}:{}", file.st_dev, file.st_ino);
}

}  // namespace

void Write(Level level, std::string_view text) {
    ++l_counts[static_cast<size_t>(level)];
    {
        std::lock_guard lock(m_lastTextLock);
        s_lastText = text;
    }
    if (b_isEnabled || level == Level::Error)
        Sink().log(ToSinkLevel(level), "{}{}", b_hasPriorities ? PriorityOf(level) : "", text);
}

void SetTimestamps(bool enabled) {
    b_hasPriorities = enabled && WritesToJournal();
    Sink().set_pattern(b_hasPriorities ? "%v" : enabled ? "%Y-%m-%d %H:%M:%S.%e %l %v" : "%L %v");
}

void SetEnabled(bool enabled) { b_isEnabled = enabled; }
bool IsEnabled() { return b_isEnabled; }
int Count(Level level) { return l_counts[static_cast<size_t>(level)]; }

std::string LastText() {
    std::lock_guard lock(m_lastTextLock);
    return s_lastText;
}

}  // namespace Log
