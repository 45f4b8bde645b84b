#include "game/model/services/EventRecorder.h"

#include <nlohmann/json.hpp>

#include "engine/base/Build.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/data/RollingFile.h"
#include "engine/platform/Driver.h"
#include "game/model/services/QorvinGDPRUtils.h"

#include <charconv>
#include <random>

namespace EventRecorder {
namespace {

constexpr size_t MAX_EVENTS = 1000;
constexpr size_t MAX_FILE_BYTES = 512 << 10, MAX_LINE_BYTES = 4 << 10;
constexpr int MAX_VALUE_LENGTH = 200;  // characters
constexpr const char* ACCEPTED_KEY = "reportsAccepted";
constexpr std::string_view LINE_PREFIX = "{\"number\":", AGREED_SUFFIX = "\"agreed\":true}";

std::vector<std::string> l_events;
std::unique_ptr<RollingFile> m_file;
int i_lastEventNumber = 0;
std::string s_runID;

std::string GenerateRunID() {
    std::random_device chance;  // the game's own generator may have a fixed seed
    return fmt::format("{:08x}{:08x}", chance(), chance());
}

// Returns 0 for an invalid line.
int NumberOf(std::string_view line) {
    int number = 0;
    if (line.starts_with(LINE_PREFIX))
        std::from_chars(line.data() + LINE_PREFIX.size(), line.data() + line.size(), number);
    return number;
}

// Calls the function for each line until it returns false.
template <class Function>
void ForEachLine(std::string_view text, Function function) {
    for (size_t end = 0; (end = text.find('\n')) != std::string_view::npos; text.remove_prefix(end + 1)) {
        if (!function(text.substr(0, end))) return;
    }
}

std::string Cut(std::string_view text) {
    return std::string(Utf8::TruncateUtf16(Utf8::ReplaceInvalid(text), MAX_VALUE_LENGTH));
}

std::string WriteLine(std::string_view service, std::string_view name, std::span<const ReportPair> values) {
    nlohmann::ordered_json pairs = nlohmann::ordered_json::object();
    for (const ReportPair& pair : values) pairs[Cut(pair.s_key)] = Cut(pair.m_value.s_text);
    nlohmann::ordered_json line = {{"number", i_lastEventNumber},
                                   {"time", static_cast<int64_t>(Clock::WallTime())},
                                   {"run", s_runID},
                                   {"service", service},
                                   {"name", Cut(name)},
                                   {"values", std::move(pairs)},
                                   {"agreed", QorvinGDPRUtils::checkIfGDPRAgreedAdStayInformed()}};
    std::string text = line.dump();
    while (text.size() > MAX_LINE_BYTES) {  // drop the last values
        line["values"].erase(std::prev(line["values"].end()));
        text = line.dump();
    }
    return text;
}

void Remember(std::string_view service, std::string_view name, std::span<const ReportPair> values) {
    if constexpr (!Build::IsDevelopment()) return;
    std::string event = fmt::format("{} {}", service, name);
    if (!values.empty()) event += " " + GetFormatInfoStr(values);
    Log::Info("report: {}", event);
    if (l_events.size() >= MAX_EVENTS) l_events.erase(l_events.begin(), l_events.begin() + MAX_EVENTS / 2);
    l_events.push_back(std::move(event));
}

#ifdef BUILD_DEVELOPMENT
Driver::Value ListReports(const Driver::Arguments& given) {
    Driver::Value found = Driver::Value::array();
    for (const std::string& event : l_events) {
        if (given.Count() == 0 || event.find(given.RestFrom(0)) != std::string::npos) found.push_back(event);
    }
    return {{"reports", found}};
}
const bool b_hasReportsCommand = Driver::Add("reports", "[PART]", ListReports);
#endif

}  // namespace

void Open(const std::filesystem::path& folder) {
    Close();
    if (folder.empty()) return;
    m_file = std::make_unique<RollingFile>(folder / "reports.log", folder / "reports.old.log", MAX_FILE_BYTES);
    s_runID = GenerateRunID();
    i_lastEventNumber = LastAcknowledged();  // in case the file was deleted
    ForEachLine(m_file->Read(), [](std::string_view line) {
        i_lastEventNumber = std::max(i_lastEventNumber, NumberOf(line));
        return true;
    });
}

void Flush() {
    if (m_file) m_file->Flush();
}

void Close() {
    m_file.reset();
    i_lastEventNumber = 0;
}

void Add(std::string_view service, std::string_view name, std::initializer_list<ReportPair> values) {
    Add(service, name, std::span(values.begin(), values.size()));
}

void Add(std::string_view service, std::string_view name, std::span<const ReportPair> values) {
    Remember(service, name, values);
    if (!m_file) return;
    ++i_lastEventNumber;
    m_file->Add(WriteLine(service, name, values));
}

std::string GetFormatInfoStr(std::span<const ReportPair> values) {
    std::string text;
    text.reserve(values.size() * 20);
    for (const ReportPair& pair : values) {
        if (!text.empty()) text += '&';
        text.append(pair.s_key).append("=").append(pair.m_value.s_text);
    }
    return text;
}

int LastNumber() { return i_lastEventNumber; }
int LastAcknowledged() { return Preferences::Int(ACCEPTED_KEY); }
void Acknowledge(int upTo) { Preferences::SetInt(ACCEPTED_KEY, upTo); }

Batch ReadAfter(int number, size_t mostLines, size_t mostBytes) {
    Batch batch{{}, number};
    size_t count = 0;
    ForEachLine(m_file ? m_file->Read() : "", [&](std::string_view line) {
        const int lineNumber = NumberOf(line);
        if (lineNumber <= number) return true;
        if (line.ends_with(AGREED_SUFFIX)) {
            if (count == mostLines || batch.s_lines.size() + line.size() + 1 > mostBytes) return false;
            if (count++ > 0) batch.s_lines += ',';
            batch.s_lines += line;
        }
        batch.i_lastEvent = lineNumber;
        return true;
    });
    return batch;
}

const std::vector<std::string>& All() { return l_events; }
void Clear() { l_events.clear(); }

}  // namespace EventRecorder
