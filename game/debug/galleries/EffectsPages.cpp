/*
 * Plays flying rewards and bursts between two markers, and connects a camera that redraws another
 * camera's picture in grey. On creation the flights page makes one button per model; a button
 * press or a call by name goes through Play to PlayOne, which takes a copy from a pool and starts
 * whichever effect component it carries. The pool treats an inactive copy as free, so activating
 * and deactivating copies also decides who may use them. The camera demo is separate and only
 * hands out textures during creation.
 */
#include "game/debug/galleries/EffectsPages.h"

#include "engine/data/Binder.h"
#include "engine/draw/Camera.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/board/effects/TrailVFX.h"
#include "game/ui/TrailRendererController.h"
#include "game/ui/TweenTransformVariant.h"
#include "game/ui/UIEngineRenderer.h"

REGISTER_COMPONENT(FlightsPage);
REGISTER_COMPONENT(BlitCameraDemo);

// --- FlightsPage

void FlightsPage::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("from", trans_from);
    binder.Field("to", trans_to);
    binder.Field("models", m_models);
    binder.Field("button", m_buttonTemplate);
    binder.Field("buttons", m_buttons);
    binder.Field("many", b_playsMany);
    binder.Method("Play", this, &FlightsPage::Play);
    binder.Method("SetMany", this, &FlightsPage::SetMany);
}

void FlightsPage::OnCreate() {
    for (SceneObject* model : m_models->Children()) {
        SceneObject& button = m_buttonTemplate->Copy(&m_buttons->Object(), false, true);
        button.SetName(model->Name());
        button.GetInChildren<Label>(true)->SetText(model->Name());
        button.Get<Button>()->onClick.Set([this, name = model->Name()] { Play(name); });
    }
    m_buttons->Reposition();
}

bool FlightsPage::Has(const std::string& name) const { return m_models && !name.empty() && m_models->Find(name); }

void FlightsPage::Play(std::string name) {
    constexpr int MODEL_COUNT = 18, IN_ROW = 6;
    constexpr float GAP = 0.13f;
    SceneObject* model = m_models->Find(name);
    if (!model) return;
    if (!b_playsMany) return PlayOne(*model, trans_from->Position(), trans_to->Position());
    for (int i = 0; i < MODEL_COUNT; ++i) {
        // Three rows of six starting points, centred on the marker in x: index 0 gives (-0.325, 0)
        // and index 17 gives (0.325, 0.26). All eighteen still aim at the same target.
        const Vec3 place{(static_cast<float>(i % IN_ROW) - 2.5f) * GAP, static_cast<float>(i / IN_ROW) * GAP, 0};
        PlayOne(*model, trans_from->Position() + place, trans_to->Position());
    }
}

// Reuses an inactive object or creates one.
SceneObject& FlightsPage::TakeCopy(SceneObject& model) {
    // The pool is kept per model name and grows only when no copy is inactive. A copy must be
    // active before the next call, or a loop of eighteen would get the same object each time.
    std::vector<Ref<SceneObject>>& copies = d_copies[model.Name()];
    for (const Ref<SceneObject>& copy : copies) {
        if (copy && !copy->IsActiveSelf()) return *copy;
    }
    copies.push_back(&model.Copy(&Object(), false, false));
    return *copies.back();
}

void FlightsPage::PlayOne(SceneObject& model, Vec3 from, Vec3 to) {
    constexpr float BURST_SECONDS = 1.2f;
    SceneObject& copy = TakeCopy(model);
    if (auto* flight = copy.Get<TrailVFX>()) {
        if (flight->anim) {
            copy.SetActive(true);  // in use
            return flight->Play(from, to);
        }
        // An effect without an anim is shown halfway between the two points instead of travelling.
        flight->Show((from + to) * 0.5f);
        return flight->PlayOnce(to, BURST_SECONDS);
    }
    auto* tweener = copy.Get<TweenTransformVariant>();
    if (!tweener) return;
    tweener->from = trans_from;
    tweener->to = trans_to;
    copy.SetPosition(from);
    copy.SetActive(true);
    if (auto* trails = copy.Get<TrailRendererController>()) {
        trails->CollectTrail();
        trails->AddTrail();
    }
    // Deactivating the copy returns it to the pool. The capture refers to the scene object itself,
    // not to a local variable, so it stays usable after this method returns.
    tweener->onFinished.Set([&copy] { copy.SetActive(false); });
    tweener->ResetToBeginning();
    tweener->PlayForward();
}

// --- BlitCameraDemo

void BlitCameraDemo::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("source", m_source);
    binder.Field("output", m_output);
    binder.Field("before", m_before);
    binder.Field("after", m_after);
}

void BlitCameraDemo::OnCreate() {
    static constexpr int SIZE = 256;
    // The weights add up to 1, so white stays white, while pure green becomes a grey of 0.6. The
    // shader is registered before the material below asks for it by name.
    Material::RegisterShader("grey", R"(
vec4 Shade(vec2 uv, vec4 colour) {
    vec4 pixel = Picture(uv);
    return vec4(vec3(dot(pixel.rgb, vec3(0.3, 0.6, 0.1))), pixel.a);
})");
    const auto picture = [](const char* name) {
        return std::make_shared<RenderTexture>(name, SIZE, SIZE, RenderTexture::Format{});
    };
    auto *source = m_source->Get<Camera>(), *output = m_output->Get<Camera>();
    source->SetTarget(picture("blit source"));
    output->SetTarget(picture("blit output"));
    m_before->SetTexture(source->Target());
    m_after->SetTexture(output->Target());
    auto* blit = m_output->Get<BlitCamera>();
    // The source camera's texture is used twice: as the picture before the change and as the input
    // of the blit.
    blit->rt = source->Target();
    blit->mat = std::make_shared<Material>("grey");
}
