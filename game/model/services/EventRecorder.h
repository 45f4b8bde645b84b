#pragma once

#include <fmt/format.h>

#include <filesystem>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// A text or a number; true is 1.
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

// Records all events for the statistics services in "reports.log" in the player's data folder, where players can read
// them. One line of JSON per event:
//
//   {"number":7,"time":1700000000,"run":"3f…","service":"Vantor","name":"Ostramere_mode",
//    "values":{"mode":"1","action":"2"},"agreed":false}
//
// ReportSender sends the events from this log.
namespace EventRecorder {

void Open(const std::filesystem::path& folder);  // starts recording; an empty folder disables it
void Flush();
void Close();

void Add(std::string_view service, std::string_view name, std::span<const ReportPair> values);
void Add(std::string_view service, std::string_view name, std::initializer_list<ReportPair> values = {});

// Returns "click=2&source=1", without escaping.
std::string GetFormatInfoStr(std::span<const ReportPair> values);

// --- sending
int LastNumber();        // numbers continue in later runs
int LastAcknowledged();  // last event that needn't be sent any more; stored
void Acknowledge(int upTo);
struct Batch {
    std::string s_lines;  // comma-separated; empty if the player hadn't consented to any of them
    int i_lastEvent = 0;  // number of the last event examined
};
Batch ReadAfter(int number, size_t mostLines, size_t mostBytes);  // thread-safe

// --- for tests and the driver: "Vantor Ostramere_mode mode=1&action=2", oldest first. Always empty in release builds
const std::vector<std::string>& All();
void Clear();

}  // namespace EventRecorder
