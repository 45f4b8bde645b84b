#pragma once

#include "engine/scene/Component.h"
#include "game/core/rules/SessionTypes.h"

#include <vector>

// Makes swipes out of touches. Not yet: the driver and tests raise BoardEvents::OnInput themselves.
class InputController : public Component {
public:
    static inline Ref<InputController> Instance;
    std::vector<LogicalInput> l_buffers;   // recognised, not yet told
};
