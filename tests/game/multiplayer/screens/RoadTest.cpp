/*
 * Opens the multiplayer menu, goes back to the title and starts a game, then checks that the
 * background plate of the place exists once and is switched off.
 */
#include "game/data/GameUtils.h"
#include "game/multiplayer/screens/MPComponent_Lobby.h"
#include "game/multiplayer/screens/MPComponent_Result_Char.h"
#include "game/multiplayer/screens/MPComponent_Result_Lvl.h"
#include "game/multiplayer/screens/MPComponent_Result_Place.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/themes/model/ThemeController.h"
#include "tests/game/multiplayer/screens/RoadFixture.h"

namespace {

class Road : public RoadFixture {};

// An empty seat gives "-", so players a and b in the first two seats give "a b - - ".
std::string Ids(const GC::GC_Multiplayer& match) {
    std::string ids;
    for (int seat = 1; seat <= 4; ++seat) ids += (match.HasPlayerByIndex(seat) ? match.GetID(seat) : "-") + " ";
    return ids;
}

TEST_F(Road, TheOwnTownIsSeenAgainAfterwards) {
    OpenMultiplayer();
    Screens().Back();
    Settle();
    ASSERT_EQ(View(), "Start");
    StartGame();
    Frames(60);
    const EnvironmentController_Base& place = *EnvironmentController_Base::Instance;
    size_t plates = 0;
    // Counts the siblings with the plate's name, itself included, so 1 means that no copy was
    // added.
    for (const SceneObject* part : place.BaseEnvBg->Parent()->Children())
        plates += part->Name() == place.BaseEnvBg->Name();
    EXPECT_EQ(plates, 1u) << "a second one would cover the land for good";
    EXPECT_FALSE(place.BaseEnvBg->IsActiveSelf());
}

}  // namespace
