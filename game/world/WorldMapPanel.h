#pragma once

#include "engine/scene/Component.h"

// The world map. It can't be opened yet, so its globe never turns.
class WorldMapPanel : public Component {
public:
    static inline Ref<WorldMapPanel> Instance;

    static constexpr bool yieldOpening = false;  // the dialog that collects all is open
    bool b_isShowing = false;

    bool isShowing() const { return b_isShowing; }
    static bool IsGeoTweening() { return false; }
    static void ActiveSimulator(bool /*on*/) {}  // buildings earn while nobody plays
    void OnCreate() override { Instance = this; }
    void Bind(Binder& binder) override;
};
