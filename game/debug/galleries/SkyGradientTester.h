#pragma once

#include "engine/base/Curve.h"
#include "engine/draw/Drawable.h"

#include <map>
#include <vector>

// Plays a list of gradients as a sky around a moving centre: one strip of colours that is made anew all the time,
// or the one texture that holds the whole day, as the game has it. With fewer than two gradients it rests.
class SkyGradientTester : public Component {
public:
    std::vector<Gradient> gradients;
    std::vector<Vec2> centers;           // one for each gradient, in screens from the middle
    float f_interval_apply = 0.041667f;  // seconds between two strips
    float f_timer_apply = 0.041667f;     // since the last one
    float current = 0;                   // in gradients
    int i_size = 32;                     // colours of a strip
    bool b_2D = false;                   // the material has the texture of a whole day
    bool b_autoplay = false;
    float f_duration = 10;  // seconds through all gradients
    Curve curve;
    Gradient gradient;  // as last blended
    Vec2 center;

    void Play();
    void Apply();
    void SetCenter(Vec2 _v2) { center = _v2; }
    void CacheKeys();  // after "gradients" was given others

    void OnCreate() override { CacheKeys(); }
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    using ColourKeys = std::vector<Gradient::ColourKey>;
    using AlphaKeys = std::vector<Gradient::AlphaKey>;

    const ColourKeys& GetCachedColorKeys(size_t _i);
    const AlphaKeys& GetCachedAlphaKeys(size_t _i);
    void Blend(size_t from, size_t to, float way);

    std::map<size_t, ColourKeys> _d_cachedColorKeys;  // by gradient
    std::map<size_t, AlphaKeys> _d_cachedAlphaKeys;
};
