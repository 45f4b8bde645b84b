#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

#include <string_view>
#include <vector>

class SkyAnimationTexture;
class TweenValue;

// The time of day and the colours of a scene: a day of N moments, from morning through the night and back. A tween
// moves "current" from 0 to N - 1; every list below has one entry per moment.
//
// Colours are ahead of the sky: they reach the next moment after 5/6 of the interval and then stay.
//
// Set the time with SetIndex or through the tween. A value written to "current" is overwritten in the next frame.
class UIGradientAnimation : public Component {
public:
    float f_duration = 120;  // length of a day in seconds
    Curve curve;
    Ref<TweenValue> twn;
    Ref<SkyAnimationTexture> tex_sky;  // null: only colours

    std::vector<Colour> tints;  // tints of flying objects, one per moment
    std::vector<Colour> tints_tile, tints_tile_android;
    bool b_tile_ios = false, b_tile_android = false;  // set by SkyTestObj, otherwise unused
    std::vector<Colour> tints_middleGround, cloudTints_front;
    std::vector<Gradient> gradients;  // of the sky, from its centre outwards
    std::vector<Vec2> centers;        // in screens relative to the centre
    // For a painted sky: two pictures (0 to 1), and the pivot at this moment and at the next one.
    std::vector<Vec4> l_values_texA_texB_pivotA_pivotB;

    float current = 0;      // 0 to N - 1
    float currentTime = 0;  // 0 to 1
    Colour currentBlend, currentTint, currentTint_middleGround, currentCloudTint_front;

    void SetIndex(float moment);
    void UpdateValue();  // reads the time from the tween
    void Update_();      // calculates all colours and updates the sky
    // The current colour of a list. If it is shorter than the day, its last entry is repeated.
    Colour Blend(const std::vector<Colour>& colours) const;

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override { Update_(); }
    void OnFieldsChanged() override { Update_(); }
    void Bind(Binder& binder) override;

private:
    struct Moment {
        size_t i_from = 0, i_to = 0;
        float f_progress = 0;  // position between the two, 0 to 1
    };
    void QuantiseTime();
    bool IsSmallChange() const;
    Moment Now() const;
    void BlendInto(Colour& colour, const std::vector<Colour>& colours) const;
    void BlendTiles();
    void UpdateSky() const;

    float f_displayedTime = 0;  // the value of "current" used for all colours
};
