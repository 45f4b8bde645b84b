/*
 * Counts a number in a label. Each update computes the value, either linearly or digit by digit,
 * rounds it, formats it and writes it to the label. The digit mode depends on SplitDigits having
 * run at an end of the run, so changed ends take effect there.
 */
#include "game/ui/TweenLabel.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"

REGISTER_COMPONENT(TweenLabel);

void TweenLabel::OnUpdate(float factor, bool /*isFinished*/) {
    // Converting an infinite or NaN difference to an integer would be undefined, so the label
    // keeps its text.
    if (!std::isfinite(from) || !std::isfinite(to)) return;
    if (b_disableTenth || from == to) {
        const double t = static_cast<double>(factor);
        _val = from * (1 - t) + to * t;
    } else {
        if (tweenFactor() == 0 || tweenFactor() == 1) SplitDigits();
        _val = NumberByDigits();
    }
    _val = Rounded(_val);
    Show();
}

void TweenLabel::SplitDigits() {
    constexpr double MAX_NUMBER = 9e18;  // larger numbers have no exact 64-bit digits
    int64_t left = static_cast<int64_t>(std::clamp(to - from, -MAX_NUMBER, MAX_NUMBER));
    l_digits.clear();
    l_intv.clear();
    _totalSections = 0;
    for (int64_t place = 1; left != 0; left /= 10) {
        // The remainder has the sign of the difference, so counting down by 25 gives digits 2 and
        // 5 with values -20 and -5.
        const int64_t digit = left % 10;
        l_digits.push_back(static_cast<int>(std::abs(digit)));
        l_intv.push_back(digit * place);
        _totalSections += l_digits.back();
        // Skipped after the highest digit: with 19 digits, place is already 10^18 and another
        // factor of 10 would overflow.
        if (left / 10 != 0) place *= 10;
    }
    std::reverse(l_digits.begin(), l_digits.end());
    std::reverse(l_intv.begin(), l_intv.end());
}

// For 0 to 1234 the digits add up to 10. At progress 0.2, left is 2: the thousands use 1 and add
// 1000, and the remaining 1 is half of the hundreds' 2, so a linear curve gives 1100.
double TweenLabel::NumberByDigits() const {
    if (l_digits.empty()) return _val;
    double left = _totalSections * static_cast<double>(tweenFactor());
    double sum = 0;
    size_t i = 0;
    while (i + 1 < l_digits.size() && left > l_digits[i]) {
        left -= l_digits[i];
        sum += static_cast<double>(l_intv[i]);
        ++i;
    }
    // A zero digit has no share of the run; this avoids dividing by it, and its value adds
    // nothing.
    const double part = l_digits[i] < 1 ? 1 : left / l_digits[i];
    const auto curved = static_cast<double>(animationCurve.At(static_cast<float>(part)));
    return from + sum + curved * static_cast<double>(l_intv[i]);
}

double TweenLabel::Rounded(double number) const {
    if (b_FloorToInt) return std::floor(number);
    if (b_CeilToInt) return std::ceil(number);
    return b_RoundToInt ? std::nearbyint(number) : number;  // halves are rounded to even
}

std::string TweenLabel::FormatNumber(double number) const {
    std::string text = Format::Number(number, s_toStringFormat);
    // Padding comes before the surrounding text: 7 padded to three characters with "0" in "x{0}"
    // gives "x007".
    if (i_padding > 0) text = Format::PadLeft(text, i_padding, c_paddingChar.empty() ? ' ' : c_paddingChar[0]);
    return s_format.empty() ? text : Format::Text(s_format, text);
}

void TweenLabel::Show() {
    if (!m_label) m_label = Object().Get<Label>();
    if (m_label) m_label->SetText(FormatNumber(_val));
}

void TweenLabel::SetNumber(double number) {
    // Disabled first, so that a running count doesn't overwrite the number.
    SetEnabled(false);
    _val = number;
    Show();
}

void TweenLabel::Bind(Binder& binder) {
    UITweener::Bind(binder);
    FIELD(from);
    FIELD(to);
    FIELD(b_FloorToInt);
    FIELD(b_CeilToInt);
    FIELD(b_RoundToInt);
    FIELD(s_toStringFormat);
    FIELD(i_padding);
    FIELD(c_paddingChar);
    FIELD(s_format);
    FIELD(b_disableTenth);
}
