#include "engine/scene/Scenes.h"
#include "game/model/player/PlayerDataController.h"

#include <benchmark/benchmark.h>

// Saves the player's record once: serialisation, encryption and preferences, without the disk.

namespace {

void PlayerRecordSave(benchmark::State& state) {
    auto& player = SceneObject::Make("Player").Add<PlayerDataController>();
    player.Init();
    for (const char* id : {"c2", "c3", "c4", "c5", "c6", "c7", "c8"}) player.data.UnlockChar(id);
    for (auto _ : state) {
        ++player.data.i_coins;
        player.Save();
    }
    Scenes::Clear();
}
BENCHMARK(PlayerRecordSave)->Unit(benchmark::kMicrosecond);

}  // namespace
