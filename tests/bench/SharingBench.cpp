#include <benchmark/benchmark.h>

#include "engine/scene/SceneObject.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/matches/films/SkillFilmScene.h"
#include "game/screens/share/ShareComponent.h"
#include "game/screens/share/ShareController.h"
#include "game/session/GameController.h"
#include "tests/bench/TitleScreen.h"

#include <thread>

namespace {

// Returns the duration of the slowest frame from the click until the dialog is at rest. Runs in real time.
double SlowestFrame() {
    constexpr std::chrono::duration<double> FRAME_DURATION{1.0 / 60};
    double longest = 0;
    ShareController::ShareScreenshot();
    for (int rest = 60; rest > 0; rest -= ShareComponent::Instance->isShowing()) {
        const auto begin = std::chrono::steady_clock::now();
        Frame::Run();
        const std::chrono::duration<double> time = std::chrono::steady_clock::now() - begin;
        longest = std::max(longest, time.count());
        std::this_thread::sleep_until(begin + FRAME_DURATION);
    }
    UIController::Instance->Back();
    TitleScreen::RunFrames(60);
    return longest;
}

// Takes a screenshot, writes the file and opens the dialog. Target: below 16 ms a frame.
void Postcard(benchmark::State& state) {
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    PlayerData::Instance().b_showedTutorial = PlayerData::Instance().SelectedDefaultMap = true;
    UIController::Instance->Title_New();
    TitleScreen::RunFrames(120);
    GameController::Instance->Finish();
    TitleScreen::RunFrames(120);
    for (auto _ : state) state.SetIterationTime(SlowestFrame());
}
BENCHMARK(Postcard)
    ->Name("Sharing: slowest frame while a postcard is made")
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

// The cost of a skill's video, without rendering.
void SkillFilm(benchmark::State& state) {
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    const FilmFunction play = Films::FindFunction(fmt::format("skill_c{}", state.range(0)));
    Film film;
    film.Open(SceneObject::Make("Film"), SkillFilmScene::Pictures());
    double second = 0;
    for (auto _ : state) {
        film.Play(play, second, SkillFilmScene::WIDTH / 2.0f, SkillFilmScene::HEIGHT / 2.0f);
        second = std::fmod(second + 1 / 60.0, SkillFilmScene::SECONDS);
    }
}
BENCHMARK(SkillFilm)->Name("Sharing: one frame of a skill video")->DenseRange(1, 8)->Unit(benchmark::kMicrosecond);

}  // namespace
