#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/ui/framework/UITweener.h"

// The reward saucer. It doesn't fly yet.
class UfoController : public Component {
public:
    static inline Ref<UfoController> Instance;
    Ref<UITweener> twn;  // its flight
    Ref<SceneObject> go_ufo;
    float f_countdown_sfx = 0;  // seconds of flight left
};
