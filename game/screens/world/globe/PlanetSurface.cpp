#include "game/screens/world/globe/PlanetSurface.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "engine/scene/SceneObject.h"
#include "game/screens/world/globe/GlobeMaths.h"
#include "game/screens/world/globe/GlobeSight.h"

REGISTER_COMPONENT(PlanetSurface);

namespace {

constexpr float HALO = 1.13f;  // half the width of the quad, including the halo, at the distance of the whole view

TexturePtr ReadPicture(const char* name) {
    const auto file = Resources::FindFile(fmt::format("world/{}.png", name));
    if (!Ensure(file.has_value(), "globe: picture '{}' not found", name)) return nullptr;
    return Texture::FromFile(name, file->string(), {.b_hasMips = false, .b_repeats = true});
}

}  // namespace

void PlanetSurface::OnCreate() {
    m_ground = ReadPicture("planet");
    m_sky = ReadPicture("sky");
    SetSharedMaterial(std::make_shared<Material>("planet"));
    SharedMaterial()->SetTexture("sky", m_sky);
}

bool PlanetSurface::IsRead() const {
    if (!m_ground || !m_sky) return false;
    const bool isGroundRead = m_ground->IsRead();  // asks for both, so that they are read in parallel
    return m_sky->IsRead() && isGroundRead;
}

void PlanetSurface::OnFill(Geometry& geometry) {
    const Camera* camera = GlobeSight::Eye();
    if (!camera || !m_ground) return;
    const SceneObject& seeing = camera->Object();
    const Vec3 middle = Object().Position(), eye = seeing.Position() - middle;
    const Vec3 right = seeing.Rotation() * Vec3{1, 0, 0}, up = seeing.Rotation() * Vec3{0, 1, 0};

    geometry.SetTexture(m_ground);
    // An octagon: the empty corners of a square would cost rendering time.
    constexpr float SIDE = 0.41421356f;
    const Vec3 x = right * HALO, y = up * HALO;
    const auto addBand = [&](float low, float lowWidth, float high, float highWidth) {
        geometry.AddQuad({middle + y * low - x * lowWidth, middle + y * low + x * lowWidth,
                          middle + y * high + x * highWidth, middle + y * high - x * highWidth},
                         {Vec2{0, 1}, {1, 1}, {1, 0}, {0, 0}},
                         {geometry.TintColour(), geometry.TintColour(), geometry.TintColour(), geometry.TintColour()});
    };
    addBand(-1, SIDE, -SIDE, 1);
    addBand(-SIDE, 1, SIDE, 1);
    addBand(SIDE, 1, 1, SIDE);

    Material& material = *SharedMaterial();
    material.SetVector("eye", {eye.x, eye.y, eye.z, camera->PixelSize(eye.Length())});
    const Vec3 sun = seeing.Rotation() * GlobeMaths::Sun();
    material.SetVector("sun", {sun.x, sun.y, sun.z, 0});
    const Vec3 front = Object().Rotation() * GlobeMaths::Direction(0, 0);
    const float turn = std::atan2(front.x, -front.z) / (2 * Maths::PI);
    const float drift = float(std::fmod(Clock::GameTime() * double(f_cloudSpeed) / 360, 1.0));
    material.SetVector("turns", {turn, turn + drift, 0, GlobeMaths::Distance(camera->f_fieldOfView)});
}

void PlanetSurface::Bind(Binder& binder) {
    Drawable::Bind(binder);
    binder.Field("cloudSpeed", f_cloudSpeed);
}
