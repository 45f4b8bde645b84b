#include "game/board/BoardFit.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/WidgetRect.h"
#include "game/ui/WhenWide.h"

REGISTER_COMPONENT(BoardArea);
REGISTER_COMPONENT(BesideBoard);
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
    binder.Field("tallMiddle", f_tallMiddle);
}

Rect BoardFit::FindArea() const {
    Vec3 low{-Screen::Aspect(), -1, 0}, high{Screen::Aspect(), 1, 0};  // the screen is two world units high
    const auto* widget = BoardArea::Instance ? BoardArea::Instance->Object().Get<WidgetRect>() : nullptr;
    if (widget) {
        const auto corners = widget->WorldCorners();
        low = corners[0];
        high = corners[2];
    }
    return ToParent(low, high);
}

Rect BoardFit::ToParent(Vec3 low, Vec3 high) const {
    if (const SceneObject* parent = Object().Parent()) {
        low = parent->PointToLocal(low);
        high = parent->PointToLocal(high);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

float BoardFit::FindShift() const {
    const BoardArea* area = BoardArea::Instance;
    const float shift = area ? -area->Object().VectorToWorld({0, area->f_lowered, 0}).y : 0;
    return Object().Parent() ? shift / Object().Parent()->Scale().y : shift;
}

// In the late pass, when the screens have been laid out.
void BoardFit::OnLateFrame() {
    constexpr float STEPS_PER_SECOND = 9, MIN_STEP = 0.002f;
    const Rect area = FindArea();
    if (area.width <= 0 || area.height <= 0) return;
    const WidgetRect* plate = FindPlate();
    const float shift = FindShift();
    if (area == m_lastArea && shift == f_lastShift && !plate && f_share == 1) return;
    m_lastArea = area;
    f_lastShift = shift;
    Fit(area);
    v2_fullPosition.y += shift;
    const float way = (plate ? FindClearShare(*plate) : 1) - f_share;
    f_share += std::abs(way) < MIN_STEP ? way : way * std::min(Clock::UnscaledFrameTime() * STEPS_PER_SECOND, 1.0f);
    ApplyShare();
}

void BoardFit::Fit(const Rect& area) {
    const bool isWide = m_wideBoardArea.width > 0 && WhenWide::IsWide(Object());
    const Rect& board = isWide ? m_wideBoardArea : m_boardArea;
    const float scale = std::min(area.width / board.width, area.height / board.height);
    const auto shift = [scale, this](float low, float length, float areaLow, float areaLength, float middle) {
        const float least = areaLow - low * scale;
        return std::clamp(b_isCentred ? middle - (low + length / 2) * scale : 0, least,
                          std::max(least + areaLength - length * scale, least));
    };
    const Vec2 middle{area.Centre().x, isWide ? area.Centre().y : f_tallMiddle};
    f_fullScale = scale;
    v2_fullPosition = {shift(board.x, board.width, area.x, area.width, middle.x),
                       shift(board.y, board.height, area.y, area.height, middle.y)};
}

// --- beside a plate

const WidgetRect* BoardFit::FindPlate() const {
    const BesideBoard* plate = BesideBoard::Instance;
    const BoardArea* area = BoardArea::Instance;
    const bool isBeside = plate && plate->IsActiveAndEnabled() && area && WhenWide::IsWide(area->Object()) &&
                          WhenWide::IsWide(plate->Object());  // otherwise the plate is below the board
    return isBeside ? plate->Object().GetInParents<WidgetRect>() : nullptr;
}

// Keeps the upper left corner in place.
void BoardFit::ApplyShare() {
    const Vec2 corner{m_boardArea.x, m_boardArea.Top()};
    Object().SetLocalScale(f_fullScale * f_share);
    Object().SetLocalPosition(v2_fullPosition + corner * (f_fullScale * (1 - f_share)));
}

// Returns how large the board can be without touching the plate.
float BoardFit::FindClearShare(const WidgetRect& plate) const {
    constexpr float MIN_SHARE = 0.7f, STEP = 0.01f;
    constexpr Vec2 MIDDLE{0, -40}, HALF{328, 166};  // the diamond of all cells, with a small distance
    const auto corners = plate.WorldCorners();
    const Rect area = ToParent(corners[0], corners[2]);
    const Vec2 corner{m_boardArea.x, m_boardArea.Top()};
    float share = 1;
    for (; share > MIN_SHARE; share -= STEP) {
        const float scale = f_fullScale * share;
        const Vec2 middle = v2_fullPosition + corner * (f_fullScale - scale) + MIDDLE * scale;
        const Vec2 nearest{std::clamp(middle.x, area.x, area.Right()), std::clamp(middle.y, area.y, area.Top())};
        const Vec2 way = (nearest - middle) / scale;
        if (std::abs(way.x) / HALF.x + std::abs(way.y) / HALF.y >= 1) break;
    }
    return share;
}
