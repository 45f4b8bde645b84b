#include "game/screens/matches/TableRoad.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/widgets/Layout.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/ui/TweenUtils.h"
#include "game/ui/WhenWide.h"

REGISTER_COMPONENT(TableRoad);

namespace {
constexpr int ARROWHEADS = 28;
constexpr float ROAD_FLATNESS = 0.72f;  // vertical foreshortening of the ground
}  // namespace

void TableRoad::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("tall", v2_tallHalfSize);
    binder.Field("wide", v2_wideHalfSize);
    binder.Field("middleTall", v2_middle_tall);
    binder.Field("middleWide", v2_middle_wide);
    FIELD(spr_road_tall);
    FIELD(spr_road_wide);
    FIELD(go_arrow);
    binder.Field("arrowhead", m_arrowhead);
    FIELD(l_around);
    FIELD(l_coming);
}

void TableRoad::OnCreate() {
    if (!go_arrow || !m_arrowhead) return;
    l_arrowheads.push_back(m_arrowhead);
    while (static_cast<int>(l_arrowheads.size()) < ARROWHEADS) {
        l_arrowheads.push_back(m_arrowhead->Object().Copy(m_arrowhead->Object().Parent(), false, true).Get<Widget>());
    }
    Layout::OnScreenResized.Add(this, &TableRoad::LayOut);
    LayOut();
}

void TableRoad::OnDestroy() { Layout::OnScreenResized.Remove(this, &TableRoad::LayOut); }

// Places the arrowheads at equal distances along the path, not at equal angles.
void TableRoad::LayOut() {
    const bool isWide = WhenWide::IsWide(Object());
    const Vec2 half = isWide ? v2_wideHalfSize : v2_tallHalfSize, middle = isWide ? v2_middle_wide : v2_middle_tall;
    Object().SetLocalPosition({middle.x, middle.y, 0});
    if (spr_road_tall) spr_road_tall->Object().SetActive(b_isSeen && !isWide);
    if (spr_road_wide) spr_road_wide->Object().SetActive(b_isSeen && isWide);
    go_arrow->SetActive(b_isSeen);
    for (const Ref<SceneObject>& object : l_around) object->SetActive(b_isSeen);

    constexpr int STEPS = 720;
    const auto place = [half](int step) {  // clockwise, starting on the left
        const float angle = Maths::PI - 2 * Maths::PI * static_cast<float>(step) / STEPS;
        return Vec2{half.x * std::cos(angle), half.y * std::sin(angle)};
    };
    float whole = 0;
    for (int i = 0; i < STEPS; ++i) whole += (place(i + 1) - place(i)).Length();
    float way = 0;
    size_t next = 0;
    for (int i = 0; i < STEPS && next < l_arrowheads.size(); ++i) {
        const Vec2 step = place(i + 1) - place(i);
        if (way >= whole * static_cast<float>(next) / static_cast<float>(l_arrowheads.size())) {
            SceneObject& arrow = l_arrowheads[next++]->Object();
            arrow.SetLocalPosition({place(i).x, place(i).y / ROAD_FLATNESS, 0});
            arrow.SetLocalRotation(
                Quat::FromEuler({0, 0, std::atan2(step.y / ROAD_FLATNESS, step.x) / Maths::RADIANS_PER_DEGREE}));
        }
        way += step.Length();
    }
}

void TableRoad::OnFrame() {
    constexpr float LAP_SECONDS = 4, LIGHT_COUNT = 4, MIN_ALPHA = 0.28f;
    constexpr float STEP_SECONDS = 0.066f;  // the arrowheads fade slowly, and are spread over the whole picture
    const ViewController* views = ViewController::Instance;
    const TileViewController* own = views ? views->tileView_self.Get() : nullptr;
    const bool isSeen = own && own->go_parent && own->go_parent->IsActiveSelf();
    if (std::exchange(b_isSeen, isSeen) != isSeen) {
        LayOut();
        for (const Ref<TweenAlpha>& coming : l_coming) Tarvik::Utils::ResetAndPlay(*coming, true);
    }
    if (!b_isSeen || !go_arrow) return;
    f_lightPosition = std::fmod(f_lightPosition + Clock::FrameTime() / LAP_SECONDS, 1.0f);
    if (!Clock::IsStepDue(Clock::GameTime(), Clock::FrameTime(), STEP_SECONDS)) return;
    for (size_t i = 0; i < l_arrowheads.size(); ++i) {
        const float at = static_cast<float>(i) / static_cast<float>(l_arrowheads.size());
        // 0: the light has just reached the arrowhead
        const float behind = std::fmod((f_lightPosition - at) * LIGHT_COUNT + 2 * LIGHT_COUNT, 1.0f);
        if (l_arrowheads[i]) l_arrowheads[i]->SetAlpha(MIN_ALPHA + (1 - MIN_ALPHA) * (1 - behind) * (1 - behind));
    }
}
