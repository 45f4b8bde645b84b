#include "game/screens/matches/MPComponent_Main.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/motion/Timeline.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/VantorController.h"
#include "game/screens/TopComponent.h"
#include "game/screens/economy/ShopTarget.h"
#include "game/screens/root/UIController.h"
#include "game/screens/root/UnusedPictures.h"

REGISTER_COMPONENT(MPComponent_Main);

namespace {

constexpr const char* PANEL_SWITCH = "MP_Main";  // id of the timeline that changes the panel

}  // namespace

void MPComponent_Main::Bind(Binder& binder) {
    MPScreen::Bind(binder);
    FIELD(input_name);
    FIELD(btn_name);
    FIELD(sld_exp);
    FIELD(lbl_lvl);
    FIELD(lbl_coin_mul);
    FIELD(lbl_exp_mul);
    FIELD(btn_private);
    FIELD(btn_public);
    FIELD(btn_back);
    FIELD(btn_join);
    FIELD(btn_host);
    FIELD(btn_private_back);
    FIELD(go_private);
    FIELD(go_public);
    binder.Method("ShowCustom", this, &MPComponent_Main::ShowCustom);
}

void MPComponent_Main::OnBeginShow() {
    MPScreen::OnBeginShow();
    // The top bar was laid out for the title screen.
    if (TopComponent* top = TopComponent::Instance) top->FitPositionOfRightTopUI();
    input_name->onChange.Clear();
    input_name->SetText(PlayerData::Instance().s_name);
    input_name->onChange.Set([this] { b_nameChanged = true; });
    input_name->onSubmit.Set([this] { SendName(); });
    b_nameChanged = false;

    Set(btn_name, CONFIRM_SOUND, [this] { input_name->SetFocused(true); });
    Set(btn_join, CONFIRM_SOUND, [] { OnNext(MPType::Join); });
    Set(btn_host, CONFIRM_SOUND, [] { OnNext(MPType::Host); });
    Set(btn_public, CONFIRM_SOUND, [] { OnNext(MPType::Public); });
    Set(btn_private, CONFIRM_SOUND, [this] { ShowCustom(true); });
    Set(btn_private_back, CANCEL_SOUND, [this] { ShowCustom(false); });
    Set(btn_back, CANCEL_SOUND, [] { OnLeave(); });
    ShowLevel();

    Timelines::Kill(PANEL_SWITCH);
    go_private->SetActive(!b_public);
    go_public->SetActive(b_public);
    anim->Stop(b_public ? "matchClose" : "customClose");
    anim->Stop(b_public ? "customOpen" : "matchOpen");
    Play(b_public ? "matchOpen" : "customOpen");
    FillKeyboardMenu();
}

// The server can report a new level at any time.
void MPComponent_Main::UpdateLevel() {
    const std::pair level{PlayerData::Instance().i_mpLv, PlayerData::Instance().f_mpExp};
    if (m_shownLevel != level) ShowLevel();
}

void MPComponent_Main::ShowLevel() {
    const PlayerData& player = PlayerData::Instance();
    const GameSettings& settings = GameSettings::Instance();
    m_shownLevel = {player.i_mpLv, player.f_mpExp};
    const float needed = settings.GetMPExpForLvlUp(player.i_mpLv);
    const bool isFull = player.i_mpLv >= settings.GetMaxMPLvl() || needed <= 0;
    sld_exp->SetValue(isFull ? 1 : player.f_mpExp / needed);
    lbl_lvl->SetText(Format::Number(player.i_mpLv, "N0"));
    lbl_coin_mul->SetText(Bonus(settings.GetMPCoinMultiplier(player.i_mpLv)));
    lbl_exp_mul->SetText(Bonus(settings.GetMPCharExpMultiplier(player.i_mpLv)));
}

// One list for both panels: inactive buttons are skipped.
void MPComponent_Main::FillKeyboardMenu() {
    m_keys.Clear();
    for (const auto& button : {btn_host, btn_public}) m_keys.Add(button, KeyboardMatrix().SetPriority(1));
    for (const auto& button : {btn_name, btn_private, btn_join, btn_private_back, btn_back}) m_keys.Add(button);
}

void MPComponent_Main::ShowCustom(bool isPrivate) {
    if (b_public == !isPrivate) return;
    b_public = !isPrivate;
    const char* closing = isPrivate ? "matchClose" : "customClose";
    const char* opening = isPrivate ? "customOpen" : "matchOpen";
    for (const char* set : {"matchClose", "customClose", "matchOpen", "customOpen"}) anim->Stop(set);
    anim->Reset(closing, false);
    anim->Reset(opening, false);
    go_private->SetActive(true);
    go_public->SetActive(true);
    FillKeyboardMenu();

    Timelines::Kill(PANEL_SWITCH);
    const float closes = Play(closing);
    Sequence()
        .SetId(PANEL_SWITCH)
        .SetTarget(this)
        .SetUnscaled()
        .AppendInterval(static_cast<double>(closes))
        .AppendCallback([this, opening] {
            (b_public ? go_private : go_public)->SetActive(false);
            Play(opening);
        });
}

void MPComponent_Main::OnFinishShow() {
    MPScreen::OnFinishShow();
    ReleasePicturesWhenIdle(*this, {"match"});
}

void MPComponent_Main::OnBeginHide() {
    MPScreen::OnBeginHide();
    StopCalls("FreePictures");  // of ReleasePicturesWhenIdle
    SendName();
    Timelines::Kill(PANEL_SWITCH);
    Play(b_public ? "matchClose" : "customClose");
}

// Sends each edit once, whether it ends with Enter, a tap elsewhere, or leaving the screen.
void MPComponent_Main::SendName() {
    if (std::exchange(b_nameChanged, false)) OnChangeName(std::string(input_name->Text()), true);
}

// The plus keys open the shop.
void MPComponent_Main::HandleKeys(bool back, bool enter) {
    const bool wantsShop = Input::WentDown(Key::Plus) || Input::WentDown(Key::Equals);
    if (wantsShop) return UIController::Instance->AddViewOnTop(UIView::IAP);
    MPScreen::HandleKeys(back, enter);
}

void MPComponent_Main::OnLateFrame() {
    btn_back->Object().SetActive(!ShopTarget::b_isOpen);  // it would stand half behind the shop's counters
    if (!isShowing()) return;
    UpdateLevel();
    if (b_nameChanged && !input_name->IsFocused()) SendName();
}

void MPComponent_Main::OnBack() {
    if (!b_public) return ShowCustom(false);
    VantorController::ReportEnterHomepage("1");
    OnLeave();
}
