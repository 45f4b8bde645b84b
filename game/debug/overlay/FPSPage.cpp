/*
 * Stores frame durations and shows them in milliseconds, coloured by length, in labels that are
 * filled in a cycle of ten.
 */
#include "game/debug/overlay/FPSPage.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"

void FPSPage::Update(float frameSeconds) {
    constexpr int ROW_LENGTH = 10;
    constexpr float SLOW_SECONDS = 0.02f, UNEVEN_SECONDS = 1.0f / 58;
    f_deltaTime.push_back(frameSeconds);
    // Removing a whole row keeps the remaining values at the same labels.
    if (f_deltaTime.size() > 2 * ROW_LENGTH) f_deltaTime.erase(f_deltaTime.begin(), f_deltaTime.begin() + ROW_LENGTH);

    const int count = int(f_deltaTime.size());
    for (int i = 0; i < int(lbl_deltaTime.size()); ++i) {
        Label* label = lbl_deltaTime[size_t(i)];
        if (!label) continue;
        // With 13 values, label 2 shows the newest, entry 12. Label 3 gets 13, which doesn't
        // exist, and becomes the gap; label 4 shows the older entry 4.
        const int entry = count - (count - i) % ROW_LENGTH;
        if (entry >= count) {
            label->SetText("");
            continue;
        }
        const float seconds = f_deltaTime[size_t(entry)];
        label->SetColour(Colour::Hex(seconds > SLOW_SECONDS     ? 0xFF5D5D
                                     : seconds > UNEVEN_SECONDS ? 0xFFD23F
                                                                : 0x5FE08A));
        label->SetText(Format::Number(seconds * 1000, "N0"));
    }
}

void FPSPage::Bind(Binder& binder) {
    FIELD(lbl_deltaTime);
    FIELD(f_deltaTime, {.readOnly = true});
}
