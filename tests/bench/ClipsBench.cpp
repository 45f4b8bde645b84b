#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scenes.h"
#include "game/screens/ads/clips/films/FilmPictures.h"
#include "game/screens/ads/clips/films/FilmPlayer.h"

#include <benchmark/benchmark.h>

#include <epoxy/gl.h>

#include <thread>

namespace {

FilmPlayer& MakeStage() {
    Scenes::Clear();
    Window::Open({.i_width = 720, .i_height = 1280});
    Window::SetSize(720, 1280);
    SceneObject::Make("Camera").Add<Camera>().m_clear = Camera::Clear::Colour;
    SceneObject& object = SceneObject::Make("Clip");
    object.SetLocalScale(1 / 640.0f);
    return object.Add<FilmPlayer>();
}

// Rendering of each video, frame by frame. Target: below 16 ms in every second.
void Clip(benchmark::State& state) {
    const FilmInfo& film = AllFilms()[static_cast<size_t>(state.range(0))];
    FilmPlayer& stage = MakeStage();
    stage.Open(film);
    Renderer::DrawFrame();  // loads its images
    double second = 0;
    for (auto _ : state) {
        stage.Show(second);
        Renderer::DrawFrame();
        glFinish();
        second = std::fmod(second + 0.1, static_cast<double>(film.seconds));
    }
    state.SetLabel(std::string(film.name));
    Scenes::Clear();
}
BENCHMARK(Clip)
    ->DenseRange(0, static_cast<int>(AllFilms().size()) - 1)
    ->ArgName("film")
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

// The first frame of a video whose files were loaded in the background. The closed curtain still hides it.
void ClipOpens(benchmark::State& state) {
    const FilmInfo& film = AllFilms()[static_cast<size_t>(state.range(0))];
    FilmPlayer& stage = MakeStage();
    for (auto _ : state) {
        state.PauseTiming();
        stage.Close();
        const auto pictures = FilmPictures::Load(film.id);
        while (!pictures->Ready()) std::this_thread::yield();
        state.ResumeTiming();
        stage.Open(film);
        Renderer::Invalidate();
        Renderer::DrawFrame();
        glFinish();
    }
    state.SetLabel(std::string(film.name));
    Scenes::Clear();
}
BENCHMARK(ClipOpens)
    ->DenseRange(0, static_cast<int>(AllFilms().size()) - 1)
    ->ArgName("film")
    ->Iterations(8)  // few, because the unmeasured loading takes much longer
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
