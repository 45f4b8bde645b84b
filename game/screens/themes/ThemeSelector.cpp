#include "game/screens/themes/ThemeSelector.h"

#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "engine/motion/Timeline.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/ResourceController.h"
#include "game/ui/WhenWide.h"

void ThemeSelector::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(i_index);
    FIELD(b_free);
    FIELD(btnset);
    FIELD(panel);
    FIELD(scroll);
    FIELD(grid);
    FIELD(landscape);
    FIELD(lbl_title);
    FIELD(go_free);
    FIELD(trans_parent_bot);
    FIELD(pos_parent_bot);
    FIELD(pos_parent_bot_bought_all);
    FIELD(trans_buildings);
    FIELD(pos_buildings);
    FIELD(pos_buildings_bought_all);
    binder.Method("Next", this, &ThemeSelector::Next);
    binder.Method("Prev", this, &ThemeSelector::Prev);
    binder.Method("Animate", this, &ThemeSelector::Animate);
}

void ThemeSelector::addListeners() {
    scroll->onDragStarted.Add([this] { BeginDrag(); });
    scroll->onDragFinished.Add([this] { EndDrag(); });
    btnset->btn_prev->SetCallback([this] { Prev(); });
    btnset->btn_next->SetCallback([this] { Next(); });
}

// --- opening

void ThemeSelector::Open(bool free, int index) {
    b_free = free;
    i_index = index;
    lbl_title->SetText(Texts::Get(free ? "startSelectingTheme" : "selectingTheme"));
    go_free->SetActive(free);
    UpdateBotParent();
}

void ThemeSelector::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    Timelines::Kill(this);
    anim->Play("updateThemeOpen");
    anim->Stop("updateThemeClose");
}

void ThemeSelector::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    Timelines::Kill(this);
    anim->Play("updateThemeClose");
    anim->Stop("updateThemeOpen");
}

// --- centre card

void ThemeSelector::UpdateBtnSet() {
    const std::string& theme = l_themes[static_cast<size_t>(i_index)];
    btnset->s_theme = theme;
    btnset->b_takesPresses = true;
    InitButtons(theme);
    btnset->lbl_theme->SetText(ResourceController::GetThemeText(theme));
    btnset->lbl_theme_desc->SetText(HasDescription(theme) ? ResourceController::GetThemeText(theme, "_desc") : "");
    btnset->btn_prev->Object().SetActive(i_index > 0);
    btnset->btn_next->Object().SetActive(i_index + 1 < static_cast<int>(l_themes.size()));
    btnset->btn_back->Object().SetActive(!b_free);
}

void ThemeSelector::BoughtTheme() {
    UpdateBtnSet();
    UpdateBotParent();
}

// Moves everything down slightly when nothing is for sale, because there is less to show below the cards. In wide
// windows, nothing is below the buildings.
void ThemeSelector::UpdateBotParent() {
    const bool isCompact = b_free || PlayerData::Instance().b_allTheme;
    MoveTo(trans_parent_bot, isCompact ? pos_parent_bot_bought_all : pos_parent_bot);
    MoveTo(trans_buildings, isCompact && !WhenWide::IsWide(Object()) ? pos_buildings_bought_all : pos_buildings);
}

bool ThemeSelector::Exists(const std::string& theme) {
    return std::ranges::find(GameSettings::themes, theme) != GameSettings::themes.end();
}

void ThemeSelector::MoveTo(const Ref<SceneObject>& object, const Ref<SceneObject>& place) {
    object->SetPosition(place->Position());
}
