#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scenes.h"
#include "game/ads/clips/worlds/WorldStage.h"

#include <benchmark/benchmark.h>

#include <epoxy/gl.h>

namespace {

// One picture of a little world after the other, drawn to the end: to stay below 16 ms in each second.
void Clip(benchmark::State& state) {
    Scenes::Clear();
    Window::Open({.i_width = 720, .i_height = 1280});
    Window::SetSize(720, 1280);
    Camera& camera = SceneObject::Make("Camera").Add<Camera>();
    camera.m_clear = Camera::Clear::Colour;
    const WorldInfo& world = AllWorlds()[static_cast<size_t>(state.range(0))];
    SceneObject& object = SceneObject::Make("Clip");
    object.SetLocalScale(1 / 640.0f);
    auto& stage = object.Add<WorldStage>();
    stage.Open(world);
    Renderer::DrawFrame();  // loads its pictures
    double second = 0;
    for (auto _ : state) {
        stage.Show(second);
        Renderer::DrawFrame();
        glFinish();
        second = std::fmod(second + 0.1, static_cast<double>(world.seconds));
    }
    state.SetLabel(std::string(world.name));
    Scenes::Clear();
}
BENCHMARK(Clip)
    ->DenseRange(0, static_cast<int>(AllWorlds().size()) - 1)
    ->ArgName("world")
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
