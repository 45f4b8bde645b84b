#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

#include <string_view>
#include <vector>

class SkyAnimationTexture;
class TweenValue;

// The clock and the colours of a place: a day of N moments, from morning through the night and back. A tween
// moves "current" from 0 to N - 1; every list below holds one entry for each moment.
//
// Colours run ahead: they reach the next moment after 5/6 of the way and rest there, while the sky itself
// goes on moving.
//
// The time is set by SetIndex or through the tween. What is written into "current" by hand is gone in the
// next frame.
class UIGradientAnimation : public Component {
public:
    float f_duration = 120;  // seconds of a day
    Curve curve;
    Ref<TweenValue> twn;
    Ref<SkyAnimationTexture> tex_sky;  // draws the sky; none: colours alone

    std::vector<Colour> tints;  // of what flies through the air; as many as the day has moments
    std::vector<Colour> tints_tile, tints_tile_android;
    bool b_tile_ios = false, b_tile_android = false;  // noted by SkyTestObj; the colours don't depend on them
    std::vector<Colour> tints_middleGround, cloudTints_front;
    std::vector<Gradient> gradients;  // of the sky, from its centre outwards
    std::vector<Vec2> centers;        // in screens from the middle of the screen
    // For a painted sky: two pictures (0 to 1 of all), and the pivot at this moment and on reaching the next.
    std::vector<Vec4> l_values_texA_texB_pivotA_pivotB;

    float current = 0;      // 0 to N - 1
    float currentTime = 0;  // 0 to 1
    Colour currentBlend, currentTint, currentTint_middleGround, currentCloudTint_front;

    void SetIndex(float moment);
    void UpdateValue();  // takes the time from the tween
    void Update_();      // blends everything and feeds the sky
    // A list's colour now. What is shorter than the day ends with its last entry.
    Colour Blend(const std::vector<Colour>& colours) const;

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override { Update_(); }
    void OnFieldsChanged() override { Update_(); }
    void Bind(Binder& binder) override;

private:
    struct Moment {
        size_t i_from = 0, i_to = 0;
        float f_way = 0;  // between the two
    };
    void TakeStep();
    Moment Now() const;
    void BlendInto(Colour& colour, const std::vector<Colour>& colours) const;
    void BlendTiles();
    void FeedSky() const;

    float f_shown = 0;  // "current", as all colours have it
};
