#include "game/screens/world/globe/GlobeSimulator.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "game/screens/world/globe/Earth.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/screens/world/globe/PlanetSurface.h"

REGISTER_COMPONENT(GlobeSimulator);

namespace {

constexpr float MAX_TEXTURE_SIDE = 1100, MAX_DIRECT_SIDE = 2200;
constexpr float MIN_SIZE_CHANGE = 0.15f;  // if the size changes by less than this share, the texture is kept

// The planet's centre must be at the edge of a pixel.
float RoundUpToEven(float pixels) { return std::ceil(pixels / 2) * 2; }

}  // namespace

void GlobeSimulator::OnCreate() {
    if (Instance) return Object().Destroy();
    Instance = this;
}

void GlobeSimulator::OnDestroy() {
    if (Instance == this) Instance = nullptr;
}

void GlobeSimulator::OnEnable() {
    StopCalls("SwitchOff");
    SetWorldActive(true);
}

// Renders once more at the end of this frame, so that the image matches the map that fades in over it.
void GlobeSimulator::OnDisable() {
    if (cam) cam->b_holdsPicture = cam->b_drawsDirectly = false;
    CallLater("SwitchOff", 0, [this] {
        RenderToTexture();
        SetWorldActive(false);
    });
}

void GlobeSimulator::RenderToTexture() {
    if (!cam || !HasPicture() || !Window::IsOpen()) return;
    cam->SetEnabled(true);
    Renderer::Draw(*cam);
}

void GlobeSimulator::SetWorldActive(bool on) {
    if (world) world->SetActive(on);
    if (cam) cam->SetEnabled(on && b_isReady);
}

void GlobeSimulator::OnLateFrame() {
    if (!cam) return;
    const float wanted = std::exchange(f_wantedSide, 0.0f), lastWanted = std::exchange(f_lastWantedSide, wanted);
    if (!b_isReady) Prepare(wanted > 0);
    cam->SetEnabled(b_isReady && wanted > 0);
    if (!cam->IsEnabled()) return;
    ChooseRate(wanted);
    cam->b_drawsDirectly = !IsFlying() && wanted == lastWanted && wanted <= MAX_DIRECT_SIDE;
    FitPicture(wanted);
}

// The title doesn't wait for the globe's pictures: they are read in the background, and only uploaded when it is shown.
void GlobeSimulator::Prepare(bool isShown) {
    PlanetSurface* surface = world ? world->GetInChildren<PlanetSurface>() : nullptr;
    b_isReady = surface && surface->IsRead() && isShown && surface->Upload();
}

void GlobeSimulator::FitPicture(float wanted) {
    const float present = m_picture ? m_picture->Size().x : 0;
    // Half the resolution while the camera moves, when details aren't visible.
    const float side = cam->b_drawsDirectly ? wanted : std::min(wanted, MAX_TEXTURE_SIDE) * (IsFlying() ? 0.5f : 1);
    if (std::abs(RoundUpToEven(side) - present) <= (cam->b_drawsDirectly ? 0 : present * MIN_SIZE_CHANGE)) return;
    m_picture = std::make_shared<RenderTexture>("globe", int(RoundUpToEven(side)), int(RoundUpToEven(side)),
                                                RenderTexture::Format{});
    cam->SetTarget(m_picture);
}

bool GlobeSimulator::IsFlying() {
    const GeoCamController* flight = GeoCamController::Instance;
    return flight && (!flight->IsIdle() || !flight->isDistantView());
}

// The slowly rotating globe is only rendered again when its surface has moved visibly, except during camera flights and
// touches.
void GlobeSimulator::ChooseRate(float side) {
    constexpr float MIN_VISIBLE_SHIFT = 1.5f;      // pixels, in the middle of the globe
    constexpr float RADIUS = 0.25f;                // of the globe, as a share of the image's side
    constexpr double HALF_A_FRAME = 1.0 / 120;     // tolerance
    constexpr float MIN_RATE = 20, MAX_RATE = 30;  // images per second
    const float speed = Earth::Instance ? Earth::Instance->angularSpeed * Maths::RADIANS_PER_DEGREE * RADIUS * side : 0;
    const double seconds = 1.0 / double(std::clamp(speed / MIN_VISIBLE_SHIFT, MIN_RATE, MAX_RATE)) - HALF_A_FRAME;
    const double now = Clock::RealTime();
    cam->b_holdsPicture = !IsFlying() && Input::Touches().empty() && now - d_lastRendered < seconds;
    if (!cam->b_holdsPicture) d_lastRendered = now;
}

void GlobeSimulator::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(cam);
    FIELD(world);
}
