#include <benchmark/benchmark.h>

#include <filesystem>

#include "game/session/GameController.h"
#include "tests/bench/TitleScreen.h"

namespace {

// Saves in every frame. Nothing is drawn, because software rendering would dwarf the cost of saving.
void SavingFrame(benchmark::State& state) {
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    GameController::Instance->Play(false);
    TitleScreen::RunFrames(200);
    const auto draw = std::exchange(Frame::GetSteps().m_draw, nullptr);
    for (auto _ : state) {
        GameController::Instance->ForceSave();
        Frame::Run();
    }
    Frame::GetSteps().m_draw = draw;
}
BENCHMARK(SavingFrame)->Unit(benchmark::kMicrosecond)->UseRealTime();

// From the start of the process until the title screen responds to a key.
void UntilTheTitle(benchmark::State& state) {
    const auto game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "game";
    const std::string line =
        fmt::format(R"(printf "frames 25\nkey Down\n" | "{}" --drive --offline > /dev/null 2>&1)", game.string());
    for (auto _ : state) {
        if (std::system(line.c_str()) != 0) state.SkipWithError("the game did not start");
    }
}
BENCHMARK(UntilTheTitle)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

}  // namespace
