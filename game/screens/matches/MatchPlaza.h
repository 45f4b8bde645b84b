#pragma once

#include "engine/widgets/Panel.h"
#include "game/ui/UITweenerAnimation.h"
#include "game/ui/UIView.h"

// The square behind all screens of multiplayer but the match itself. It comes over the table before that one goes, and
// goes as the next match appears.
class MatchPlaza : public Component {
public:
    static inline Ref<MatchPlaza> Instance;

    Ref<SceneObject> go_root;
    Ref<Panel> panel;              // of all that stands there
    Ref<SceneObject> go_square;    // steps back where results need its place
    Ref<UITweenerAnimation> anim;  // "lights": the lanterns come on; "pigeon"
    Ref<SceneObject> go_fireworks, go_rain, go_duck;

    void Light(bool on);
    void Celebrate(int place);  // 1: fireworks; else it rains on the own plot
    void Calm();

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void OnUpdatedView(UIView view);
    void OnBeginShowView(UIView view);
    void Fade();
    // How far below its usual place it lies, and how large it is.
    struct Stand {
        float f_down = 0, f_scale = 1;
    };
    static Stand StandIn(UIView view);
    void StepTo(Stand stand);

    Stand m_stand, m_wanted;
    bool b_isWanted = false, b_isLit = false;
    float f_pigeon = 4;  // seconds until the next one crosses
};
