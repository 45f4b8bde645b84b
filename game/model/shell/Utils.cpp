/*
 * Implements independent helpers without shared state: durations as text, language lookups, number
 * insertion, unit conversion and resource paths. The duration functions use integer division, so
 * they cut off the unfinished part of a unit.
 */
#include "game/model/shell/Utils.h"

#include "engine/base/Clock.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/platform/Device.h"

#include <iterator>
#include <stdexcept>

namespace Tarvik::Utils {
namespace {

constexpr float INCHES_PER_CM = 0.393701f;
// Multiplied by 1000 in SecondsToString, this still fits into 64 bits.
constexpr double MAX_DURATION_SECONDS = 922337203685.0;

struct Language {
    std::string_view s_name, s_label, s_suffix;
};
constexpr Language LANGUAGES[] = {
    {"english", "English", "_en"},
    {"t.chinese", "繁體中文", "_tc"},
    {"s.chinese", "简体中文", "_sc"},
    {"korean", "한국어", "_kr"},
    {"japanese", "日本語", "_jp"},
    {"thai", "ไทย", "_th"},
    {"brazilian portuguese", "Português", "_pr"},
    {"russian", "Русский", "_ru"},
    {"french", "Français", "_fr"},
    {"german", "Deutsch", "_ge"},
};

// The comparison is exact, including case; the first entry is the fallback, so English must stay
// at the top.
const Language& FindLanguage(std::string_view name) {
    const auto found = std::ranges::find(LANGUAGES, name, &Language::s_name);
    return found == std::end(LANGUAGES) ? LANGUAGES[0] : *found;
}

}  // namespace

int64_t Timestamp() { return static_cast<int64_t>(Clock::WallTime()); }

std::string TimeSpanToMinString(int64_t seconds) {
    // Whole hours are dropped: 3725 seconds are 62 minutes, shown as "02:05".
    return Format::Text("{0:D2}:{1:D2}", seconds / 60 % 60, seconds % 60);
}

std::string SecondsToString(float seconds) {
    // Written as a negated comparison so that NaN, for which every comparison is false, is
    // rejected too.
    if (!(std::abs(seconds) <= MAX_DURATION_SECONDS)) throw std::out_of_range("invalid duration");
    // Rounds to milliseconds before cutting, which hides small float errors: 59.9996 gives
    // "01:00", but 59.9 gives "00:59".
    return TimeSpanToMinString(std::llround(static_cast<double>(seconds) * 1000) / 1000);
}

std::u16string XOR(std::u16string_view input, std::u16string_view key) {
    if (key.empty()) throw std::invalid_argument("XOR needs a key");
    std::u16string output(input);
    // The key repeats: with two units, the third unit of the text uses key[0] again.
    for (size_t i = 0; i < output.size(); ++i) output[i] = static_cast<char16_t>(output[i] ^ key[i % key.size()]);
    return output;
}

std::string LangToLabel(std::string_view language) { return std::string(FindLanguage(language).s_label); }
std::string LangToSuffix(std::string_view language) { return std::string(FindLanguage(language).s_suffix); }

std::string TimeLeft(double seconds) {
    constexpr int64_t MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
    // A duration that has run out counts as 0 and ends up as 0 minutes; 90000 seconds give 1 day.
    const auto left = static_cast<int64_t>(std::max(seconds, 0.0));
    if (left > DAY) return Format::Text(Texts::Get("time_days"), left / DAY);
    if (left >= HOUR) return Format::Text(Texts::Get("time_hours"), left / HOUR);
    return Format::Text(Texts::Get("time_minutes"), left / MINUTE);
}

std::string WithNumber(std::string text, int number) {
    const std::string digits = Format::Number(number, "N0");
    // Continues after the inserted digits, so they aren't searched again.
    for (size_t at = text.find('X'); at != std::string::npos; at = text.find('X', at + digits.size()))
        text.replace(at, 1, digits);
    return text;
}

// At 254 dots per inch a centimetre has about 100 pixels, so 50 pixels give 0.5.
float Pixel2CM(float pixels) { return pixels / (Device::DotsPerInch() * INCHES_PER_CM); }

int RoundToInt(float value) { return static_cast<int>(std::round(value)); }

// x is clamped first, so the result doesn't run past either end.
float SmoothStep(float a, float b, float x) { return a + (b - a) * Maths::SmoothStep(Maths::Clamp01(x)); }

std::string GetBuildingIconPath(int level, std::string_view mapID) {
    return fmt::format("SpritePrefabs/{}/tile_building_{:02}", mapID, level);
}

}  // namespace Tarvik::Utils
