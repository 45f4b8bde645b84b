#include "game/screens/stages/StagePreview.h"

#include "engine/data/Binder.h"
#include "engine/draw/Atlas.h"
#include "engine/widgets/Pictures.h"
#include "game/model/shell/ResourceController.h"

REGISTER_COMPONENT(StagePreview);

void StagePreview::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(landscape);
    FIELD(board);
    FIELD(l_barred);
    FIELD(scale);
    FIELD(order);
}

void StagePreview::Show(const LevelConfigData& stage) {
    landscape->SetSpriteName("card_" + stage.mapid);
    const std::string barred = stage.restricts ? stage.restricts->BarredItemList : "";
    for (size_t i = 0; i < l_barred.size(); ++i) {
        l_barred[i]->SetActive(barred.find(static_cast<char>('1' + i)) != barred.npos);
    }
    for (SceneObject* part : board->Children()) part->Destroy();
    for (int x = LevelConfigData::SIDE - 1; x >= 0; --x) {
        for (int y = LevelConfigData::SIDE - 1; y >= 0; --y) ShowCell(stage, x, y);
    }
}

void StagePreview::ShowCell(const LevelConfigData& stage, int x, int y) {
    using Type = TileProperty::TILE_TYPE;
    constexpr int SIDE = LevelConfigData::SIDE;
    constexpr float STEP = 160, RISE = 80;  // pixels between neighbouring cells
    const auto& property = stage.tileProperties[static_cast<size_t>(SIDE * x + y)];
    const Type type = property ? property->type : Type::TILE;
    const int level = property ? property->level : 0;
    const Vec2 cell{static_cast<float>(x - y) * STEP * scale, static_cast<float>(x + y - SIDE + 1) * RISE * scale};
    const int depth = order + 4 * (2 * SIDE - 2 - x - y);
    const ResourceController& pictures = *ResourceController::Instance;
    Add(pictures.GetTileSprite(stage.mapid, level), cell, depth);
    if (type == Type::UNFILLED) Add(pictures.GetLevelModeSprite(1), cell, depth + 1);
    if (type == Type::UNMOVABLE) Add(pictures.GetLevelModeSprite(2), cell, depth + 1);
    if (type != Type::UNMOVABLE && level > 0) Add(pictures.GetBuildingSprite(stage.mapid, level), cell, depth + 2);
    if (type == Type::FREEZE) Add(pictures.GetIceBlockSprite(property->count), cell, depth + 3);
}

void StagePreview::Add(const Sprite* sprite, Vec2 cell, int depth) {
    constexpr float CELL = 144;  // pixels from the centre of such pictures down to the centre of their cell
    if (!sprite) return;
    SceneObject& object = SceneObject::Make("Part", board);
    auto& picture = object.Add<Sprite2DWidget>();
    picture.SetSprite(sprite);
    const Vec2 size = sprite->Size() * scale;
    picture.SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
    picture.SetDepth(depth);
    object.SetLocalPosition({cell.x, cell.y + CELL * scale, 0});
}
