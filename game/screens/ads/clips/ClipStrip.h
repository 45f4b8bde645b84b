#pragma once

#include "engine/scene/Component.h"

class Collider;
class WorldStage;

// The strip along the upper edge in which the network's banner runs, at 30 pictures a second.
class ClipStrip : public Component {
public:
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void Fit();

    Ref<WorldStage> m_stage;
    int i_screenHeight = 0;  // as it was fitted
    int i_picture = -1;
    double d_second = 0;
};
