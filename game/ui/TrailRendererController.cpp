#include "game/ui/TrailRendererController.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(TrailRendererItem);
REGISTER_COMPONENT(TrailRendererController);

void TrailRendererItem::SetTrail(const Trail& model) {
    widthCurve = model.m_width;
    time = model.f_seconds;
    minVertexDistance = model.f_minDistance;
    startWidth = model.StartWidth();
    endWidth = model.EndWidth();
    colorGradient = model.m_gradient;
    textureMode = model.m_textureMode;
    sortingOrder = model.Order();
}

void TrailRendererItem::AddTrail(const MaterialPtr& material) {
    constexpr float WIDTH = 0.03f;
    if (Object().Get<Trail>()) return;
    Trail& trail = Object().Add<Trail>();
    trail.SetSharedMaterial(material);
    trail.f_seconds = time;
    trail.m_width = Curve{{{0, WIDTH, 0, 0}, {1, 0, 0, 0}}};
    trail.f_widthMultiplier = WIDTH;
    trail.f_minDistance = minVertexDistance;
    trail.m_gradient = colorGradient;
    trail.m_textureMode = textureMode;
    trail.SetStartWidth(WIDTH);
    trail.SetEndWidth(0);
    trail.SetOrder(sortingOrder);
}

void TrailRendererController::CollectTrail() {
    const size_t count = std::min(trailObjs.size(), trail_forCopy.size());
    for (size_t i = 0; i < count && trail_forCopy[i]; ++i) {
        auto* item = trailObjs[i] ? trailObjs[i]->Get<TrailRendererItem>() : nullptr;
        if (item) item->SetTrail(*trail_forCopy[i]);
    }
}

void TrailRendererController::AddTrail() {
    for (const Ref<SceneObject>& object : trailObjs) {
        auto* item = object ? object->Get<TrailRendererItem>() : nullptr;
        if (item) item->AddTrail(defaultMat);
    }
}

void TrailRendererController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(trailObjs);
    FIELD(trail_forCopy);
}
