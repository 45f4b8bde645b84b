#include "engine/base/Clock.h"
#include "engine/data/Preferences.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Frame.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/widgets/ScrollView.h"
#include "game/ui/screens/root/UIController.h"

#include <benchmark/benchmark.h>

#include <epoxy/gl.h>
#include <chrono>
#include <filesystem>

namespace {

// The game on its title, with a picture that a benchmark may leave undrawn.
class Title {
public:
    Title() {
        std::filesystem::remove_all(m_folder);
        b_isThere = Platform::Start({720, 1280});
        Preferences::Open(m_folder);
        Clock::UseManual(1'700'000'000);
        Scenes::Load("first");
        Run(250);
    }
    ~Title() {
        Platform::Stop();
        Preferences::Open({});
        std::filesystem::remove_all(m_folder);
    }
    static void Run(int frames) {
        for (int i = 0; i < frames; ++i) Frame::Run();
    }
    static void Open() {
        UIController::Instance->AddViewOnTop(UIView::IAP, false, false);
        Run(90);
    }
    bool b_isThere = false;

private:
    std::filesystem::path m_folder = std::filesystem::temp_directory_path() / "veldaria_bench_shop";
};

// The dearest frame of opening it, without the picture: shelves, cards, texts.
void BusiestFrameOfOpening(benchmark::State& state) {
    const Title title;
    Frame::GetSteps().m_draw = nullptr;
    for (auto _ : state) {
        double longest = 0;
        UIController::Instance->AddViewOnTop(UIView::IAP, false, false);
        for (int i = 0; i < 60; ++i) {
            const auto begin = std::chrono::steady_clock::now();
            Frame::Run();
            longest =
                std::max(longest, std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
        }
        state.SetIterationTime(longest);
        UIController::Instance->Back();
        Title::Run(60);
    }
}
BENCHMARK(BusiestFrameOfOpening)
    ->Name("Shop: busiest frame of opening")
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

void QuietFrame(benchmark::State& state) {
    const Title title;
    Title::Open();
    Frame::GetSteps().m_draw = nullptr;
    for (auto _ : state) Frame::Run();
}
BENCHMARK(QuietFrame)->Name("Shop: quiet frame")->Unit(benchmark::kMicrosecond);

// To and fro, drawn to the end: 16.6 ms make 60 frames a second.
void DraggedFrame(benchmark::State& state) {
    const Title title;
    if (!title.b_isThere) return state.SkipWithError("no picture can be drawn");
    Title::Open();
    auto* list = Scenes::FindObject("Interface/Screens/IAP/Root/Sheet/List")->Get<ScrollView>();
    int frame = 0;
    for (auto _ : state) {
        list->MoveRelative({0, ++frame / 60 % 2 ? -18.0f : 18.0f, 0});
        Frame::Run();
        glFinish();
    }
}
BENCHMARK(DraggedFrame)
    ->Name("Shop: frame while its list is dragged")
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
