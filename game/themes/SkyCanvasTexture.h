#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Enums.h"
#include "engine/draw/Material.h"
#include "engine/draw/VolumeTexture.h"
#include "game/themes/SkyAnimationTexture.h"

#include <memory>
#include <string>
#include <vector>

class SkyTester;

// A sky made of painted pictures: one covers the other from above, with a soft border at the pivot.
//
// The scene can set two pictures and the pivot in every frame. Otherwise transitions start at given times of the day
// and move the pivot from start to end.
class SkyCanvasTexture : public SkyAnimationTexture {
public:
    enum class ShaderType { _3D, _2D };
    friend constexpr EnumNames<ShaderType> NamesOf(ShaderType) { return {"3D", "2D"}; }

    // Lists with one entry per transition.
    std::vector<Vec4> l_values_texture;  // x, y: depth of both pictures in tex3D; z, w: their indices in the list
    std::vector<Vec4> l_values_pivot;    // x: start, y: end, in screens from the bottom
    std::vector<float> l_values_transition_time;      // start times, 0 to 1 of a day, ascending
    std::vector<float> l_values_transition_duration;  // in seconds

    ShaderType type = ShaderType::_3D;
    std::shared_ptr<VolumeTexture> tex3D;  // pictures for graphics with 3D textures
    std::vector<TexturePtr> l_tex2D_gen;   // pictures for graphics without them; may contain null
    std::vector<std::string> pictures;     // files for both
    bool b_fallback = false;
    int i_tex2D_count = 8;  // number of slices taken from tex3D
    bool b_sineWaveSoftness = false;
    bool b_isPreview = false;  // the time is set by hand, so the pivot follows it instead of running

    Ref<SkyTester> d_tester;

    float f_current = 0;  // current pivot
    int i_current = 0, i_last_transition = -1;

    // Position in the list, 0 to 1. The second picture may be beyond the end, which wraps around.
    void Apply(float texture_a, float texture_b, float pivot);
    void Apply(float now, Vec2 center) override;
    void ApplyCanvas(const std::vector<TexturePtr>& l_tex, float texture_a, float texture_b, float pivot);
    // Calculates missing pictures and shows a time of day, using the day's time curve.
    void ApplyCanvas(float now, float currentTime, const Curve& curve, const std::vector<TexturePtr>& l_tex,
                     std::vector<Vec4> values_texture, std::vector<Vec4> values_pivot,
                     std::vector<float> values_transition_time, std::vector<float> values_transition_duration);
    void Transition(int index);
    void SetMaterial(int index);
    void UpdateMaterial(float y);
    void Fallback();
    void import();  // copies the transitions from d_tester

    // The average of two pictures in a perceptual colour space.
    static TexturePtr d_gen(const TexturePtr& tex_a, const TexturePtr& tex_b, float f_mid_tex);
    // The first time, in steps of 0.01, at which the curve reaches the value.
    static float FindTimeInCurveWithValue(const Curve& curve, float value);

    Material* mat();

    void OnCreate() override;
    void OnFirstFrame() override { SetMaterial(0); }
    void Bind(Binder& binder) override;

private:
    Material* Prepare();
    void FillGaps(const std::vector<TexturePtr>& l_tex);
    void Preview(float currentTime, const Curve& curve);

    std::vector<const Texture*> l_tex_hash;  // sources of the last calculation
};
