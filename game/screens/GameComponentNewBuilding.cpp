// A building that was never reached before: the proudest moment of a game. It rises from its tile, large,
// with its name, and goes by itself or when the player plays on.

#include "engine/base/Clock.h"
#include "engine/data/Texts.h"
#include "engine/motion/Timeline.h"
#include "game/board/TileView.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/root/UIController.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/TweenPosition.h"
#include "game/ui/TweenScale.h"

namespace {

constexpr const char* CLOSE_NEW_BUILDING = "game_new_building_close";

}  // namespace

void GameComponent::InitNewBuilding() {
    if (!anim_new_building) return;
    if (btn_new_building) {
        btn_new_building->SetCallback([this] {
            UIController::Instance->Game_New_Building(i_new_building);
            CloseNewBuilding();
        });
    }
    Timelines::Kill(CLOSE_NEW_BUILDING);
    anim_new_building->StopAll();
    anim_new_building->Reset("unlock_open", false);
    anim_new_building->Object().SetActive(false);
    i_new_building = HighestLevel();
    b_newBuildingIsDue = false;
}

bool GameComponent::IsNewBuildingShown() const {
    return anim_new_building && anim_new_building->Object().IsActiveSelf();
}

void GameComponent::New_Building_Notif() {
    i_new_building = HighestLevel();
    b_newBuildingIsDue = true;
}

void GameComponent::_OnMerge(SceneObject* tile, int level, bool /*reduced*/) {
    if (tile && anim_new_building && level == i_new_building && std::exchange(b_newBuildingIsDue, false))
        ShowNewBuilding(*tile);
}

void GameComponent::ShowNewBuilding(SceneObject& tile) {
    constexpr double MIN_VISIBLE_SECONDS = 1.2, VISIBLE_SECONDS = 3.2;
    const ResourceController* pictures = ResourceController::Instance;
    const std::string& theme = ThemeController::s_theme;
    const Sprite* building = pictures ? pictures->GetBuildingSprite(theme, i_new_building) : nullptr;
    if (!building) return;
    spr_new_building->SetSprite(building);
    spr_new_building->UseNaturalSize();
    spr_new_ground->SetSprite(pictures->GetTileSprite(theme, i_new_building));
    spr_new_ground->UseNaturalSize();
    lbl_new_building->SetText(ResourceController::GetBuildingName(theme, i_new_building));
    PlaceNewBuilding(*building, tile);

    Timelines::Kill(CLOSE_NEW_BUILDING);
    anim_new_building->Stop("unlock_close");
    anim_new_building->Object().SetActive(true);
    anim_new_building->Play("unlock_open");
    d_newBuildingSeenAfter = Clock::GameTime() + MIN_VISIBLE_SECONDS;
    Sequence()
        .AppendInterval(VISIBLE_SECONDS)
        .AppendCallback([this] { CloseNewBuilding(); })
        .SetId(CLOSE_NEW_BUILDING)
        .SetTarget(this);
}

// From where it stands on the board to the middle of its place, as large as it fits there.
void GameComponent::PlaceNewBuilding(const Sprite& building, const SceneObject& tile) {
    constexpr float WIDTH = 300, HEIGHT = 230, MAX_SCALE = 2.2f;
    const Rect seen = building.VisiblePart();
    const float scale = std::min({WIDTH / seen.width, HEIGHT / seen.height, MAX_SCALE});
    auto* way = go_new_building->Get<TweenPosition>();
    auto* growth = go_new_building->Get<TweenScale>();
    const auto* view = tile.Get<TileView>();
    const SceneObject& start = view && view->spr_building ? view->spr_building->Object() : tile;
    way->from = go_new_building->Parent()->PointToLocal(start.Position());
    way->to = Vec3(seen.Centre() * -scale);
    growth->from = {1, 1, 1};
    growth->to = Vec3{scale, scale, 1};
}

// Off in the end: what can't be seen must not take touches from the board.
void GameComponent::CloseNewBuilding() {
    if (!anim_new_building || !anim_new_building->Object().IsActiveSelf()) return;
    if (anim_new_building->IsPlaying("unlock_close")) return;
    Timelines::Kill(CLOSE_NEW_BUILDING);
    const float seconds = anim_new_building->Play("unlock_close");
    Sequence()
        .AppendInterval(seconds)
        .AppendCallback([this] { anim_new_building->Object().SetActive(false); })
        .SetId(CLOSE_NEW_BUILDING)
        .SetTarget(this);
}
