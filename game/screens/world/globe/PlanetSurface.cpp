#include "game/screens/world/globe/PlanetSurface.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "game/screens/world/globe/GlobeMaths.h"
#include "game/screens/world/globe/GlobeSight.h"

REGISTER_COMPONENT(PlanetSurface);

namespace {

constexpr float GLOW_RADIUS = 1.09f;  // radius of the planet with the glow around it

TexturePtr ReadPicture(const char* name) {
    const auto file = Resources::FindFile(fmt::format("world/{}.png", name));
    if (!Ensure(file.has_value(), "globe: picture '{}' not found", name)) return nullptr;
    return Texture::FromFile(name, file->string(), {.b_hasMips = false, .b_repeats = true});
}

Vec4 Vector(Vec3 v, float w = 0) { return {v.x, v.y, v.z, w}; }

// Half the side of a square around the planet, in pixels of the camera's picture; not larger than the picture.
float HalfSide(const Camera& camera, float distance) {
    constexpr float SIZE_STEP = 16;  // the texture of this size is kept while the camera moves a little
    const float half = GLOW_RADIUS / camera.PixelSize(distance) + 1;
    return std::min(std::ceil(half / SIZE_STEP) * SIZE_STEP, camera.TargetSize().y / 2);
}

}  // namespace

void PlanetSurface::OnCreate() {
    m_ground = ReadPicture("planet");
    m_clouds = ReadPicture("clouds");
    m_viewMaterial = std::make_shared<Material>("planetView");
    SetSharedMaterial(std::make_shared<Material>("planet"));
    SharedMaterial()->SetTexture("clouds", m_clouds);
}

void PlanetSurface::OnDisable() {
    Drawable::OnDisable();
    SharedMaterial()->SetTexture("view", nullptr);
    m_view.reset();
}

bool PlanetSurface::IsRead() const {
    if (!m_ground || !m_clouds) return false;
    const bool isGroundRead = m_ground->IsRead();  // asks for both, so that they are read in parallel
    return m_clouds->IsRead() && isGroundRead;
}

bool PlanetSurface::Upload() {
    if (!Window::IsOpen()) return true;  // nothing is drawn
    for (const TexturePtr& picture : {m_ground, m_clouds}) {
        if (picture->IsLoaded()) continue;
        picture->Handle();
        return false;
    }
    return true;
}

void PlanetSurface::DrawView(const Camera& camera, float half) {
    const SceneObject& seeing = camera.Object();
    const Vec3 eye = seeing.Position() - Object().Position();
    const float pixel = camera.PixelSize(eye.Length());
    const Vec3 right = seeing.Rotation() * Vec3{half * pixel, 0, 0}, up = seeing.Rotation() * Vec3{0, half * pixel, 0};
    const int side = Maths::RoundToInt(half * 2);
    if (!m_view || m_view->Width() != side) {
        m_view = std::make_shared<RenderTexture>("planet view", side, side, RenderTexture::Format{.b_isData = true});
        SharedMaterial()->SetTexture("view", m_view);
    }
    Fingerprint view;
    view.Add(eye);
    view.Add(right);
    view.Add(up);
    if (m_view->ContentFingerprint() == view) return;
    m_viewMaterial->SetVector("eye", Vector(eye, pixel));
    m_viewMaterial->SetVector("right", Vector(right));
    m_viewMaterial->SetVector("up", Vector(up));
    m_viewMaterial->SetVector("sun", Vector(seeing.Rotation() * GlobeMaths::SunDirection()));
    m_view->BeginDraw();
    Renderer::ReplacePicture(Texture::White(), m_viewMaterial.get());
    m_view->FinishDraw();
    m_view->SetContentFingerprint(view);
}

void PlanetSurface::OnFill(Geometry& geometry) {
    const Camera* camera = GlobeSight::FindCamera();
    if (!camera || !m_ground) return;
    const SceneObject& seeing = camera->Object();
    const Vec3 middle = Object().Position();
    const float distance = (seeing.Position() - middle).Length(), pixel = camera->PixelSize(distance);
    const float half = HalfSide(*camera, distance);
    DrawView(*camera, half);

    // A polygon around the planet: the empty corners of a square would cost rendering time.
    geometry.SetTexture(m_ground);
    constexpr int BANDS = 8;
    const float radius = std::min(GLOW_RADIUS / std::cos(Maths::PI / (2 * BANDS)) / pixel + 1, half * 1.5f);
    const Vec3 x = seeing.Rotation() * Vec3{pixel, 0, 0}, y = seeing.Rotation() * Vec3{0, pixel, 0};
    const Colour colour = geometry.TintColour();
    const auto corner = [&](int band, float side) -> Vec2 {
        const float angle = Maths::PI * (float(band) / BANDS - 0.5f);
        return Vec2{std::cos(angle) * side, std::sin(angle)} * radius;
    };
    for (int band = 0; band < BANDS; ++band) {
        const std::array<Vec2, 4> corners{corner(band, -1), corner(band, 1), corner(band + 1, 1), corner(band + 1, -1)};
        Geometry::Corners places;
        Geometry::Uvs uvs;
        for (size_t i = 0; i < corners.size(); ++i) {
            places[i] = middle + x * corners[i].x + y * corners[i].y;
            uvs[i] = corners[i] / (half * 2) + Vec2{0.5f, 0.5f};
        }
        geometry.AddQuad(places, uvs, {colour, colour, colour, colour});
    }

    const Vec3 front = Object().Rotation() * GlobeMaths::Direction(0, 0);
    const float turn = std::atan2(front.x, -front.z) / (2 * Maths::PI);
    const float drift = float(std::fmod(Clock::GameTime() * double(f_cloudSpeed) / 360, 1.0));
    SharedMaterial()->SetVector("turns",
                                {turn, turn + drift, 0, GlobeMaths::DistantViewOpacity(camera->f_fieldOfView)});
}

void PlanetSurface::Bind(Binder& binder) {
    Drawable::Bind(binder);
    binder.Field("cloudSpeed", f_cloudSpeed);
}
