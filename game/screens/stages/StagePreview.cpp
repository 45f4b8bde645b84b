#include "game/screens/stages/StagePreview.h"

#include "engine/data/Binder.h"
#include "engine/draw/Atlas.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "game/model/shell/ResourceController.h"
#include "game/screens/themes/CountryLandscape.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(StagePreview);

namespace {
constexpr int SIDE = LevelConfigData::SIDE;
}

BoardPose BoardPose::Of(Vec3 leftCell, Vec3 rightCell) {
    return {Vec2(leftCell + rightCell) / 2, rightCell.x - leftCell.x};
}

void StagePreview::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(landscape);
    FIELD(place);
    FIELD(window);
    FIELD(board);
    FIELD(l_barred);
    FIELD(order);
}

void StagePreview::Show(const LevelConfigData& stage) {
    b_isHere = stage.mapid == GameController::sceneTheme;
    landscape->Object().SetActive(!b_isHere);
    if (!b_isHere) landscape->Show(stage.mapid);
    const std::string barred = stage.restricts ? stage.restricts->BarredItemList : "";
    for (size_t i = 0; i < l_barred.size(); ++i) {
        l_barred[i]->SetActive(barred.find(static_cast<char>('1' + i)) != barred.npos);
    }
    for (SceneObject* part : board->Children()) part->Destroy();
    m_light.Clear();
    for (int x = SIDE - 1; x >= 0; --x) {
        for (int y = SIDE - 1; y >= 0; --y) ShowCell(stage, x, y);
    }
    m_light.Update();
}

// Frees the graphics memory, unless the game goes on with these pictures.
void StagePreview::OnDisable() {
    const GameController* session = GameController::Instance;
    if (!board || (session && session->IsPlaying())) return;
    const std::string open = "theme_" + GameController::sceneTheme;
    for (const auto* picture : board->GetAllInChildren<Sprite2DWidget>(true)) {
        Atlas* atlas = picture->GetSprite()->m_atlas;
        if (atlas->Name() != open) atlas->Release();
    }
}

Rect StagePreview::Window() const {
    const Vec2 half = window->ClipSize() / 2, centre = window->ClipCentre();
    const Vec2 low(window->Object().PointToWorld(centre - half)), high(window->Object().PointToWorld(centre + half));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

BoardPose StagePreview::Board() const {
    return BoardPose::Of(board->PointToWorld(CellPosition(0, SIDE - 1)),
                         board->PointToWorld(CellPosition(SIDE - 1, 0)));
}

Vec2 StagePreview::CellPosition(int x, int y) {
    constexpr float CELL_STEP_X = 160, CELL_STEP_Y = 80;  // pixels between neighbouring cells
    return {static_cast<float>(x - y) * CELL_STEP_X, static_cast<float>(x + y - SIDE + 1) * CELL_STEP_Y};
}

void StagePreview::ShowCell(const LevelConfigData& stage, int x, int y) {
    using Type = TileProperty::TILE_TYPE;
    const auto& property = stage.tileProperties[static_cast<size_t>(SIDE * x + y)];
    const Type type = property ? property->type : Type::TILE;
    const int level = property ? property->level : 0;
    const Vec2 cell = CellPosition(x, y);
    const int depth = order + 5 * (2 * SIDE - 2 - x - y);
    const ResourceController& pictures = *ResourceController::Instance;
    Add(pictures.GetTileSprite(stage.mapid, level), cell, depth, TownLight::Part::Ground);
    if (type == Type::UNFILLED) Add(pictures.GetLevelModeSprite(1), cell, depth + 1, TownLight::Part::Ground);
    if (type == Type::UNMOVABLE) Add(pictures.GetLevelModeSprite(2), cell, depth + 1, TownLight::Part::Building);
    if (type != Type::UNMOVABLE && level > 0) {
        Add(pictures.GetBuildingSprite(stage.mapid, level), cell, depth + 2, TownLight::Part::Building);
        if (b_isHere)
            Add(pictures.GetBuildingLightSprite(stage.mapid, level), cell, depth + 3, TownLight::Part::Windows);
    }
    if (type == Type::FREEZE)
        Add(pictures.GetIceBlockSprite(property->count), cell, depth + 4, TownLight::Part::Building);
}

void StagePreview::Add(const Sprite* sprite, Vec2 cell, int depth, TownLight::Part part) {
    constexpr float CELL_OFFSET = 144;  // pixels from the centre of such pictures down to the centre of their cell
    if (!sprite) return;
    SceneObject& object = SceneObject::Make("Part", board);
    auto& picture = object.Add<Sprite2DWidget>();
    picture.SetSprite(sprite);
    const Vec2 size = sprite->Size();
    picture.SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
    picture.SetDepth(depth);
    object.SetLocalPosition({cell.x, cell.y + CELL_OFFSET, 0});
    if (b_isHere) m_light.Add(picture, part);  // another country begins by day
}
