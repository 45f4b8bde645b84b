#include "tests/game/session/SessionFixture.h"

namespace {

using StageCells = SessionFixture;

TEST_F(StageCells, BoardHasGapsAndTheClockWaitsForIt) {
    auto hole = std::make_shared<TileProperty>();
    hole->type = TileProperty::TILE_TYPE::UNFILLED;
    Game().CurLevelConfigData.emplace().tileProperties[6] = hole;  // column 1, row 2
    Game().gc_tileMap.SetSize(4, 4);
    EXPECT_FALSE(Board().GetTile(1, 2).tileProperty) << "not in stage mode";

    Game().SetGameMode(GameMode::Level);
    Game().gc_tileMap.SetSize(4, 4);
    EXPECT_TRUE(Board().GetTile(1, 2).UnMoveableForever());
    EXPECT_FALSE(Board().GetTile(2, 1).tileProperty);

    Frames(30);
    EXPECT_EQ(Game().remainDurationInStage, 0);
    Game().tileAnimationState = 1;  // the board's opening animation has finished
    Frames(30);
    EXPECT_NEAR(Game().remainDurationInStage, 0.5f, 1e-3f);
    Game().ClearLevelData(true);
    EXPECT_FALSE(Game().GetTileProperty(6));
    Game().SetGameMode(GameMode::Normal);
}

}  // namespace
