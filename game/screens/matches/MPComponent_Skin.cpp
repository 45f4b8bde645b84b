#include "game/screens/matches/MPComponent_Skin.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/motion/Timeline.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Slider.h"
#include "game/model/economy/PriceController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/matches/LivingFigure.h"
#include "game/screens/matches/MPComponent_Popup.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/screens/root/UIController.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/NeedsVideos.h"
#include "game/ui/TweenerUtil.h"
#include "game/ui/WidgetUtils.h"

REGISTER_COMPONENT(MPComponent_Skin);

namespace {
constexpr const char* LESSON_DONE_KEY = "tut_mp_skin_done";
}  // namespace

void MPComponent_Skin::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(tex_char);
    FIELD(plinth);
    FIELD(lbl_char);
    FIELD(lbl_char_lv);
    FIELD(go_char_lv);
    FIELD(sld_char_exp);
    FIELD(prefab_char_btn);
    FIELD(grid_char_btn);
    FIELD(panel_char_btn);
    FIELD(go_next);
    FIELD(go_char_unlock);
    FIELD(go_char_energy);
    FIELD(btn_next);
    FIELD(btn_char_unlock);
    FIELD(btn_char_energy_refill);
    FIELD(btn_back);
    FIELD(lbl_next);
    binder.Field("lbl_char_unlock", price_unlock.lbl_word);
    binder.Field("go_char_unlock_coin", price_unlock.go_coin);
    binder.Field("lbl_char_unlock_coin", price_unlock.lbl_coin);
    binder.Field("go_char_unlock_mpCoin", price_unlock.go_mpCoin);
    binder.Field("lbl_char_unlock_mpCoin", price_unlock.lbl_mpCoin);
    FIELD(go_char_energy_left);
    FIELD(go_hearts);
    FIELD(l_char_energy_left);
    FIELD(lbl_char_energy_left);
    FIELD(ps_unlock_char);
    FIELD(ps_unlock_skin);
    FIELD(ps_refill);
    FIELD(twn_tut);
    FIELD(btn_tut);
    binder.Method("Init", this, &MPComponent_Skin::Init);
    binder.Method("UnlockedSkin", this, &MPComponent_Skin::UnlockedSkin);
    binder.Method("UnlockedChar", this, &MPComponent_Skin::UnlockedChar);
    binder.Method("CharRefilledEnergyByAd_Test", this, &MPComponent_Skin::CharRefilledEnergyByAd_Test);
    binder.Method("Tutorial_Start", this, &MPComponent_Skin::Tutorial_Start);
    binder.Method("d_unlockedSkin", this, &MPComponent_Skin::d_unlockedSkin);
    binder.Method("d_refill", this, &MPComponent_Skin::d_refill);
    binder.Method("d_unlockedChar", this, &MPComponent_Skin::d_unlockedChar);
}

void MPComponent_Skin::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    Instance = this;
}

void MPComponent_Skin::addListeners() { Texts::OnLanguageChanged.Add(this, &MPComponent_Skin::ShowName); }
void MPComponent_Skin::removeListeners() { Texts::OnLanguageChanged.Remove(this); }

// --- contents

void MPComponent_Skin::Init(MPType type, const std::string& cID, const std::string& sID) {
    m_type = type;
    m_cID = cID;
    m_sID = sID;
    b_initPS = false;
    i_tut = 0;
    twn_tut->Object().SetActive(false);
    HighlightSkins(false);
    InitImage();
    InitBtns();
    InitPanel();
    m_keys.i_selected = -1;
    CharacterPlates::Bind(btn_back, "mp_reject_btn", [this] { OnBack(); });
    CharacterPlates::Bind(btn_tut, "mp_confirm_btn", [this] { Tutorial_Click(); });
}

void MPComponent_Skin::InitImage() {
    tex_char->SetTexture(ResourceController::Instance->GetCharSkinImage(m_cID, m_sID));
    if (MPComponent_Popup::Instance) MPComponent_Popup::Instance->tex_char->SetTexture(tex_char->GetTexture());
    plinth->Show(m_cID);
    ShowName();
    go_char_lv->SetActive(GameUtils::IsCharOwned(m_cID));
    CharacterPlates::ShowLevel(m_cID, lbl_char_lv, sld_char_exp);
}

void MPComponent_Skin::ShowName() {
    if (m_cID.empty()) return;
    lbl_char->SetText(ResourceController::Instance->GetCharName(m_cID, m_sID));
    lbl_next->SetText(Texts::Get(m_type == MPType::Host ? "mp_host" : "mp_go"));
}

void MPComponent_Skin::InitPanel() {
    m_btns.clear();
    prefab_char_btn->Object().SetActive(false);
    for (SceneObject* child : grid_char_btn->Object().Children()) child->Destroy();
    for (const std::string& sID : GameSettings::Instance().GetCharSkinList(m_cID)) {
        if (!IsObtainable(sID)) continue;
        MPComponent_Skin_Btn& button = Tarvik::Utils::InstantiateTo(grid_char_btn->Object(), *prefab_char_btn, true);
        button.Init(
            m_cID, sID, sID == m_sID, [this, sID] { SkinSelected(sID); },
            [sID] { UIController_MP::Instance->Skin_Buy(sID, false); },
            [sID] { UIController_MP::Instance->Skin_AD(sID, false); });
        m_btns.push_back(&button);
    }
    grid_char_btn->MarkForReposition();
    RefreshPanel();
}

bool MPComponent_Skin::IsObtainable(const std::string& sID) const {
    return NeedsVideos::AreVideosAvailable() || !PlayerData::Instance().IsCharSkinLocked(m_cID, sID) ||
           PriceController::GetCharSkinPrice(m_cID, sID).type != PriceType::AD;
}

// Called every frame: the character may get a heart back, or be bought elsewhere, while this screen is open.
void MPComponent_Skin::UpdateNextButton() {
    const CharData* character = GameUtils::IsCharOwned(m_cID) ? PlayerData::Instance().GetCharData(m_cID) : nullptr;
    const bool mayGo = character && (m_type != MPType::Public || character->i_energyLeft > 0);
    const bool canRefill = character && !mayGo && NeedsVideos::AreVideosAvailable();
    const bool isNextShown = character && !canRefill;  // without hearts and videos, "Next" says why it can't go on
    const auto shows = [](const Ref<SceneObject>& object, bool isShown) { return object->IsActiveSelf() == isShown; };
    if (shows(go_next, isNextShown) && shows(go_char_energy, canRefill) && shows(go_char_unlock, !character)) return;
    go_next->SetActive(isNextShown);
    go_char_energy->SetActive(canRefill);
    go_char_unlock->SetActive(!character);
    FillKeyboardMenu();
}

void MPComponent_Skin::InitBtns() {
    UpdateNextButton();
    if (!GameUtils::IsCharOwned(m_cID)) price_unlock.Show(PriceController::GetCharUnlockPrice(m_cID));
    CharacterPlates::Bind(btn_next, "mp_confirm_btn", [this] { UIController_MP::Instance->Skin_ToLobby(m_sID); });
    CharacterPlates::Bind(btn_char_unlock, "mp_confirm_btn", [this] {
        if (price_unlock.ConfirmShownPrice(PriceController::GetCharUnlockPrice(m_cID))) {
            UIController_MP::Instance->Skin_UnlockChar(m_cID);
        }
    });
    CharacterPlates::Bind(btn_char_energy_refill, "mp_confirm_btn",
                          [this] { UIController_MP::Instance->Skin_RefillEnergy(m_cID); });
}

void MPComponent_Skin::RefreshPanel() {
    const bool showsFirstAlone = ClientServerController::Instance && ClientServerController::Instance->b_dryRun;
    for (size_t i = 0; i < m_btns.size(); ++i) {
        m_btns[i]->Refresh(m_btns[i]->s_sID == m_sID);
        m_btns[i]->Object().SetActive(i == 0 || !showsFirstAlone);
    }
    FillKeyboardMenu();
}

void MPComponent_Skin::FillKeyboardMenu() {
    const int selected = m_keys.i_selected;
    m_keys.Clear();
    for (const auto& skin : m_btns) {
        for (GenericMenuViewBtn* button :
             {skin->btn_select.Get(), skin->btn_ad.Get(), skin->btn_buy.Get(), skin->btn_buy_coin.Get()})
            m_keys.Add(button);
    }
    m_keys.Add(btn_back);
    for (GenericMenuViewBtn* button : {btn_char_unlock.Get(), btn_char_energy_refill.Get(), btn_next.Get()})
        m_keys.Add(button, KeyboardMatrix().SetPriority(1));
    m_keys.i_selected = selected;
}

MPComponent_Skin_Btn* MPComponent_Skin::PreviewedButton() const {
    const auto found = std::ranges::find_if(m_btns, [this](const auto& button) { return button->s_sID == m_sID; });
    return found == m_btns.end() ? nullptr : found->Get();
}

// --- selection and completed purchases

void MPComponent_Skin::SkinSelected(const std::string& sID) {
    FinishTutorial();
    m_sID = sID;
    InitImage();
    RefreshPanel();
    UIController_MP::Instance->Skin_SelectSkin(sID);
    anim->Play("changeChar");
}

void MPComponent_Skin::UnlockedSkin(const std::string& /*cID*/, const std::string& sID) {
    constexpr float TURNED_AWAY = 0.3f;  // seconds until the figure faces away
    AudioSet::playSFX("unlock_skin");
    m_sID = sID;
    tex_char->ChangeAfter(TURNED_AWAY);
    InitImage();
    RefreshPanel();
    anim->Play("unlockSkin");
    if (ps_unlock_skin) ps_unlock_skin->Play();
}

void MPComponent_Skin::UnlockedChar() {
    AudioSet::playSFX("unlock_char");
    InitBtns();
    InitImage();
    RefreshPanel();
    anim->Play("unlockSkin");
    if (ps_unlock_char) ps_unlock_char->Play();
    if (const std::string usual = GameUtils::DefaultSkin(m_cID); m_sID != usual) SkinSelected(usual);
}

void MPComponent_Skin::CharRefilledEnergyByAd() {
    AudioSet::playSFX("mp_refill");
    InitBtns();
    FillKeyboardMenu();
}

void MPComponent_Skin::CharRefilledEnergyByAd_Test() {
    CharRefilledEnergyByAd();
    for (size_t i = 0; i < ps_refill.size(); ++i) CharacterPlates::Burst(ps_refill, i);
}

void MPComponent_Skin::RefuseSkin() {
    if (MPComponent_Skin_Btn* shown = PreviewedButton()) shown->Refuse();
}

// --- tutorial of the first visit. Everything except the skins is darkened.

void MPComponent_Skin::HighlightSkins(bool lifted) {
    constexpr int USUAL_DEPTH = 14, ABOVE_THE_LESSON = 32;
    panel_char_btn->SetDepth(lifted ? ABOVE_THE_LESSON : USUAL_DEPTH);
}

void MPComponent_Skin::Tutorial_Start() {
    if (Preferences::Has(LESSON_DONE_KEY) || i_tut == 1) return;
    twn_tut->Object().SetActive(true);
    twn_tut->Play("Tutorial_1");
    HighlightSkins(true);
    i_tut = 1;
    f_tut = 0;
}

void MPComponent_Skin::Tutorial_Click() {
    constexpr float READING_SECONDS = 1;  // seconds during which taps are ignored
    if (f_tut >= READING_SECONDS) FinishTutorial();
}

void MPComponent_Skin::FinishTutorial() {
    if (i_tut != 1) return;
    Preferences::SetInt(LESSON_DONE_KEY, 1);
    i_tut = 0;
    Sequence end;
    TweenerExtension::TweenerUtil::DOPlayTweenAnimation(end, twn_tut.Get(), "Tutorial_End", true, true, false);
    end.AppendCallback([this] {
           twn_tut->Object().SetActive(false);
           HighlightSkins(false);
       })
        .SetUnscaled(true)
        .SetTarget(this);
}

// --- each frame

void MPComponent_Skin::OnBeginShowStartTweens() {
    GenericMenuViewComponent::OnBeginShowStartTweens();
    StartRoutine(Tarvik::Utils::ResetScrollNextFrame(panel_char_btn));
}

void MPComponent_Skin::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    Tutorial_Start();
}

void MPComponent_Skin::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (!isShowing()) return;
    UpdateNextButton();
    ShowEnergy();
    if (i_tut > 0) f_tut += Clock::UnscaledFrameTime();
}

void MPComponent_Skin::ShowEnergy() {
    const CharData* character = GameUtils::IsCharOwned(m_cID) ? PlayerData::Instance().GetCharData(m_cID) : nullptr;
    go_char_energy_left->SetActive(character != nullptr);
    if (!character) return;
    const bool isFull = character->i_energyLeft >= GameSettings::Instance().GetMaxCharEnergy();
    lbl_char_energy_left->SetEnabled(!isFull);
    constexpr float ABOVE_TIME_Y = 0, MIDDLE_Y = -12;
    go_hearts->SetLocalPosition({0, isFull ? MIDDLE_Y : ABOVE_TIME_Y});
    if (!isFull) CharacterPlates::ShowRecharge(*character, lbl_char_energy_left);
    CharacterPlates::ShowHearts(character->i_energyLeft, l_char_energy_left, ps_refill, b_initPS);
    b_initPS = true;
}

void MPComponent_Skin::HandleKeys(bool back, bool enter) {
    if (i_tut > 0) {
        if (enter && !back) Tutorial_Click();
        return;
    }
    for (const char* set : {"changeChar", "unlockSkin"}) {
        if (!back && anim->IsPlaying(set)) return;
    }
    GenericMenuViewComponent::HandleKeys(back, enter);
}

void MPComponent_Skin::OnBack() {
    if (i_tut == 0) UIController::Instance->Back_Simu();
}
