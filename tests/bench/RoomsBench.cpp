#include "engine/net/RoomClient.h"
#include "tests/bench/LocalServer.h"
#include "tests/support/AnyPurpose.h"

#include <benchmark/benchmark.h>

namespace {

// From no server at all to the first response. Target: below 300 ms.
void StartLocalServer(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        {
            const LocalServer server;
            state.ResumeTiming();
            if (LocalServer::Find().empty()) state.SkipWithError("the local server doesn't respond");
            state.PauseTiming();
        }
        state.ResumeTiming();
    }
}
BENCHMARK(StartLocalServer)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

// The cost per frame of being in a room while no messages arrive. Target: below 20 µs.
void IdleFrameInRoom(benchmark::State& state) {
    const LocalServer server;
    const std::string address = GameServer::RoomsAddress(LocalServer::Find());
    RoomClient client({});
    const auto wait = [](const auto& isSo) {
        while (!isSo()) {
            RoomClient::RunCallbacks();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    };
    client.Connect(ANY_PURPOSE, "1", [&](const auto& done) { done(address); });
    wait([&] { return client.IsReady(); });
    client.Create("", false);
    wait([&] { return client.IsInRoom(); });
    for (auto _ : state) RoomClient::RunCallbacks();
}
BENCHMARK(IdleFrameInRoom);

}  // namespace
