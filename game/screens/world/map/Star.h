#pragma once

#include "engine/scene/SceneObject.h"

// One of a building's stars, bright or dark.
class Star : public Component {
public:
    Ref<SceneObject> yellowStar;

    void LightStar() { Light(true); }
    void CloseStar() { Light(false); }
    void Light(bool on) {
        if (yellowStar) yellowStar->SetActive(on);
    }
    void Bind(Binder& binder) override;
};
