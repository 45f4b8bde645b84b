#include "game/screens/world/globe/Vehicle.h"

#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/SceneObject.h"
#include "game/screens/world/globe/Earth.h"
#include "game/screens/world/globe/GlobeMaths.h"
#include "game/screens/world/globe/GlobeSight.h"
#include "game/screens/world/globe/PortPoint.h"

REGISTER_COMPONENT(Vehicle);

namespace {

constexpr double VEHICLE_FADE_SECONDS = 0.5, LIFT_SECONDS = 1, REMOVAL_DELAY = 1.1;
constexpr float MIN_DISTANCE = 0.0001f;     // below this distance the direction would be unstable
constexpr float SHADOW_RADIUS = 1.002f;     // slightly above the ground
constexpr float MIN_SUN_STEEPNESS = 0.35f;  // limits the length of shadows near the edge of the globe

}  // namespace

Vehicle::Vehicle() {
    static const MaterialPtr fading = std::make_shared<Material>("vehicle");
    m_transparent = fading;
}

void Vehicle::setCourse(PortPoint& start, PortPoint& end) {
    startPoint = &start;
    endPoint = &end;
    const Earth* earth = Earth::Instance;
    if (refPos && earth && earth->container_itemsGenerated) refPos->SetParent(earth->container_itemsGenerated.Get());
}

void Vehicle::depart() {
    if (!startPoint || !endPoint) return Object().Destroy();
    fade(true);
    const bool isSeen = Object().IsActiveInHierarchy();
    if (isSeen) lift(false, 0);
    _speed = Random::Effects().Float(speed_min, speed_max);
    if (refPos) refPos->SetPosition(Object().Position());
    const float angle = Maths::Angle(startPoint->Object().Position(), endPoint->Object().Position());
    const double seconds = _speed > 0 ? double(angle / _speed) : 0;
    Tween::Float(0, 1, seconds, [this](float part) { MoveTo(part); })
        .SetEase(Ease::Linear)
        .SetTarget(this)
        .OnComplete([this] { arrive(); });
    if (isSeen) lift(true, seconds - LIFT_SECONDS);
}

void Vehicle::MoveTo(float part) {
    if (!startPoint || !endPoint) return;
    Object().SetPosition(Maths::Slerp(startPoint->Object().Position(), endPoint->Object().Position(), part));
    if (!refPos) return;
    const Vec3 heading = Object().Position() - refPos->Position();
    if (heading.Length() > MIN_DISTANCE)
        Object().SetRotation(Quat::LookAlong(heading, Object().Rotation() * Vec3{0, 1, 0}));
    refPos->SetPosition(Object().Position());
}

// The height of the body during take-off, flight and landing.
void Vehicle::lift(bool reversed, double delay) {
    if (!airType || !body) return;
    const auto height = [this] { return body ? body->LocalPosition().y : 0; };
    const auto setHeight = [this](float y) {
        if (body) body->SetLocalPosition({body->LocalPosition().x, y, body->LocalPosition().z});
    };
    if (!reversed) setHeight(height() + bodyOffsetY);
    const float target = reversed ? bodyOffsetY : Random::Effects().Float(lift_min, lift_max);
    Tween::Float(height, setHeight, target, LIFT_SECONDS).SetTarget(this).SetDelay(std::max(delay, 0.0));
}

void Vehicle::fade(bool fadeIn) {
    for (const Ref<Drawable>& render : renders) {
        if (!render) continue;
        const MaterialPtr material = m_transparent->Copy();
        render->SetSharedMaterial(material);
        const auto show = [material](float alpha) { material->SetColour("_Color", Colour{}.WithAlpha(alpha)); };
        show(fadeIn ? 0 : 1);
        Tween tween = Tween::Float(fadeIn ? 0 : 1, fadeIn ? 1 : 0, VEHICLE_FADE_SECONDS, show).SetTarget(this);
        if (fadeIn)
            tween.OnComplete([this, render] {
                if (render) render->SetSharedMaterial(m_opaque);
            });
    }
}

void Vehicle::arrive() {
    fade(false);
    CallLater("remove", REMOVAL_DELAY, [this] { remove(); });  // also if ships and planes are disabled meanwhile
}

void Vehicle::remove() {
    if (refPos) refPos->Destroy();
    Object().Destroy();
}

void Vehicle::OnLateFrame() {
    const Colour seen = GlobeSight::VisibleColour(Object().Position().Normalised());
    for (const Ref<Drawable>& render : renders) {
        if (render) render->SetColour(seen);
    }
    if (shadow && body && seen.a > 0) CastShadow();
}

void Vehicle::CastShadow() {
    const Camera* camera = GlobeSight::FindCamera();
    if (!camera) return;
    const Vec3 sun = camera->Object().Rotation() * GlobeMaths::SunDirection();
    const Vec3 place = body->Position();
    const float height = std::max(place.Length() - SHADOW_RADIUS, 0.0f);
    const float steepness = std::max(Maths::Dot(place.Normalised(), sun), MIN_SUN_STEEPNESS);
    shadow->SetPosition((place - sun * (height / steepness)).Normalised() * SHADOW_RADIUS);
}

void Vehicle::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(startPoint);
    FIELD(endPoint);
    FIELD(body);
    FIELD(shadow);
    FIELD(refPos);
    FIELD(renders);
    FIELD(airType);
    FIELD(bodyOffsetY);
    FIELD(lift_min);
    FIELD(lift_max);
    FIELD(speed_min);
    FIELD(speed_max);
}
