#pragma once

#include "engine/scene/Component.h"

// The reward saucer. It doesn't fly yet.
class UfoController : public Component {
public:
    static inline Ref<UfoController> Instance;
    bool IsFlying() const { return false; }
};
