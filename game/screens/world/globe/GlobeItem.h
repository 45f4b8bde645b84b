#pragma once

#include "engine/scene/Component.h"

// A thing on the globe that is told when the view changes. It does nothing about it yet.
class GlobeItem : public Component {
public:
    void OnEnable() override;

private:
    void onGeoCamSwitchDistantView(bool /*b*/) {}
};
