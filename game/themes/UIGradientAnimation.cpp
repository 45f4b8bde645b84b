#include "game/themes/UIGradientAnimation.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/themes/SkyCanvasTexture.h"
#include "game/ui/TweenValue.h"

// Runs before the board, which uses these colours.
REGISTER_COMPONENT_ORDERED(UIGradientAnimation, -10);

void UIGradientAnimation::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(f_duration);
    FIELD(curve);
    FIELD(twn);
    FIELD(tex_sky);
    FIELD(tints);
    FIELD(tints_tile);
    FIELD(tints_tile_android);
    FIELD(b_tile_ios);
    FIELD(b_tile_android);
    FIELD(tints_middleGround);
    FIELD(cloudTints_front);
    FIELD(gradients);
    FIELD(centers);
    FIELD(l_values_texA_texB_pivotA_pivotB);
    FIELD(current);
    binder.Method("SetIndex", this, &UIGradientAnimation::SetIndex);
}

void UIGradientAnimation::OnCreate() {
    if (twn) {
        twn->duration = f_duration;
        twn->animationCurve = curve;
        twn->onChange.Add(this, &UIGradientAnimation::UpdateValue);
    }
    Update_();
}

void UIGradientAnimation::OnFirstFrame() {
    const auto check = [this](std::string_view name, size_t count) {
        const bool isWhole = count == 0 || count >= tints.size();
        Ensure(isWhole, "sky: {} has {} entries for {} moments, the last one stands in", name, count, tints.size());
    };
    check("tints_tile", tints_tile.size());
    check("tints_middleGround", tints_middleGround.size());
    check("cloudTints_front", cloudTints_front.size());
    check("centers", centers.size());
}

// --- time

void UIGradientAnimation::UpdateValue() {
    if (DebugSettings::Instance().b_sky || tints.empty()) return;
    current = twn->value() * static_cast<float>(tints.size() - 1);
    currentTime = twn->tweenFactor();
}

// The tween continues from there.
void UIGradientAnimation::SetIndex(float moment) {
    if (tints.empty()) return;
    current = moment;
    if (twn && tints.size() > 1) twn->SetTweenFactor(moment / static_cast<float>(tints.size() - 1));
    Update_();
}

// The displayed time advances in invisible steps, so that the picture doesn't change in between. Everything drawn in a
// frame uses the same time.
void UIGradientAnimation::QuantiseTime() {
    constexpr float MANY_STEPS = 60, FEW_STEPS = 30;  // steps between two moments: four or two per second
    const float steps = IsSmallChange() ? FEW_STEPS : MANY_STEPS;
    f_displayedTime = std::round(current * steps) / steps;
}

// Whether the colours of the current moment and the next one are so similar that even few steps are invisible.
bool UIGradientAnimation::IsSmallChange() const {
    constexpr float MAX_SMALL_CHANGE = 0.37f;  // of a channel's range: with few steps, about 3 of 255 levels in each
    const auto from = static_cast<size_t>(std::max(current, 0.0f)), to = from + 1;
    const bool isPainted = !l_values_texA_texB_pivotA_pivotB.empty();
    if (isPainted || to >= gradients.size() || to >= tints.size()) return false;
    const auto isNear = [](const Colour& a, const Colour& b) {
        return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)}) < MAX_SMALL_CHANGE;
    };
    return isNear(tints[from], tints[to]) &&
           std::ranges::equal(gradients[from].l_colours, gradients[to].l_colours, isNear,
                              &Gradient::ColourKey::m_colour, &Gradient::ColourKey::m_colour);
}

UIGradientAnimation::Moment UIGradientAnimation::Now() const {
    const float now = f_displayedTime;
    const auto count = static_cast<float>(tints.size());
    const auto index = [count](float moment) { return static_cast<size_t>(std::fmod(std::max(moment, 0.0f), count)); };
    return {index(std::floor(now)), index(std::ceil(now)), now - std::floor(now)};
}

// --- colours

Colour UIGradientAnimation::Blend(const std::vector<Colour>& colours) const {
    constexpr float PROGRESS_FACTOR = 1.2f;
    if (colours.empty()) return {};
    const Moment now = Now();
    const size_t last = colours.size() - 1;
    const Colour& from = colours[std::min(now.i_from, last)];
    const Colour& to = colours[std::min(now.i_to, last)];
    const Colour mixed = Maths::Lerp(from, to, std::min(now.f_progress * PROGRESS_FACTOR, 1.0f));
    // Rounded to 8 bits, because smaller changes are invisible and would only cause redrawing.
    const auto step = [](float channel) { return std::round(channel * 255) / 255; };
    return {step(mixed.r), step(mixed.g), step(mixed.b), step(mixed.a)};
}

void UIGradientAnimation::BlendInto(Colour& colour, const std::vector<Colour>& colours) const {
    if (!colours.empty()) colour = Blend(colours);
}

void UIGradientAnimation::BlendTiles() {
    const DebugSettings& debug = DebugSettings::Instance();
    if (!debug.b_sky) return BlendInto(currentTint, tints_tile);
    std::vector<Colour> chosen;
    for (const auto& tint : debug.tints) chosen.push_back(tint.ToColor());
    BlendInto(currentTint, chosen);
}

void UIGradientAnimation::Update_() {
    QuantiseTime();
    if (tints.size() < 2) return;
    BlendTiles();
    BlendInto(currentTint_middleGround, tints_middleGround);
    BlendInto(currentBlend, tints);
    BlendInto(currentCloudTint_front, cloudTints_front);
    UpdateSky();
}

void UIGradientAnimation::UpdateSky() const {
    if (!tex_sky || !tex_sky->Object().IsActiveInHierarchy()) return;
    const Moment now = Now();
    if (auto* canvas = dynamic_cast<SkyCanvasTexture*>(tex_sky.Get())) {
        const auto& values = l_values_texA_texB_pivotA_pivotB;
        if (values.empty()) return;
        const Vec4 value = values[now.i_from % values.size()];
        return canvas->Apply(value.x, value.y, std::lerp(value.z, value.w, now.f_progress));
    }
    const auto centre = [this](size_t moment) {
        return centers.empty() ? Vec2{} : centers[std::min(moment, centers.size() - 1)];
    };
    // Between two equal moments the time stands still, so that the sky isn't drawn again.
    const bool isStill =
        std::max(now.i_from, now.i_to) < gradients.size() && gradients[now.i_from] == gradients[now.i_to];
    const float time = isStill ? std::floor(f_displayedTime) : f_displayedTime;
    tex_sky->Apply(time / static_cast<float>(tints.size() - 1),
                   Maths::LerpUnclamped(centre(now.i_from), centre(now.i_to), now.f_progress));
}
