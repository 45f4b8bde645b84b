#pragma once

#include "engine/scene/Component.h"

// Prices and sales of everything that can be bought. Nothing is on sale yet.
class PriceController : public Component {
public:
    static inline Ref<PriceController> Instance;
    void Init() {}

    void OnCreate() override { Instance = this; }
};
