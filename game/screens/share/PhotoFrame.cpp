#include "game/screens/share/PhotoFrame.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/draw/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Pictures.h"

REGISTER_COMPONENT(PhotoFrame);

namespace {

constexpr float FLASH_SECONDS = 0.22f, OPENING_SECONDS = 0.16f;

Vec2 ToOwnUnits(const SceneObject& object, Vec2 pixel) {
    for (const Camera* camera : Camera::All()) {
        if (!camera->Target() && camera->Sees(object.Layer())) return object.PointToLocal(camera->ScreenToWorld(pixel));
    }
    return {};
}

}  // namespace

void PhotoFrame::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_corners);
    FIELD(spr_blink);
}

void PhotoFrame::Close(const Rect& around) {
    const Vec2 low = ToOwnUnits(Object(), {around.x, around.y});
    const Vec2 high = ToOwnUnits(Object(), {around.Right(), around.Top()});
    m_frameArea = {low.x, low.y, high.x - low.x, high.y - low.y};
    b_isClosed = true;
    f_sinceToggle = 0;
    f_blinkedAt = NEVER;
    for (const auto& corner : l_corners) corner->Object().SetActive(true);
    spr_blink->Object().SetActive(true);
    spr_blink->Object().SetLocalPosition(m_frameArea.Centre());
    spr_blink->SetSize(Maths::ToInt(m_frameArea.width), Maths::ToInt(m_frameArea.height));
    Place(0, 0);
    spr_blink->SetAlpha(0);
}

void PhotoFrame::Open() {
    if (!b_isClosed) return;
    b_isClosed = false;
    f_sinceToggle = 0;
}

void PhotoFrame::OnFrame() {
    if (!l_corners[0]->Object().IsActiveSelf()) return;
    f_sinceToggle += Clock::UnscaledFrameTime();
    if (b_isClosed) {
        const float way = Maths::Clamp01(f_sinceToggle / CLOSING_SECONDS);
        Place(way * way, way);
        const float since = f_sinceToggle - f_blinkedAt;
        spr_blink->SetAlpha(since < 0 ? 0 : 0.9f * Maths::Clamp01(1 - since / FLASH_SECONDS));
        return;
    }
    const float left = Maths::Clamp01(1 - f_sinceToggle / OPENING_SECONDS);
    Place(0.6f + 0.4f * left, left);
    spr_blink->SetAlpha(0);
    if (left > 0) return;
    for (const auto& corner : l_corners) corner->Object().SetActive(false);
    spr_blink->Object().SetActive(false);
}

// The corners end inside the frame, because the frame can be as wide as the window.
void PhotoFrame::Place(float way, float alpha) {
    constexpr float START_DISTANCE = 150, HALF_CORNER_SIZE = 65;
    const Vec2 half{m_frameArea.width / 2 - HALF_CORNER_SIZE + START_DISTANCE * (1 - way),
                    m_frameArea.height / 2 - HALF_CORNER_SIZE + START_DISTANCE * (1 - way)};
    for (size_t i = 0; i < l_corners.size(); ++i) {
        const Vec2 side{i % 2 == 0 ? -1.0f : 1.0f, i < 2 ? -1.0f : 1.0f};
        l_corners[i]->Object().SetLocalPosition(m_frameArea.Centre() + side * half);
        l_corners[i]->SetAlpha(alpha);
    }
}
