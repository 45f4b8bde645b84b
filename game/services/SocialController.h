#pragma once

#include "engine/scene/Component.h"

// Signing in to the platform's game services. There are none here.
class SocialController : public Component {
public:
    static inline Ref<SocialController> Instance;
    void Init() {}

    void OnCreate() override { Instance = this; }
};
