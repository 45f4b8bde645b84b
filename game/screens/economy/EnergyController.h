#pragma once

#include "engine/scene/Component.h"

#include <string_view>

// Energy of the characters: a match of survival takes a point, each comes back in its time, but never during
// a game. What became due meanwhile comes all at once after it.
class EnergyController : public Component {
public:
    static inline Ref<EnergyController> Instance;

    void UseEnergy(std::string_view cID);
    void Refresh();
    void d_debug() {}

    void OnCreate() override { Instance = this; }
    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;
};
