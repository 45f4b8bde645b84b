#pragma once

#include <fmt/format.h>

#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// A text as it is, or a number; true is 1.
struct ReportValue {
    template <class T>
    ReportValue(const T& value) : s_text(ToText(value)) {}

    std::string s_text;

private:
    template <class T>
    static std::string ToText(const T& value) {
        if constexpr (std::is_same_v<T, bool>)
            return value ? "1" : "0";
        else if constexpr (std::is_arithmetic_v<T>)
            return fmt::to_string(value);
        else
            return std::string(value);
    }
};

struct ReportPair {
    std::string_view s_key;
    ReportValue m_value;
};

// Keeps what the services for statistics were told: nothing is sent. Development builds remember the last
// ones, for tests and the driver ("reports").
namespace EventRecorder {

void Add(std::string_view service, std::string_view name, std::span<const ReportPair> values);
void Add(std::string_view service, std::string_view name, std::initializer_list<ReportPair> values = {});

// "click=2&source=1": nothing is escaped.
std::string GetFormatInfoStr(std::span<const ReportPair> values);

// "Vantor Ostramere_mode mode=1&action=2", oldest first. Always empty in builds for players.
const std::vector<std::string>& All();
void Clear();

}  // namespace EventRecorder
