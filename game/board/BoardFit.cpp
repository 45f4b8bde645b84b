#include "game/board/BoardFit.h"

#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/WidgetRect.h"
#include "game/ui/WhenWide.h"

REGISTER_COMPONENT(BoardArea);
REGISTER_COMPONENT(BoardFit);

void BoardFit::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("left", m_boardArea.x);
    binder.Field("bottom", m_boardArea.y);
    binder.Field("width", m_boardArea.width);
    binder.Field("height", m_boardArea.height);
    binder.Field("wideLeft", m_wideBoardArea.x);
    binder.Field("wideBottom", m_wideBoardArea.y);
    binder.Field("wideWidth", m_wideBoardArea.width);
    binder.Field("wideHeight", m_wideBoardArea.height);
    FIELD(b_isCentred);
}

Rect BoardFit::FindArea() const {
    Vec3 low{-Screen::Aspect(), -1, 0}, high{Screen::Aspect(), 1, 0};  // the screen is two world units high
    const auto* widget = BoardArea::Instance ? BoardArea::Instance->Object().Get<WidgetRect>() : nullptr;
    if (widget) {
        const auto corners = widget->WorldCorners();
        low = corners[0];
        high = corners[2];
    }
    if (const SceneObject* parent = Object().Parent()) {
        low = parent->PointToLocal(low);
        high = parent->PointToLocal(high);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// In the late pass, when the screens have been laid out.
void BoardFit::OnLateFrame() {
    const Rect area = FindArea();
    if (area == m_lastArea || area.width <= 0 || area.height <= 0) return;
    m_lastArea = area;
    Fit(area);
}

void BoardFit::Fit(const Rect& area) {
    const Rect& board = m_wideBoardArea.width > 0 && WhenWide::IsWide(Object()) ? m_wideBoardArea : m_boardArea;
    const float scale = std::min(area.width / board.width, area.height / board.height);
    const auto shift = [scale, this](float low, float length, float areaLow, float areaLength) {
        if (b_isCentred) return areaLow + areaLength / 2 - (low + length / 2) * scale;
        return std::clamp(0.0f, areaLow - low * scale,
                          std::max(areaLow + areaLength - (low + length) * scale, areaLow - low * scale));
    };
    Object().SetLocalScale(scale);
    Object().SetLocalPosition(
        {shift(board.x, board.width, area.x, area.width), shift(board.y, board.height, area.y, area.height), 0});
}
