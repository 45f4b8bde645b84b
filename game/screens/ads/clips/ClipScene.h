#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/widgets/TouchListener.h"

#include <functional>

// Reports where a film is touched, in local units of its object.
class ClipScene : public Component, public TouchListener {
public:
    std::function<void(Vec2 at)> m_onPress;
    void OnPress(bool down) override;
};
