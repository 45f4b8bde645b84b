#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Enums.h"
#include "engine/draw/VolumeTexture.h"
#include "engine/scene/Routine.h"
#include "game/themes/SkyAnimationTexture.h"

#include <memory>
#include <string>
#include <vector>

class Label;
class Material;

// A test tool for painted skies: both modes of SkyCanvasTexture, and a third one with a softer border that can show an
// intermediate picture. Plays its transitions in a loop, or a whole day.
class SkyTester : public SkyAnimationTexture {
public:
    enum class ShaderType { LABSIM, _3D, _2D };
    friend constexpr EnumNames<ShaderType> NamesOf(ShaderType) { return {"LABSIM", "3D", "2D"}; }

    std::vector<Vec4> l_values_3D;  // like l_values_texture of SkyCanvasTexture
    // x, y: start and end of the pivot; z: softness; w: above 0 shows an intermediate picture
    std::vector<Vec4> l_values;
    std::vector<float> l_startTime;  // 0 to 1 of a day, ascending
    std::vector<float> l_time;       // duration of each transition in seconds
    float f_waitTime = 1;            // seconds between two transitions
    bool b_autoplay = false;
    ShaderType type = ShaderType::LABSIM;
    std::shared_ptr<VolumeTexture> tex3D;
    std::vector<TexturePtr> l_tex2D_gen, l_tex;
    std::vector<std::string> pictures;  // files for all modes
    int i_tex2D_count = 8;
    bool b_sineWaveSoftness = false, b_fallback = false;
    float f_current = 0;
    int i_current = 0, i_last_transition = 0;
    Ref<Label> lbl_dev;  // shows the graphics API
    float f_testrun_duration = 10;
    Curve ac_testrun_curve;

    using SkyAnimationTexture::Apply;
    void Apply();
    void Transition(int _index);
    void Play(int _index);
    void PlayNext();
    void TestRun();
    void SetMaterial(int _index);
    void UpdateMaterial(float _y);
    void Fallback();
    void SetType(int variant);
    void d_logd();  // logs the graphics API too

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override { Apply(); }
    void Bind(Binder& binder) override;

private:
    Material* mat();
    bool Has(int index) const;
    void MovePivot(int index, bool playsOn);
    Routine WaitAndPlay();
};
