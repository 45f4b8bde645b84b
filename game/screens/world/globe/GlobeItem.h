#pragma once

#include "engine/scene/Component.h"

// An object on the globe that is notified when the view changes. It has no reaction at present.
class GlobeItem : public Component {
public:
    void OnEnable() override;

private:
    void onGeoCamSwitchDistantView(bool /*b*/) {}
};
