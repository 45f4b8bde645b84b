/*
 * Lets the player page through the themes and choose, buy or upgrade one, or take the first one
 * free. One of the Init methods must set b_free and the starting index before the view shows,
 * because Animate then moves to i_index. UpdateBtnSet dresses the buttons for the theme at that
 * index, and OfferWhatFits decides between soon, free, select and buy. Choosing and buying go
 * through ThemeDirector. Keys belong either to the row of cards or to the buttons below it,
 * depending on m_keys.i_selected.
 */
#include "game/ui/screens/themes/ThemeComponent2.h"

#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "game/core/GameController.h"
#include "game/data/PlayerData.h"
#include "game/data/tuning/GameSettings.h"
#include "game/economy/model/IAPController.h"
#include "game/services/VantorController.h"
#include "game/shell/ResourceController.h"
#include "game/sound/AudioSet.h"
#include "game/themes/model/ThemeController.h"
#include "game/ui/framework/WidgetUtils.h"
#include "game/ui/screens/TopBarBaseController.h"
#include "game/ui/screens/root/ThemeDirector.h"
#include "game/ui/screens/root/UIController.h"

REGISTER_COMPONENT(ThemeComponent2);

namespace {

// A card may stand for a theme that isn't in the game's settings; OfferWhatFits then offers it as
// coming soon.
bool Exists(const std::string& theme) {
    return std::ranges::find(GameSettings::themes, theme) != GameSettings::themes.end();
}

// Copies the place once, so the object doesn't follow if the place moves later. Both must exist.
void MoveTo(const Ref<SceneObject>& object, const Ref<SceneObject>& place) { object->SetPosition(place->Position()); }

}  // namespace

void ThemeComponent2::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(i_index);
    FIELD(b_free);
    FIELD(btnset);
    FIELD(panel);
    FIELD(scroll);
    FIELD(grid);
    FIELD(grid_buildings);
    FIELD(lbl_title);
    FIELD(trans_free);
    FIELD(trans_not_free);
    FIELD(go_free);
    FIELD(trans_parent_bot);
    FIELD(pos_parent_bot);
    FIELD(pos_parent_bot_bought_all);
    FIELD(trans_buildings);
    FIELD(pos_buildings);
    FIELD(pos_buildings_bought_all);
    FIELD(ps_unlock);
    FIELD(vfx_upgrade_theme);
    FIELD(vfx_upgrade_theme_parent);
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
    binder.Method("Next", this, &ThemeComponent2::Next);
    binder.Method("Prev", this, &ThemeComponent2::Prev);
    binder.Method("Animate", this, &ThemeComponent2::Animate);
    binder.Method("ActiveNearestItem", this, &ThemeComponent2::ActiveNearestItem);
}

// --- life

void ThemeComponent2::OnCreate() {
    constexpr int UPGRADE_THEME_VFX_POOL_LENGTH = 5;
    GenericMenuViewComponent::OnCreate();
    // Several copies are made so that levels paid in quick succession can each have their own
    // burst.
    for (int i = 0; i < UPGRADE_THEME_VFX_POOL_LENGTH; ++i) {
        SceneObject& effect = vfx_upgrade_theme->Copy(vfx_upgrade_theme_parent->Parent(), false, false);
        effect.SetLocalPosition(vfx_upgrade_theme_parent->LocalPosition());
        effect.SetLocalScale({1, 1, 1});
        // A copy without AutoRecycleVfx isn't kept, so the pool can be shorter than the number of
        // copies.
        if (auto* recycled = effect.Get<AutoRecycleVfx>()) upgrade_theme_vfx_pool.emplace_back(recycled);
    }
    IAPController::OnPurchaseSuccess.Add(this, &ThemeComponent2::RedrawBoards);
}

void ThemeComponent2::addListeners() {
    scroll->onDragStarted.Add([this] { BeginDrag(); });
    scroll->onDragFinished.Add([this] { EndDrag(); });
    scroll->onStoppedMoving.Add([this] { CenterNearestItem(); });
    btnset->OnUpgraded.Add(this, &ThemeComponent2::OnLevelPaid);
    btnset->btn_back->SetCallback([this] { CloseThemeSelect(); });
    btnset->btn_prev->SetCallback([this] { Prev(); });
    btnset->btn_next->SetCallback([this] { Next(); });
    btn_expand4_4->SetCallback([this] { UseExpandBoard4_4(); });
    btn_expand5_5->SetCallback([this] { UseExpandBoard5_5(); });
    btn_expand6_6->SetCallback([this] { UseExpandBoard6_6(); });
    // The buttons must match the player's boards from the start; OnBeginShow does this again at
    // each opening.
    SetExpandBtnState();
}

void ThemeComponent2::removeListeners() { IAPController::OnPurchaseSuccess.Remove(this); }

// --- opening

void ThemeComponent2::Open(bool free, int index) {
    // Set before UpdateBotParent, which reads b_free to place the lower part.
    b_free = free;
    i_index = index;
    lbl_title->SetText(Texts::Get(free ? "startSelectingTheme" : "selectingTheme"));
    go_free->SetActive(free);
    UpdateBotParent();
}

void ThemeComponent2::Init() {
    Open(false, 0);
    go_expandboard->SetActive(true);
    UIViews::OnUpdatedView(UIView::Theme);
}

void ThemeComponent2::Init(const std::string& theme) {
    const auto found = std::ranges::find(l_themes, theme);
    // A theme that isn't in the list opens the first card: the third entry gives 2, an unknown
    // name gives 0.
    Open(false, found == l_themes.end() ? 0 : static_cast<int>(found - l_themes.begin()));
}

void ThemeComponent2::InitAsFree() {
    ThemeController::AllThemeUnlocked = ThemeController::IsUnlockAllTheme();
    Open(true, 0);
    go_expandboard->SetActive(false);
    UIViews::OnUpdatedView(UIView::Theme);
}

void ThemeComponent2::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    SetExpandBtnState();
    // Ends what is still moving from the last hide or scroll, so that it doesn't pull against the
    // opening.
    Timelines::Kill(this);
    anim->Play("updateThemeOpen", true, true);
    anim->Stop("updateThemeClose");
    VantorController::ReportExpandPanelShow("1");
}

void ThemeComponent2::OnBeginShowStartTweens() {
    GenericMenuViewComponent::OnBeginShowStartTweens();
    // Goes to the card that Open chose.
    Animate(i_index, true);
}

void ThemeComponent2::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    Timelines::Kill(this);
    anim->Play("updateThemeClose", true, true);
    anim->Stop("updateThemeOpen");
}

void ThemeComponent2::CloseThemeSelect() {
    UIController::Instance->RemoveViewOnTop();
    if (GameController::Instance) GameController::Instance->UpdateGemAdditional(true);
    StopEffects();
}

// --- the card in the middle

void ThemeComponent2::UpdateBtnSet() {
    const std::string& theme = l_themes[static_cast<size_t>(i_index)];
    btnset->s_theme = theme;
    btnset->b_takesPresses = true;
    OfferWhatFits(theme);
    RefreshTopBar();
    ShowName(theme);

    // Cleared first, or each call would add the same three buttons again.
    m_keys.Clear();
    m_keys.Add(btnset->btn_select, KeyboardMatrix::Horizontal());
    m_keys.Add(btnset->btn_coin, KeyboardMatrix::Horizontal());
    m_keys.Add(btnset->btn_back, KeyboardMatrix::Empty().SetLeft(-1));
    // No wrapping round: with four themes, index 0 hides the previous button and index 3 the next
    // one.
    btnset->btn_prev->Object().SetActive(i_index > 0);
    btnset->btn_next->Object().SetActive(i_index + 1 < static_cast<int>(l_themes.size()));
    // While a theme is being given away there is no way back without taking it; OnBack keeps a
    // similar rule for the keys.
    btnset->btn_back->Object().SetActive(!b_free);
    MoveTo(&btnset->Object(), b_free ? trans_free : trans_not_free);
}

void ThemeComponent2::OfferWhatFits(const std::string& theme) {
    ThemeDirector* director = ThemeDirector::Instance;
    // The order of the cases matters. A theme that doesn't exist is ruled out first, even when one
    // is free; the free offer comes before the check of what is owned; buying is what remains.
    if (!Exists(theme)) return btnset->InitSoon();
    // The lambdas capture by value, which copies the string behind the reference, so the name
    // stays valid when the button is pressed later.
    if (b_free) return btnset->InitSelect([=] { director->Theme_UnlockFree(theme); }, true, theme);
    if (PlayerData::Instance().IsThemeUnlocked(theme))
        return btnset->InitSelect([=] { director->Theme_Change(theme, false); }, false, theme);
    btnset->InitBuy([=] { director->Theme_Buy_Coin(theme); }, [=] { director->Theme_Buy_Ticket(theme); });
}

void ThemeComponent2::ShowName(const std::string& theme) {
    btnset->lbl_theme->SetText(ResourceController::GetThemeText(theme));
    // Themes still to come show their name and an empty description.
    btnset->lbl_theme_desc->SetText(Exists(theme) ? ResourceController::GetThemeText(theme, "_desc") : "");
}

// Less stands below the cards when nothing is for sale: all of it moves down a little.
void ThemeComponent2::UpdateBotParent() {
    // Also called from BoughtTheme, because that purchase may leave nothing more for sale.
    const bool isCompact = b_free || PlayerData::Instance().b_allTheme;
    MoveTo(trans_parent_bot, isCompact ? pos_parent_bot_bought_all : pos_parent_bot);
    MoveTo(trans_buildings, isCompact ? pos_buildings_bought_all : pos_buildings);
}

void ThemeComponent2::RefreshTopBar() {
    if (TopBarBaseController::Instance) TopBarBaseController::Instance->RefreshTopUIData();
}

void ThemeComponent2::BoughtTheme() {
    // The theme is owned by now, so this turns the buy buttons into select.
    UpdateBtnSet();
    UpdateBotParent();
    Tarvik::Utils::PlayPS(*ps_unlock);
}

// --- a level was paid

void ThemeComponent2::OnLevelPaid() {
    AudioSet::playSFX("upgrade");
    PlayUpgradeThemeVfx();
    RefreshTopBar();
}

void ThemeComponent2::PlayUpgradeThemeVfx() {
    // An entry with startRecycle set is busy. If all of them are, this burst is left out; the
    // sound and the top bar in OnLevelPaid don't depend on it.
    const auto idle = std::ranges::find_if(upgrade_theme_vfx_pool, [](const auto& vfx) { return !vfx->startRecycle; });
    if (idle == upgrade_theme_vfx_pool.end()) return;
    (*idle)->Object().SetActive(true);
    (*idle)->Recycle();
}

void ThemeComponent2::StopEffects() {
    // Called on closing, so that no burst goes on after the view has gone.
    for (const Ref<AutoRecycleVfx>& effect : upgrade_theme_vfx_pool) effect->ForceRecycle();
}

// --- keys

// A present must be taken.
void ThemeComponent2::OnBack() {
    // SelectedDefaultMap has to be set before the back key may close the view.
    if (PlayerData::Instance().SelectedDefaultMap) CloseThemeSelect();
}

// The row has the keys until one goes down to its buttons.
void ThemeComponent2::TakeKeys(bool back, bool enter) {
    if (!isShowing() || !go_root->IsActiveInHierarchy()) return;
    // Back comes first, so it works the same whether the row or the buttons have the keys.
    if (back) return OnBack();
    // 0 or more means that a button is selected. Up sets it to -1, which gives the keys back to
    // the row.
    if (m_keys.i_selected >= 0) {
        if (Input::WentDown(Key::Up))
            m_keys.i_selected = -1;
        else
            m_keys.Update();
        if (enter) m_keys.Press();
        return;
    }
    // Held as a copy: a callback that changes the theme can lead to the button getting a new one
    // while the old one is still running.
    const std::function<void()> select = btnset->btn_select->a_callback;
    // A hidden select button doesn't answer to enter; a theme that must be bought isn't chosen
    // this way.
    if (enter && select && btnset->btn_select->Object().IsActiveInHierarchy()) return select();
    if (Input::WentDown(Key::Left)) return Prev();
    if (Input::WentDown(Key::Right)) return Next();
    m_keys.Update();
}
