#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

#include <array>
#include <span>
#include <vector>

// A number that costs no memory to show: each digit of each place is there from the start, and those that are
// needed move into view. A number with more digits than places shows nines.
class TestStatUINumField : public Component {
public:
    using Glyphs = std::vector<Ref<SceneObject>>;  // one for each place, the first one at the left
    static constexpr float PARKED = 10000;         // their height when out of view

    Glyphs l_0, l_1, l_2, l_3, l_4, l_5, l_6, l_7, l_8, l_9;
    Glyphs l_all;

    // For a field without digits: a label, so many places, and units from one to the next.
    Ref<SceneObject> glyph;
    int i_places = 0;
    float f_step = 0;

    void Init();
    void Display(int value);  // 0 or more
    void DisableAll(bool enable);
    // How many digits it took.
    static int ToCharArray(int value, std::span<char> buffer, int bufferIndex);
    void d_d();

    void Bind(Binder& binder) override;

private:
    void MakeGlyphs();

    std::array<Glyphs*, 10> d_digits{};
    std::array<char, 10> _ca{};
};
