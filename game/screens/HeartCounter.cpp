#include "game/screens/HeartCounter.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"

REGISTER_COMPONENT(HeartCounter);

void HeartCounter::Bind(Binder& binder) {
    Counter::Bind(binder);
    FIELD(places);
    FIELD(more);
    FIELD(wait);
    FIELD(lbl_more);
}

std::string HeartCounter::OverflowText(int number) const {
    return number <= Places() ? "" : "+" + Format::Number(number - Places(), "N0");
}

void HeartCounter::Draw(int number, bool /*counts*/) {
    for (int i = 0; i < Places(); ++i) HeartAt(i)->SetActive(i < number);
    if (more) more->SetActive(number > Places());
    if (wait) wait->SetActive(number <= Places());
    if (lbl_more) lbl_more->SetText(OverflowText(number));
}

std::string HeartCounter::FormatNumber(int number) const {
    return fmt::format("{} {}", std::min(number, Places()), OverflowText(number));
}

std::string HeartCounter::DisplayedText() const {
    int hearts = 0;
    for (int i = 0; i < Places(); ++i) hearts += HeartAt(i)->IsActiveSelf();
    return fmt::format("{} {}", hearts, lbl_more ? lbl_more->Text() : "");
}
