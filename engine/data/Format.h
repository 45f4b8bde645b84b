#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Converts numbers to text and back, independent of the system's locale.
//
//   Format::Text("{0:D2}:{1:D2}", 2, 5)       "02:05"
//   Format::Text(Texts::Get("reward"), name)  invalid patterns don't throw
//   Format::Number(1234.5, "N0")              "1,235"
//
// Number formats:
//   D2             integer with at least two digits, not counting the minus sign
//   N0 N1 N2 ...   digit groups and that many decimal places
//   F0 F1 F2 ...   the same without digit groups
//   0.## #,# 00.0  patterns: 0 always a digit, # a digit if present, "," for digit groups
// D truncates. All others round halves away from zero, based on the shortest decimal form: 1.005 as N2 is 1.01.
namespace Format {

std::string Number(double value, std::string_view form = {});
std::string Number(float value, std::string_view form = {});
std::string Number(int64_t value, std::string_view form = {});
template <std::integral T>
std::string Number(T value, std::string_view form = {}) {
    return Number(static_cast<int64_t>(value), form);
}

// A value for a placeholder. Valid only during the call.
class Argument {
public:
    Argument(std::string_view text) : m_kind(Kind::Text), s_text(text) {}
    Argument(const std::string& text) : Argument(std::string_view(text)) {}
    Argument(const char* text) : Argument(std::string_view(text)) {}
    Argument(double value) : m_kind(Kind::Double), d_value(value) {}
    Argument(float value) : m_kind(Kind::Float), d_value(value) {}
    template <std::integral T>
    Argument(T value) : m_kind(Kind::Integer), i_value(static_cast<int64_t>(value)) {}

    std::string Write(std::string_view form) const;

private:
    enum class Kind { Text, Integer, Float, Double };
    Kind m_kind;
    std::string_view s_text;
    int64_t i_value = 0;
    double d_value = 0;
};

// Placeholders: {0}, {0:FORMAT}, {0,5} (padded on the left), {0,-5} (on the right). {{ and }} are literal braces.
// A placeholder without an argument stays in the text.
std::string Fill(std::string_view pattern, std::initializer_list<Argument> arguments);

template <class... Args>
std::string Text(std::string_view pattern, const Args&... arguments) {
    return Fill(pattern, {Argument(arguments)...});
}

std::string PadLeft(std::string_view text, int width, char with = ' ');
std::string PadRight(std::string_view text, int width, char with = ' ');

}  // namespace Format

// The whole text must be a number, surrounding spaces allowed. Numbers that are too large are rejected.
namespace Parse {

std::optional<int> Int(std::string_view text);
std::optional<int64_t> Int64(std::string_view text);
std::optional<float> Float(std::string_view text);
std::optional<double> Double(std::string_view text);

std::string_view Trim(std::string_view text);
// Keeps empty parts. An empty text gives one empty part.
std::vector<std::string_view> Split(std::string_view text, char separator);

}  // namespace Parse

// Texts are UTF-8. The length of names is counted in UTF-16 code units: "é" is 1, an emoji 2.
namespace Utf8 {

int Utf16Length(std::string_view text);
// The longest prefix with at most that many units that doesn't split a character.
std::string_view TruncateUtf16(std::string_view text, int units);

std::string FromCode(char32_t code);
// Decodes one character and advances the position. Each invalid byte gives U+FFFD.
char32_t Next(std::string_view text, size_t& position);
bool IsValid(std::string_view text);
// Replaces invalid bytes with U+FFFD.
std::string ReplaceInvalid(std::string_view text);

}  // namespace Utf8
