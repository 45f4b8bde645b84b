#pragma once

#include "engine/base/Event.h"

// The shelf at which the shop opens. UIController::OpenShop chooses it.
class ShopTarget {
public:
    enum class EnumScroll { none, heart, gems, continue_, item, lasting };
    static inline EnumScroll TargetScroll = EnumScroll::none;  // reset when the shop opens

    static inline bool b_isOpen = false;
    static inline Event<EnumScroll> OnScrollTo{"ShopTarget.OnScrollTo"};
    // Returns false if the shop isn't open.
    static bool ScrollTo(EnumScroll page) {
        if (b_isOpen) OnScrollTo(page);
        return b_isOpen;
    }
};
