#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Scenes.h"

// Scales all screens below it so that narrow windows still show the full reference width. Anchored rects are updated
// one frame after the size changed.
class ScaleWithResolution : public Component {
public:
    Vec2 v2_orgResolution{640, 960};
    Vec2 v2_screen;  // last known size

    void calScreenRatio();
    float reverseScale() const;  // the inverse scale
    void onSceneLoaded(std::string scene, LoadMode mode);
    void onScreenResize() { calScreenRatio(); }

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    bool b_resized = false;  // the event is still to be raised
};
