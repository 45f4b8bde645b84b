#include "game/debug/inventory/AtlasTool.h"
#include "game/debug/inventory/FontTool.h"
#include "game/debug/inventory/Spr2DTool.h"
#include "game/debug/inventory/TextureTool.h"
#include "game/older/screens/OlderMatch.h"
#include "tests/bench/TitleScreen.h"

#include <benchmark/benchmark.h>

namespace {

// Includes rendering. 60 frames a second need less than 16.7 ms each.
void TurningWheel(benchmark::State& state) {
    const TitleScreen title;
    Scenes::Load("OlderMatch", LoadMode::Added);
    TitleScreen::RunFrames(10);
    OlderMatch::Instance->d_wheel();
    TitleScreen::RunFrames(60);
    const Ref<Component> screen = UIController::Instance->FindScreen(UIView::Surv_Reward);
    auto& wheel = dynamic_cast<RewardWheelComponent&>(*screen);
    for (auto _ : state) {
        if (wheel.board->b_ended) wheel.Active();
        Frame::Run();
    }
}
BENCHMARK(TurningWheel)
    ->Name("Older: frame while the reward wheel turns")
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

void Inventory(benchmark::State& state) {
    const TitleScreen title;
    Scenes::Load("Inventories", LoadMode::Added);
    TitleScreen::RunFrames(10);
    const SceneObject& tools = *Scenes::FindAnyObject("Inventories");
    for (auto _ : state) {
        tools.GetInChildren<AtlasTool>(true)->FindAll();
        tools.GetInChildren<FontTool>(true)->_FindAll();
        tools.GetInChildren<TextureTool>(true)->FindAllInScene();
        tools.GetInChildren<Spr2DTool>(true)->_FindAll();
    }
}
BENCHMARK(Inventory)->Name("Older: inventory of the running game")->Unit(benchmark::kMillisecond);

}  // namespace
