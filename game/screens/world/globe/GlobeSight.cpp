#include "game/screens/world/globe/GlobeSight.h"

#include "engine/scene/SceneObject.h"
#include "game/screens/world/globe/GlobeMaths.h"

namespace {

constexpr Colour DUSK{0.40f, 0.44f, 0.72f};  // must match the night colour in planet.glsl

}  // namespace

const Camera* GlobeSight::FindCamera() {
    for (const Camera* camera : Camera::All()) {
        if (camera->Sees(GlobeMaths::LAYER)) return camera;
    }
    return nullptr;
}

Colour GlobeSight::VisibleColour(Vec3 place) {
    const Camera* camera = FindCamera();
    if (!camera) return {};
    const SceneObject& eye = camera->Object();
    const float clear =
        GlobeMaths::Visibility(place, eye.Position()) * GlobeMaths::DistantViewOpacity(camera->f_fieldOfView);
    if (clear <= 0) return Colour{}.WithAlpha(0);
    const float lit =
        Maths::Clamp01((Maths::Dot(place.Normalised(), eye.Rotation() * GlobeMaths::SunDirection()) + 0.35f) / 0.75f);
    return Maths::Lerp(DUSK, Colour{}, Maths::SmoothStep(lit)).WithAlpha(clear);
}
