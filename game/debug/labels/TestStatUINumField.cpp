/*
 * Shows a number by moving ready-made digit objects vertically. Init builds the table d_digits,
 * creates missing digits from the glyph and collects all of them in l_all. Display then hides
 * everything, turns the value into characters and brings one object per position to y 0. Init must
 * run before Display can show anything.
 */
#include "game/debug/labels/TestStatUINumField.h"

#include "engine/data/Binder.h"
#include "engine/widgets/Label.h"

REGISTER_COMPONENT(TestStatUINumField);

void TestStatUINumField::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_0);
    FIELD(l_1);
    FIELD(l_2);
    FIELD(l_3);
    FIELD(l_4);
    FIELD(l_5);
    FIELD(l_6);
    FIELD(l_7);
    FIELD(l_8);
    FIELD(l_9);
    FIELD(glyph);
    FIELD(i_places);
    FIELD(f_step);
    binder.Method("Display", this, &TestStatUINumField::Display);
    binder.Method("d_d", this, &TestStatUINumField::d_d);
}

void TestStatUINumField::Init() {
    d_digits = {&l_0, &l_1, &l_2, &l_3, &l_4, &l_5, &l_6, &l_7, &l_8, &l_9};
    // Digits that were assigned beforehand are kept, and a second Init doesn't copy the glyph
    // again. Only l_0 is checked, so the ten lists are expected to be filled together.
    if (l_0.empty() && glyph) MakeGlyphs();
    l_all.clear();
    for (const Glyphs* digits : d_digits) l_all.insert(l_all.end(), digits->begin(), digits->end());
}

void TestStatUINumField::MakeGlyphs() {
    for (size_t digit = 0; digit < d_digits.size(); ++digit) {
        for (int place = 0; place < i_places; ++place) {
            SceneObject& made = glyph->Copy(&Object(), false, true);
            // All ten digits of a position share the same x. With a step of 20, the third position
            // is at x 40.
            made.SetLocalPosition({float(place) * f_step, HIDDEN_Y, 0});
            if (auto* label = made.Get<Label>()) label->SetText(std::to_string(digit));
            d_digits[digit]->emplace_back(&made);
        }
    }
}

// Despite its name, this deactivates nothing: it moves the digits out of view, and with the flag
// set it also activates them.
void TestStatUINumField::DisableAll(bool enable) {
    for (const Ref<SceneObject>& one : l_all) {
        if (!one) continue;
        const Vec3 place = one->LocalPosition();
        one->SetLocalPosition({place.x, HIDDEN_Y, place.z});
        if (enable) one->SetActive(true);
    }
}

// For 407 the first loop counts 3 digits, then the second writes '7', '0' and '4' from right to
// left. The buffer needs room for all digits after bufferIndex; ten are enough for the largest
// int.
int TestStatUINumField::ToCharArray(int value, std::span<char> buffer, int bufferIndex) {
    int count = 1;
    for (int rest = value / 10; rest > 0; rest /= 10) ++count;
    for (int j = count - 1; j >= 0; --j, value /= 10) buffer[size_t(bufferIndex + j)] = char('0' + value % 10);
    return count;
}

void TestStatUINumField::Display(int value) {
    DisableAll(false);
    // The table is empty before Init. A negative value leaves the field blank.
    if (!d_digits[0] || value < 0) return;
    int count = ToCharArray(value, _ca, 0);
    const int places = int(l_0.size());
    // With three positions, 1234 is shown as 999.
    if (count > places) {
        count = places;
        _ca.fill('9');
    }
    for (int place = 0; place < count; ++place) {
        const Glyphs& glyphs = *d_digits[size_t(_ca[size_t(place)] - '0')];
        SceneObject* shown = size_t(place) < glyphs.size() ? glyphs[size_t(place)].Get() : nullptr;
        if (shown) shown->SetLocalPosition({shown->LocalPosition().x, 0, shown->LocalPosition().z});
    }
}

void TestStatUINumField::d_d() {
    Init();
    DisableAll(true);
}
