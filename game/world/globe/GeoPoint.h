#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <string>

// A country's place on the globe.
class GeoPoint : public Component {
public:
    static inline Event<GeoPoint*, float> OnProsperityUpdated{"GeoPoint.OnProsperityUpdated"};

    std::string ID;  // country code
    float size = 1;  // the close view's field of view in proportion

    void Bind(Binder& binder) override;
};
