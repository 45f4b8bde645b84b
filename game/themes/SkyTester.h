#pragma once

#include "engine/base/Curve.h"
#include "engine/draw/VolumeTexture.h"
#include "engine/scene/Routine.h"
#include "game/themes/SkyAnimationTexture.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

class Label;
class Material;

// Tries painted skies: the two ways of SkyCanvasTexture, and a third that mixes through a softer line and can show
// the picture between two. Its transitions play in a loop, or a whole day runs through them.
class SkyTester : public SkyAnimationTexture {
public:
    enum class ShaderType { LABSIM, _3D, _2D };
    friend constexpr std::array<std::string_view, 3> NamesOf(ShaderType) { return {"LABSIM", "3D", "2D"}; }

    std::vector<Vec4> l_values_3D;   // as l_values_texture of SkyCanvasTexture
    std::vector<Vec4> l_values;      // x, y: pivot at start and end; z: softness; w: above 0 shows a middle picture
    std::vector<float> l_startTime;  // 0 to 1 of a day, rising
    std::vector<float> l_time;       // seconds of each transition
    float f_waitTime = 1;            // between two that are played
    bool b_autoplay = false;
    ShaderType type = ShaderType::LABSIM;
    std::shared_ptr<VolumeTexture> tex3D;
    std::vector<TexturePtr> l_tex2D_gen, l_tex;
    std::vector<std::string> pictures;  // files for all three, below the assets
    int i_tex2D_count = 8;
    bool b_sineWaveSoftness = false, b_fallback = false;
    float f_current = 0;
    int i_current = 0, i_last_transition = 0;
    Ref<Label> lbl_dev;  // names the graphics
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
    void d_logd();  // the name of the graphics, too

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
