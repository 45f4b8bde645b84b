#pragma once

#include "engine/base/Curve.h"
#include "engine/draw/Material.h"
#include "engine/draw/VolumeTexture.h"
#include "game/themes/SkyAnimationTexture.h"

#include <memory>
#include <string>
#include <vector>

class SkyTester;

// The sky as painted pictures: one covers the other from above, along a soft line at the pivot.
//
// A place tells it two pictures and the pivot in every frame. By itself it knows transitions: when the day
// reaches one, its pivot runs from its start to its end.
class SkyCanvasTexture : public SkyAnimationTexture {
public:
    enum class ShaderType { _3D, _2D };
    friend constexpr std::array<std::string_view, 2> NamesOf(ShaderType) { return {"3D", "2D"}; }

    // One entry for each transition.
    std::vector<Vec4> l_values_texture;  // x, y: depths of both pictures in tex3D; z, w: their numbers in the list
    std::vector<Vec4> l_values_pivot;    // x: at its start, y: at its end, in screens from below
    std::vector<float> l_values_transition_time;      // starts, 0 to 1 of a day, rising
    std::vector<float> l_values_transition_duration;  // seconds

    ShaderType type = ShaderType::_3D;
    std::shared_ptr<VolumeTexture> tex3D;  // the pictures of the 3D variant
    std::vector<TexturePtr> l_tex2D_gen;   // and those of the 2D variant; some may be none
    std::vector<std::string> pictures;     // files for both, below the assets
    bool b_fallback = false;
    int i_tex2D_count = 8;  // slices taken from tex3D
    bool b_sineWaveSoftness = false;
    bool b_isPreview = false;  // time is set by hand: pivots follow it, none runs by itself

    Ref<SkyTester> d_tester;

    float f_current = 0;  // the pivot
    int i_current = 0, i_last_transition = -1;

    // 0 to 1 through the list; the second picture may lie beyond the last one, where the first follows.
    void Apply(float texture_a, float texture_b, float pivot);
    void Apply(float now, Vec2 center) override;
    void ApplyCanvas(const std::vector<TexturePtr>& l_tex, float texture_a, float texture_b, float pivot);
    // Fills the gaps between pictures and shows a moment of the day. The curve is that of the day's time.
    void ApplyCanvas(float now, float currentTime, const Curve& curve, const std::vector<TexturePtr>& l_tex,
                     std::vector<Vec4> values_texture, std::vector<Vec4> values_pivot,
                     std::vector<float> values_transition_time, std::vector<float> values_transition_duration);
    void Transition(int index);
    void SetMaterial(int index);
    void UpdateMaterial(float y);
    void Fallback();
    void import();  // takes over the transitions that were tried in d_tester

    // A picture between two, as the eye sees it.
    static TexturePtr d_gen(const TexturePtr& tex_a, const TexturePtr& tex_b, float f_mid_tex);
    // The first time, in steps of a hundredth, at which the curve reaches the value.
    static float FindTimeInCurveWithValue(const Curve& curve, float value);

    Material* mat();

    void OnCreate() override;
    void OnFirstFrame() override { SetMaterial(0); }
    void Bind(Binder& binder) override;

private:
    Material* Prepare();
    void FillGaps(const std::vector<TexturePtr>& l_tex);
    void Preview(float currentTime, const Curve& curve);

    std::vector<const Texture*> l_tex_hash;  // what the gaps were last filled from
};
