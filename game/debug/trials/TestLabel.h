#pragma once

#include "engine/widgets/Label.h"

#include <array>
#include <string>

// Counts frames in a label. A second label contains the zeros that would pad the number to ten digits.
class TestLabel : public Component {
public:
    Ref<Label> lbl, lbl_else;
    bool b_pad = false;   // the first label is padded on the right
    bool b_else = false;  // uses the second label
    int i_cache = -1;
    std::string _sb;
    int _i = 0;
    std::array<char, 10> buffer{};

    // Writes a number at a position and returns the number of digits.
    static int ToCharArray(int value, std::array<char, 10>& buffer, int bufferIndex);

    void OnFrame() override;
    void Bind(Binder& binder) override;
};
