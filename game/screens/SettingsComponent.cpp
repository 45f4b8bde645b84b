#include "game/screens/SettingsComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "engine/platform/DebugGui.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/Slider.h"
#include "game/match/rooms/NetConnectionTester.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/NotificationController.h"
#include "game/model/services/SocialController.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/model/shell/Utils.h"
#include "game/model/sound/AudioController.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/KeshAboutComponent.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(SettingsComponent);

namespace {

constexpr float MAX_SWIPE_CENTIMETRES = 0.5f, MIN_SWIPE_CENTIMETRES = 0.1f;  // centimetres, at both ends of the slider

void ShowSwitch(SpriteWidget& sprite, bool isOn) { sprite.SetSpriteName(isOn ? "toggle_on" : "toggle_off"); }

}  // namespace

void SettingsComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(btn_bgm);
    FIELD(spr_bgm);
    FIELD(btn_sfx);
    FIELD(spr_sfx);
    FIELD(btn_notif);
    FIELD(spr_notif);
    FIELD(go_gpgs);
    FIELD(btn_gpgs);
    FIELD(spr_gpgs);
    FIELD(sld_sen);
    FIELD(btn_quality);
    FIELD(lbl_quality);
    FIELD(btn_lang);
    FIELD(lbl_lang);
    FIELD(lbl_ver);
    FIELD(btn_close);
    FIELD(btn_about);
    FIELD(btn_reset);
    FIELD(bg);
    FIELD(rows);
    FIELD(close);
    FIELD(feedbackLabel);
}

void SettingsComponent::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    m_keys.f_gamma = 1.05f;
}

// --- display

void SettingsComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    BindButtons();
    m_keys.Clear();
    for (const Ref<GenericMenuViewBtn>& button :
         {btn_bgm, btn_sfx, btn_notif, btn_gpgs, btn_lang, btn_quality, btn_close}) {
        m_keys.Add(button, KeyboardMatrix::Vertical());
    }
    go_gpgs->SetActive(true);
    btn_about->Object().SetActive(KeshAboutComponent::HasRows());
    lbl_lang->SetText(Tarvik::Utils::LangToLabel(Texts::Language()));
    lbl_ver->SetText("v" + PlatformSettings::GetCurrentPlatformInfo()->version);
    UpdateState();
    ShowFeedbackLabel();
}

void SettingsComponent::UpdateState() {
    const PlayerData& player = PlayerData::Instance();
    ShowSwitch(*spr_bgm, AudioController::IsMusicOn);
    ShowSwitch(*spr_sfx, AudioController::IsSoundOn);
    ShowSwitch(*spr_notif, player.b_notif);
    ShowSwitch(*spr_gpgs, SocialController::b_authenicated());
    lbl_quality->SetText(Texts::Get(player.b_quality() ? "high" : "normal"));

    b_isRedrawing = true;
    sld_sen->SetValue((MAX_SWIPE_CENTIMETRES - player.f_sen) / (MAX_SWIPE_CENTIMETRES - MIN_SWIPE_CENTIMETRES));
    b_isRedrawing = false;
}

int SettingsComponent::CountLines() const {
    const int inLine = std::max(rows->i_maxPerLine, 1);
    return (static_cast<int>(rows->Items().size()) + inLine - 1) / inLine;
}

// The window's shape or the developers' pages may have changed while this screen is open.
void SettingsComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (!isShowing()) return;
    if (CountLines() != i_lines) ShowFeedbackLabel();
    btn_reset->Object().SetActive(DebugGui::IsOpen());
}

void SettingsComponent::ShowFeedbackLabel() {
    constexpr int USUAL_LINES = 8;
    const bool hasLogin = ClientServerController::UseKeshLogin();
    i_lines = CountLines();
    const float saved = static_cast<float>(USUAL_LINES - i_lines) * rows->f_cellHeight;
    close->SetLocalPosition({0, (hasLogin ? -530.0f : -470.0f) + saved, 0});
    feedbackLabel->SetLocalPosition({0, -440.0f + saved, 0});
    bg->SetHeight((hasLogin ? 1110 : 1050) - static_cast<int>(saved));
    feedbackLabel->SetActive(hasLogin);
}

// --- switches

void SettingsComponent::BindButtons() {
    btn_close->SetCallback([] { UIController::Instance->Back(); });
    btn_bgm->SetCallback([this] {
        AudioController::ToggleMusic();
        PlayerData::SaveAndWrite();
        UpdateState();
    });
    btn_sfx->SetCallback([this] {
        AudioController::ToggleSFX();
        UpdateState();
    });
    // The notification of the daily reward is scheduled when the program pauses.
    btn_notif->SetCallback([this] {
        bool& isOn = PlayerData::Instance().b_notif;
        isOn = !isOn;
        PlayerData::SaveAndWrite();
        UpdateState();
        if (isOn && NotificationController::Instance) NotificationController::Instance->registerNotification();
    });
    sld_sen->onChange.Set([this] { ApplySensitivity(); });
    btn_gpgs->SetCallback([this] { SwitchSignIn(); });
    btn_lang->SetCallback([] { UIController::Instance->AddViewOnTop(UIView::Settings_Language, HIDE_PREVIOUS); });
    btn_quality->SetCallback([this] { SwitchQuality(); });
    btn_about->SetCallback([] {
        AudioSet::playGenericSFX();
        UIController::Instance->Settings_About();
    });
    btn_reset->SetCallback([] { AskForReset(); });
}

void SettingsComponent::ApplySensitivity() {
    if (b_isRedrawing) return;
    PlayerData::Instance().f_sen =
        MAX_SWIPE_CENTIMETRES + (MIN_SWIPE_CENTIMETRES - MAX_SWIPE_CENTIMETRES) * sld_sen->Value();
    PlayerData::SaveAndWrite();
    UpdateState();
}

void SettingsComponent::SwitchQuality() {
    if (std::exchange(frame_quality, Clock::FrameCount()) == Clock::FrameCount()) return;
    AudioSet::playGenericSFX();
    PlayerData& player = PlayerData::Instance();
    player.SetQuality(!player.b_quality());
    PlayerData::SaveAndWrite();
    UpdateState();
}

void SettingsComponent::SwitchSignIn() {
    if (SocialController* social = SocialController::Instance) {
        if (SocialController::b_authenicated())
            social->SignOut();
        else
            social->SignIn([self = Ref(this)](bool) {
                if (self) self->UpdateState();
            });
    }
    UpdateState();
}

void SettingsComponent::AskForReset() {
    PopupManager::Instance->NewPopup(Texts::Get("reset_question"), Texts::Get("yes"), Texts::Get("no"), &Reset, {});
}

void SettingsComponent::Reset() {
    if (PlayerDataController::Instance) PlayerDataController::Instance->ResetGallery();
    if (NetConnectionTester::Instance) NetConnectionTester::Instance->Net_Disconnect();
    GameController::Instance->gc_save.ResetProgress();
    UIController::Instance->RemoveAllViews();
    UIController::Instance->ViewToStart(true);
}
