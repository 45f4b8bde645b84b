#pragma once

#include "engine/scene/Component.h"

#include <string_view>

// The energy of the characters. A survival match costs one point; points are restored over time, but not during a game.
// Points that became due during a game are added right after it.
class EnergyController : public Component {
public:
    static inline Ref<EnergyController> Instance;

    void UseEnergy(std::string_view cID);
    void ReturnEnergy(std::string_view cID);  // the match was won after all
    void Refresh();
    void d_debug() {}

    void OnCreate() override { Instance = this; }
    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;
};
