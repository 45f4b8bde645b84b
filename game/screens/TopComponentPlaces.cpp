// Positions of the buttons and of the column.

#include "engine/draw/Screen.h"
#include "engine/widgets/Widget.h"
#include "game/model/ads/AdsController.h"
#include "game/screens/TopComponent.h"
#include "game/screens/root/UIController.h"
#include "game/screens/root/UIController_Global.h"
#include "game/screens/stages/StageAims.h"
#include "game/session/GameController.h"
#include "game/ui/WhenWide.h"

// Updates the layout when a button was shown or hidden; otherwise this costs nothing.
void TopComponent::Show(const Ref<SceneObject>& object, bool on) {
    if (!object || object->IsActiveSelf() == on) return;
    object->SetActive(on);
    RepositionGrids();
}

void TopComponent::RepositionGrids() {
    if (grid_top) grid_top->MarkForReposition();
    if (grid_setting) grid_setting->MarkForReposition();
    if (uiTable_TopLeft) uiTable_TopLeft->MarkForReposition();
}

void TopComponent::FitPositionOfRightTopUI() {
    constexpr float USUAL_HEIGHT = -105, IN_MATCHES = -50, IN_STAGES = -115;
    const GameController* session = GameController::Instance;
    const UIController_Global* root = UIController_Global::Instance;

    float height = USUAL_HEIGHT;
    if (session && session->m_mode == GameMode::Survival)
        height = IN_MATCHES;
    else if (!b_title && root && root->OpenSurivalMode)
        height = IN_MATCHES;
    else if (!b_title && session && session->IsLevelMode())
        height = IN_STAGES;
    for (const auto& grid : {grid_top, grid_setting}) {
        if (!grid) continue;
        const Vec3 place = grid->Object().LocalPosition();
        grid->Object().SetLocalPosition({place.x, height, place.z});
    }
    if (go_home && height != IN_MATCHES)
        go_home->SetLocalPosition({go_home->LocalPosition().x, height, 0});  // same row
    if (b_title) PutSettingsAboveTown();
}

// In wide windows, the title's town fills the corner in which they are otherwise.
void TopComponent::PutSettingsAboveTown() {
    if (!grid_top || !grid_setting || !WhenWide::IsWide(Object())) return;
    const float column = grid_top->f_cellHeight * static_cast<float>(grid_top->Count());
    const Vec3 place = grid_setting->Object().LocalPosition();
    const Vec2 below = grid_setting->Object().Parent()->PointToLocal(grid_top->Object().PointToWorld({0, -column, 0}));
    grid_setting->Object().SetLocalPosition({place.x, below.y, place.z});
}

// Below the buttons during a game, below the name on the title, and below the goals in a stage. Wide windows have room
// beside the buttons.
void TopComponent::FitTable() {
    constexpr float IN_GAME = 150, ON_TITLE = 397;  // the latter: below the window's edge
    const GameController* session = GameController::Instance;
    if (!TableObject || !session) return;
    Vec2 place;
    if (!WhenWide::IsWide(Object())) {
        const bool isInGame = session->IsPlaying() && session->IsSingleMode();
        place.y = isInGame ? IN_GAME : ON_TITLE - ON_TITLE / Object().LocalScale().x;  // the name isn't scaled
    }
    const auto goals = session->IsLevelMode() ? StageAims::OnAskAreas() : std::nullopt;
    if (goals && TableObject->Parent()) place = FindPlaceAtGoals(*TableObject->Parent(), *goals);
    TableObject->SetLocalPosition(place);
}

// Below them, or below time and score, if the buildings leave room. A banner moves the goals down, onto the board:
// then the column is beside them, if there is room. In tall windows it may go nearer to the edge.
Vec2 TopComponent::FindPlaceAtGoals(const SceneObject& parent, const StageAims::Areas& goals) const {
    constexpr float HALF_BUTTON = 44, DISTANCE = 4;
    const Vec2 corner = parent.PointToLocal(Vec2{goals.m_all.x, goals.m_all.y});
    const Vec2 buildings = parent.PointToLocal(Vec2{goals.m_buildings.x, goals.m_buildings.Top()});
    const bool isBesideBuildings =
        goals.m_buildings.height < goals.m_all.height && buildings.x > HALF_BUTTON + DISTANCE;
    const bool isTall = !WhenWide::IsWide(Object());
    const float edge = Vec2(parent.PointToLocal(Vec2{-Screen::Aspect(), 0})).x;
    const float beside = std::min(corner.x - HALF_BUTTON - DISTANCE, 0.0f), least = isTall ? edge + HALF_BUTTON : 0;
    const bool hasRoom = beside >= least && (isTall || WhenWide::IsNearlySquare());
    const float banner = AdsController::GetAdBannerHeight() / Widgets::PixelsPerUnit(parent);
    return banner > 0 && hasRoom ? Vec2{beside, corner.y + banner}
                                 : Vec2{0, isBesideBuildings ? std::max(buildings.y, corner.y) : corner.y};
}

void TopComponent::UpdateTable() {
    if (uiTable_TopLeft) uiTable_TopLeft->Reposition();
}
