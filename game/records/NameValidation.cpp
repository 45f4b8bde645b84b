#include "game/records/NameValidation.h"

#include "engine/data/Format.h"

#include <clocale>
#include <cwchar>
#include <cwctype>

namespace Tarvik::Utils {
namespace {

constexpr int MAX_MARKS = 4;  // combining marks per character; no language needs more

// A UTF-8 locale for character classes, independent of the system's language.
class ScopedUtf8Locale {
public:
    ScopedUtf8Locale() : m_previousLocale(uselocale(Utf8Locale())) {}
    ~ScopedUtf8Locale() { uselocale(m_previousLocale); }
    ScopedUtf8Locale(const ScopedUtf8Locale&) = delete;
    ScopedUtf8Locale& operator=(const ScopedUtf8Locale&) = delete;

private:
    static locale_t Utf8Locale() {
        static const locale_t all = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
        return all;
    }
    locale_t m_previousLocale;
};

// Characters that count as letters but are invisible: non-breaking spaces, the soft hyphen, Hangul fillers, the empty
// Braille pattern.
bool IsBlankLetter(char32_t letter) {
    constexpr std::u32string_view BLANK_LETTERS = U"\u00A0\u2007\u202F\u00AD\u115F\u3164\uFFA0\u2800";
    return BLANK_LETTERS.find(letter) != BLANK_LETTERS.npos;
}

// Regional flags contain invisible tag characters.
bool IsTag(char32_t letter) { return letter >= 0xE0000 && letter < 0xE0080; }

}  // namespace

bool NameValidation(std::string_view name, int charLimit) {
    if (name.empty() || !Utf8::IsValid(name) || Utf8::Utf16Length(name) > charLimit) return false;
    const ScopedUtf8Locale known;
    bool isSeen = false;
    int marks = 0;
    for (size_t at = 0; at < name.size();) {
        const char32_t letter = Utf8::Next(name, at);
        const auto wide = static_cast<wchar_t>(letter);
        const bool isMark = wcwidth(wide) == 0;
        marks = isMark && !IsTag(letter) ? marks + 1 : 0;
        if (marks > MAX_MARKS) return false;
        isSeen |= wcwidth(wide) > 0 && !iswspace(static_cast<wint_t>(wide)) && !IsBlankLetter(letter);
    }
    return isSeen;
}

}  // namespace Tarvik::Utils
