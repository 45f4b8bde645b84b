#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "game/ui/UITweenerAnimation.h"

#include <vector>

// The objects behind the boards of two characters in matches.

// Mirelle's well, with a lamp for each collected charge. Her stones fly out of it.
class TileHoleView : public Component {
public:
    Ref<UITweenerAnimation> anim;            // "Play"
    Ref<SceneObject> trans_center;           // start of these flights
    std::vector<Ref<SceneObject>> l_charge;  // its lamps
    int i_charge = 0, i_full = 10;           // collected and required charges
    float f_full = 0;                        // remaining seconds in which all are lit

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

    void SetColor(Colour tint);  // called by its board every frame
    void Bind(Binder& binder) override;
};
