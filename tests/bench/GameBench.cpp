#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/base/Clock.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/core/GameController.h"

namespace {

// The whole game without its drawing, at rest on the title or beside a board.
void QuietFrame(benchmark::State& state, GameState where) {
    const auto folder = std::filesystem::temp_directory_path() / "veldaria_bench";
    std::filesystem::remove_all(folder);
    Preferences::Open(folder);
    Clock::Reset();
    Clock::UseManual(1'700'000'000);
    auto& steps = Frame::GetSteps();
    const auto drawBefore = std::exchange(steps.m_draw, nullptr);
    Scenes::Load("first");
    for (int i = 0; i < 200; ++i) Frame::Run();
    if (where == GameState::Playing) GameController::Instance->Play(false);
    for (int i = 0; i < 200; ++i) Frame::Run();
    if (GameController::Instance->m_state != where) state.SkipWithError("not there");

    for (auto _ : state) Frame::Run();

    Scenes::Clear();
    steps.m_draw = drawBefore;
    Preferences::Open({});
    std::filesystem::remove_all(folder);
}
BENCHMARK_CAPTURE(QuietFrame, Title, GameState::Start)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(QuietFrame, Game, GameState::Playing)->Unit(benchmark::kMicrosecond);

// From the start of the process until the title answers a key.
void UntilTheTitle(benchmark::State& state) {
    const auto game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "game";
    const std::string line =
        "printf 'frames 25\\nkey Down\\n' | '" + game.string() + "' --drive --offline > /dev/null 2>&1";
    for (auto _ : state) {
        if (std::system(line.c_str()) != 0) state.SkipWithError("the game did not start");
    }
}
BENCHMARK(UntilTheTitle)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

}  // namespace
