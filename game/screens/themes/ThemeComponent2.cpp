#include "game/screens/themes/ThemeComponent2.h"

#include "engine/data/Binder.h"
#include "engine/input/Input.h"
#include "engine/widgets/Layout.h"
#include "game/model/economy/IAPController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/VantorController.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/root/ThemeDirector.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/ui/WhenWide.h"
#include "game/ui/WidgetUtils.h"

REGISTER_COMPONENT(ThemeComponent2);

void ThemeComponent2::Bind(Binder& binder) {
    ThemeSelector::Bind(binder);
    FIELD(grid_buildings);
    FIELD(trans_free);
    FIELD(trans_not_free);
    FIELD(ps_unlock);
    FIELD(vfx_upgrade_theme);
    FIELD(vfx_upgrade_theme_parent);
    FIELD(go_town);
    FIELD(l_towns);
    FIELD(go_expandboard);
    FIELD(btn_expand6_6);
    FIELD(btn_expand5_5);
    FIELD(btn_expand4_4);
    FIELD(go_lock6_6);
    FIELD(go_lock5_5);
    FIELD(go_lock4_4);
    FIELD(go_icon_6_6_light);
    FIELD(go_icon_5_5_light);
    FIELD(go_icon_4_4_light);
    FIELD(go_icon_6_6_dark);
    FIELD(go_icon_5_5_dark);
    FIELD(go_icon_4_4_dark);
    binder.Method("ActiveNearestItem", this, &ThemeComponent2::ActiveNearestItem);
}

// --- life cycle

void ThemeComponent2::OnCreate() {
    constexpr int UPGRADE_THEME_VFX_POOL_LENGTH = 5;
    GenericMenuViewComponent::OnCreate();
    Instance = this;
    Listen(UIController::OnChooseTheme, &ThemeComponent2::Choose);
    Listen(UIController::OnChooseFreeTheme, &ThemeComponent2::InitAsFree);
    for (int i = 0; i < UPGRADE_THEME_VFX_POOL_LENGTH; ++i) {
        SceneObject& effect = vfx_upgrade_theme->Copy(vfx_upgrade_theme_parent->Parent(), false, false);
        effect.SetLocalPosition(vfx_upgrade_theme_parent->LocalPosition());
        effect.SetLocalScale({1, 1, 1});
        if (auto* recycled = effect.Get<AutoRecycleVfx>()) upgrade_theme_vfx_pool.emplace_back(recycled);
    }
    IAPController::OnPurchaseSuccess.Add(this, &ThemeComponent2::TakePurchase);
    Layout::OnScreenResized.Add(this, &ThemeComponent2::FitWindow);
}

void ThemeComponent2::addListeners() {
    ThemeSelector::addListeners();
    scroll->onStoppedMoving.Add([this] { CenterNearestItem(); });
    btnset->OnUpgraded.Add(this, &ThemeComponent2::OnLevelPaid);
    btnset->btn_back->SetCallback([this] { CloseThemeSelect(); });
    btn_expand4_4->SetCallback([this] { UseExpandBoard4_4(); });
    btn_expand5_5->SetCallback([this] { UseExpandBoard5_5(); });
    btn_expand6_6->SetCallback([this] { UseExpandBoard6_6(); });
    SetExpandBtnState();
}

// --- opening

void ThemeComponent2::Init() {
    Open(false, 0);
    go_expandboard->SetActive(true);
    UIViews::OnUpdatedView(UIView::Theme);
}

void ThemeComponent2::Init(const std::string& theme) {
    const auto found = std::ranges::find(l_themes, theme);
    Open(false, found == l_themes.end() ? 0 : static_cast<int>(found - l_themes.begin()));
}

void ThemeComponent2::InitAsFree() {
    ThemeController::AllThemeUnlocked = ThemeController::IsUnlockAllTheme();
    Open(true, 0);
    go_expandboard->SetActive(false);
    UIViews::OnUpdatedView(UIView::Theme);
}

// The shop, which opens above this screen, may have sold the country that is offered here.
void ThemeComponent2::TakePurchase(const InAppPurchaseInfo& /*pack*/) {
    ThemeController::AllThemeUnlocked = ThemeController::IsUnlockAllTheme();
    SetExpandBtnState();
    if (isShowing()) ThemeSelector::BoughtTheme();
}

void ThemeComponent2::FitWindow() {
    UpdateBotParent();
    ShowTown();
}

// Below the first choice, which has no boards. Wide windows show the landscape there.
void ThemeComponent2::ShowTown() { go_town->SetActive(b_free && !WhenWide::IsWide(Object())); }

void ThemeComponent2::OnBeginShow() {
    ThemeSelector::OnBeginShow();
    SetExpandBtnState();
    VantorController::ReportExpandPanelShow("1");
}

void ThemeComponent2::OnBeginShowStartTweens() {
    GenericMenuViewComponent::OnBeginShowStartTweens();
    Animate(i_index, true);
}

void ThemeComponent2::CloseThemeSelect() {
    UIController::Instance->RemoveViewOnTop();
    if (GameController::Instance) GameController::Instance->UpdateGemAdditional(true);
    StopEffects();
}

// --- centre card

void ThemeComponent2::UpdateBtnSet() {
    ThemeSelector::UpdateBtnSet();
    m_keys.Clear();
    m_keys.Add(btnset->btn_select, KeyboardMatrix::Horizontal());
    m_keys.Add(btnset->btn_coin, KeyboardMatrix::Horizontal());
    m_keys.Add(btnset->btn_back, KeyboardMatrix::Empty().SetLeft(-1));
    MoveTo(&btnset->Object(), b_free ? trans_free : trans_not_free);
    ShowTown();
    const std::string& theme = l_themes[static_cast<size_t>(i_index)];
    if (!Exists(theme)) return;
    for (const Ref<TitleTown>& town : l_towns) town->Show(theme);
}

void ThemeComponent2::InitButtons(const std::string& theme) {
    ThemeDirector* director = ThemeDirector::Instance;
    if (!Exists(theme)) return btnset->InitSoon();
    if (b_free) return btnset->InitSelect([=] { director->Theme_UnlockFree(theme); }, true, theme);
    if (PlayerData::Instance().IsThemeUnlocked(theme))
        return btnset->InitSelect([=] { director->Theme_Change(theme, false); }, false, theme);
    btnset->InitBuy([=] { director->Theme_Buy_Coin(theme); }, [=] { director->Theme_Buy_Ticket(theme); });
}

void ThemeComponent2::BoughtTheme() {
    ThemeSelector::BoughtTheme();
    Tarvik::Utils::PlayPS(*ps_unlock);
    anim->Play("bought");
}

// --- row of cards

// The buildings move slightly faster than their cards, for a parallax effect.
void ThemeComponent2::PlaceCards() {
    constexpr float PARALLAX_FACTOR = 0.12f;
    ThemeSelector::PlaceCards();
    ThemeSelector::PlaceCards(*grid_buildings, PARALLAX_FACTOR);
}

void ThemeComponent2::ActiveNearestItem() {
    const int nearest = NearestTo(Middle());
    for (const Ref<Grid>& row : {grid, grid_buildings}) {
        int k = 0;
        for (SceneObject* card : row->Object().Children()) card->SetActive(std::abs(k++ - nearest) < 2);
    }
}

// --- theme upgrades

void ThemeComponent2::OnLevelPaid() {
    AudioSet::playSFX("upgrade");
    PlayUpgradeThemeVfx();
}

void ThemeComponent2::PlayUpgradeThemeVfx() {
    const auto idle = std::ranges::find_if(upgrade_theme_vfx_pool, [](const auto& vfx) { return !vfx->startRecycle; });
    if (idle == upgrade_theme_vfx_pool.end()) return;
    (*idle)->Object().SetActive(true);
    (*idle)->Recycle();
}

void ThemeComponent2::StopEffects() {
    for (const Ref<AutoRecycleVfx>& effect : upgrade_theme_vfx_pool) effect->ForceRecycle();
}

// --- keys

// The first, free choice can't be skipped.
void ThemeComponent2::OnBack() {
    if (!b_free) CloseThemeSelect();
}

// Arrow keys move the row until the selection moves down to the buttons.
void ThemeComponent2::HandleKeys(bool back, bool enter) {
    if (!isShowing() || !go_root->IsActiveInHierarchy()) return;
    if (back) return OnBack();
    if (m_keys.i_selected >= 0) {
        if (Input::WentDown(Key::Up))
            m_keys.i_selected = -1;
        else
            m_keys.Update();
        if (enter) m_keys.Press();
        return;
    }
    if (enter && btnset->btn_select->Object().IsActiveInHierarchy()) return btnset->btn_select->PressByKey();
    if (Input::WentDown(Key::Left)) return Prev();
    if (Input::WentDown(Key::Right)) return Next();
    m_keys.Update();
}
