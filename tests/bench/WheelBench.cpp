#include "game/model/player/PlayerData.h"
#include "game/screens/economy/UfoController.h"
#include "game/screens/economy/wheel/WheelComponent.h"
#include "game/session/GameController.h"
#include "tests/bench/TitleScreen.h"

#include <benchmark/benchmark.h>

namespace {

void Play() {
    PlayerData::Instance().b_showedTutorial = true;
    GameController::Instance->Play(false);
    TitleScreen::RunFrames(120);
}

// Includes rendering. 60 frames a second need less than 16.7 ms each.
void Flight(benchmark::State& state) {
    const TitleScreen title;
    Play();
    for (auto _ : state) {
        if (UfoController::Instance->f_countdown_sfx <= 1) UfoController::Instance->ShowUFO();
        Frame::Run();
    }
}
BENCHMARK(Flight)
    ->Name("Wheel: frame with the saucer over the roofs")
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

void TurningWheel(benchmark::State& state) {
    const TitleScreen title;
    Play();
    UfoController::Instance->ShowSpecialWheel(UFOReward::gem_50);
    TitleScreen::RunFrames(90);
    WheelController& wheel = *WheelComponent::Instance->wheel;
    for (auto _ : state) {
        if (!wheel.board->b_gainVelocity && !wheel.board->b_loseVelocity_flat) wheel.StartWheel();
        Frame::Run();
    }
}
BENCHMARK(TurningWheel)
    ->Name("Wheel: frame while it turns")
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
