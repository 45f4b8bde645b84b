#include "engine/data/PreferencesText.h"

#include "engine/base/Maths.h"

#include <nlohmann/json.hpp>

#include <set>

namespace PreferencesText {
namespace {

using Json = nlohmann::json;

constexpr const char* CHECKSUMS_KEY = "";  // the key of the entry with the checksums

constexpr const char* ENTRY_SEPARATOR = ",\n\n";  // a blank line: one damaged line break can't join two entries

// Replaces invalid UTF-8: one invalid text must not prevent all others from being saved.
std::string ToJson(const Value& value) {
    if (const int* number = std::get_if<int>(&value)) return std::to_string(*number);
    return Json(std::get<std::string>(value)).dump(-1, ' ', false, Json::error_handler_t::replace);
}

// FNV-1a hash of the key and the value as written in the file. Detects every single-bit error.
std::string Checksum(std::string_view key, std::string_view written) {
    uint64_t sum = 14695981039346656037u;
    for (const std::string_view text : {key, std::string_view(":"), written}) {
        for (const char letter : text) sum = (sum ^ static_cast<unsigned char>(letter)) * 1099511628211u;
    }
    return fmt::format("{:016x}", sum);
}

void AddEntries(const Json& object, Reading& reading) {
    for (const auto& [key, value] : object.items()) {
        if (value.is_string()) {
            reading.d_values[key] = value.get<std::string>();
        } else if (value.is_number_integer()) {
            reading.d_values[key] = Maths::ToInt(value.get<double>());
        } else {
            reading.b_isComplete = false;
        }
    }
}

void AddEntriesByLine(const std::string& text, Reading& reading) {
    reading.b_isComplete = false;
    for (size_t begin = 0; begin < text.size();) {
        const size_t end = std::min(text.find('\n', begin), text.size());
        std::string_view line = std::string_view(text).substr(begin, end - begin);
        begin = end + 1;
        if (line.ends_with(',')) line.remove_suffix(1);
        const Json entry = Json::parse(fmt::format("{{{}}}", line), nullptr, false);
        if (entry.is_object()) AddEntries(entry, reading);
    }
}

constexpr size_t CHECKSUM_LENGTH = 16;

void Check(std::string_view checks, Reading& reading) {
    std::set<std::string_view> sums;
    while (!checks.empty()) {
        const std::string_view line = checks.substr(0, checks.find('\n'));
        checks.remove_prefix(std::min(line.size() + 1, checks.size()));
        const size_t end = line.size() - std::min(line.size(), CHECKSUM_LENGTH);
        sums.insert(line.substr(end));
        const std::string_view name = line.substr(0, std::max<size_t>(end, 1) - 1);
        if (!reading.d_values.contains(name)) reading.l_damagedKeys.emplace_back(name);
    }
    for (const auto& [key, value] : reading.d_values) {
        if (!sums.contains(Checksum(key, ToJson(value)))) reading.l_damagedKeys.push_back(key);
    }
    if (!reading.l_damagedKeys.empty()) reading.b_isComplete = false;
}

}  // namespace

std::string Write(const Values& values) {
    std::string checks, entries;
    for (const auto& [key, value] : values) {
        const std::string written = ToJson(value);
        checks += fmt::format("{} {}\n", key, Checksum(key, written));
        entries += fmt::format("{}{}: {}", ENTRY_SEPARATOR, ToJson(key), written);
    }
    return fmt::format("{{\n{}: {}{}\n}}\n", ToJson(CHECKSUMS_KEY), ToJson(checks), entries);
}

Reading Read(const std::string& text) {
    Reading reading;
    const Json json = Json::parse(text, nullptr, false);
    if (json.is_object()) {
        AddEntries(json, reading);
    } else {
        AddEntriesByLine(text, reading);
    }
    const auto checks = reading.d_values.extract(CHECKSUMS_KEY);
    const std::string* sums = checks ? std::get_if<std::string>(&checks.mapped()) : nullptr;
    if (sums) Check(*sums, reading);
    return reading;
}

}  // namespace PreferencesText
