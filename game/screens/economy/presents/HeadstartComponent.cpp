#include "game/screens/economy/presents/HeadstartComponent.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/widgets/UiCamera.h"
#include "game/model/player/GameSettings.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/themes/ThemeController.h"
#include "game/rules/BoardEvents.h"

REGISTER_COMPONENT(HeadstartComponent_DC);
REGISTER_COMPONENT(HeadstartComponent_Upgrade);

void HeadstartComponent::Bind(Binder& binder) {
    DialogComponent::Bind(binder);
    FIELD(btn_ok);
    FIELD(btn_cancel);
}

void HeadstartComponent::Offer(Action ok, Action cancel) {
    btn_ok->SetCallback(std::move(ok));
    btn_cancel->SetCallback(cancel);
    SetKeyActions([this] { btn_ok->PressByKey(); }, std::move(cancel));  // the arrow keys slide the tiles
}

// --- declined by playing on

void HeadstartComponent::addListeners() {
    DialogComponent::addListeners();
    Listen(BoardEvents::OnInput, &HeadstartComponent::DeclineBySwipe);
}

// A player who swipes while the offer is still appearing hasn't read it.
bool HeadstartComponent::IsAnswerable() const {
    return isShowing() && hasFinishedShowing() && menuViewController->CanClick() &&
           menuViewController->currentGameView() == menuViewComponentType;
}

void HeadstartComponent::DeclineBySwipe() {
    if (IsAnswerable()) OnBack();
}

// Closes when a finger goes down on another button, which then finds the game on top when it is released.
void HeadstartComponent::OnFrame() {
    DialogComponent::OnFrame();
    const auto isElsewhere = [this](const UiTouch& touch) {
        return touch.m_pressed && touch.m_pressed->GetInParents<HeadstartComponent>() != this;
    };
    if (IsAnswerable() && std::ranges::any_of(UiCamera::Touches(), isElsewhere)) OnBack();
}

// --- double gems

void HeadstartComponent_DC::Bind(Binder& binder) {
    HeadstartComponent::Bind(binder);
    FIELD(lbl_msg);
}

void HeadstartComponent_DC::Init(Action _a_ok, Action _a_cancel) {
    lbl_msg->SetText(Format::Text(Texts::Get("headStart_doubleCoin"), GameSettings::Instance().i_headstart_dc_min));
    Offer(std::move(_a_ok), std::move(_a_cancel));
}

// --- building

void HeadstartComponent_Upgrade::Bind(Binder& binder) {
    HeadstartComponent::Bind(binder);
    FIELD(lbl_desc);
    FIELD(spr_ground);
    FIELD(spr_building);
    FIELD(go_hook);
}

void HeadstartComponent_Upgrade::Init(int _buildingLvl, Action _a_ok, Action _a_cancel) {
    const int level = std::min(_buildingLvl, GameSettings::Instance().i_maxBuildIconLevel);
    const std::string& theme = ThemeController::s_theme;
    if (const ResourceController* pictures = ResourceController::Instance) {
        spr_ground->SetSprite(pictures->GetTileSprite(theme, level));
        spr_ground->UseNaturalSize();
        const Sprite* building = pictures->GetBuildingSprite(theme, level);
        spr_building->SetSprite(building);
        spr_building->UseNaturalSize();
        const Rect seen = building ? building->VisiblePart() : Rect();
        go_hook->SetLocalPosition({seen.Centre().x, seen.Top(), 0});
    }
    lbl_desc->SetText(
        Format::Text(Texts::Get("headStart_building"), ResourceController::GetBuildingName(theme, level), level));
    Offer(std::move(_a_ok), std::move(_a_cancel));
}
