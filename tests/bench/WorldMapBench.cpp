#include "engine/base/Clock.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "tests/support/TemporaryFolder.h"

#include <benchmark/benchmark.h>

namespace {

// The game at rest on the title screen, or on the map of a country whose six buildings have full stores. Nothing is
// rendered.
class Game {
public:
    explicit Game(bool onMap) {
        Preferences::Open(m_folder);
        Clock::UseManual(1'700'000'000);
        Scenes::Load("first");
        RunFrames(200);
        for (int stage = 2; stage <= 70; ++stage) GameController::Instance->UnlockLevel(stage);
        for (auto& [code, country] : PlayerData::Instance().countryBuildingData->countryBuildingDic) {
            for (BuildingInfo& building : country.buildingInfo) building.SetIsBuildLock(false);
        }
        if (!onMap) return;
        UIController::Instance->ShowEarth(false, false, true);
        RunFrames(400);
    }
    ~Game() {
        Scenes::Clear();
        Preferences::Open({});
    }

private:
    static void RunFrames(int frames) {
        for (int i = 0; i < frames; ++i) Frame::Run();
    }

    const TemporaryFolder m_folder;
};

void WorldMapFrame(benchmark::State& state) {
    const Game game(true);
    if (UIController::Instance->currentView() != "Kesh_WorldMapPanel") state.SkipWithError("the world map didn't open");
    for (auto _ : state) Frame::Run();
}
BENCHMARK(WorldMapFrame)->Unit(benchmark::kMicrosecond);

// The check that the title screen runs in every frame. Nothing can be collected or upgraded, so it has to look at every
// building.
void TitlePolls(benchmark::State& state) {
    const Game game(false);
    CountryBuildingData& countries = *PlayerData::Instance().countryBuildingData;
    PlayerData::Instance().i_coins = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(countries.CanCollect());
        benchmark::DoNotOptimize(countries.MergeEnough() || countries.CanUpgradeNormalLevel());
        benchmark::DoNotOptimize(countries.CanUpgradeBuilding());
    }
}
BENCHMARK(TitlePolls)->Unit(benchmark::kMicrosecond);

}  // namespace
