#include "game/themes/Landscape.h"

#include "engine/data/Binder.h"
#include "game/model/shell/ColorUtils.h"
#include "game/themes/UIGradientAnimation.h"

// Runs before the sky, which starts with these colours.
REGISTER_COMPONENT_ORDERED(Landscape, -20);

void Landscape::Palette::Bind(Binder& binder) {
    FIELD(sky);
    FIELD(centre);
    FIELD(haze);
    FIELD(land);
    FIELD(tiles);
    FIELD(clouds);
}

void Landscape::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(sky);
    FIELD(atlas);
    FIELD(dawn);
    FIELD(day);
    FIELD(dusk);
    FIELD(night);
}

void Landscape::OnCreate() {
    if (!sky) return;
    const Palette morning = Halfway(dawn, day), nightfall = Halfway(dusk, night);
    const std::pair<const Palette*, float> keys[] = {// with the brightness of windows
                                                     {&morning, 0.0f}, {&day, 0.0f},        {&day, 0.0f},
                                                     {&dusk, 0.5f},    {&nightfall, 0.85f}, {&night, 1.0f},
                                                     {&night, 1.0f},   {&dawn, 0.4f},       {&morning, 0.0f}};
    for (const auto& [palette, lights] : keys) Add(*palette, lights);
    sky->Update_();
}

// Mixes in a perceptual colour space, so that orange and blue don't become grey.
Landscape::Palette Landscape::Halfway(const Palette& from, const Palette& to) {
    const auto mix = [](const Colour& a, const Colour& b) { return ColorUtils::LerpByLAB(a, b, 0.5f, false); };
    Palette half{{},
                 (from.centre + to.centre) / 2,
                 mix(from.haze, to.haze),
                 mix(from.land, to.land),
                 mix(from.tiles, to.tiles),
                 mix(from.clouds, to.clouds)};
    for (size_t i = 0; i < std::min(from.sky.size(), to.sky.size()); ++i)
        half.sky.push_back(mix(from.sky[i], to.sky[i]));
    return half;
}

void Landscape::Add(const Palette& palette, float lights) {
    static constexpr float COLOUR_STOPS[] = {0, 0.1f, 0.35f, 0.7f, 1};
    Gradient gradient;
    for (size_t i = 0; i < std::min(palette.sky.size(), std::size(COLOUR_STOPS)); ++i)
        gradient.l_colours.push_back({COLOUR_STOPS[i], palette.sky[i]});
    sky->gradients.push_back(std::move(gradient));
    sky->centers.push_back(palette.centre);
    sky->tints.push_back(palette.land);
    sky->tints_middleGround.push_back(palette.land);
    sky->tints_tile.push_back(palette.tiles);
    sky->tints_tile_android.push_back(palette.tiles);
    sky->cloudTints_front.push_back(palette.clouds);
    l_haze.push_back(palette.haze.WithAlpha(lights));
}

Colour Landscape::Haze() const { return sky ? sky->Blend(l_haze).WithAlpha(1) : Colour{}; }
float Landscape::Lights() const { return sky ? sky->Blend(l_haze).a : 0; }
