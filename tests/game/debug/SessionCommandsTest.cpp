#include <nlohmann/json.hpp>

#include "engine/platform/Driver.h"
#include "game/board/TileViewController.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class BoardCommand : public GameFixture {
protected:
    static nlohmann::json Ask(const std::string& command) { return nlohmann::json::parse(Driver::Execute(command)); }
    // Counts the cells that are shown frozen.
    static std::string Frozen() {
        std::string cells;
        for (const Tile& tile : AllTiles()) {
            const TileView* view = tile.b_empty() ? nullptr : Screens().tileView->d_tileViews.Find(tile.ID);
            if (view && view->spr_iceBlock) cells += std::to_string(tile.x) + std::to_string(tile.y) + ' ';
        }
        return cells;
    }
    static std::vector<Tile> AllTiles() {
        std::vector<Tile> tiles;
        for (const auto& column : Session().gc_tileMap.self_tileMap.ll_tiles) {
            tiles.insert(tiles.end(), column.begin(), column.end());
        }
        return tiles;
    }
};

TEST_F(BoardCommand, SetsObstaclesOfStages) {
    constexpr int STAGE = 7;  // four frozen corners
    SkipTutorials();
    Session().SetGameMode(GameMode::Level);
    while (Session().GetLastLevelId() < STAGE) Session().UnlockLevel(Session().GetLastLevelId() + 1);
    ASSERT_TRUE(Session().LoadLevelData(STAGE));
    KeshStageGameComponent::Instance->EnterStage(STAGE);
    Settle();
    KeshStageGameComponent::Instance->StartStage();
    Frames(60 * 5);
    ASSERT_EQ(Frozen(), "00 03 30 33 ");

    EXPECT_FALSE(Ask("board 1 . . . ./. . . . ./. . . . ./. . . . ./. . . . 2")["ok"]);
    EXPECT_EQ(Frozen(), "00 03 30 33 ");
    ASSERT_TRUE(Ask("board 2 . . 2 / . ~3 . 3 / . . . . / . . . ~~4")["ok"]);
    EXPECT_EQ(Frozen(), "12 30 ");
    EXPECT_TRUE(Ask("swipe left")["moved"]);
    Frames(60);
    EXPECT_EQ(Frozen(), "30 ") << "a merge broke the ice";
}

}  // namespace
