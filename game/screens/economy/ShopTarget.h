#pragma once

#include "engine/base/Event.h"

// The shelf at which the shop opens, for callers that don't depend on the shop's screen:
//
//   ShopTarget::TargetScroll = ShopTarget::EnumScroll::heart;   // just before pushing the view IAP
//   if (ShopTarget::ScrollTo(page)) return;                     // already open: scrolls there now
class ShopTarget {
public:
    enum class EnumScroll { none, heart, gems, continue_, item, lasting };
    static inline EnumScroll TargetScroll = EnumScroll::none;  // reset when the shop opens

    static inline bool b_isOpen = false;
    static inline Event<EnumScroll> OnScrollTo{"ShopTarget.OnScrollTo"};
    static bool ScrollTo(EnumScroll page) {
        if (b_isOpen) OnScrollTo(page);
        return b_isOpen;
    }
};
