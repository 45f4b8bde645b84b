#include "engine/data/Files.h"
#include "engine/data/JsonBinder.h"
#include "engine/data/Resources.h"
#include "engine/scene/Scenes.h"
#include "game/data/PlayerDataController.h"
#include "game/data/PlayerData_Remote.h"
#include "game/records/GameProfile.h"

#include <benchmark/benchmark.h>

// What the frame that takes over a login's answer does: all eight characters and all tables, from the text on.
static void TakeOverALogin(benchmark::State& state) {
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
BENCHMARK(TakeOverALogin)->Unit(benchmark::kMicrosecond);
