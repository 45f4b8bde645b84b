#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Scenes.h"

// Scales all screens below it so that narrow ones still see the width of the reference. Rects that
// are anchored hear of a new size one frame after it was seen.
class ScaleWithResolution : public Component {
public:
    Vec2 v2_orgResolution{640, 960};
    Vec2 v2_screen;  // as last seen

    void calScreenRatio();
    float reverseScale() const;  // undoes the scale
    void onSceneLoaded(std::string scene, LoadMode mode);
    void onScreenResize() { calScreenRatio(); }

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    bool b_resized = false;  // still to be announced
};
