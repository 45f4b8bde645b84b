#include "game/ui/WidensWithText.h"

#include "engine/data/Binder.h"
#include "engine/widgets/Label.h"
#include "game/ui/WhenWide.h"

REGISTER_COMPONENT(WidensWithText);

void WidensWithText::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(label);
}

// Measured in each frame: in small windows, the same text is larger.
void WidensWithText::UpdateWidth() {
    constexpr float MARGIN = 11;  // on both sides, so that the text stays between the round ends
    auto* picture = Object().Get<Widget>();
    if (!label || !picture) return;
    if (i_minWidth == 0) i_minWidth = picture->Width();
    const int width = std::max(i_minWidth, Maths::RoundToInt(label->TextSize().x + 2 * MARGIN));
    if (picture->Width() == width) return;
    picture->SetWidth(width);
    // Wide windows have tools at their right edge: there it grows only to the left.
    if (auto* place = Object().Get<WhenWide>()) place->MoveBy({static_cast<float>(i_minWidth - width) / 2, 0});
}
