#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

#include <array>
#include <span>
#include <vector>

// Displays a number without allocating memory: all digits exist for each position, and the required ones are moved into
// view. Numbers that are too long show only nines.
class TestStatUINumField : public Component {
public:
    using Glyphs = std::vector<Ref<SceneObject>>;  // one per position, from the left
    static constexpr float HIDDEN_Y = 10000;       // y of digits that aren't visible

    Glyphs l_0, l_1, l_2, l_3, l_4, l_5, l_6, l_7, l_8, l_9;
    Glyphs l_all;

    // Creates the digits: from a label, with the number of positions and their distance.
    Ref<SceneObject> glyph;
    int i_places = 0;
    float f_step = 0;

    void Init();
    void Display(int value);  // 0 or more
    void DisableAll(bool enable);
    // The number of digits used.
    static int ToCharArray(int value, std::span<char> buffer, int bufferIndex);
    void d_d();

    void Bind(Binder& binder) override;

private:
    void MakeGlyphs();

    std::array<Glyphs*, 10> d_digits{};
    std::array<char, 10> _ca{};
};
