#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/widgets/TouchListener.h"

#include <functional>

// Tells where a film is touched, in the units of its object.
class ClipScene : public Component, public TouchListener {
public:
    std::function<void(Vec2 at)> m_onPress;
    void OnPress(bool down) override;
};
