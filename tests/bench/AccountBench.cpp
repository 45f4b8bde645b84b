#include "engine/data/Files.h"
#include "engine/data/JsonBinder.h"
#include "engine/data/Resources.h"
#include "engine/net/Http.h"
#include "engine/scene/Scenes.h"
#include "game/model/player/GameSettingsController.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/player/PlayerData_Remote.h"
#include "game/model/services/ClientServerController.h"
#include "game/records/GameProfile.h"
#include "tests/bench/LocalServer.h"

#include <benchmark/benchmark.h>

// The frame that handles the response to a login: parses all eight characters and all tables.
static void ApplyLoginResponse(benchmark::State& state) {
    const std::string tables = *Files::Read(*Resources::FindFile("config/gameProfile.json"));
    auto& controller = SceneObject::Make("Player").Add<PlayerDataController>();
    controller.Init();
    PlayerData& player = controller.data;
    for (int i = 2; i <= 8; ++i) player.UnlockChar("c" + std::to_string(i));
    const std::string text = "{\"GameProfile\":" + tables + ",\"User\":" + PlayerData_Remote::Describe(player) + "}";
    GameProfile profile;
    PlayerData_Remote remote;
    for (auto _ : state) {
        const JsonValue result = *ParseJson(text);
        profile.DecodeJson(result["GameProfile"], player);
        remote.DecodeJson(result["User"], player, false);
        remote.DecodeJson(result["User"], player, true);
    }
    Scenes::Clear();
}
BENCHMARK(ApplyLoginResponse)->Unit(benchmark::kMicrosecond);

// Both requests of a login, from the game through its local server to the database and back. Target: below 5 ms.
static void LogInAtLocalServer(benchmark::State& state) {
    const LocalServer folder;
    if (LocalServer::Find().empty()) return state.SkipWithError("the local server doesn't respond");
    SceneObject::Make("Player").Add<PlayerDataController>().Init();
    SceneObject::Make("Settings").Add<GameSettingsController>().Init();
    auto& server = SceneObject::Make("Server").Add<ClientServerController>();
    const auto wait = [](const bool& isDone) {
        while (!isDone) {
            Http::RunCallbacks();
            MainThreadCall::RunCalls();
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
    };
    for (auto _ : state) {
        bool isDone = false;
        const auto failed = [&](int, const std::string& why) {
            state.SkipWithError(why.c_str());
            isDone = true;
        };
        server.Login([&] { isDone = true; }, failed);
        wait(isDone);

        state.PauseTiming();  // not measured: the gems that the game reports after a login
        isDone = false;
        server.SetName("Anna", [&] { isDone = true; }, failed);
        wait(isDone);
        state.ResumeTiming();
    }
    Http::Stop();
    Scenes::Clear();
}
BENCHMARK(LogInAtLocalServer)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime()->Iterations(200);
