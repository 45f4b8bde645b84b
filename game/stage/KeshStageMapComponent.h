#pragma once

#include "engine/scene/Component.h"

// The way from stage to stage. It can't be opened yet.
class KeshStageMapComponent : public Component {
public:
    static inline Ref<KeshStageMapComponent> Instance;

    bool b_isShowing = false;

    bool isShowing() const { return b_isShowing; }
    void OnCreate() override { Instance = this; }
    void Bind(Binder& binder) override;
};
