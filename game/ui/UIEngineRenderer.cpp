/*
 * Lets a renderer that isn't a widget, such as a particle system, take part in the UI by giving it
 * order, clipping and colours just before it is drawn. OnCreate fills l_materials, OnEnable hooks
 * the renderer's OnWillDraw, and from there OnWillRenderObject applies the clipping first and the
 * order and colours second. The clipping handlers listen to static DrawCall events and write to
 * the same l_materials, so they have no effect while that list is empty. Two smaller components
 * follow: one blends a colour into a sprite, the other adds a drawing pass to a camera.
 */
#include "game/ui/UIEngineRenderer.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/draw/Camera.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "game/ui/LayoutAdapters.h"

REGISTER_COMPONENT(UIEngineRenderer);
REGISTER_COMPONENT(SpriteBlendRenderer);
REGISTER_COMPONENT(BlitCamera);

namespace {

constexpr float MIN_EXTENT = 0.0001f;  // smaller areas show nothing, and would cause a division by zero

// The sign of larger values is kept, so a mirrored extent stays mirrored: -3 remains -3, but
// -0.00005 becomes 0.0001.
float Extent(float length) { return std::abs(length) < MIN_EXTENT ? MIN_EXTENT : length; }

// The area's z and w are half sizes. A half width of 200 with a softness of 20 gives a sharpness
// of 10; without softness there is nothing to divide by and the fixed value is used.
Vec2 SharpnessOf(const DrawCall::Clipping& clipping) {
    constexpr float HARD_EDGE_SHARPNESS = 1000;
    const auto of = [](float extent, float softness) {
        return softness > 0 ? Extent(extent) / softness : HARD_EDGE_SHARPNESS;
    };
    return {of(clipping.v4_area.z, clipping.v2_softness.x), of(clipping.v4_area.w, clipping.v2_softness.y)};
}

// Scale and offset that map world positions to -1..1.
Vec4 WorldRange(const SceneObject& panel, const Vec4& area) {
    // A world position p is mapped by p * scale + offset. With the middle at 3 and a half width of
    // 2, the scale is 0.5 and the offset -1.5, so 5 becomes 1 and 1 becomes -1.
    const Vec3 middle = panel.PointToWorld({area.x, area.y, 0});
    const Vec3 extent = panel.VectorToWorld({area.z, area.w, 0});
    const float x = Extent(extent.x), y = Extent(extent.y);
    return {-middle.x / x, -middle.y / y, 1 / x, 1 / y};
}

// Default values: an unset property must not make the picture black.
void AddDefaults(Material& material) {
    for (const std::string& colour : {UIEngineRenderer::id_Tint, UIEngineRenderer::id_Panel}) {
        if (!material.Has(colour)) material.SetColour(colour, {});
    }
    if (!material.Has(UIEngineRenderer::id_Blend)) material.SetColour(UIEngineRenderer::id_Blend, {0, 0, 0, 0});
    if (!material.Has(UIEngineRenderer::id_Gamma)) material.SetFloat(UIEngineRenderer::id_Gamma, 1);
}

}  // namespace

void UIEngineRenderer::Bind(Binder& binder) {
    Widget::Bind(binder);
    FIELD(b_setRenderQueueOnly);
    FIELD(b_useSharedMaterial);
    FIELD(b_useSharedMaterialForParticleSystem);
    binder.Field("shader", s_shader);
}

// --- materials

Drawable* UIEngineRenderer::cachedRenderer() {
    // A failed search isn't remembered, so a renderer added later is still found. Widgets are
    // skipped because this component is one itself.
    if (mRenderer) return mRenderer;
    for (Drawable* drawable : Object().GetAll<Drawable>()) {
        if (dynamic_cast<Widget*>(drawable)) continue;
        mRenderer = drawable;
        break;
    }
    return mRenderer;
}

MaterialPtr UIEngineRenderer::material() {
    // InitMats is tried again on each call until the renderer has a material. A private copy is
    // also put back on the renderer, in case other code has replaced it.
    if (l_materials.empty()) InitMats();
    if (l_materials.empty()) return nullptr;
    if (!b_useSharedMaterial && mRenderer) mRenderer->SetSharedMaterial(l_materials.front());
    return l_materials.front();
}

std::string UIEngineRenderer::shader() {
    const MaterialPtr first = material();
    return first ? first->Shader() : "";
}

void UIEngineRenderer::InitMats() {
    Drawable* renderer = cachedRenderer();
    if (!renderer) return;
    if (!renderer->SharedMaterial() && !s_shader.empty())
        renderer->SetSharedMaterial(std::make_shared<Material>(s_shader));
    if (!renderer->SharedMaterial()) return;

    const bool isParticles = dynamic_cast<ParticleSystem*>(renderer);
    // This changes the field itself, so OnCreate, OnWillRenderObject and material() follow the
    // same choice afterwards.
    if (b_useSharedMaterialForParticleSystem && isParticles && !Object().Get<WidgetDepthOffset>())
        b_useSharedMaterial = true;
    if (b_useSharedMaterial) {
        l_materials = {renderer->SharedMaterial()};
    } else {
        DestroyMats();
        // Both lists hold the same copy, so writes through l_materials reach what the renderer
        // draws and leave the original material untouched.
        l_materials = l_instancedMaterials = {renderer->SharedMaterial()->Copy()};
        renderer->SetSharedMaterial(l_materials.front());
    }
    AddDefaults(*l_materials.front());
    renderer->SetObeysPanel(false);  // the material clips and fades instead
}

void UIEngineRenderer::DestroyMats() { l_instancedMaterials.clear(); }

// cachedRenderer() has to come first in the condition, because it fills mRenderer.
void UIEngineRenderer::debug() { Log::Error("{}", cachedRenderer() && mRenderer->SharedMaterial() ? 1 : 0); }

// --- lifetime

void UIEngineRenderer::OnCreate() {
    Widget::OnCreate();
    mRenderer = nullptr;
    l_materials.clear();
    // Must precede the test below: InitMats may switch b_useSharedMaterial on, and shared
    // materials get no clipping handlers.
    InitMats();
    if (b_useSharedMaterial) return;
    // The events are static and also report the draw calls of other widgets, which the handlers
    // reject with IsOf.
    DrawCall::OnSetClipping.Add(this, &UIEngineRenderer::onSetClipping);
    DrawCall::OnSetTextureClipping.Add(this, &UIEngineRenderer::onSetTextureClipping);
}

void UIEngineRenderer::OnDestroy() {
    DestroyMats();
    if (!b_useSharedMaterial) {
        DrawCall::OnSetClipping.Remove(this);
        DrawCall::OnSetTextureClipping.Remove(this);
    }
    Widget::OnDestroy();
}

void UIEngineRenderer::OnEnable() {
    Widget::OnEnable();
    if (cachedRenderer()) mRenderer->OnWillDraw.Add(this, &UIEngineRenderer::OnWillRenderObject);
}

void UIEngineRenderer::OnDisable() {
    if (mRenderer) mRenderer->OnWillDraw.Remove(this);
    Widget::OnDisable();
}

// --- before each frame is drawn

std::optional<DrawCall> UIEngineRenderer::drawCall() {
    return IsActiveAndEnabled() ? std::optional<DrawCall>(*this) : std::nullopt;
}

void UIEngineRenderer::OnWillRenderObject() {
    const std::optional<DrawCall> own = drawCall();
    if (!own) return;
    if (!b_useSharedMaterial && !own->Panel().Clips()) {
        // The handlers leave this property at 1, 2 or -1. Without the reset, a material would stay
        // clipped after its panel has stopped clipping.
        for (const MaterialPtr& one : l_materials) one->SetFloat(id_Clip, 0);
    }
    own->ApplyClipping();
    onDrawCallRender();
}

void UIEngineRenderer::onDrawCallRender() {
    const std::optional<DrawCall> own = drawCall();
    if (!own || !mRenderer) return;
    // Both use the panel's depth, because they share the object.
    renderQueue = own->FinalRenderQueue();
    mRenderer->SetOrder(renderQueue);
    if (b_setRenderQueueOnly) return;
    for (const MaterialPtr& one : l_materials) {
        one->SetColour(id_Blend, own->BlendColour());
        one->SetFloat(id_Gamma, own->Gamma());
        // The colour's own alpha is replaced by FinalAlpha(). Writing it before each draw lets the
        // picture follow a fade.
        one->SetColour(id_Tint, GetColour().WithAlpha(FinalAlpha()));
    }
}

// --- clipping

void UIEngineRenderer::onSetClipping(const DrawCall& from, const DrawCall::Clipping& clipping) {
    if (!from.IsOf(*this)) return;
    const SceneObject& panel = *from.Panel().Object();
    const Vec2 sharpness = SharpnessOf(clipping);
    // The sine and cosine belong to the negated angle: an f_angle of 90 gives -1 and 0.
    const float angle = -clipping.f_angle * Maths::RADIANS_PER_DEGREE;
    const Vec4 arguments{sharpness.x, sharpness.y, std::sin(angle), std::cos(angle)};
    const bool isTurned = panel.Rotation().ToEuler().z > 1;

    // The area's corners: A top left, B top right, D bottom left.
    const Vec4& area = clipping.v4_area;
    const Vec2 half{Extent(area.z), Extent(area.w)};
    // Unit vectors along the turned area's sides. With an f_angle of 0 they are (1, 0) and (0, 1);
    // an area at the origin with half sizes 2 and 1 then has A at (-2, 1), AB = (4, 0) and AD =
    // (0, -2), if the panel itself isn't moved or scaled.
    const Vec2 right{std::cos(angle), -std::sin(angle)}, up{-right.y, right.x};
    const auto corner = [&](float x, float y) {
        const Vec2 place = Vec2{area.x, area.y} + right * (half.x * x) + up * (half.y * y);
        return Vec2(panel.PointToWorld(Vec3(place)));
    };
    const Vec2 a = corner(-1, 1), ab = corner(1, 1) - a, ad = corner(-1, -1) - a;

    // Mode 2 describes the area by a corner and two sides, mode 1 by a range along the world axes.
    // The names of the range and argument properties come with the clipping and aren't fixed here.
    for (const MaterialPtr& one : l_materials) {
        one->SetFloat(id_Clip, isTurned ? 2 : 1);
        one->SetVector(clipping.s_arguments, arguments);
        if (isTurned) {
            one->SetVector(id_v2_ABAD, {ab.x, ab.y, ad.x, ad.y});
            // The squared side lengths are 16 and 4 in the example above. They allow a test
            // without division: a point P is inside the rectangle if AP·AB lies in 0..AB·AB and
            // AP·AD in 0..AD·AD.
            one->SetVector(id_v2_A_f_ABAB_ADAD, {a.x, a.y, ab.x * ab.x + ab.y * ab.y, ad.x * ad.x + ad.y * ad.y});
        } else {
            one->SetVector(clipping.s_range, WorldRange(panel, area));
        }
    }
}

void UIEngineRenderer::onSetTextureClipping(const DrawCall& from, const DrawCall::Clipping& clipping) {
    if (!from.IsOf(*this)) return;
    for (const MaterialPtr& one : l_materials) {
        // Mode -1 stands for clipping by a texture. It needs the range and the picture, but
        // neither sharpness nor angle.
        one->SetFloat(id_Clip, -1);
        one->SetVector(clipping.s_range, WorldRange(*from.Panel().Object(), clipping.v4_area));
        one->SetTexture(id_ClipTex, clipping.m_texture);
    }
}

// --- SpriteBlendRenderer

void SpriteBlendRenderer::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(blendColor);
}

void SpriteBlendRenderer::OnEnable() {
    spr = Object().Get<SpriteRenderer>();
    // The handler is added only if a sprite was found, which is why OnWillRenderObject uses spr
    // without a test.
    if (spr) spr->OnWillDraw.Add(this, &SpriteBlendRenderer::OnWillRenderObject);
}

void SpriteBlendRenderer::OnDisable() {
    if (spr) spr->OnWillDraw.Remove(this);
}

// Sprites without a material support blend colours themselves and stay in their batch.
void SpriteBlendRenderer::OnWillRenderObject() {
    if (spr->SharedMaterial())
        spr->OwnMaterial().SetColour(UIEngineRenderer::id_Blend, blendColor);
    else
        spr->SetBlendColour(blendColor);
}

// --- BlitCamera

void BlitCamera::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(cam);
}

void BlitCamera::OnEnable() {
    if (!cam) cam = Object().Get<Camera>();
    if (!cam) return;
    // The pass is registered under this component, and OnDisable removes it by the same key.
    cam->AddPass({this,
                  [this](Camera&, const TexturePtr&) {
                      // Both members are read when the pass runs, so they can be exchanged while
                      // the component is enabled. Without rt nothing is drawn.
                      if (rt) Renderer::DrawPicture(rt, mat.get());
                  },
                  [this](Fingerprint& picture) {
                      // The fingerprint covers the same two inputs that the drawing uses; a
                      // further input would have to be described here as well.
                      if (rt) rt->Describe(picture);
                      if (mat) mat->Describe(picture);
                  }});
}

void BlitCamera::OnDisable() {
    if (cam) cam->RemovePasses(this);
}
