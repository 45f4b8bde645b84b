#pragma once

#include "engine/widgets/Label.h"

#include <array>
#include <string>

// Counts frames in a label; a second one holds the zeros that would fill it to ten letters.
class TestLabel : public Component {
public:
    Ref<Label> lbl, lbl_else;
    bool b_pad = false;   // the first one fills itself, at its right
    bool b_else = false;  // the second one is used
    int i_cache = -1;
    std::string _sb;
    int _i = 0;
    std::array<char, 10> buffer{};

    // Writes a number from that place on; gives its digits.
    static int ToCharArray(int value, std::array<char, 10>& buffer, int bufferIndex);

    void OnFrame() override;
    void Bind(Binder& binder) override;
};
