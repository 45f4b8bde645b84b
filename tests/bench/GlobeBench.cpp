#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Window.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "game/screens/world/globe/Earth.h"
#include "game/screens/world/globe/GeoPoint.h"
#include "game/screens/world/globe/PlanetSurface.h"

#include <benchmark/benchmark.h>

#include <epoxy/gl.h>

#include <thread>

namespace {

SceneObject& MakeGlobe() {
    Scenes::Clear();
    Window::Open({.i_width = 720, .i_height = 1280});
    SceneObject& globe = *Template::MakeFrom("templates/world/Globe");
    const PlanetSurface* surface = globe.GetInChildren<PlanetSurface>();
    while (!surface->IsRead()) std::this_thread::yield();
    return globe;
}

// Compare with LargeSprites: at most half as long on the title screen, and not longer during a flight.
// Arguments: side of the picture in pixels, field of view in degrees.
void GlobeOfPixels(benchmark::State& state) {
    SceneObject& globe = MakeGlobe();
    Camera& camera = *globe.GetInChildren<Camera>(true);
    const int side = static_cast<int>(state.range(0));
    camera.SetTarget(std::make_shared<RenderTexture>("bench", side, side, RenderTexture::Format{}));
    const auto view = static_cast<float>(state.range(1));
    const float zoom = view < 50 ? 0.01f : 0;  // the camera only rests in the view of the whole globe
    float zoomed = 0;
    camera.SetEnabled(true);
    SceneObject& earth = Earth::Instance->Object();
    for (auto _ : state) {
        camera.f_fieldOfView = view + (zoomed = zoom - zoomed);
        // Keeps it moving, because an idle globe isn't drawn again.
        earth.SetLocalRotation(earth.LocalRotation() * Quat::FromAxis({0, 1, 0}, -0.1f));
        globe.GetInChildren<PlanetSurface>()->OnLateFrame();
        Renderer::DrawFrame();
        glFinish();
    }
    Scenes::Clear();
}
BENCHMARK(GlobeOfPixels)
    ->ArgNames({"side", "view"})
    ->Args({1094, 50})
    ->Args({547, 50})
    ->Args({547, 18})
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

// The game's own work per frame, without rendering: all countries are fully developed, ships and planes are travelling.
void GlobeFrameWithoutPicture(benchmark::State& state) {
    SceneObject& globe = MakeGlobe();
    Clock::UseManual(0);
    for (GeoPoint* point : globe.GetAllInChildren<GeoPoint>()) point->setProsperity(1);
    for (int i = 0; i < 60 * 60; ++i) Frame::Run();
    state.counters["vehicles"] = Earth::Instance->container_itemsGenerated->ChildCount() / 2;  // each has a marker
    for (auto _ : state) Frame::Run();
    Scenes::Clear();
}
BENCHMARK(GlobeFrameWithoutPicture)->Unit(benchmark::kMicrosecond);

}  // namespace
