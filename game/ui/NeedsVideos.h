#pragma once

#include "engine/scene/Component.h"

// For buttons that only work with videos. If the settings configure no videos, the button is removed and its
// counterpart moves to the centre. Otherwise it can be pressed while a video is available and its screen allows it.
class NeedsVideos : public Component {
public:
    static bool AreVideosAvailable();
    void SetAllowed(bool allowed);

    void OnEnable() override;
    void OnFrame() override { ShowState(); }

private:
    void ShowState();
    bool b_isAllowed = true;
};
