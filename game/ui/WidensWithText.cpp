#include "game/ui/WidensWithText.h"

#include "engine/data/Binder.h"
#include "engine/widgets/Label.h"

REGISTER_COMPONENT(WidensWithText);

void WidensWithText::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(label);
}

void WidensWithText::UpdateWidth() {
    constexpr float MARGIN = 11;  // on both sides, so that the text stays between the round ends
    auto* picture = Object().Get<Widget>();
    if (!label || !picture || label->Text() == s_text) return;
    s_text = label->Text();
    if (i_shortest == 0) i_shortest = picture->Width();
    picture->SetWidth(std::max(i_shortest, Maths::RoundToInt(label->TextSize().x + 2 * MARGIN)));
}
