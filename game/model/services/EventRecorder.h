#pragma once

#include <fmt/format.h>

#include <filesystem>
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

// Keeps what the services for statistics are told: "reports.log" in the player's data folder, which anyone
// can read. One line of JSON a report:
//
//   {"number":7,"time":1700000000,"run":"3f…","service":"Vantor","name":"Ostramere_mode",
//    "values":{"mode":"1","action":"2"},"agreed":false}
//
// The log is also the queue of what ReportSender sends.
namespace EventRecorder {

void Open(const std::filesystem::path& folder);  // from here on reports are kept; none for an empty one
void Flush();
void Close();

void Add(std::string_view service, std::string_view name, std::span<const ReportPair> values);
void Add(std::string_view service, std::string_view name, std::initializer_list<ReportPair> values = {});

// "click=2&source=1": nothing is escaped.
std::string GetFormatInfoStr(std::span<const ReportPair> values);

// --- what is to be sent
int LastNumber();  // numbers go on from run to run
int Accepted();    // up to this one nothing is to be sent any more; kept between runs
void Accept(int upTo);
struct Batch {
    std::string s_lines;  // with commas between; none when the player had agreed to none of them
    int i_last = 0;       // up to this number all was looked at
};
Batch ReadAfter(int number, size_t mostLines, size_t mostBytes);  // from any thread

// --- for tests and the driver: "Vantor Ostramere_mode mode=1&action=2", oldest first. Always empty in builds
// for players.
const std::vector<std::string>& All();
void Clear();

}  // namespace EventRecorder
