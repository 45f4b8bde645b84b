#include "engine/base/Event.h"

#include <benchmark/benchmark.h>

namespace {

struct Listener : Tracked {
    long i_sum = 0;
    void Hear(int value) { i_sum += value; }
};

void RaiseEvent(benchmark::State& state) {
    Event<int> event;
    std::vector<Listener> listeners(static_cast<size_t>(state.range(0)));
    for (Listener& listener : listeners) event.Add(&listener, &Listener::Hear);
    for (auto _ : state) event(1);
    benchmark::DoNotOptimize(listeners[0].i_sum);
}
BENCHMARK(RaiseEvent)->Arg(1)->Arg(10);

}  // namespace
