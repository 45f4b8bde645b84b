#pragma once

#include "engine/base/Event.h"

// Events of the globe's camera for countries, screens and buildings. They are also accessible as members of
// GeoCamController.
struct GlobeEvents {
    // Raised after the view has changed; true: the whole globe is shown.
    static inline Event<bool> OnGeoCamSwitchDistantView{"GeoCamController.OnGeoCamSwitchDistantView"};
    static inline Event<> beforeEnterFade{"GeoCamController.beforeEnterFade"};  // a flight or return has started
    static inline Event<> jumpOutFade{"GeoCamController.jumpOutFade"};          // a flight or return has ended
    static inline Event<> beforeFoucus{"GeoCamController.beforeFoucus"};        // a flight starts to zoom
    static inline Event<> afterFoucusOver{"GeoCamController.afterFoucusOver"};  // a flight's last zoom has ended
};
