#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "game/rules/LevelConfigData.h"
#include "game/screens/TownLight.h"

class CountryLandscape;
class Panel;
class Sprite;
class TextureWidget;

// Where a board of 4 × 4 cells is shown, in world space.
struct BoardPose {
    Vec2 v2_centre;
    float f_width = 1;  // between its left and right cell

    static BoardPose Of(Vec3 leftCell, Vec3 rightCell);
};

// A stage as it will begin: the board in the landscape of its country, and the tools that aren't allowed. If its
// country is already loaded, StageOpening adds the real place behind the board, and all of it is shown in the present
// light.
class StagePreview : public Component {
public:
    void Show(const LevelConfigData& stage);
    bool IsHere() const { return b_isHere; }  // in the loaded country
    const Ref<TextureWidget>& Place() const { return place; }
    Rect Window() const;  // the visible part, in world space
    BoardPose Board() const;

    void OnFrame() override { m_light.Update(); }
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    static Vec2 CellPosition(int x, int y);
    void ShowCell(const LevelConfigData& stage, int x, int y);
    void Add(const Sprite* sprite, Vec2 cell, int depth, TownLight::Part part);

    Ref<CountryLandscape> landscape;
    Ref<TextureWidget> place;
    Ref<Panel> window;
    Ref<SceneObject> board;                  // parent of the cells, scaled to units per pixel of their pictures
    std::vector<Ref<SceneObject>> l_barred;  // one for each tool
    int order = 20;                          // of the cell at the back
    bool b_isHere = false;
    TownLight m_light;
};
