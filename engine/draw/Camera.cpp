/*
 * Keeps the enabled cameras in one list sorted by depth, and converts between world, clip,
 * viewport and screen positions. ToClip builds the matrix that WorldToViewport also uses, while
 * ViewportToWorld computes the reverse directly instead of inverting it. The two must therefore
 * agree on half height, aspect ratio and viewing direction.
 */
#include "engine/draw/Camera.h"

#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(Camera);

namespace {

std::vector<Camera*>& Cameras() {
    // Never deleted, so that cameras destroyed at program exit can still remove themselves.
    static auto* cameras = new std::vector<Camera*>();
    return *cameras;
}

Vec2 ScreenSize() { return {float(Screen::Width()), float(Screen::Height())}; }

void SortCameras() {
    // Stable, so cameras of equal depth keep their order in the list.
    std::stable_sort(Cameras().begin(), Cameras().end(),
                     [](const Camera* a, const Camera* b) { return a->Depth() < b->Depth(); });
}

}  // namespace

std::optional<PixelView> PixelView::Of(const Camera& camera) {
    if (camera.b_isPerspective || camera.Object().Rotation() != Quat{}) return std::nullopt;
    // The distance is irrelevant here, because the pixel size of an orthographic camera doesn't
    // depend on it.
    return PixelView{camera.VisibleArea(), camera.PixelSize(1)};
}

Rect PixelView::PixelsOf(const Rect& world) const {
    // Rounds outwards before adding the margin. With 0.5 units per pixel and a visible area from
    // -1, x from 0 to 0.75 gives left 1 and right 5, so a width of 4.
    const float left = std::floor((world.x - m_visibleArea.x) / f_pixel) - 1;
    const float low = std::floor((world.y - m_visibleArea.y) / f_pixel) - 1;
    const float right = std::ceil((world.Right() - m_visibleArea.x) / f_pixel) + 1;
    const float top = std::ceil((world.Top() - m_visibleArea.y) / f_pixel) + 1;
    return {left, low, right - left, top - low};
}

const std::vector<Camera*>& Camera::All() { return Cameras(); }

Camera* Camera::Main() {
    for (Camera* camera : Cameras()) {
        if (camera->Object().Tag() == "MainCamera") return camera;
    }
    return Cameras().empty() ? nullptr : Cameras().front();
}

void Camera::OnEnable() {
    // Prevents a second entry if the camera is already listed.
    std::erase(Cameras(), this);
    Cameras().push_back(this);
    SortCameras();
}

void Camera::OnDisable() { std::erase(Cameras(), this); }

// The depth may have been changed through its bound field, without SetDepth.
void Camera::OnFieldsChanged() { SortCameras(); }

void Camera::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("depth", f_depth);
    binder.Field("layers", i_layerMask);
    binder.Field("clear", m_clear);
    binder.Field("background", m_background);
    binder.Field("halfHeight", f_halfHeight);
    binder.Field("isPerspective", b_isPerspective);
    binder.Field("fieldOfView", f_fieldOfView);
    binder.Field("near", f_near);
    binder.Field("far", f_far);
}

void Camera::SetDepth(float depth) {
    if (f_depth == depth) return;
    f_depth = depth;
    // Reorders the list that All() returns by reference, so don't change depths while iterating
    // over it.
    SortCameras();
}

void Camera::RemovePasses(const void* owner) {
    std::erase_if(l_passes, [owner](const Pass& pass) { return pass.m_owner == owner; });
}

Vec2 Camera::TargetSize() const { return m_target ? m_target->Size() : ScreenSize(); }

float Camera::PixelSize(float distance) const {
    const float half =
        b_isPerspective ? std::tan(f_fieldOfView * Maths::RADIANS_PER_DEGREE / 2) * distance : f_halfHeight;
    // A half height of 1 on a target 720 pixels high gives 2 / 720, about 0.0028 units per pixel.
    // The minimum avoids dividing by zero.
    return 2 * half / std::max(TargetSize().y, 1.0f);
}

Camera::Matrix Camera::ToClip() const {
    const Vec2 size = TargetSize();
    const float aspect = size.y > 0 ? size.x / size.y : 1;
    const Quat turn = Object().Rotation();
    const Vec3 right = turn * Vec3{1, 0, 0}, up = turn * Vec3{0, 1, 0}, ahead = turn * Vec3{0, 0, 1};
    const Vec3 eye = Object().Position();

    // For perspective, this is the half height at distance 1; the later division by w, the
    // distance ahead, scales it to other distances.
    const float height = b_isPerspective ? std::tan(f_fieldOfView * Maths::RADIANS_PER_DEGREE / 2) : f_halfHeight;
    const Vec3 x = right / (height * aspect), y = up / height;
    // With an orthographic projection, nothing is clipped at the near or far plane: z only sorts objects with depth.
    const float depthScale = b_isPerspective ? (f_far + f_near) / (f_far - f_near) : 1 / f_far;
    // Maps the near plane to -1 and the far plane to 1 after the division by w. At the near
    // distance n, z is -n and w is n.
    const float depthShift = b_isPerspective ? -2 * f_far * f_near / (f_far - f_near) : 0;
    const Vec3 z = ahead * depthScale;
    const Vec3 w = b_isPerspective ? ahead : Vec3{};
    // Listed column by column. The last four values move the camera's position to the origin.
    return {x.x,
            y.x,
            z.x,
            w.x,
            x.y,
            y.y,
            z.y,
            w.y,
            x.z,
            y.z,
            z.z,
            w.z,
            -Maths::Dot(x, eye),
            -Maths::Dot(y, eye),
            depthShift - Maths::Dot(z, eye),
            b_isPerspective ? -Maths::Dot(w, eye) : 1};
}

Vec2 Camera::WorldToViewport(Vec3 place) const {
    const Matrix m = ToClip();
    const auto row = [&](size_t i) { return m[i] * place.x + m[i + 4] * place.y + m[i + 8] * place.z + m[i + 12]; };
    // Avoids dividing by zero for places level with a perspective camera. Behind it, w is
    // negative, so results there are mirrored and not usable as positions.
    const float w = std::abs(row(3)) > 1e-6f ? row(3) : 1e-6f;
    return {(row(0) / w + 1) / 2, (row(1) / w + 1) / 2};
}

Vec2 Camera::WorldToScreen(Vec3 place) const { return WorldToViewport(place) * ScreenSize(); }

Vec3 Camera::ScreenToWorld(Vec2 pixel, float distance) const {
    const Vec2 screen = ScreenSize();
    if (screen.x <= 0 || screen.y <= 0) return Object().Position();
    return ViewportToWorld({pixel.x / screen.x, pixel.y / screen.y}, distance);
}

Vec3 Camera::ViewportToWorld(Vec2 place, float distance) const {
    const Vec2 size = TargetSize();
    if (size.x <= 0 || size.y <= 0) return Object().Position();
    // From 0..1 to -1..1, with the centre of the view at 0.
    const Vec2 at = place * 2 - Vec2{1, 1};
    const float height =
        b_isPerspective ? std::tan(f_fieldOfView * Maths::RADIANS_PER_DEGREE / 2) * distance : f_halfHeight;
    const Vec3 seen{at.x * height * size.x / size.y, at.y * height, distance};
    return Object().Position() + Object().Rotation() * seen;
}

Rect Camera::VisibleArea() const {
    // Distance 0 suits an orthographic camera, where it doesn't affect x and y without rotation.
    // With perspective, all corners would coincide with the camera's position.
    const Vec2 corners[4] = {ViewportToWorld({0, 0}, 0), ViewportToWorld({1, 0}, 0), ViewportToWorld({1, 1}, 0),
                             ViewportToWorld({0, 1}, 0)};
    Vec2 low = corners[0], high = corners[0];
    for (const Vec2 corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}
