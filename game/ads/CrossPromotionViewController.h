#pragma once

#include "engine/scene/Component.h"

// The panel of other games. It shows none yet.
class CrossPromotionViewController : public Component {
public:
    static inline Ref<CrossPromotionViewController> Instance;
    static CrossPromotionViewController* GetInstance() { return Instance; }
    void Init() {}

    void OnCreate() override { Instance = this; }
};
