#include "game/model/shell/MainThreadCall.h"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>

namespace {

void IdleHandOff(benchmark::State& state) {
    MainThreadCall calls;
    for (auto _ : state) calls.OnFrame();
}
BENCHMARK(IdleHandOff);

// The whole program up to the seventh frame, in which the user interface is requested, and its exit.
void StartUp(benchmark::State& state) {
    const auto game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "game";
    const std::string line = fmt::format(R"(echo "frames 7" | "{}" --drive > /dev/null 2>&1)", game.string());
    for (auto _ : state) {
        if (std::system(line.c_str()) != 0) state.SkipWithError("the game did not start");
    }
}
BENCHMARK(StartUp)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

}  // namespace
