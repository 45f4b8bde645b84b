#include "game/themes/UIGradientAnimation.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "game/data/tuning/DebugSettings.h"

// Before the board, which takes its colours from here.
REGISTER_COMPONENT_ORDERED(UIGradientAnimation, -10);

void UIGradientAnimation::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(f_duration);
    FIELD(current);
    FIELD(tints);
    FIELD(tints_tile);
}

void UIGradientAnimation::OnFrame() {
    const float day = static_cast<float>(tints.size()) - 1;
    if (day < 1 || f_duration <= 0) return;
    if (!DebugSettings::Instance().b_sky) current += Clock::FrameTime() * day / f_duration;
    if (current >= day) current = std::fmod(current, day);
    Update();
}

void UIGradientAnimation::Update() {
    currentBlend = Blend(tints);
    currentTint = Blend(tints_tile);
}

// In steps that a screen can show: what has not visibly changed need not be drawn anew.
Colour UIGradientAnimation::Blend(const std::vector<Colour>& colours) const {
    if (colours.empty()) return {};
    const auto last = static_cast<float>(colours.size() - 1);
    const float moment = std::clamp(current, 0.0f, last);
    const auto from = static_cast<size_t>(moment), to = std::min(from + 1, colours.size() - 1);
    const Colour mixed = Maths::Lerp(colours[from], colours[to], moment - std::floor(moment));
    const auto step = [](float channel) { return std::round(channel * 255) / 255; };
    return {step(mixed.r), step(mixed.g), step(mixed.b), step(mixed.a)};
}
