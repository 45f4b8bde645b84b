/*
 * Writes each event as one line of text, logs it and keeps it in memory for the driver and for
 * tests. The overloads of Add meet in the one that takes a span.
 */
#include "game/services/EventRecorder.h"

#include <nlohmann/json.hpp>

#include "engine/base/Build.h"
#include "engine/base/Log.h"
#include "engine/platform/Driver.h"

namespace {

constexpr size_t MOST = 1000;
std::vector<std::string> l_events;

#ifdef BUILD_DEVELOPMENT
Driver::Value Tell(const Driver::Arguments& given) {
    Driver::Value found = Driver::Value::array();
    for (const std::string& event : l_events) {
        // Without an argument each event is listed, otherwise those that contain the given text
        // anywhere.
        if (given.Count() == 0 || event.find(given.RestFrom(0)) != std::string::npos) found.push_back(event);
    }
    return {{"reports", found}};
}
const bool b_isAdded = Driver::Add("reports", "[PART]", Tell);
#endif

}  // namespace

std::string EventRecorder::GetFormatInfoStr(std::span<const ReportPair> values) {
    std::string text;
    // 20 characters for each pair are only an estimate to save reallocations; longer texts still
    // fit.
    text.reserve(values.size() * 20);
    for (const ReportPair& pair : values) {
        if (!text.empty()) text += '&';
        text.append(pair.s_key).append("=").append(pair.m_value.s_text);
    }
    return text;
}

void EventRecorder::Add(std::string_view service, std::string_view name, std::initializer_list<ReportPair> values) {
    Add(service, name, std::span(values.begin(), values.size()));
}

void EventRecorder::Add(std::string_view service, std::string_view name, std::span<const ReportPair> values) {
    if constexpr (!Build::IsDevelopment()) return;
    std::string event = fmt::format("{} {}", service, name);
    if (!values.empty()) event += " " + GetFormatInfoStr(values);
    Log::Info("report: {}", event);
    // At 1000 events the oldest 500 go at once, and the new one makes 501. Removing one at a time
    // would move the whole list with every event.
    if (l_events.size() >= MOST) l_events.erase(l_events.begin(), l_events.begin() + MOST / 2);
    l_events.push_back(std::move(event));
}

const std::vector<std::string>& EventRecorder::All() { return l_events; }

void EventRecorder::Clear() { l_events.clear(); }
