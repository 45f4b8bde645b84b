#include "game/themes/UIGradient.h"

#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"

REGISTER_COMPONENT(UIGradient);

namespace {

const std::array<std::string, UIGradient::KEYS> COLOUR_UNIFORMS{"_grad_color_1", "_grad_color_2", "_grad_color_3",
                                                                "_grad_color_4", "_grad_color_5"};
const std::array<std::string, UIGradient::KEYS> TIME_UNIFORMS{"_grad_time_1", "_grad_time_2", "_grad_time_3",
                                                              "_grad_time_4", "_grad_time_5"};
const std::string CENTRE_UNIFORM = "_CentrePoint", MIN_DISTANCE_UNIFORM = "_MinDist", MAX_DISTANCE_UNIFORM = "_MaxDist",
                  SCREEN_SIZE_UNIFORM = "_Dimension";

// Distance from the screen to a centre outside it; at least one pixel.
float NearestPixel(Vec2 center, Vec2 place, Vec2 screen) {
    const auto beyond = [](float at, float pixel, float end) {
        return at > 0.5f ? pixel - end : at < -0.5f ? -pixel : -1;
    };
    if (std::abs(center.x) <= 0.5f && std::abs(center.y) <= 0.5f) return 0;
    return Vec2{beyond(center.x, place.x, screen.x), beyond(center.y, place.y, screen.y)}.Length();
}

float FarthestCorner(Vec2 place, Vec2 screen) {
    return Vec2{std::max(std::abs(place.x), std::abs(screen.x - place.x)),
                std::max(std::abs(place.y), std::abs(screen.y - place.y))}
        .Length();
}

}  // namespace

void UIGradient::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(tex);
    FIELD(gradient);
    FIELD(center);
}

void UIGradient::OnCreate() {
    if (tex) tex->SetSharedMaterial(std::make_shared<Material>("gradientKeys"));
}

void UIGradient::d_apply2() {
    const Vec2 screen{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    if (!tex || gradient.l_colours.empty() || screen.x <= 0 || screen.y <= 0) return;
    Material& material = tex->OwnMaterial();
    for (size_t i = 0; i < KEYS; ++i) {
        const Gradient::ColourKey& key = gradient.l_colours[std::min(i, gradient.l_colours.size() - 1)];
        material.SetColour(COLOUR_UNIFORMS[i], key.m_colour);
        material.SetFloat(TIME_UNIFORMS[i], key.f_time);
    }
    const Vec2 place = (center + Vec2{0.5f, 0.5f}) * screen;
    material.SetVector(CENTRE_UNIFORM, {place.x, place.y, 0, 0});
    material.SetFloat(MIN_DISTANCE_UNIFORM, NearestPixel(center, place, screen));
    material.SetFloat(MAX_DISTANCE_UNIFORM, FarthestCorner(place, screen));
    material.SetVector(SCREEN_SIZE_UNIFORM, {screen.x, screen.y, 0, 0});
}
