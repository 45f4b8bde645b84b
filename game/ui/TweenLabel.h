#pragma once

#include "engine/widgets/Label.h"
#include "game/ui/UITweener.h"

#include <cstdint>
#include <string>
#include <vector>

// Counts a number in a label, digit by digit, the highest first: from 0 to 1234 the thousands count during the first
// tenth of the run, the hundreds during the next two tenths, and so on. Set from and to, then reset it: the digits are
// computed at the ends of a run.
class TweenLabel : public UITweener {
public:
    double from = 0, to = 0;

    // --- formatting, applied in this order
    bool b_FloorToInt = false;  // rounds down; else up; else to the nearest (halves to even)
    bool b_CeilToInt = true;
    bool b_RoundToInt = false;
    std::string s_toStringFormat;  // "N0"
    int i_padding = 0;             // minimum number of characters
    std::string c_paddingChar = " ";
    std::string s_format;  // "x{0}"

    bool b_disableTenth = false;  // counts linearly instead

    double Number() const { return _val; }
    void SetNumber(double number);  // shows it at once and ends any counting
    std::string FormatNumber(double number) const;
    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    void SplitDigits();
    double NumberByDigits() const;
    double Rounded(double number) const;
    void Show();

    Ref<Label> m_label;
    double _val = 0;
    // The digits of the difference and the value of each, the highest first.
    std::vector<int> l_digits;
    std::vector<int64_t> l_intv;
    int _totalSections = 0;
};
