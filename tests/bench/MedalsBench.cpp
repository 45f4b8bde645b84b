#include "game/model/player/PlayerData.h"
#include "game/rules/BoardText.h"
#include "game/screens/stages/achievements/AchievementComponent.h"
#include "game/session/GameController.h"
#include "tests/bench/TitleScreen.h"

#include <benchmark/benchmark.h>

namespace {

// Three merges that count towards a medal and may reach milestones.
void CountedSwipe(benchmark::State& state) {
    const TitleScreen title;
    PlayerData::Instance().b_showedTutorial = true;
    UIController::Instance->Title_New();
    TitleScreen::RunFrames(400);
    GameController& game = *GameController::Instance;
    GC::GC_TileMap& rules = game.gc_tileMap;
    for (auto _ : state) {
        state.PauseTiming();
        std::string error;
        BoardText::Read("4 4 . . / 4 4 . . / 4 4 . . / . . . .", rules.self_tileMap, rules.d_self_tileInstances, error);
        rules.f_timer = 0;
        state.ResumeTiming();
        game.Move(MoveDirection::LEFT);
    }
}
BENCHMARK(CountedSwipe)->Name("Medals: swipe with three merges")->Iterations(500)->Unit(benchmark::kMicrosecond);

// Scrolling the list, including rendering. Target: below 16 ms a frame.
void DraggedWall(benchmark::State& state) {
    const TitleScreen title;
    TitleScreen::Open(UIView::Achievement);
    ScrollView& list = *AchievementComponent::Instance->go_root->GetInChildren<ScrollView>();
    int frame = 0;
    for (auto _ : state) {
        list.MoveRelative({0, frame++ / 40 % 2 ? -20.0f : 20.0f, 0});
        Frame::Run();
    }
}
BENCHMARK(DraggedWall)->Name("Medals: frame while scrolling")->Unit(benchmark::kMillisecond);

}  // namespace
