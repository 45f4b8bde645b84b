#pragma once

#include "engine/draw/Trail.h"

#include <vector>

// The trails behind a flying reward.
class TrailRendererController : public Component {
public:
    std::vector<Ref<Trail>> trail_forCopy;   // serve as templates

    void Bind(Binder& binder) override;
};
