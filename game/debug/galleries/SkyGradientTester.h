#pragma once

#include "engine/base/Curve.h"
#include "engine/draw/Drawable.h"

#include <map>
#include <vector>

// Plays a list of gradients as a sky around a moving centre, either with a strip of colours that is updated
// continuously, or with a texture of the whole day as in the game. Does nothing with fewer than two gradients.
class SkyGradientTester : public Component {
public:
    std::vector<Gradient> gradients;
    std::vector<Vec2> centers;           // one per gradient, in screens relative to the centre
    float f_interval_apply = 0.041667f;  // seconds between updates
    float f_timer_apply = 0.041667f;     // seconds since the last update
    float current = 0;                   // position in the list of gradients
    int i_size = 32;                     // number of colours in the strip
    bool b_2D = false;                   // uses the texture of the whole day
    bool b_autoplay = false;
    float f_duration = 10;  // seconds for all gradients
    Curve curve;
    Gradient gradient;  // the current mix
    Vec2 center;

    void Play();
    void Apply();
    void SetCenter(Vec2 _v2) { center = _v2; }
    void CacheKeys();  // call after changing "gradients"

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
