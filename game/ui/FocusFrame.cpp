#include "game/ui/FocusFrame.h"

#include "engine/scene/Template.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"

namespace {

constexpr float MARGIN = 11;

Ref<SceneObject> m_frame;

// Round buttons are pictures; all others are stretched from sliced sprites.
bool IsRound(const SceneObject& button, const Rect& area) {
    const PictureWidget* picture = button.Get<PictureWidget>();
    return area.width == area.height && (!picture || picture->Style() != SpriteStyle::Sliced);
}

// An invisible area that stretches with its screen, such as "tap anywhere", has no edge to mark.
bool IsBackground(const SceneObject& button, const WidgetRect& area) {
    return area.LeftAnchor().m_target && area.TopAnchor().m_target &&
           button.GetAllInChildren<PictureWidget>(true).empty();
}

int TopOrder(const SceneObject& button) {
    int order = 0;
    for (const Widget* widget : button.GetAllInChildren<Widget>(true)) order = std::max(order, widget->Depth());
    return order;
}

// The button's area and its texts, which may be below it.
Rect FindContent(const SceneObject& button, const Rect& area) {
    Rect content = area;
    for (Label* label : button.GetAllInChildren<Label>()) {
        if (label->Text().empty()) continue;
        const Rect letters = label->Layout().GlyphBounds(label->Area());
        const Vec2 low = button.PointToLocal(label->Object().PointToWorld(Vec2{letters.x, letters.y}));
        const Vec2 high = button.PointToLocal(label->Object().PointToWorld(Vec2{letters.Right(), letters.Top()}));
        content = content.Union({low.x, low.y, high.x - low.x, high.y - low.y});
    }
    return content;
}

}  // namespace

void FocusFrame::PutAround(SceneObject* button) {
    if (button ? m_frame && m_frame->Parent() == button : !m_frame) return;
    if (m_frame) m_frame->Destroy();
    m_frame = nullptr;
    if (!button) return;
    const WidgetRect* rect = button->Get<WidgetRect>();
    if (rect && IsBackground(*button, *rect)) return;

    const int order = TopOrder(*button) + 1;
    m_frame = Template::MakeFrom("templates/ui/Focus", button);
    auto* frame = m_frame ? m_frame->Get<SpriteWidget>() : nullptr;
    if (!frame) return;
    const Collider* touchArea = button->Get<Collider>();
    const Rect area = rect ? rect->Area() : touchArea ? touchArea->Area() : Rect{};
    const Rect content = FindContent(*button, area);
    if (IsRound(*button, content)) {
        frame->SetSpriteName("focus_round");
        frame->SetStyle(SpriteStyle::Simple);
    }
    frame->SetDepth(order);
    if (rect)
        frame->AnchorTo(*button, content.x - area.x - MARGIN, content.Right() - area.Right() + MARGIN,
                        content.y - area.y - MARGIN, content.Top() - area.Top() + MARGIN);
    else
        frame->SetAreaInParent(
            {content.x - MARGIN, content.y - MARGIN, content.width + 2 * MARGIN, content.height + 2 * MARGIN});
}
