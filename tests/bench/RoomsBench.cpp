#include "engine/base/Log.h"
#include "engine/data/Settings.h"
#include "engine/net/RoomClient.h"
#include "game/services/GameServer.h"
#include "game/shell/MainThreadCall.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <thread>

namespace {

// The machine's own server, in a folder of its own. It ends by itself soon after.
std::string FindServer() {
    std::string address;
    bool isDone = false;
    GameServer::Find(nullptr, [&](const std::string& found) {
        address = found;
        isDone = true;
    });
    while (!isDone) {
        MainThreadCall::RunCalls();
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return address;
}

struct Folder {
    std::filesystem::path m_path;
    Folder() {
        std::string name = (std::filesystem::temp_directory_path() / "serverXXXXXX").string();
        if (mkdtemp(name.data())) m_path = name;
        Settings::Set("server.folder", m_path.string());
    }
    ~Folder() {
        Settings::Set("server.folder", "");
        std::filesystem::remove_all(m_path);
    }
};

// From nothing to an answer: below 300 ms.
void StartOwnServer(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        {
            const Folder folder;
            state.ResumeTiming();
            if (FindServer().empty()) state.SkipWithError("no server");
            state.PauseTiming();
        }
        state.ResumeTiming();
    }
}
BENCHMARK(StartOwnServer)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

// What being in a room costs a frame in which nothing comes: below 20 µs.
void QuietFrameInARoom(benchmark::State& state) {
    const Folder folder;
    const std::string address = GameServer::RoomsAddress(FindServer());
    RoomClient client({});
    const auto wait = [](const auto& isSo) {
        while (!isSo()) {
            RoomClient::TakeAnswers();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    };
    client.Connect("1", [&](const auto& done) { done(address); });
    wait([&] { return client.IsReady(); });
    client.Create("", false);
    wait([&] { return client.IsInRoom(); });
    for (auto _ : state) RoomClient::TakeAnswers();
}
BENCHMARK(QuietFrameInARoom);

}  // namespace
