#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "game/ui/UITweenerAnimation.h"

#include <vector>

// What stands behind the boards of two characters of a match.

// Mirelle's well: a lamp for each gathered charge. What she throws comes out of it.
class TileHoleView : public Component {
public:
    Ref<UITweenerAnimation> anim;            // "Play"
    Ref<SceneObject> trans_center;           // where flights out of it begin
    std::vector<Ref<SceneObject>> l_charge;  // its lamps
    int i_charge = 0, i_full = 10;           // gathered, needed
    float f_full = 0;                        // seconds in which all are lit

    void Play();
    void SetCharge(int _i, int _full);
    void SetFullFor(float _s) { f_full = _s; }

    void OnFrame() override;
    void Bind(Binder& binder) override;
};

// Tolvaro's rocket on its pad.
class TileRocketView : public Component {
public:
    Ref<SpriteRenderer> spr_rocket, spr_tile;

    void SetColor(Colour tint);  // by its board, each frame
    void Bind(Binder& binder) override;
};
