#pragma once

#include "engine/scene/Component.h"

// One building of a country, and its upgrade. It can't be opened yet.
class BuildingDetailDialog : public Component {
public:
    static inline Ref<BuildingDetailDialog> Instance;

    bool b_isShowing = false;

    bool isShowing() const { return b_isShowing; }
    void OnCreate() override { Instance = this; }
    void Bind(Binder& binder) override;
};
