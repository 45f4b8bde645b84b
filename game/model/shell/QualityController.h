#pragma once

#include "engine/scene/Component.h"

// Notified when the player changes the graphics quality. Has no effect: drawing is the same on all devices.
class QualityController : public Component {
public:
    void ApplySettings() {}

    void OnEnable() override;

private:
    void OnQualityChanged(bool /*isHigh*/) { ApplySettings(); }
};
