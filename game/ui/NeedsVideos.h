#pragma once

#include "engine/scene/Component.h"

// Something that only a video gives. Where the settings name none it is gone for good, and what mirrors it takes the
// middle between them. A button can be pressed while there is one to watch, and its screen allows it.
class NeedsVideos : public Component {
public:
    static bool AreThere();
    void SetAllowed(bool allowed);

    void OnEnable() override;
    void OnFrame() override { ShowState(); }

private:
    void ShowState();
    bool b_isAllowed = true;
};
