/*
 * Counts _i up by one per frame and writes it to lbl, while lbl_else receives the missing zeros if
 * b_else is set.
 */
#include "game/debug/trials/TestLabel.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TestLabel);

void TestLabel::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(lbl, {.onDemand = true});
    FIELD(lbl_else, {.onDemand = true});
    FIELD(b_pad);
    FIELD(b_else);
    FIELD(_i);
}

void TestLabel::OnFrame() {
    constexpr size_t DIGIT_COUNT = 10;
    i_cache = ++_i;
    std::string text = std::to_string(i_cache);
    if (b_pad && text.size() < DIGIT_COUNT) text.resize(DIGIT_COUNT, '0');
    lbl->SetText(text);
    // A longer text has to leave here, or the unsigned subtraction below would wrap around. With
    // b_pad the text already has ten digits, so nothing is missing and the second label becomes
    // empty.
    if (!b_else || text.size() > DIGIT_COUNT) return;
    const size_t missing = DIGIT_COUNT - text.size();
    // The text consists only of zeros, so its length tells whether it is current. It changes when
    // the number gains a digit, as from 9 to 10.
    if (lbl_else->Text().size() == missing) return;
    _sb.assign(missing, '0');
    lbl_else->SetText(_sb);
}

// Counts the digits first, then fills them in from the right: 305 at index 2 puts '3', '0', '5'
// into 2 to 4 and returns 3. Zero takes one digit. The value must not be negative, and at() throws
// if the digits run past the buffer.
int TestLabel::ToCharArray(int value, std::array<char, 10>& buffer, int bufferIndex) {
    int digits = 1;
    for (int left = value / 10; left > 0; left /= 10) ++digits;
    for (int i = digits - 1; i >= 0; --i, value /= 10) {
        buffer.at(static_cast<size_t>(bufferIndex + i)) = static_cast<char>('0' + value % 10);
    }
    return digits;
}
