#include "engine/net/RoomClient.h"
#include "tests/bench/OwnServer.h"
#include "tests/support/AnyPurpose.h"

#include <benchmark/benchmark.h>

namespace {

// From no server at all to the first response. Target: below 300 ms.
void StartOwnServer(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        {
            const OwnServer server;
            state.ResumeTiming();
            if (OwnServer::Find().empty()) state.SkipWithError("the local server doesn't respond");
            state.PauseTiming();
        }
        state.ResumeTiming();
    }
}
BENCHMARK(StartOwnServer)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

// The cost per frame of being in a room while no messages arrive. Target: below 20 µs.
void QuietFrameInARoom(benchmark::State& state) {
    const OwnServer server;
    const std::string address = GameServer::RoomsAddress(OwnServer::Find());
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
BENCHMARK(QuietFrameInARoom);

}  // namespace
