#pragma once

#include "engine/scene/Component.h"

// Something that only a video gives. Where the settings name none it is gone for good, and what mirrors it takes the
// middle between them; where one is still loading its screen shows that.
class NeedsVideos : public Component {
public:
    static bool AreThere();

    void OnEnable() override;
};
