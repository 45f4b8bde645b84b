#include "game/screens/Celebration.h"

#include "engine/data/Binder.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Layout.h"
#include "game/board/TileViewController.h"
#include "game/screens/root/UIController.h"
#include "game/themes/FestiveEvening.h"
#include "game/ui/TweenUtils.h"

REGISTER_COMPONENT(Celebration);

namespace {

// Shows the end of all tweens. Particles that still fly fade out; endless ones continue.
void EndMotion(const SceneObject& object) {
    constexpr float FADE_SECONDS = 0.3f;
    for (UITweener* tweener : object.GetAllInChildren<UITweener>()) {
        tweener->SetEnabled(false);
        Tarvik::Utils::ResetTween(*tweener, 1);
    }
    for (ParticleSystem* system : object.GetAllInChildren<ParticleSystem>()) {
        if (system->m_settings.b_loops) continue;
        system->Stop(false);
        for (Particle& particle : system->Particles()) {
            particle.f_life = std::min(particle.f_life, particle.f_age + FADE_SECONDS);
        }
    }
}

}  // namespace

void Celebration::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(anim);
    FIELD(s_anim);
    FIELD(b_isCalm);
    FIELD(l_lights);
    FIELD(s_light);
    FIELD(f_size);
    FIELD(f_forward);
    binder.Field("l_inFront", m_place.l_inFront);
}

TileViewController* Celebration::Board() {
    return UIController::Instance ? UIController::Instance->tileView.Get() : nullptr;
}

void Celebration::OnEnable() {
    Listen(Layout::OnScreenResized, &Celebration::StepAgain);
    if (anim) anim->Play(s_anim);
    m_evening = FestiveEvening::Instance;
    if (m_evening) m_evening->Begin();
    const TileViewController* board = Board();
    if (!board || !board->go_shadow) return;
    for (const std::string& light : l_lights) AddLight(light, *board->go_shadow);
    if (!b_isCalm) Hop(*board);
}

SceneObject* Celebration::AddLight(const std::string& name, SceneObject& parent) {
    SceneObject* light = Template::MakeFrom(name, &parent);
    if (!light) return nullptr;
    light->SetLayer(parent.Layer(), true);
    l_addedLights.emplace_back(light);
    return light;
}

// From the back of the town to its front. Then the most important building steps forward.
void Celebration::Hop(const TileViewController& board) {
    constexpr double FIRST_HOP_DELAY = 0.25, HOP_INTERVAL = 0.07;  // seconds
    double last = 0;
    const auto isBuilt = [this](const TileView* view) { return view && &view->Object() == m_builtTile.Get(); };
    for (const TileViewsById::Entry& entry : board.d_tileViews) {
        TileView* view = entry.m_view;
        if (!view || view->i_lvl < 1) continue;
        if (!m_celebratedTile || isBuilt(view) || (!isBuilt(m_celebratedTile) && view->i_lvl > m_celebratedTile->i_lvl))
            m_celebratedTile = view;
        const double seconds = FIRST_HOP_DELAY + HOP_INTERVAL * (board.size_x + board.size_y - 2 - view->x - view->y);
        last = std::max(last, seconds);
        Sequence().SetTarget(view).SetId(this).AppendInterval(seconds).AppendCallback([view] { view->DoUpgraded(); });
    }
    if (!m_celebratedTile) return;
    i_tileUse = m_celebratedTile->i_uses;
    Sequence().SetTarget(m_celebratedTile.Get()).SetId(this).AppendInterval(last + HOP_INTERVAL).AppendCallback([this] {
        StepForward();
    });
}

void Celebration::StepForward() {
    static const Curve JUMP({{0, 0, 0, 3}, {0.6f, 1.18f, 0, 0}, {1, 1, 0, 0}});
    constexpr float STEP_SECONDS = 0.5f;
    if (b_isForward || !m_celebratedTile || m_celebratedTile->i_uses != i_tileUse) return;
    b_isForward = true;
    v3_home = m_celebratedTile->Object().LocalPosition();
    v3_step = FindStep();
    i_homeDepth = m_celebratedTile->i_logicalDepth;
    m_celebratedTile->UpdateLogicalDepth(m_celebratedTile->view_controller->BaseLogicalDepth(0, 0) + 2);
    if (SceneObject* light = AddLight(s_light, m_celebratedTile->Object())) {
        for (Widget* part : light->GetAllInChildren<Widget>(true))
            part->SetDepth(m_celebratedTile->spr_tile->Order() - 1);
    }
    Tween::Float(0, 1, STEP_SECONDS, [this](float way) { Place(way); })
        .SetEase(JUMP)
        .SetTarget(m_celebratedTile.Get())
        .SetId(this);
}

Vec3 Celebration::FindStep() const {
    const Vec3 step{0, f_forward, 0};
    TileViewController* board = Board();
    const SceneObject* parent = m_celebratedTile->Object().Parent();
    if (!board || !parent) return step;
    const Vec3 middle = (board->TilePosition(0, 0) + board->TilePosition(board->size_x - 1, board->size_y - 1)) / 2;
    return parent->PointToLocal(m_place.Find(*m_celebratedTile, f_size, parent->PointToWorld(v3_home + step), middle)) -
           v3_home;
}

void Celebration::StepAgain() {
    constexpr double LAYOUT_SECONDS = 0.05;  // seconds until everything has its new place
    Sequence().SetTarget(this).AppendInterval(LAYOUT_SECONDS).AppendCallback([this] {
        if (!b_isForward || !m_celebratedTile || m_celebratedTile->i_uses != i_tileUse) return;
        v3_step = FindStep();
        Place(1);
    });
}

void Celebration::Place(float way) {
    m_celebratedTile->Object().SetLocalPosition(v3_home + v3_step * way);
    m_celebratedTile->Object().SetLocalScale(std::lerp(1.0f, f_size, way));
}

void Celebration::StepBack() {
    if (std::exchange(b_isForward, false) && m_celebratedTile && m_celebratedTile->i_uses == i_tileUse) {
        Place(0);
        m_celebratedTile->UpdateLogicalDepth(i_homeDepth);
    }
    m_celebratedTile = nullptr;
}

void Celebration::OnDisable() {
    if (m_evening) m_evening->End();
    m_evening = nullptr;
    Timelines::Kill(this);
    for (const Ref<SceneObject>& light : l_addedLights) {
        if (light) light->Destroy();
    }
    l_addedLights.clear();
    StepBack();
}

void Celebration::Skip() {
    if (m_evening) m_evening->Skip();
    Timelines::Kill(this);
    StepForward();
    Timelines::Kill(this);
    if (b_isForward) Place(1);
    for (const Ref<SceneObject>& light : l_addedLights) {
        if (light) EndMotion(*light);
    }
    EndMotion(Object());
    if (anim) anim->Finish(s_anim, true);
    OnSkip();
}
