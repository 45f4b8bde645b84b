#pragma once

#include "engine/base/Maths.h"

// Perceptual colour interpolation, and the fixed colours of world map, title and achievements.
struct ColorUtils {
    // Interpolates in the L*a*b* colour space, where equal distances look equal. smooth: eases in and out. Between
    // saturated colours, components may leave the range 0 to 1.
    static Colour LerpByLAB(const Colour& a, const Colour& b, float t, bool smooth);

    // Conversions between the colour spaces; L*, a* and b* are stored in x, y and z.
    static Vec3 RGBtoLAB(Vec3 rgb) { return XYZtoLAB(RGBtoXYZ(rgb)); }
    static Vec3 LABtoRGB(Vec3 lab) { return XYZtoRGB(LABtoXYZ(lab)); }
    static Vec3 RGBtoXYZ(Vec3 rgb);
    static Vec3 XYZtoRGB(Vec3 xyz);
    static Vec3 XYZtoLAB(Vec3 xyz);
    static Vec3 LABtoXYZ(Vec3 lab);

    static constexpr Colour GrayColor() { return Colour::Hex(0x969696); }
    static constexpr Colour WhiteColor() { return Colour::Hex(0xffffff); }
    static constexpr Colour UpgradeBtnColor() { return Colour::Hex(0x686868); }
    static constexpr Colour BackUpgradeBtnColor() { return Colour::Hex(0x36c4b1); }
    static constexpr Colour MergeBgProcessBGColor() { return Colour::Hex(0xc5c5c5); }
    static constexpr Colour BackMergeBgProcessColor() { return Colour::Hex(0x249384); }
    static constexpr Colour BackMergeBgProcessBGColor() { return Colour::Hex(0x2fb2a3); }
    static constexpr Colour BackProcessColor() { return Colour::Hex(0xfdf502); }
    static constexpr Colour BackTipColor() { return Colour::Hex(0x92e0dc); }
    static constexpr Colour ReorderADBtnColor() { return Colour::Hex(0x1fa673); }
    static constexpr Colour ReorderIAPBtnColor() { return Colour::Hex(0xffffff); }
};
