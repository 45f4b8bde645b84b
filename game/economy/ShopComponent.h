#pragma once

// The shop. Its screen isn't there yet; whoever opens it says where it should begin.
class ShopComponent {
public:
    enum class EnumScroll { none, heart, gems, continue_, item };
    static inline EnumScroll TargetScroll = EnumScroll::none;  // taken when the shop shows
};
