#include "game/screens/matches/MatchPlaza.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "game/board/ViewController.h"
#include "game/model/themes/ThemeController.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/ui/GenericMenuViewControllerEnum.h"
#include "game/ui/WhenWide.h"

REGISTER_COMPONENT(MatchPlaza);

void MatchPlaza::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_root);
    FIELD(panel);
    FIELD(go_square);
    FIELD(anim);
    FIELD(go_fireworks);
    FIELD(go_rain);
    FIELD(go_duck);
}

void MatchPlaza::OnCreate() {
    Instance = this;
    panel->SetAlpha(0);
    Listen(UIViews::OnUpdatedView, &MatchPlaza::OnUpdatedView);
    Listen(UIViews::OnBeginShowView, &MatchPlaza::OnBeginShowView);
}

// Dialogs and the shop appear on top of the current scene, so they change nothing here.
void MatchPlaza::OnUpdatedView(UIView view) {
    const std::string_view name = NamesOf(view)[static_cast<size_t>(view)];
    const bool isTitle = view == UIView::Start, isOurs = name.starts_with("MP_");
    EnvironmentController_Base* place = EnvironmentController_Base::Instance;
    if (place && ThemeController::b_mp && (isTitle || isOurs)) isTitle ? place->Off() : place->On();
    if (!isOurs) return;
    b_isWanted = true;
    m_wanted = StandIn(view);
    if (!go_root->IsActiveSelf()) {
        go_root->SetActive(true);
        StepTo(m_wanted);
    }
    const bool isAfter = name.starts_with("MP_Result");
    if (!isAfter) Calm();
    if (!isAfter && view != UIView::MP_Lobby) Light(false);
}

// By now the next scene is visible and the plaza can be hidden.
void MatchPlaza::OnBeginShowView(UIView view) {
    if (view == UIView::Start || view == UIView::Game_mp) b_isWanted = false;
}

void MatchPlaza::Fade() {
    constexpr float SECONDS = 0.25f, COVERS = 0.5f;
    const float step = Clock::UnscaledFrameTime() / SECONDS, before = panel->Alpha();
    panel->SetAlpha(std::clamp(b_isWanted ? 1.0f : 0.0f, before - step, before + step));
    if (before < COVERS && panel->Alpha() >= COVERS && ViewController::Instance) ViewController::Instance->Leave();
    if (panel->Alpha() > 0) return;
    go_root->SetActive(false);
    Calm();
    Light(false);
}

// In wide windows the plaza has room beside the panels.
MatchPlaza::Stand MatchPlaza::StandIn(UIView view) {
    switch (view) {
        case UIView::MP_Result_Place: return {90, 1};
        case UIView::MP_Result:
        case UIView::MP_Result_Lvl:
        case UIView::MP_Result_Char: return {250, 0.74f};
        default: return {};
    }
}

void MatchPlaza::StepTo(Stand stand) {
    m_stand = stand;
    const Stand shown = WhenWide::IsWide() ? Stand() : stand;
    go_square->SetLocalPosition({0, -shown.f_down, 0});
    go_square->SetLocalScale({shown.f_scale, shown.f_scale, 1});
}

void MatchPlaza::Light(bool on) {
    if (std::exchange(b_isLit, on) == on) return;
    if (on)
        anim->Play("lights");
    else
        anim->Reset("lights", false);
}

void MatchPlaza::Celebrate(int place) {
    constexpr int LAST = 4;
    Light(true);
    go_fireworks->SetActive(place == 1);
    go_rain->SetActive(place > 1);
    go_duck->SetActive(place == LAST);
}

void MatchPlaza::Calm() {
    for (const auto& object : {go_fireworks, go_rain, go_duck}) {
        if (object->IsActiveSelf()) object->SetActive(false);
    }
}

void MatchPlaza::OnFrame() {
    if (!go_root->IsActiveSelf()) return;
    Fade();
    constexpr float QUICKNESS = 7;  // fraction of the remaining distance per second
    const float part = std::min(1.0f, QUICKNESS * Clock::UnscaledFrameTime());
    StepTo({Maths::Lerp(m_stand.f_down, m_wanted.f_down, part), Maths::Lerp(m_stand.f_scale, m_wanted.f_scale, part)});
    f_pigeon -= Clock::FrameTime();
    if (f_pigeon > 0) return;
    f_pigeon = Random::Shared().Float(9, 18);
    anim->Play("pigeon");
}
