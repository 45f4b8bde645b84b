#include "game/screens/world/globe/GlobeSimulator.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/screens/world/globe/PlanetSurface.h"

REGISTER_COMPONENT(GlobeSimulator);

namespace {

constexpr float MAX_PIXELS = 1100;
constexpr float KEPT = 0.15f;  // if the size changes by less than this share, the texture is kept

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
    SwitchWorld(true);
}

// Renders once more at the end of this frame, so that the image matches the map that fades in over it.
void GlobeSimulator::OnDisable() {
    if (cam) cam->b_holdsPicture = false;
    CallLater("SwitchOff", 0, [this] { SwitchWorld(false); });
}

void GlobeSimulator::SwitchWorld(bool on) {
    if (world) world->SetActive(on);
    if (cam) cam->SetEnabled(on && b_isReady);
}

void GlobeSimulator::OnLateFrame() {
    if (!cam) return;
    if (!b_isReady) {  // its textures are still loading, and the title doesn't wait for them
        const PlanetSurface* surface = world ? world->GetInChildren<PlanetSurface>() : nullptr;
        b_isReady = surface && surface->IsRead();
    }
    const float side = TakeWantedSide();
    cam->SetEnabled(b_isReady && side > 0);
    if (!cam->IsEnabled()) return;
    ChooseRate();
    const float present = m_picture ? m_picture->Size().x : 0;
    if (std::abs(side - present) <= present * KEPT) return;
    m_picture = std::make_shared<RenderTexture>("globe", int(side), int(side), RenderTexture::Format{});
    cam->SetTarget(m_picture);
}

// Half the resolution while the camera moves, when details aren't visible. Always even, so that the planet's centre is
// at the edge of a pixel.
float GlobeSimulator::TakeWantedSide() {
    const float side = std::exchange(f_wanted, 0.0f);
    return std::ceil(std::min(side, MAX_PIXELS) * (IsFlying() ? 0.25f : 0.5f)) * 2;
}

bool GlobeSimulator::IsFlying() {
    const GeoCamController* flight = GeoCamController::Instance;
    return flight && (!flight->IsResting() || !flight->isDistantView());
}

// Renders the slowly rotating globe at only 30 fps, except during camera flights and touches.
void GlobeSimulator::ChooseRate() {
    constexpr double SECONDS = 1.0 / 30 - 0.001;
    const double now = Clock::RealTime();
    cam->b_holdsPicture = !IsFlying() && Input::Touches().empty() && now - d_shown < SECONDS;
    if (!cam->b_holdsPicture) d_shown = now;
}

void GlobeSimulator::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(cam);
    FIELD(world);
}
