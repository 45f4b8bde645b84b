#include "engine/scene/Template.h"
#include "game/model/shell/ResourceController.h"
#include "game/screens/matches/LivingFigure.h"
#include "tests/bench/TitleScreen.h"

#include <benchmark/benchmark.h>

#include <thread>

namespace {

LivingFigure& Figure() {
    SceneObject& screens = UIController::Instance->Object();
    return *Template::MakeFrom("templates/match/Figure", &screens)->Get<LivingFigure>();
}

void ShowCharacter(LivingFigure& figure, const std::string& character) {
    figure.SetTexture(ResourceController::Instance->GetCharSkinImage(character, {}));
    while (figure.IsChanging()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Frame::Run();
    }
}

// The cost of an idle character per frame. Target: below 0.1 ms.
void IdleCharacter(benchmark::State& state) {
    const TitleScreen title;
    LivingFigure& figure = Figure();
    ShowCharacter(figure, "c7");
    for (auto _ : state) {
        figure.OnFrame();
        Geometry quads;
        figure.AddDeformed(quads, figure.GetTexture(), {0, 0, LivingFigure::WIDTH, LivingFigure::HEIGHT});
        benchmark::DoNotOptimize(quads.QuadCount());
    }
}
BENCHMARK(IdleCharacter)->Name("Characters: idle character")->Unit(benchmark::kMicrosecond);

// From the click until the next character is shown. Target: below 100 ms.
void SwitchCharacter(benchmark::State& state) {
    const TitleScreen title;
    LivingFigure& figure = Figure();
    Frame::GetSteps().m_draw = nullptr;
    int next = 0;
    for (auto _ : state) ShowCharacter(figure, fmt::format("c{}", 1 + next++ % 8));
}
BENCHMARK(SwitchCharacter)->Name("Characters: switching to another one")->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
