#include "game/screens/matches/MPComponent_Char.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "game/model/economy/PriceController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/PlayerData_Remote.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/matches/LivingFigure.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/screens/root/UIController.h"
#include "game/ui/NeedsVideos.h"
#include "game/ui/WidgetUtils.h"

REGISTER_COMPONENT(MPComponent_Char);

void MPComponent_Char::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(tex_char);
    FIELD(plinth);
    FIELD(lbl_char_name);
    FIELD(lbl_char_lvl);
    FIELD(sld_char_exp);
    FIELD(go_char_lvl_up);
    FIELD(go_char_unlock);
    binder.Field("go_char_lvl_up_coin", price_lvl_up.go_coin);
    binder.Field("lbl_char_lvl_up_coin", price_lvl_up.lbl_coin);
    binder.Field("go_char_lvl_up_mpCoin", price_lvl_up.go_mpCoin);
    binder.Field("lbl_char_lvl_up_mpCoin", price_lvl_up.lbl_mpCoin);
    binder.Field("lbl_char_lvl_up", price_lvl_up.lbl_word);
    binder.Field("lbl_char_unlock", price_unlock.lbl_word);
    binder.Field("go_char_unlock_coin", price_unlock.go_coin);
    binder.Field("lbl_char_unlock_coin", price_unlock.lbl_coin);
    binder.Field("go_char_unlock_mpCoin", price_unlock.go_mpCoin);
    binder.Field("lbl_char_unlock_mpCoin", price_unlock.lbl_mpCoin);
    FIELD(btn_char_lvlUp);
    FIELD(btn_char_unlock);
    FIELD(btn_char_energy_refill);
    FIELD(l_skill);
    FIELD(go_char_energy);
    FIELD(go_char_energy_full);
    FIELD(go_char_energy_used);
    FIELD(go_char_energy_empty);
    FIELD(l_energy_full);
    FIELD(l_energy_used);
    FIELD(lbl_char_energy_used_recharge);
    FIELD(lbl_char_energy_empty_recharge);
    FIELD(prefab_char_btn);
    FIELD(grid_char_btn_US);
    FIELD(grid_char_btn_RU);
    FIELD(grid_char_btn_UK);
    FIELD(btn_next);
    FIELD(btn_back);
    FIELD(ps_lvl);
    FIELD(ps_unlock);
    FIELD(ps_refill_big);
    FIELD(ps_refill);
    FIELD(twn_tut);
    FIELD(btn_tut);
    FIELD(p_tut);
    FIELD(go_tut);
    binder.Method("Init", this, &MPComponent_Char::Init);
    binder.Method("CharLvledUp", this, &MPComponent_Char::CharLvledUp);
    binder.Method("CharUnlocked", this, &MPComponent_Char::CharUnlocked);
    binder.Method("FinishShow", this, &MPComponent_Char::FinishShow);
    binder.Method("CharRefilledEnergyByAd_Test", this, &MPComponent_Char::CharRefilledEnergyByAd_Test);
}

void MPComponent_Char::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    Instance = this;
    PlayerData_Remote::SelectedCharID = [] { return Instance ? Instance->SelectedCharID() : std::string(); };
}

void MPComponent_Char::addListeners() { Texts::OnLanguageChanged.Add(this, &MPComponent_Char::ShowName); }
void MPComponent_Char::removeListeners() { Texts::OnLanguageChanged.Remove(this); }

// --- contents

void MPComponent_Char::Init(const std::string& cID) {
    m_s_currentCharID = cID;
    InitInfo(cID);
    InitPanel();
    CharacterPlates::Bind(btn_next, "mp_confirm_btn", [] { UIController_MP::Instance->Char_SkinSelect(); });
    CharacterPlates::Bind(btn_back, "mp_reject_btn", [] { UIController::Instance->Back_Simu(); });
    m_keys.i_selected = -1;
    PrepareTutorial();
}

void MPComponent_Char::InitInfo(const std::string& cID) {
    if (!Ensure(ResourceController::Instance, "MPComponent_Char.InitInfo ResourceController.Instance == null")) return;
    b_initPS = false;
    tex_char->SetTexture(ResourceController::Instance->GetCharBasicImage(cID, {}));
    plinth->Show(cID);
    ShowName();
    CharacterPlates::ShowLevel(cID, lbl_char_lvl, sld_char_exp);

    const bool isOwned = GameUtils::IsCharOwned(cID);
    const bool canRise = isOwned && PlayerData::Instance().CanLvlUpChar(cID);
    const auto levelPrice = [cID] {
        return PriceController::GetCharLvlUpPrice(cID, PlayerData::Instance().GetCharData(cID)->i_lvl);
    };
    go_char_lvl_up->SetActive(canRise);
    if (canRise) price_lvl_up.Show(levelPrice());
    go_char_unlock->SetActive(!isOwned);
    if (!isOwned) price_unlock.Show(PriceController::GetCharUnlockPrice(cID));
    go_char_energy->SetActive(isOwned);

    CharacterPlates::Bind(btn_char_lvlUp, "mp_confirm_btn", [this, cID, levelPrice] {
        if (price_lvl_up.ConfirmShownPrice(levelPrice())) UIController_MP::Instance->Char_LvlUp(cID);
    });
    CharacterPlates::Bind(btn_char_unlock, "mp_confirm_btn", [this, cID] {
        if (price_unlock.ConfirmShownPrice(PriceController::GetCharUnlockPrice(cID))) {
            UIController_MP::Instance->Char_Unlock(cID);
        }
    });
    CharacterPlates::Bind(btn_char_energy_refill, "mp_confirm_btn",
                          [cID] { UIController_MP::Instance->Char_RefillEnergy(cID); });
    InitSkills(cID);
    ShowEnergy();
}

void MPComponent_Char::ShowName() {
    if (!m_s_currentCharID.empty())
        lbl_char_name->SetText(ResourceController::Instance->GetCharName(m_s_currentCharID, {}));
}

void MPComponent_Char::InitSkills(const std::string& cID) {
    for (const auto& list : l_skill) list->Object().SetActive(false);
    const size_t number = static_cast<size_t>(Parse::Int(cID.substr(1)).value_or(0));
    if (number < 1 || number > l_skill.size()) return;
    MPComponent_Char_Skill_List* list = l_skill[number - 1].Get();
    if (number == 1) {  // the tutorial explains the skills of the first character
        list->Init(
            cID, [this](int i) { Tutorial_ShowInfo(i); }, [this](int i) { Tutorial_HideInfo(i); },
            [this](int i) { Tutorial_ShowDemo(i); });
    } else {
        list->Init(
            cID, [list](int i) { list->ShowInfo(i); }, [list](int i) { list->HideInfo(i); },
            [list](int i) { list->ShowDemo(i); });
    }
    list->Object().SetActive(true);
}

void MPComponent_Char::InitPanel() {
    m_l_btns.clear();
    prefab_char_btn->Object().SetActive(false);
    FillGrid(GameSettings::Games::US, grid_char_btn_US);
    FillGrid(GameSettings::Games::RU, grid_char_btn_RU);
    FillGrid(GameSettings::Games::UK, grid_char_btn_UK);
    RefreshPanel();
}

void MPComponent_Char::FillGrid(const char* game, const Ref<Grid>& grid) {
    for (SceneObject* child : grid->Object().Children()) child->Destroy();
    for (const std::string& cID : GameSettings::Instance().CharIDListByGameID(game)) {
        MPComponent_Char_Btn& button = Tarvik::Utils::InstantiateTo(grid->Object(), *prefab_char_btn, true);
        button.Init(cID, [this, cID] { CharSelected(cID); });
        m_l_btns.push_back(&button);
    }
    grid->MarkForReposition();
}

void MPComponent_Char::RefreshPanel() {
    for (const auto& button : m_l_btns) button->Refresh(button->s_cID == m_s_currentCharID);
    FillKeyboardMenu();
}

void MPComponent_Char::FillKeyboardMenu() {
    const int selected = m_keys.i_selected;
    m_keys.Clear();
    for (GenericMenuViewBtn* button : {btn_char_lvlUp.Get(), btn_char_unlock.Get(), btn_char_energy_refill.Get()})
        m_keys.Add(button);
    for (const auto& character : m_l_btns) m_keys.Add(character->btn_click);
    m_keys.Add(btn_back);
    m_keys.Add(btn_next, KeyboardMatrix().SetPriority(1));
    m_keys.i_selected = selected;
}

// --- selection and completed purchases

void MPComponent_Char::CharSelected(const std::string& cID) {
    m_s_currentCharID = cID;
    InitInfo(cID);
    UIController_MP::Instance->Char_SelectChar(cID);
    RefreshPanel();
    anim->Play("changeChar");
}

void MPComponent_Char::Celebrate(const char* sound, const char* set, const Ref<ParticleSystem>& burst) {
    AudioSet::playSFX(sound);
    anim->Play(set);
    if (burst) burst->Play();
    InitInfo(m_s_currentCharID);
    RefreshPanel();
}

void MPComponent_Char::CharLvledUp() {
    constexpr float SINK_SECONDS = 0.35f;  // seconds until the old plinth is out of sight
    Celebrate("mp_lvl_up", "levelup", ps_lvl);
    plinth->Show(m_s_currentCharID, SINK_SECONDS);
}

void MPComponent_Char::CharUnlocked() { Celebrate("unlock_char", "unlockChar", ps_unlock); }

void MPComponent_Char::CharRefilledEnergyByAd() {
    AudioSet::playSFX("mp_refill");
    for (size_t i = 0; i < l_energy_full.size(); ++i) {
        if (l_energy_full[i]->SpriteName() == "icon_heart_empty") CharacterPlates::Burst(ps_refill_big, i);
    }
    InitInfo(m_s_currentCharID);
    RefreshPanel();
}

void MPComponent_Char::CharRefilledEnergyByAd_Test() {
    AudioSet::playSFX("mp_refill");
    InitInfo(m_s_currentCharID);
    RefreshPanel();
    const CharacterPlates::Bursts& bursts = go_char_energy_full->IsActiveInHierarchy() ? ps_refill_big : ps_refill;
    for (size_t i = 0; i < bursts.size(); ++i) CharacterPlates::Burst(bursts, i);
}

// --- each frame

void MPComponent_Char::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (!isShowing()) return;
    ShowEnergy();
    if (i_tut > 0 && hasFinishedShowing()) f_tut_timer += Clock::UnscaledFrameTime();
}

void MPComponent_Char::ShowEnergy() {
    const CharData* character =
        GameUtils::IsCharOwned(m_s_currentCharID) ? PlayerData::Instance().GetCharData(m_s_currentCharID) : nullptr;
    if (!character) return;
    const int most = GameSettings::Instance().GetMaxCharEnergy(), left = character->i_energyLeft;
    const bool wasTired = go_char_energy_empty->IsActiveSelf(),
               isTired = left <= 0 && NeedsVideos::AreVideosAvailable();
    go_char_energy_empty->SetActive(isTired);
    go_char_energy_used->SetActive(!isTired && left < most);
    go_char_energy_full->SetActive(left > 0 && left >= most);
    CharacterPlates::ShowHearts(left, l_energy_full, ps_refill_big, b_initPS);
    CharacterPlates::ShowHearts(left, l_energy_used, ps_refill, b_initPS);
    b_initPS = true;
    if (left < most) {
        CharacterPlates::ShowRecharge(*character, lbl_char_energy_used_recharge);
        CharacterPlates::ShowRecharge(*character, lbl_char_energy_empty_recharge);
    }
    if (wasTired != isTired && !m_l_btns.empty()) FillKeyboardMenu();
}

void MPComponent_Char::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    m_keys.i_selected = -1;
    if (!m_s_currentCharID.empty()) {  // something may have been bought on the screen of skins
        InitInfo(m_s_currentCharID);
        RefreshPanel();
    }
    BeginTutorial(false);
}

void MPComponent_Char::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    BeginTutorial(true);
}

void MPComponent_Char::HandleKeys(bool back, bool enter) {
    if (!back && enter && i_tut > 0) return FinishTutorial();
    for (const char* set : {"changeChar", "levelup", "unlockChar"}) {
        if (!back && anim->IsPlaying(set)) return;
    }
    GenericMenuViewComponent::HandleKeys(back, enter);
}

void MPComponent_Char::OnBack() { UIController::Instance->Back_Simu(); }
