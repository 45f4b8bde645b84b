#include "engine/data/Format.h"

#include "engine/data/Separators.h"

#include <charconv>

namespace Format {
namespace {

std::string s_groupSeparator = ",", s_decimalPoint = ".";

// A number in decimal: 0.DIGITS times ten to the power of i_exponent.
struct Decimal {
    bool b_isNegative = false;
    std::string s_digits;
    int i_exponent = 0;

    // Rounds halves away from zero.
    void Round(int places) {
        const int kept = i_exponent + places;
        if (kept >= static_cast<int>(s_digits.size())) return;
        const bool up = kept >= 0 && s_digits[static_cast<size_t>(kept)] >= '5';
        s_digits.resize(static_cast<size_t>(std::max(kept, 0)));
        if (!up) return;
        size_t i = s_digits.size();
        while (i > 0 && s_digits[i - 1] == '9') s_digits[--i] = '0';
        if (i > 0) {
            ++s_digits[i - 1];
        } else {
            s_digits.insert(s_digits.begin(), '1');
            ++i_exponent;
        }
    }
    bool IsZero() const { return s_digits.find_first_not_of('0') == std::string::npos; }
    char Digit(int position) const {
        const bool isWithin = position >= 0 && position < static_cast<int>(s_digits.size());
        return isWithin ? s_digits[static_cast<size_t>(position)] : '0';
    }
};

// The layout of a number, parsed from a short format or a pattern.
struct Layout {
    int i_minWholeDigits = 1;  // minimum number of digits before the decimal point
    int i_minDecimals = 0;
    int i_maxDecimals = 0;
    bool b_hasGroups = false;
    std::string_view s_prefix = {}, s_suffix = {};
};

template <class Float>
Decimal ToDecimal(Float value) {
    std::array<char, 64> buffer;
    const auto end =
        std::to_chars(buffer.data(), buffer.data() + buffer.size(), value, std::chars_format::scientific).ptr;
    const std::string_view text(buffer.data(), static_cast<size_t>(end - buffer.data()));
    const size_t exponentAt = text.find('e');
    Decimal decimal;
    for (const char c : text.substr(0, exponentAt)) {
        if (c == '-') decimal.b_isNegative = true;
        if (c >= '0' && c <= '9') decimal.s_digits += c;
    }
    std::string_view exponent = text.substr(exponentAt + 1);
    if (exponent.front() == '+') exponent.remove_prefix(1);
    std::from_chars(exponent.data(), exponent.data() + exponent.size(), decimal.i_exponent);
    ++decimal.i_exponent;
    return decimal;
}

Decimal ToDecimal(int64_t value) {
    std::string digits = std::to_string(value);
    const bool isNegative = value < 0;
    if (isNegative) digits.erase(0, 1);
    const int point = static_cast<int>(digits.size());
    return {isNegative, std::move(digits), point};
}

std::string Write(Decimal decimal, const Layout& layout) {
    decimal.Round(layout.i_maxDecimals);
    std::string text(layout.s_prefix);
    if (decimal.b_isNegative && !decimal.IsZero()) text.insert(0, 1, '-');

    const int whole = std::max(decimal.IsZero() ? 0 : decimal.i_exponent, layout.i_minWholeDigits);
    for (int left = whole; left > 0; --left) {
        text += decimal.Digit(decimal.i_exponent - left);
        if (layout.b_hasGroups && left > 1 && left % 3 == 1) text += s_groupSeparator;
    }

    std::string places;
    for (int i = 0; i < layout.i_maxDecimals; ++i) places += decimal.Digit(decimal.i_exponent + i);
    while (static_cast<int>(places.size()) > layout.i_minDecimals && places.back() == '0') {
        places.pop_back();
    }
    if (!places.empty()) text.append(layout.b_hasGroups ? s_decimalPoint : ".").append(places);
    return text.append(layout.s_suffix);
}

// "#,##0.##" with any prefix and suffix.
Layout ReadPattern(std::string_view form) {
    constexpr std::string_view PLACEHOLDERS = "0#";
    Layout layout{.i_minWholeDigits = 0};
    const size_t first = form.find_first_of("0#.");
    if (first == std::string_view::npos) return {.s_prefix = form};
    const size_t last = form.find_last_of("0#.");
    layout.s_prefix = form.substr(0, first);
    layout.s_suffix = form.substr(last + 1);

    bool isBehindPoint = false;
    for (const char c : form.substr(first, last - first + 1)) {
        if (c == '.') isBehindPoint = true;
        if (c == ',') layout.b_hasGroups = true;
        if (PLACEHOLDERS.find(c) == std::string_view::npos) continue;
        if (isBehindPoint) {
            ++layout.i_maxDecimals;
            if (c == '0') layout.i_minDecimals = layout.i_maxDecimals;
        } else if (c == '0' || layout.i_minWholeDigits > 0) {
            ++layout.i_minWholeDigits;  // every place after the first 0 is a digit
        }
    }
    return layout;
}

Layout ReadFormat(std::string_view form) {
    constexpr int MAX_DIGITS = 99;
    const char kind = static_cast<char>(form.front() & ~0x20);
    const std::string_view rest = form.substr(1);
    const bool isShort = kind == 'D' || kind == 'N' || kind == 'F';
    const std::optional<int> given = rest.empty() ? std::optional(kind == 'D' ? 1 : 2) : Parse::Int(rest);
    if (!isShort || !given || *given < 0) return ReadPattern(form);

    const int count = std::min(*given, MAX_DIGITS);
    if (kind == 'D') return {.i_minWholeDigits = std::max(count, 1)};
    return {.i_minDecimals = count, .i_maxDecimals = count, .b_hasGroups = kind == 'N'};
}

template <class Float>
std::string WriteFloat(Float value, std::string_view form) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    if (form.empty()) return fmt::format("{}", value == 0 ? Float(0) : value);  // no "-0"
    if ((form.front() & ~0x20) == 'D') value = std::trunc(value);
    return Write(ToDecimal(value), ReadFormat(form));
}

struct Placeholder {
    size_t i_index = 0;
    int i_width = 0;
    std::string_view s_format;
};

// The content of a placeholder: INDEX[,WIDTH][:FORMAT].
std::optional<Placeholder> ReadPlaceholder(std::string_view text) {
    Placeholder placeholder;
    const size_t colon = text.find(':');
    if (colon != std::string_view::npos) placeholder.s_format = text.substr(colon + 1);
    text = text.substr(0, colon);
    if (const size_t comma = text.find(','); comma != std::string_view::npos) {
        const std::optional<int> width = Parse::Int(text.substr(comma + 1));
        if (!width || std::abs(*width) > 1000) return {};
        placeholder.i_width = *width;
        text = text.substr(0, comma);
    }
    const std::optional<int> index = Parse::Int(text);
    if (!index || *index < 0) return {};
    placeholder.i_index = static_cast<size_t>(*index);
    return placeholder;
}

}  // namespace

void UseSeparators(std::string_view group, std::string_view point) {
    s_groupSeparator = group;
    s_decimalPoint = point;
}

std::string Number(double value, std::string_view form) { return WriteFloat(value, form); }

std::string Number(float value, std::string_view form) {
    // Integers keep all digits: 16777216 must not become 16777220.
    if (value == std::trunc(value)) return WriteFloat(static_cast<double>(value), form);
    return WriteFloat(value, form);
}

std::string Number(int64_t value, std::string_view form) {
    return form.empty() ? std::to_string(value) : Write(ToDecimal(value), ReadFormat(form));
}

std::string Argument::Write(std::string_view form) const {
    switch (m_kind) {
        case Kind::Text: return std::string(s_text);
        case Kind::Integer: return Number(i_value, form);
        case Kind::Float: return Number(static_cast<float>(d_value), form);
        case Kind::Double: return Number(d_value, form);
    }
    return {};
}

std::string Fill(std::string_view pattern, std::initializer_list<Argument> arguments) {
    std::string text;
    text.reserve(pattern.size() + 16);
    for (size_t i = 0; i < pattern.size(); ++i) {
        const char c = pattern[i];
        const bool isDoubled = i + 1 < pattern.size() && pattern[i + 1] == c;
        if ((c == '{' || c == '}') && isDoubled) {
            text += c;
            ++i;
            continue;
        }
        const size_t end = c == '{' ? pattern.find('}', i) : std::string_view::npos;
        if (end == std::string_view::npos) {
            text += c;
            continue;
        }
        const auto placeholder = ReadPlaceholder(pattern.substr(i + 1, end - i - 1));
        if (!placeholder || placeholder->i_index >= arguments.size()) {
            text += c;
            continue;
        }
        const std::string value = arguments.begin()[placeholder->i_index].Write(placeholder->s_format);
        const int width = placeholder->i_width;
        text += width < 0 ? PadRight(value, -width) : PadLeft(value, width);
        i = end;
    }
    return text;
}

std::string PadLeft(std::string_view text, int width, char with) {
    const int missing = std::max(width - Utf8::Utf16Length(text), 0);
    return std::string(static_cast<size_t>(missing), with).append(text);
}

std::string PadRight(std::string_view text, int width, char with) {
    const int missing = std::max(width - Utf8::Utf16Length(text), 0);
    return std::string(text).append(static_cast<size_t>(missing), with);
}

}  // namespace Format

namespace Parse {
namespace {

template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    text = Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return value;
}

template <class T>
std::optional<T> ParseFinite(std::string_view text) {
    const std::optional<T> value = ParseNumber<T>(text);
    return value && std::isfinite(*value) ? value : std::nullopt;  // rejects "inf" and "nan"
}

}  // namespace

std::optional<int> Int(std::string_view text) { return ParseNumber<int>(text); }
std::optional<int64_t> Int64(std::string_view text) { return ParseNumber<int64_t>(text); }
std::optional<float> Float(std::string_view text) { return ParseFinite<float>(text); }
std::optional<double> Double(std::string_view text) { return ParseFinite<double>(text); }

std::string_view Trim(std::string_view text) {
    constexpr std::string_view BLANKS = " \t\r\n\v\f";
    const size_t first = text.find_first_not_of(BLANKS);
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(BLANKS) - first + 1);
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (size_t begin = 0; begin <= text.size();) {
        const size_t end = std::min(text.find(separator, begin), text.size());
        parts.push_back(text.substr(begin, end - begin));
        begin = end + 1;
    }
    return parts;
}

}  // namespace Parse
