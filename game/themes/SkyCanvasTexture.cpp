#include "game/themes/SkyCanvasTexture.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/GraphicsInterface.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/SceneObject.h"
#include "game/model/shell/KeshLogHelper.h"
#include "game/themes/CanvasMaterial.h"
#include "game/themes/SkyTester.h"

REGISTER_COMPONENT(SkyCanvasTexture);

void SkyCanvasTexture::Bind(Binder& binder) {
    SkyAnimationTexture::Bind(binder);
    FIELD(l_values_texture);
    FIELD(l_values_pivot);
    FIELD(l_values_transition_time);
    FIELD(l_values_transition_duration);
    FIELD(type);
    FIELD(pictures);
    FIELD(i_tex2D_count);
    FIELD(b_sineWaveSoftness);
    FIELD(b_isPreview);
    FIELD(d_tester);
    binder.Method("import", this, &SkyCanvasTexture::import);
    binder.Method("SetMaterial", this, &SkyCanvasTexture::SetMaterial);
    binder.Method("Transition", this, &SkyCanvasTexture::Transition);
}

void SkyCanvasTexture::OnCreate() {
    if (pictures.empty()) return;
    if (type == ShaderType::_3D)
        tex3D = CanvasPictures::LoadVolume(pictures);
    else
        l_tex2D_gen = CanvasPictures::Load(pictures);
}

Material* SkyCanvasTexture::mat() {
    auto* picture = Object().Get<Drawable>();
    if (!picture) return nullptr;
    Material& material = picture->OwnMaterial();
    material.SetShader(CanvasMaterial::SHADER);
    return &material;
}

// --- drawing

Material* SkyCanvasTexture::Prepare() {
    if (!GraphicsInterface::HasVolumeTextures()) b_fallback = true;
    if (b_fallback && type == ShaderType::_3D) Fallback();
    Material* material = mat();
    if (material) CanvasMaterial::SetCurve(*material, b_sineWaveSoftness);
    return material;
}

void SkyCanvasTexture::Apply(float texture_a, float texture_b, float pivot) {
    Material* material = Prepare();
    if (!material) return;
    if (type == ShaderType::_3D) {
        CanvasMaterial::SetDepths(*material, tex3D, texture_a, texture_b);
    } else {
        const float b = texture_b > 1 ? texture_b - 1 : texture_b;
        CanvasMaterial::SetPictures(*material, CanvasPictures::At(l_tex2D_gen, texture_a),
                                    CanvasPictures::At(l_tex2D_gen, b));
    }
    f_current = pivot;
    CanvasMaterial::SetPivot(*material, pivot);
}

void SkyCanvasTexture::SetMaterial(int index) {
    i_current = index;
    try {
        const auto entry = static_cast<size_t>(index);
        f_current = l_values_pivot.at(entry).x;
        const Vec4 values = l_values_texture.at(entry);
        Material* material = Prepare();
        if (!material) return;
        if (type == ShaderType::_3D) {
            CanvasMaterial::SetDepths(*material, tex3D, values.x, values.y);
        } else {
            CanvasMaterial::SetPictures(*material, l_tex2D_gen.at(static_cast<size_t>(values.z)),
                                        l_tex2D_gen.at(static_cast<size_t>(values.w)));
        }
        CanvasMaterial::SetPivot(*material, f_current);
    } catch (const std::exception& problem) {
        KeshLogHelper::Log(fmt::format("error in SetMaterial,error is {}", problem.what()));
    }
}

void SkyCanvasTexture::UpdateMaterial(float y) {
    if (Material* material = mat()) CanvasMaterial::SetPivot(*material, y);
}

// --- transitions

void SkyCanvasTexture::Apply(float now, Vec2 /*center*/) {
    if (l_values_transition_time.empty()) return;
    current = std::fmod(now, 1.0f);
    const int transition = CanvasPictures::TransitionAt(l_values_transition_time, current);
    if (transition == i_last_transition) return;
    i_last_transition = transition;
    Transition(transition);
}

void SkyCanvasTexture::Transition(int index) {
    SetMaterial(index);
    const auto entry = static_cast<size_t>(index);
    if (entry >= l_values_pivot.size() || entry >= l_values_transition_duration.size()) return;
    const Vec4 pivot = l_values_pivot[entry];
    Tween::Float(pivot.x, pivot.y, l_values_transition_duration[entry], [this](float value) {
        f_current = value;
        UpdateMaterial(value);
    }).SetTarget(this);
}

// --- without 3D textures

void SkyCanvasTexture::Fallback() {
    type = ShaderType::_2D;
    l_tex2D_gen = CanvasPictures::Slices(tex3D.get(), i_tex2D_count, l_values_texture);
    tex3D.reset();
    if (l_tex2D_gen.size() >= 5) l_tex2D_gen.resize(l_tex2D_gen.size() - 3);
}

// --- editing

void SkyCanvasTexture::import() {
    if (!d_tester) return;
    l_values_pivot = d_tester->l_values;
    l_values_texture = d_tester->l_values_3D;
    l_values_transition_duration = d_tester->l_time;
    l_values_transition_time = d_tester->l_startTime;
}

void SkyCanvasTexture::ApplyCanvas(const std::vector<TexturePtr>& l_tex, float texture_a, float texture_b,
                                   float pivot) {
    l_tex2D_gen = l_tex;
    l_tex_hash.clear();
    Apply(texture_a, texture_b, pivot);
}

void SkyCanvasTexture::ApplyCanvas(float now, float currentTime, const Curve& curve,
                                   const std::vector<TexturePtr>& l_tex, std::vector<Vec4> values_texture,
                                   std::vector<Vec4> values_pivot, std::vector<float> values_transition_time,
                                   std::vector<float> values_transition_duration) {
    l_values_texture = std::move(values_texture);
    l_values_pivot = std::move(values_pivot);
    l_values_transition_time = std::move(values_transition_time);
    l_values_transition_duration = std::move(values_transition_duration);
    if (type == ShaderType::_2D) FillGaps(l_tex);
    if (!b_isPreview) return Apply(now, Vec2{});
    current = std::fmod(now, 1.0f);
    Preview(currentTime, curve);
}

// If the pictures haven't changed, keeps the calculated ones between them.
void SkyCanvasTexture::FillGaps(const std::vector<TexturePtr>& l_tex) {
    const auto isSame = [](const Texture* known, const TexturePtr& given) { return known == given.get(); };
    if (!l_tex.empty() && std::equal(l_tex_hash.begin(), l_tex_hash.end(), l_tex.begin(), l_tex.end(), isSame)) return;
    l_tex2D_gen = l_tex;
    l_tex_hash.clear();
    for (const TexturePtr& picture : l_tex) l_tex_hash.push_back(picture.get());

    size_t before = 0;  // index of the previous picture
    for (size_t i = 1; i < l_tex.size(); ++i) {
        if (!l_tex[i]) continue;
        for (size_t gap = before + 1; gap < i; ++gap) {
            const float share = static_cast<float>(gap - before) / static_cast<float>(i - before);
            l_tex2D_gen[gap] = d_gen(l_tex[before], l_tex[i], share);
        }
        before = i;
    }
}

void SkyCanvasTexture::Preview(float currentTime, const Curve& curve) {
    constexpr float SECONDS_OF_A_DAY = 120;
    if (l_values_transition_time.empty() || l_values_pivot.empty()) return;
    const int transition = CanvasPictures::TransitionAt(l_values_transition_time, current);
    SetMaterial(transition);
    const auto entry = static_cast<size_t>(transition);
    if (entry >= l_values_pivot.size() || entry >= l_values_transition_duration.size()) return;
    const float start = FindTimeInCurveWithValue(curve, l_values_transition_time[entry]);
    const float seconds = std::max(l_values_transition_duration[entry], 0.001f);
    const float way = Maths::Clamp01((currentTime - start) * SECONDS_OF_A_DAY / seconds);
    f_current = std::lerp(l_values_pivot[entry].x, l_values_pivot[entry].y, way);
    UpdateMaterial(f_current);
}

TexturePtr SkyCanvasTexture::d_gen(const TexturePtr& tex_a, const TexturePtr& tex_b, float f_mid_tex) {
    return CanvasPictures::Between(tex_a, tex_b, f_mid_tex);
}

float SkyCanvasTexture::FindTimeInCurveWithValue(const Curve& curve, float value) {
    float time = 0;
    while (curve.At(time) < value && time <= 1) time += 0.01f;
    return time;
}
