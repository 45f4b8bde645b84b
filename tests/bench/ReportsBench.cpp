#include "engine/base/Log.h"
#include "engine/data/Preferences.h"
#include "engine/platform/Reminders.h"
#include "game/model/services/VantorController.h"
#include "tests/support/TemporaryFolder.h"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>

namespace {

// A data folder with a report log, as in the released game.
class Folder {
public:
    Folder() {
        Preferences::Open(m_path);
        EventRecorder::Open(m_path);
        Log::SetEnabled(false);
    }
    ~Folder() {
        Log::SetEnabled(true);
        EventRecorder::Close();
        Preferences::Open({});
    }
    TemporaryFolder m_path;
};

// How long a report blocks a screen. Target: below 10 µs.
void OneReport(benchmark::State& state) {
    const Folder folder;
    for (auto _ : state) VantorController::ReportInterstitial("2", "1", "");
}
BENCHMARK(OneReport);

// How much reports and reminders add to the exit of the game. Target: below 20 ms.
void EndWithReportsAndReminders(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        {
            const Folder folder;
            for (int i = 0; i < 100; ++i) VantorController::ReportInterstitial("2", "1", "");
            for (int id = 2; id < 11; ++id) Reminders::Schedule({id, "Game", "A store is full", 2e9});
            state.ResumeTiming();
            Reminders::SaveAndSetTimer();
            EventRecorder::Close();
            state.PauseTiming();
            Reminders::CancelAll();
        }
        state.ResumeTiming();
    }
}
BENCHMARK(EndWithReportsAndReminders)->Unit(benchmark::kMillisecond)->UseRealTime();

// The program that a timer starts to show a reminder. Target: below 50 ms.
void Remind(benchmark::State& state) {
    const auto game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "game";
    const Folder folder;
    const std::string line = fmt::format(R"("{}" --remind --data "{}")", game.string(), folder.m_path.string());
    for (auto _ : state) {
        if (std::system(line.c_str()) != 0) state.SkipWithError("the game did not start");
    }
}
BENCHMARK(Remind)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
