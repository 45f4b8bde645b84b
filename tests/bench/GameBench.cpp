#include <benchmark/benchmark.h>

#include <array>
#include <filesystem>

#include "engine/base/Clock.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Driver.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/core/GameController.h"
#include "tests/bench/BenchWindow.h"

namespace {

constexpr std::array<const char*, 4> SWIPES{"swipe down", "swipe left", "swipe up", "swipe right"};

// The whole game with its picture: at rest on the title or beside a board, or with a move every half
// second. "pictures" says how many frames had to be drawn.
enum class Act { None, Swipe, Store };

void GameFrame(benchmark::State& state, GameState where, Act act) {
    const BenchWindow window;
    if (!window.b_isThere) return state.SkipWithError("no picture can be drawn");
    Clock::Reset();
    Clock::UseManual(1'700'000'000);
    Scenes::Load("first");
    for (int i = 0; i < 200; ++i) Frame::Run();
    if (where == GameState::Playing) GameController::Instance->Play(false);
    for (int i = 0; i < 200; ++i) Frame::Run();
    if (GameController::Instance->m_state != where) state.SkipWithError("not there");

    Driver::Answer("set Globe.active false");  // it always turns and has benchmarks of its own
    Driver::Answer("set SP/World/Root/Fit/Land.active false");
    Driver::Answer("set SP/World/Root/Sky.UIGradientAnimation.enabled false");  // the day stands still
    Frame::Run();
    // What storing costs would vanish beside a picture drawn by software.
    const auto draw = act == Act::Store ? std::exchange(Frame::GetSteps().m_draw, nullptr) : Frame::GetSteps().m_draw;
    const int before = Renderer::PictureCount();
    int frame = 0;
    for (auto _ : state) {
        if (act == Act::Swipe && frame++ % 30 == 0) Driver::Answer(SWIPES[size_t(frame / 30) % SWIPES.size()]);
        if (act == Act::Store) GameController::Instance->ForceSave();
        Frame::Run();
    }
    state.counters["pictures"] = double(Renderer::PictureCount() - before) / double(state.iterations());

    Frame::GetSteps().m_draw = draw;
}
void QuietFrame(benchmark::State& state, GameState where) { GameFrame(state, where, Act::None); }
void BusyFrame(benchmark::State& state) { GameFrame(state, GameState::Playing, Act::Swipe); }
void StoringFrame(benchmark::State& state) { GameFrame(state, GameState::Playing, Act::Store); }
BENCHMARK_CAPTURE(QuietFrame, Title, GameState::Start)->Unit(benchmark::kMicrosecond)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(QuietFrame, Game, GameState::Playing)->Unit(benchmark::kMicrosecond)->MeasureProcessCPUTime();
BENCHMARK(BusyFrame)->Unit(benchmark::kMicrosecond)->MeasureProcessCPUTime()->Iterations(600);
BENCHMARK(StoringFrame)->Unit(benchmark::kMicrosecond)->UseRealTime();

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
