#pragma once

#include "engine/scene/Component.h"
#include "game/rules/LevelConfigData.h"

class Sprite;
class SpriteWidget;

// A stage as it will begin: the board in the landscape of its country, and the tools that aren't allowed.
class StagePreview : public Component {
public:
    void Show(const LevelConfigData& stage);

    void Bind(Binder& binder) override;

private:
    void ShowCell(const LevelConfigData& stage, int x, int y);
    void Add(const Sprite* sprite, Vec2 cell, int depth);

    Ref<SpriteWidget> landscape;
    Ref<SceneObject> board;                  // parent of the cells
    std::vector<Ref<SceneObject>> l_barred;  // one for each tool
    float scale = 0.4f;                      // units per pixel of the board's pictures
    int order = 20;                          // of the cell at the back
};
