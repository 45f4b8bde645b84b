#pragma once

#include <fmt/format.h>

#include <string_view>

// The engine's log: one line per message on standard error, starting with its area ("themes: 'XY' not found"). Standard
// output is reserved for the driver's answers. Thread-safe.
namespace Log {

enum class Level { Info, Warning, Error };

void Write(Level level, std::string_view text);

// Errors are written even when the log is switched off.
void SetEnabled(bool enabled);
bool IsEnabled();

// Number of lines written since the start, for tests.
int Count(Level level);
std::string LastText();

template <class... Args>
void Info(fmt::format_string<Args...> text, Args&&... args) {
    if (IsEnabled()) Write(Level::Info, fmt::format(text, std::forward<Args>(args)...));
}
template <class... Args>
void Warning(fmt::format_string<Args...> text, Args&&... args) {
    Write(Level::Warning, fmt::format(text, std::forward<Args>(args)...));
}
template <class... Args>
void Error(fmt::format_string<Args...> text, Args&&... args) {
    Write(Level::Error, fmt::format(text, std::forward<Args>(args)...));
}

}  // namespace Log

// For data that may be invalid: logs an error and returns false, so that the caller uses a default.
//   if (!Ensure(theme, "themes: '{}' not found, using the first", id)) theme = &first;
template <class Condition, class... Args>
bool Ensure(const Condition& condition, fmt::format_string<Args...> text, Args&&... args) {
    if (condition) return true;
    Log::Error(text, std::forward<Args>(args)...);
    return false;
}
