#include "game/screens/matches/MatchPlaza.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "game/board/ViewController.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/themes/ThemeController.h"
#include "game/records/Chars.h"
#include "game/records/PlayerState.h"
#include "game/screens/matches/LivingFigure.h"
#include "game/screens/matches/Spectators.h"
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
    FIELD(go_land);
    FIELD(go_horizon);
    FIELD(go_backStand);
    FIELD(figure);
    FIELD(podium);
    FIELD(l_winners);
}

void MatchPlaza::OnCreate() {
    Instance = this;
    panel->SetAlpha(0);
    Listen(UIViews::OnUpdatedView, &MatchPlaza::OnUpdatedView);
    Listen(UIViews::OnBeginShowView, &MatchPlaza::OnBeginShowView);
}

// Dialogs and the shop appear on top of the current scene, so they change nothing here.
void MatchPlaza::OnUpdatedView(UIView view) {
    const std::string_view name = NamesOf(view)[view];
    const bool isTitle = view == UIView::Start, isOurs = name.starts_with("MP_");
    EnvironmentController_Base* environment = EnvironmentController_Base::Instance;
    if (environment && ThemeController::b_mp && (isTitle || isOurs)) isTitle ? environment->Off() : environment->On();
    if (!isOurs) return;
    b_shouldShow = true;
    m_view = view;
    m_target = PlacementFor(view);
    ShowFigures();
    if (!go_root->IsActiveSelf()) {
        go_root->SetActive(true);
        FadeFigures(1);
        ApplyPlacement(m_target);
        MoveLand(1);
    }
    const bool isAfter = name.starts_with("MP_Result");
    if (!isAfter) StopEffects();
    if (!isAfter && view != UIView::MP_Lobby) Light(false);
}

// By now the next scene is visible and the plaza can be hidden.
void MatchPlaza::OnBeginShowView(UIView view) {
    if (view == UIView::Start || view == UIView::Game_mp) b_shouldShow = false;
}

void MatchPlaza::UpdateFade() {
    constexpr float FADE_SECONDS = 0.25f, COVERING_ALPHA = 0.5f;
    const float step = Clock::UnscaledFrameTime() / FADE_SECONDS, before = panel->Alpha();
    panel->SetAlpha(std::clamp(b_shouldShow ? 1.0f : 0.0f, before - step, before + step));
    if (before < COVERING_ALPHA && panel->Alpha() >= COVERING_ALPHA && ViewController::Instance)
        ViewController::Instance->Leave();
    if (panel->Alpha() > 0) return;
    MoveLand(1);
    go_root->SetActive(false);
    StopEffects();
    Light(false);
}

// In wide windows the plaza has room beside the panels.
MatchPlaza::Placement MatchPlaza::PlacementFor(UIView view) {
    switch (view) {
        case UIView::MP_Result_Place: return {90, 1};
        case UIView::MP_Result:
        case UIView::MP_Result_Lvl:
        case UIView::MP_Result_Char: return {250, 0.74f};
        default: return {};
    }
}

void MatchPlaza::ApplyPlacement(Placement placement) {
    m_placement = placement;
    const Placement shown = WhenWide::IsWide(Object()) ? Placement() : placement;
    go_square->SetLocalPosition({0, -shown.f_down, 0});
    go_square->SetLocalScale({shown.f_scale, shown.f_scale, 1});
}

void MatchPlaza::ShowFigures() {
    if (m_view != UIView::MP_Result_Place) go_rain->SetActive(false);
    b_showsPodium = m_view == UIView::MP_Result && b_hasWinner;
    const bool hasOthers = m_view == UIView::MP_Char || m_view == UIView::MP_Skin || m_view == UIView::MP_Lobby;
    b_showsFigure = !b_showsPodium && !hasOthers;
    if (b_showsPodium) podium->Object().SetActive(true);
    if (!b_showsFigure) return;
    figure->Object().SetActive(true);
    const PlayerData& player = PlayerData::Instance();
    const bool hasChosen = !player.s_cID.empty() && !GameUtils::IsCharLocked(player.s_cID);
    const std::string character = hasChosen ? player.s_cID : Chars::hathren;
    const std::string skin = hasChosen && !player.s_csID.empty() ? player.s_csID : GameUtils::DefaultSkin(character);
    figure->SetTexture(ResourceController::Instance->GetCharSkinImage(character, skin));
}

// Meanwhile the characters of the other screen fade in or out. `step` is the greatest change of their alpha.
void MatchPlaza::FadeFigures(float step) {
    const auto fade = [step](Widget& characters, bool isShown) {
        const float before = characters.Alpha();
        characters.SetAlpha(std::clamp(isShown ? 1.0f : 0.0f, before - step, before + step));
        if (characters.Alpha() == 0 && characters.Object().IsActiveSelf()) characters.Object().SetActive(false);
    };
    fade(*figure, b_showsFigure);
    fade(*podium, b_showsPodium);
}

void MatchPlaza::ExpectOnPodium(const std::vector<std::shared_ptr<PlayerState>>& players) {
    l_expectedPictures.clear();
    for (const auto& player : players)
        l_expectedPictures.push_back(ResourceController::Instance->GetCharSkinImage(player->s_cID, player->s_sID));
}

void MatchPlaza::ShowWinners(const std::vector<std::shared_ptr<PlayerState>>& players) {
    for (size_t place = 0; place < l_winners.size(); ++place) {
        const PlayerState* player = place < players.size() ? players[place].get() : nullptr;
        l_winners[place]->Object().SetActive(player != nullptr);
        if (player)
            l_winners[place]->SetTexture(ResourceController::Instance->GetCharSkinImage(player->s_cID, player->s_sID));
    }
    const bool hasWinner = !players.empty() && players.front();
    if (!std::exchange(b_hasWinner, hasWinner) && hasWinner) Spectators::OnCheer(Spectators::ALL);
    ShowFigures();
}

void MatchPlaza::MoveLand(float part) {
    constexpr float DOWN_WIDE = 100, DOWN_TALL = 40;
    f_sunkShare = Maths::Lerp(f_sunkShare, b_shouldShow ? 1.0f : 0.0f, part);
    const float down = WhenWide::IsWide(Object()) ? DOWN_WIDE : DOWN_TALL;
    const float height = Maths::Lerp(RiseInMatch(), -down, f_sunkShare);
    if (std::abs(go_land->LocalPosition().y - height) > 0.05f) go_land->SetLocalPosition({0, height, 0});
}

// The squarer a tall window, the larger the table and the higher the stand behind it. The ground reaches up to the
// middle of the stand, which would otherwise float above the horizon.
float MatchPlaza::RiseInMatch() const {
    if (WhenWide::IsWide(*go_backStand)) return 0;
    const float stand = go_land->Parent()->PointToLocal(go_backStand->PointToWorld({})).y;
    return std::max(stand - go_horizon->LocalPosition().y, 0.0f);
}

void MatchPlaza::Light(bool on) {
    if (std::exchange(b_isLit, on) == on) return;
    if (on)
        anim->Play("lights");
    else
        anim->Reset("lights", false);
}

void MatchPlaza::Celebrate(int place) {
    constexpr int LAST_PLACE = 4;
    Light(true);
    go_fireworks->SetActive(place == 1);
    go_rain->SetActive(place > 1);
    go_duck->SetActive(place == LAST_PLACE);
    if (place == 1) figure->Hop();
    Spectators::OnCheer(Spectators::ALL);
}

void MatchPlaza::Hop(size_t place) {
    LivingFigure* jumper = b_showsPodium ? l_winners.at(place).Get() : figure.Get();
    if (jumper && jumper->IsActiveAndEnabled()) jumper->Hop();
}

void MatchPlaza::StopEffects() {
    for (const auto& object : {go_fireworks, go_rain, go_duck}) {
        if (object->IsActiveSelf()) object->SetActive(false);
    }
}

void MatchPlaza::OnFrame() {
    constexpr float FIGURES_FADE_SECONDS = 0.2f;
    if (!go_root->IsActiveSelf()) return MoveLand(1);  // the window may change its shape during a match
    UpdateFade();
    FadeFigures(Clock::UnscaledFrameTime() / FIGURES_FADE_SECONDS);
    if ((m_view == UIView::MP_Result_Place || m_view == UIView::MP_Result) && !b_showsPodium) {
        // Repeated, because unused pixels are freed after some seconds.
        for (const TexturePtr& picture : l_expectedPictures) picture->ReadAhead();
    }
    constexpr float APPROACH_RATE = 7;  // fraction of the remaining distance per second
    const float part = std::min(1.0f, APPROACH_RATE * Clock::UnscaledFrameTime());
    ApplyPlacement({Maths::Lerp(m_placement.f_down, m_target.f_down, part),
                    Maths::Lerp(m_placement.f_scale, m_target.f_scale, part)});
    MoveLand(2 * part);
    f_untilPigeon -= Clock::FrameTime();
    if (f_untilPigeon > 0) return;
    f_untilPigeon = anim->Play("pigeon") + Random::Shared().Float(1, 10);
}
