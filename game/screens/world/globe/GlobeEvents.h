#pragma once

#include "engine/base/Event.h"

// What the globe's camera tells the countries' points, the screens and the buildings on the maps. All know
// them as GeoCamController's own.
struct GlobeEvents {
    // After the view has changed; true: from afar.
    static inline Event<bool> OnGeoCamSwitchDistantView{"GeoCamController.OnGeoCamSwitchDistantView"};
    static inline Event<> beforeEnterFade{"GeoCamController.beforeEnterFade"};  // a flight or return begins
    static inline Event<> jumpOutFade{"GeoCamController.jumpOutFade"};          // and has ended
    static inline Event<> beforeFoucus{"GeoCamController.beforeFoucus"};        // a flight's zoom begins
    static inline Event<> afterFoucusOver{"GeoCamController.afterFoucusOver"};  // and its last one has ended
};
