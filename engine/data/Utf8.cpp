#include "engine/data/Format.h"

namespace Utf8 {
namespace {

constexpr char32_t REPLACEMENT_CHARACTER = 0xFFFD;

// The length of a sequence by its first byte; 0 if the byte is invalid.
size_t SequenceLength(unsigned char first) {
    if (first < 0x80) return 1;
    if (first >= 0xC2 && first < 0xE0) return 2;
    if (first >= 0xE0 && first < 0xF0) return 3;
    if (first >= 0xF0 && first < 0xF5) return 4;
    return 0;
}

int Units(char32_t code) { return code > 0xFFFF ? 2 : 1; }

// Returns nothing for invalid UTF-8; still advances.
std::optional<char32_t> Read(std::string_view text, size_t& position) {
    constexpr std::array<char32_t, 5> MIN_CODES = {0, 0, 0x80, 0x800, 0x10000};  // rejects overlong encodings
    const auto first = static_cast<unsigned char>(text[position]);
    const size_t length = SequenceLength(first);
    const size_t begin = position++;
    if (length == 1) return first;
    if (length == 0 || begin + length > text.size()) return {};

    char32_t code = first & (0xFFu >> (length + 1));
    for (size_t i = 1; i < length; ++i) {
        const auto next = static_cast<unsigned char>(text[begin + i]);
        if ((next & 0xC0) != 0x80) return {};
        code = code << 6 | (next & 0x3F);
    }
    const bool isHalf = code >= 0xD800 && code < 0xE000;
    if (code < MIN_CODES[length] || isHalf || code > 0x10FFFF) return {};
    position = begin + length;
    return code;
}

}  // namespace

char32_t Next(std::string_view text, size_t& position) { return Read(text, position).value_or(REPLACEMENT_CHARACTER); }

int Utf16Length(std::string_view text) {
    int units = 0;
    for (size_t i = 0; i < text.size();) units += Units(Next(text, i));
    return units;
}

std::string_view TruncateUtf16(std::string_view text, int units) {
    for (size_t i = 0; i < text.size();) {
        const size_t begin = i;
        units -= Units(Next(text, i));
        if (units < 0) return text.substr(0, begin);
    }
    return text;
}

std::string FromCode(char32_t code) {
    if (code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) code = REPLACEMENT_CHARACTER;
    if (code < 0x80) return {static_cast<char>(code)};
    const auto tail = [code](int shift) { return static_cast<char>(0x80 | (code >> shift & 0x3F)); };
    if (code < 0x800) return {static_cast<char>(0xC0 | code >> 6), tail(0)};
    if (code < 0x10000) return {static_cast<char>(0xE0 | code >> 12), tail(6), tail(0)};
    return {static_cast<char>(0xF0 | code >> 18), tail(12), tail(6), tail(0)};
}

bool IsValid(std::string_view text) {
    for (size_t i = 0; i < text.size();) {
        if (!Read(text, i)) return false;
    }
    return true;
}

std::string ReplaceInvalid(std::string_view text) {
    if (IsValid(text)) return std::string(text);
    std::string mended;
    for (size_t i = 0; i < text.size();) mended += FromCode(Next(text, i));
    return mended;
}

}  // namespace Utf8
