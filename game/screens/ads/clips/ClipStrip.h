#pragma once

#include "engine/scene/Component.h"

class Collider;
class FilmPlayer;

// Shows the network's banner at the top edge, at 30 frames per second.
class ClipStrip : public Component {
public:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void Fit();

    Ref<FilmPlayer> m_filmPlayer;
    int i_screenWidth = 0, i_screenHeight = 0;  // at the last Fit()
    int i_shownFrame = -1;
    double d_second = 0;
};
