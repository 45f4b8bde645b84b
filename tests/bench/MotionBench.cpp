#include "engine/base/Clock.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/ui/TweenScale.h"

#include <benchmark/benchmark.h>

namespace {

void StepTweens(benchmark::State& state) {
    Timelines::KillAll();
    std::vector<float> values(2000);
    for (float& value : values) {
        Tween::Float(0, 1, 1, [&value](float v) { value = v; }).SetLoops(ENDLESS, LoopKind::BackAndForth);
    }
    Clock::UseManual(0);
    for (auto _ : state) {
        Clock::BeginFrame();
        Timelines::Step();
    }
    benchmark::DoNotOptimize(values.data());
    Timelines::KillAll();
}
BENCHMARK(StepTweens)->Name("Motion: step of 2000 running float tweens")->Unit(benchmark::kMicrosecond);

void StepTweeners(benchmark::State& state) {
    Timelines::KillAll();
    Scenes::Clear();
    for (int i = 0; i < 500; ++i) {
        auto& tweener = SceneObject::Make("o").Add<TweenScale>();
        tweener.style = UITweener::Style::PingPong;
        tweener.method = UITweener::Method::EaseInOut;
    }
    Clock::UseManual(0);
    for (auto _ : state) Frame::Run();
    Scenes::Clear();
}
BENCHMARK(StepTweeners)->Name("Motion: frame of 500 enabled tweeners")->Unit(benchmark::kMicrosecond);

void PlayTimeline(benchmark::State& state) {
    Timelines::KillAll();
    Clock::UseManual(0);
    int calls = 0;
    for (auto _ : state) {
        Sequence sequence;
        for (int i = 0; i < 5; ++i) {
            sequence.Append(Tween::Float(0, 1, 0.001, [](float) {})).AppendCallback([&calls] { ++calls; });
        }
        Clock::BeginFrame();
        Timelines::Step();
    }
    benchmark::DoNotOptimize(calls);
}
BENCHMARK(PlayTimeline)->Name("Motion: timeline of ten pieces, built and run")->Unit(benchmark::kMicrosecond);

}  // namespace
