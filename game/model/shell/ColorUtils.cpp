#include "game/model/shell/ColorUtils.h"

#include "game/model/shell/Utils.h"

namespace {

// Reference white of daylight (D65).
constexpr Vec3 WHITE_POINT{95.047f, 100, 108.883f};

template <class Function>
Vec3 Each(Function function, Vec3 v) {
    return {function(v.x), function(v.y), function(v.z)};
}

}  // namespace

Colour ColorUtils::LerpByLAB(const Colour& a, const Colour& b, float t, bool smooth) {
    const auto mix = [t, smooth](float from, float to) {
        return smooth ? Tarvik::Utils::SmoothStep(from, to, t) : Maths::Lerp(from, to, t);
    };
    const Vec3 from = RGBtoLAB({a.r, a.g, a.b}), to = RGBtoLAB({b.r, b.g, b.b});
    const Vec3 rgb = LABtoRGB({mix(from.x, to.x), mix(from.y, to.y), mix(from.z, to.z)});
    return {rgb.x, rgb.y, rgb.z, mix(a.a, b.a)};
}

Vec3 ColorUtils::RGBtoXYZ(Vec3 rgb) {
    const auto toLight = [](float c) { return c > 0.04045f ? std::pow((c + 0.055f) / 1.055f, 2.4f) : c / 12.92f; };
    const Vec3 light = Each(toLight, rgb) * 100;
    return {light.x * 0.4124f + light.y * 0.3576f + light.z * 0.1805f,
            light.x * 0.2126f + light.y * 0.7152f + light.z * 0.0722f,
            light.x * 0.0193f + light.y * 0.1192f + light.z * 0.9505f};
}

Vec3 ColorUtils::XYZtoRGB(Vec3 xyz) {
    const auto fromLight = [](float c) {
        return c > 0.0031308f ? 1.055f * std::pow(c, 1 / 2.4f) - 0.055f : 12.92f * c;
    };
    const Vec3 v = xyz / 100;
    return Each(fromLight,
                {v.x * 3.2406f - v.y * 1.5372f - v.z * 0.4986f, v.x * -0.9689f + v.y * 1.8758f + v.z * 0.0415f,
                 v.x * 0.0557f - v.y * 0.2040f + v.z * 1.0570f});
}

Vec3 ColorUtils::XYZtoLAB(Vec3 xyz) {
    const auto bend = [](float v) { return v > 0.008856f ? std::pow(v, 0.3333f) : 7.787f * v + 16.0f / 116; };
    const Vec3 v = Each(bend, {xyz.x / WHITE_POINT.x, xyz.y / WHITE_POINT.y, xyz.z / WHITE_POINT.z});
    return {116 * v.y - 16, 500 * (v.x - v.y), 200 * (v.y - v.z)};
}

Vec3 ColorUtils::LABtoXYZ(Vec3 lab) {
    const auto unbend = [](float v) {
        const float cube = v * v * v;
        return cube > 0.008856f ? cube : (v - 16.0f / 116) / 7.787f;
    };
    const float y = (lab.x + 16) / 116;
    return Each(unbend, {lab.y / 500 + y, y, y - lab.z / 200}) * WHITE_POINT;
}
