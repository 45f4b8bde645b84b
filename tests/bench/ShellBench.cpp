#include "game/shell/MainThreadCall.h"

#include <benchmark/benchmark.h>

namespace {

void IdleHandOff(benchmark::State& state) {
    MainThreadCall calls;
    for (auto _ : state) calls.OnFrame();
}
BENCHMARK(IdleHandOff);

}  // namespace
