#pragma once

#include "engine/scene/Component.h"

// Hears when the player switches the graphics quality. Nothing depends on it: every machine draws alike.
class QualityController : public Component {
public:
    void ApplySettings() {}

    void OnEnable() override;

private:
    void OnQualityChanged(bool /*isHigh*/) { ApplySettings(); }
};
