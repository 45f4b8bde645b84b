#pragma once

#include "engine/widgets/Panel.h"
#include "game/ui/UITweenerAnimation.h"
#include "game/ui/UIView.h"

// The background of all multiplayer screens except the match itself. It fades in over the board before the board is
// removed, and fades out when the next match appears.
class MatchPlaza : public Component {
public:
    static inline Ref<MatchPlaza> Instance;

    Ref<SceneObject> go_root;
    Ref<Panel> panel;              // contains the whole plaza
    Ref<SceneObject> go_square;    // moves and shrinks to make room for the results
    Ref<UITweenerAnimation> anim;  // "lights": the lanterns turn on; "pigeon": a pigeon flies past
    Ref<SceneObject> go_fireworks, go_rain, go_duck;

    void Light(bool on);
    void Celebrate(int place);  // place 1: fireworks; otherwise rain on the player's own plot
    void Calm();

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void OnUpdatedView(UIView view);
    void OnBeginShowView(UIView view);
    void Fade();
    // Offset below the default position, and scale.
    struct Stand {
        float f_down = 0, f_scale = 1;
    };
    static Stand StandIn(UIView view);
    void StepTo(Stand stand);

    Stand m_stand, m_wanted;
    bool b_isWanted = false, b_isLit = false;
    float f_pigeon = 4;  // seconds until the next pigeon
};
