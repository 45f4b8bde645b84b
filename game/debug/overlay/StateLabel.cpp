/*
 * Draws one line of a two-line text, taken from another label or from itself, and colours the
 * state line.
 */
#include "game/debug/overlay/StateLabel.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(StateLabel);

void StateLabel::Bind(Binder& binder) {
    Label::Bind(binder);
    FIELD(i_line);
    FIELD(source);
}

void StateLabel::OnFill(Geometry& geometry) {
    const std::string& text = source ? source->Text() : Text();
    const size_t end = std::min(text.find('\n'), text.size());
    const std::string state = text.substr(std::min(end + 1, text.size()));
    const Rect area = Area();
    const std::string shown = i_line == 0 ? text.substr(0, end) : (state == "off" ? "[FFA34D]" : "[5FE08A]") + state;
    m_stateLayout = TextLayout::Get(shown, Style(), {area.width, area.height}, Widgets::PixelsPerUnit(Object()));
    m_stateLayout->AddTo(geometry, area);
}
