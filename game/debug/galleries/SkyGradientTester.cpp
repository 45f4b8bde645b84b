#include "game/debug/galleries/SkyGradientTester.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/SceneObject.h"
#include "game/themes/SkyGradientTexture.h"

REGISTER_COMPONENT(SkyGradientTester);

void SkyGradientTester::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(gradients);
    FIELD(centers);
    FIELD(f_interval_apply);
    FIELD(current);
    FIELD(i_size);
    FIELD(b_2D);
    FIELD(b_autoplay);
    FIELD(f_duration);
    FIELD(curve);
    binder.Method("Play", this, &SkyGradientTester::Play);
}

void SkyGradientTester::OnFirstFrame() {
    if (b_autoplay) Play();
}

void SkyGradientTester::Play() {
    if (gradients.size() < 2 || f_duration <= 0) return;
    current = 0;
    Tween::Float(0, static_cast<float>(gradients.size() - 1), f_duration, [this](float value) { current = value; })
        .SetEase(curve)
        .SetTarget(this)
        .OnComplete([this] { Play(); });
}

void SkyGradientTester::OnFrame() {
    if (gradients.size() < 2) return;
    f_timer_apply += Clock::FrameTime();
    if (!b_2D && f_timer_apply < f_interval_apply) return;
    const auto last = gradients.size() - 1;
    const float now = std::clamp(current, 0.0f, static_cast<float>(last));
    const auto from = static_cast<size_t>(now), to = std::min(from + 1, last);
    const float way = now - std::floor(now);
    if (!b_2D) {
        f_timer_apply = std::fmod(f_timer_apply, f_interval_apply);
        Blend(from, to, way);
    }
    if (!centers.empty()) {
        const size_t end = centers.size() - 1;
        center = Maths::LerpUnclamped(centers[std::min(from, end)], centers[std::min(to, end)], way);
    }
    Apply();
}

// --- keys

void SkyGradientTester::CacheKeys() {
    _d_cachedColorKeys.clear();
    _d_cachedAlphaKeys.clear();
    for (size_t i = 0; i < gradients.size(); ++i) {
        _d_cachedColorKeys[i] = gradients[i].l_colours;
        _d_cachedAlphaKeys[i] = gradients[i].l_alphas;
    }
}

const SkyGradientTester::ColourKeys& SkyGradientTester::GetCachedColorKeys(size_t _i) {
    const auto [keys, isNew] = _d_cachedColorKeys.try_emplace(_i, gradients[_i].l_colours);
    if (isNew) Log::Error("Uncached color key: {}", _i);
    return keys->second;
}

const SkyGradientTester::AlphaKeys& SkyGradientTester::GetCachedAlphaKeys(size_t _i) {
    const auto [keys, isNew] = _d_cachedAlphaKeys.try_emplace(_i, gradients[_i].l_alphas);
    if (isNew) Log::Error("Uncached alpha key: {}", _i);
    return keys->second;
}

void SkyGradientTester::Blend(size_t from, size_t to, float way) {
    const ColourKeys &before = GetCachedColorKeys(from), &after = GetCachedColorKeys(to);
    gradient.l_alphas = GetCachedAlphaKeys(from);
    gradient.l_colours = before;
    for (size_t i = 0; i < std::min(before.size(), after.size()); ++i) {
        gradient.l_colours[i].m_colour = Maths::Lerp(before[i].m_colour, after[i].m_colour, way);
        gradient.l_colours[i].f_time = std::lerp(before[i].f_time, after[i].f_time, way);
    }
}

void SkyGradientTester::Apply() {
    auto* picture = Object().Get<Drawable>();
    if (!picture || gradients.size() < 2 || i_size < 1) return;
    Material& material = picture->OwnMaterial();
    material.SetShader("sky");
    material.SetSwitch("two_d", b_2D);
    if (b_2D) {
        material.SetFloat("_2D", current / static_cast<float>(gradients.size() - 1));
    } else {
        std::vector<Colour> colours;
        for (int i = 0; i < i_size; ++i)
            colours.push_back(gradient.At(static_cast<float>(i) / static_cast<float>(i_size)));
        Image strip(i_size, 1);
        GradientStrip::Write(strip, 0, colours);
        GradientStrip::Bind(material, GradientStrip::MakeTexture(std::move(strip)));
    }
    const Vec2 screen{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    if (screen.x > 0 && screen.y > 0) RadialGradient::Of(center, screen).ApplyTo(material);
}
