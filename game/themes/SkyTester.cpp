#include "game/themes/SkyTester.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/GraphicsInterface.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Label.h"
#include "game/themes/CanvasMaterial.h"

REGISTER_COMPONENT(SkyTester);

void SkyTester::Bind(Binder& binder) {
    SkyAnimationTexture::Bind(binder);
    FIELD(l_values_3D);
    FIELD(l_values);
    FIELD(l_startTime);
    FIELD(l_time);
    FIELD(f_waitTime);
    FIELD(b_autoplay);
    FIELD(type);
    FIELD(pictures);
    FIELD(i_tex2D_count);
    FIELD(b_sineWaveSoftness);
    FIELD(lbl_dev);
    FIELD(f_testrun_duration);
    FIELD(ac_testrun_curve);
    binder.Method("TestRun", this, &SkyTester::TestRun);
    binder.Method("SetType", this, &SkyTester::SetType);
    binder.Method("d_logd", this, &SkyTester::d_logd);
}

void SkyTester::OnCreate() {
    l_tex = l_tex2D_gen = CanvasPictures::Load(pictures);
    if (!pictures.empty()) tex3D = CanvasPictures::LoadVolume(pictures);
}

void SkyTester::OnFirstFrame() {
    if (b_autoplay) {
        SetMaterial(0);
        i_current = -1;
        PlayNext();
    }
    if (lbl_dev) lbl_dev->SetText(std::string(GraphicsInterface::Name()));
}

Material* SkyTester::mat() {
    auto* picture = Object().Get<Drawable>();
    return picture ? &picture->OwnMaterial() : nullptr;
}

void SkyTester::SetType(int variant) {
    type = static_cast<ShaderType>(variant);
    SetMaterial(std::max(i_current, 0));
}

// --- playback

// Does nothing unless all lists have an entry for the transition.
bool SkyTester::Has(int index) const {
    const auto entry = static_cast<size_t>(index);
    if (index < 0 || entry >= l_values.size() || entry >= l_time.size()) return false;
    return type == ShaderType::LABSIM ? !l_tex.empty() : entry < l_values_3D.size();
}

void SkyTester::Apply() {
    current = std::fmod(current, 1.0f);
    const int transition = CanvasPictures::TransitionAt(l_startTime, current);
    if (transition < 0 || transition == i_last_transition) return;
    i_last_transition = transition;
    Transition(transition);
}

void SkyTester::Transition(int _index) { MovePivot(_index, false); }

void SkyTester::Play(int _index) { MovePivot(_index, true); }

void SkyTester::MovePivot(int index, bool playsOn) {
    if (!Has(index)) return;
    SetMaterial(index);
    const auto entry = static_cast<size_t>(index);
    Tween::Float(l_values[entry].x, l_values[entry].y, l_time[entry],
                 [this](float value) {
                     f_current = value;
                     UpdateMaterial(value);
                 })
        .SetTarget(this)
        .OnComplete([this, playsOn] {
            if (playsOn) PlayNext();
        });
}

void SkyTester::PlayNext() {
    if (!l_time.empty() && !l_values.empty()) StartRoutine(WaitAndPlay(), "WaitAndPlay");
}

Routine SkyTester::WaitAndPlay() {
    co_await Seconds{l_time[0] + f_waitTime};
    i_current = (i_current + 1) % static_cast<int>(l_values.size());
    Play(i_current);
}

void SkyTester::TestRun() {
    if (!Has(0) || f_testrun_duration <= 0) return;
    SetMaterial(0);
    i_current = -1;
    Apply();
    Tween::Float(0, 1, f_testrun_duration,
                 [this](float value) {
                     current = value;
                     Apply();
                 })
        .SetEase(ac_testrun_curve)
        .SetTarget(this)
        .OnComplete([this] { TestRun(); });
}

// --- drawing

void SkyTester::SetMaterial(int _index) {
    Material* material = mat();
    if (!Has(_index) || !material) return;
    const auto entry = static_cast<size_t>(_index);
    i_current = _index;
    f_current = l_values[entry].x;
    if (!GraphicsInterface::HasVolumeTextures()) b_fallback = true;
    if (b_fallback && type == ShaderType::_3D) Fallback();
    if (type == ShaderType::LABSIM) {
        material->SetShader("skyLab");
        CanvasMaterial::SetPictures(*material, l_tex[entry % l_tex.size()], l_tex[(entry + 1) % l_tex.size()]);
        material->SetFloat("_SoftnessAB", l_values[entry].z);
        material->SetSwitch("middle_tex", l_values[entry].w > 0);
    } else {
        material->SetShader(CanvasMaterial::SHADER);
        material->SetSwitch("middle_tex", false);
        CanvasMaterial::SetCurve(*material, b_sineWaveSoftness);
        const Vec4 values = l_values_3D[entry];
        const auto picture = [this](float index) {
            const auto place = static_cast<size_t>(std::max(index, 0.0f));
            return place < l_tex2D_gen.size() ? l_tex2D_gen[place] : nullptr;
        };
        if (type == ShaderType::_3D)
            CanvasMaterial::SetDepths(*material, tex3D, values.x, values.y);
        else
            CanvasMaterial::SetPictures(*material, picture(values.z), picture(values.w));
    }
    CanvasMaterial::SetPivot(*material, f_current);
}

void SkyTester::UpdateMaterial(float _y) {
    if (Material* material = mat()) CanvasMaterial::SetPivot(*material, _y);
}

void SkyTester::Fallback() {
    type = ShaderType::_2D;
    l_tex2D_gen = CanvasPictures::Slices(tex3D.get(), i_tex2D_count, l_values_3D);
    tex3D.reset();
}

void SkyTester::d_logd() { Log::Error("{}", GraphicsInterface::Name()); }
