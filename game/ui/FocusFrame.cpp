#include "game/ui/FocusFrame.h"

#include "engine/scene/Template.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Pictures.h"

namespace {

constexpr float MARGIN = 11;

Ref<SceneObject> m_frame;

// Round buttons are pictures; all others are stretched from sliced sprites.
bool IsRound(const SceneObject& button, const Rect& area) {
    const PictureWidget* picture = button.Get<PictureWidget>();
    return area.width == area.height && (!picture || picture->Style() != SpriteStyle::Sliced);
}

int TopOrder(const SceneObject& button) {
    int order = 0;
    for (const Widget* widget : button.GetAllInChildren<Widget>(true)) order = std::max(order, widget->Depth());
    return order;
}

}  // namespace

void FocusFrame::PutAround(SceneObject* button) {
    if (button ? m_frame && m_frame->Parent() == button : !m_frame) return;
    if (m_frame) m_frame->Destroy();
    m_frame = nullptr;
    if (!button) return;

    const int order = TopOrder(*button) + 1;
    m_frame = Template::MakeFrom("templates/ui/Focus", button);
    auto* frame = m_frame ? m_frame->Get<SpriteWidget>() : nullptr;
    if (!frame) return;
    const WidgetRect* rect = button->Get<WidgetRect>();
    const Collider* touchArea = button->Get<Collider>();
    const Rect area = rect ? rect->Area() : touchArea ? touchArea->Area() : Rect{};
    if (IsRound(*button, area)) {
        frame->SetSpriteName("focus_round");
        frame->SetStyle(SpriteStyle::Simple);
    }
    frame->SetDepth(order);
    if (rect)
        frame->AnchorTo(*button, -MARGIN, MARGIN, -MARGIN, MARGIN);
    else
        frame->SetAreaInParent({area.x - MARGIN, area.y - MARGIN, area.width + 2 * MARGIN, area.height + 2 * MARGIN});
}
