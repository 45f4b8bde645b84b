#pragma once

#include "engine/base/Event.h"

// Where the shop begins when it opens, for those who lead there without knowing its screen:
//
//   ShopTarget::TargetScroll = ShopTarget::EnumScroll::heart;   // in the frame that pushes the view IAP
//   if (ShopTarget::ScrollTo(page)) return;                     // it is open: its list goes there at once
class ShopTarget {
public:
    enum class EnumScroll { none, heart, gems, continue_, item, lasting };
    static inline EnumScroll TargetScroll = EnumScroll::none;  // taken when the shop shows

    static inline bool b_isOpen = false;
    static inline Event<EnumScroll> OnScrollTo{"ShopTarget.OnScrollTo"};
    static bool ScrollTo(EnumScroll page) {
        if (b_isOpen) OnScrollTo(page);
        return b_isOpen;
    }
};
