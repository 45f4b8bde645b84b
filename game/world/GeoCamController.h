#pragma once

#include "engine/base/Event.h"

// The camera before the globe. It never flies yet.
class GeoCamController {
public:
    static inline Event<bool> OnGeoCamSwitchDistantView{"GeoCamController.OnGeoCamSwitchDistantView"};
    static inline Event<> afterFoucusOver{"GeoCamController.afterFoucusOver"};
};
