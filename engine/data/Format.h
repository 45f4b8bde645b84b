#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Texts out of numbers and numbers out of texts, the same whatever the machine's locale.
//
//   Format::Text("{0:D2}:{1:D2}", 2, 5)       "02:05"
//   Format::Text(Texts::Get("reward"), name)  patterns of text tables may be wrong: they are survived
//   Format::Number(1234.5, "N0")              "1,235"
//
// Forms of numbers:
//   D2             whole, at least two digits; a minus sign comes on top
//   N0 N1 N2 ...   comma groups and so many decimal places
//   F0 F1 F2 ...   the same without groups
//   0.## #,# 00.0  patterns: 0 a digit always, # a digit if there is one, "," between them groups
// All round halves away from zero, by the digits that a person sees: 1.005 as N2 is 1.01.
namespace Format {

std::string Number(double value, std::string_view form = {});
std::string Number(float value, std::string_view form = {});
std::string Number(int64_t value, std::string_view form = {});
template <std::integral T>
std::string Number(T value, std::string_view form = {}) {
    return Number(static_cast<int64_t>(value), form);
}

// One value for a placeholder; lives no longer than the call.
class Argument {
public:
    Argument(std::string_view text) : m_kind(Kind::Text), s_text(text) {}
    Argument(const std::string& text) : Argument(std::string_view(text)) {}
    Argument(const char* text) : Argument(std::string_view(text)) {}
    Argument(double value) : m_kind(Kind::Double), d_value(value) {}
    Argument(float value) : m_kind(Kind::Float), d_value(value) {}
    template <std::integral T>
    Argument(T value) : m_kind(Kind::Whole), i_value(static_cast<int64_t>(value)) {}

    std::string Write(std::string_view form) const;

private:
    enum class Kind { Text, Whole, Float, Double };
    Kind m_kind;
    std::string_view s_text;
    int64_t i_value = 0;
    double d_value = 0;
};

// Placeholders: {0}, {0:FORM}, {0,5} padded on the left, {0,-5} on the right; {{ and }} are braces.
// One without an argument is left as it stands.
std::string Fill(std::string_view pattern, std::initializer_list<Argument> arguments);

template <class... Args>
std::string Text(std::string_view pattern, const Args&... arguments) {
    return Fill(pattern, {Argument(arguments)...});
}

std::string PadLeft(std::string_view text, int width, char with = ' ');
std::string PadRight(std::string_view text, int width, char with = ' ');

}  // namespace Format

// The whole text must match, blanks around it allowed: "12a" is no number, and nor is what is too large.
namespace Parse {

std::optional<int> Int(std::string_view text);
std::optional<int64_t> Int64(std::string_view text);
std::optional<float> Float(std::string_view text);
std::optional<double> Double(std::string_view text);

std::string_view Trim(std::string_view text);
// Keeps empty parts; an empty text is one.
std::vector<std::string_view> Split(std::string_view text, char separator);

}  // namespace Parse

// Texts are UTF-8. Names are counted in 16-bit units: "é" is 1, a letter beyond the first 65,536 is 2.
namespace Utf8 {

int Length16(std::string_view text);
// The longest start of the text with at most so many units; never half a letter.
std::string_view Cut16(std::string_view text, int units);

std::string FromCode(char32_t code);
// Reads one letter and moves on; what is broken reads as U+FFFD, byte by byte.
char32_t Next(std::string_view text, size_t& position);
bool IsValid(std::string_view text);
// Broken bytes become U+FFFD: for what comes from outside.
std::string Mend(std::string_view text);

}  // namespace Utf8
