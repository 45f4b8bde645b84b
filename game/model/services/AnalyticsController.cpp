#include "game/model/services/AnalyticsController.h"

#include "engine/data/Format.h"

#include <cwctype>

namespace {

constexpr int MAX_EVENT_NAME_LENGTH = 40;

bool IsWordCharacter(char32_t character) {
    static const locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    if (character < 128 || !letters)
        return character < 128 && (std::isalnum(static_cast<int>(character)) || character == '_');
    return iswalnum_l(static_cast<wint_t>(character), letters) != 0;
}

// Replaces characters that the service doesn't allow. "most": maximum length of the result.
std::string SanitizeName(std::string_view text, int most) {
    std::string name;
    for (size_t i = 0; i < text.size() && most > 0; --most) {
        const size_t from = i;
        if (IsWordCharacter(Utf8::Next(text, i))) {
            name += text.substr(from, i - from);
        } else {
            name += '_';
        }
    }
    return name;
}

void Add(std::string_view event, std::initializer_list<ReportPair> values = {}) {
    EventRecorder::Add("Analytics", AnalyticsController::validName(event), values);
}

}  // namespace

std::string AnalyticsController::validName(std::string_view _s) {
    const bool needsDigit = !_s.empty() && SanitizeName(_s, 1) == "_";
    return needsDigit ? "0_" + SanitizeName(_s, MAX_EVENT_NAME_LENGTH - 2) : SanitizeName(_s, MAX_EVENT_NAME_LENGTH);
}

void AnalyticsController::LogEvent(std::string_view _event) { Add(_event); }

void AnalyticsController::LogEvent(std::string_view _event, std::string_view _param1) {
    Add(_event, {{validName(_param1), "Done"}});
    Add(fmt::format("{}___{}", _event, _param1));
}

void AnalyticsController::LogEvent(std::string_view _event, std::string_view _param1, std::string_view _param2) {
    Add(_event, {{validName(_param1), _param2}});
}

void AnalyticsController::LogEvent(std::string_view _event, std::string_view _param1, double _param2) {
    Add(_event, {{validName(_param1), _param2}});
}

void AnalyticsController::LogEvent(std::string_view _event, std::initializer_list<ReportPair> _param) {
    constexpr int UNLIMITED = std::numeric_limits<int>::max();
    std::vector<std::string> keys;
    std::string all(_event);
    for (const ReportPair& pair : _param) {
        keys.push_back(SanitizeName(pair.s_key, UNLIMITED));
        all.append("___").append(pair.s_key);
    }
    std::vector<ReportPair> values;
    for (size_t i = 0; i < keys.size(); ++i) values.push_back({keys[i], _param.begin()[i].m_value});
    EventRecorder::Add("Analytics", SanitizeName(_event, UNLIMITED), values);
    Add(all);
}
