/*
 * Calls the debug commands of the session and checks both what they change and what they must
 * leave alone. Stages, characters and stores are read back from the session and the player data.
 * Board commands are compared with the view cell by cell, since they replace tiles without a
 * swipe. These need a running game, which StartGame provides; one test leaves it out and expects
 * no effect.
 */
#include "game/board/InputController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/world/CountryBuildingData.h"
#include "game/records/Chars.h"
#include "tests/game/screens/GameFixture.h"

namespace {

// Checks that the view shows the same board as the rules.
void ExpectBoardIsShown(const GameController& session, const TileViewController& view) {
    // Cells are compared in both directions: a view without a tile fails just like a tile without
    // a view. The ASSERT leaves the function at the first such cell, while wrong levels are all
    // reported.
    for (const auto& column : session.gc_tileMap.self_tileMap.ll_tiles) {
        for (const Tile& tile : column) {
            const TileView* shown = view.tileViews.Get(tile.x, tile.y);
            ASSERT_EQ(shown != nullptr, !tile.b_empty()) << tile.x << ' ' << tile.y;
            if (!shown) continue;
            EXPECT_EQ(shown->i_lvl, tile.level) << tile.x << ' ' << tile.y;
        }
    }
}

class CheatsTest : public GameFixture {
protected:
    static std::string FinishedStages() {
        constexpr int LAST_STAGE = LevelModeProcess::LevelMaxCount;
        std::string finished;
        int first = 0;
        // Goes one past the last stage, which counts as not won, so that a range reaching the end
        // is closed too. If stages 1 to 9 are won, id 10 writes "1-9"; a gap would produce a
        // second range. The condition is tested before IsFinishLevel, which therefore doesn't get
        // the id beyond the end.
        for (int id = 1; id <= LAST_STAGE + 1; ++id) {
            const bool isWon = id <= LAST_STAGE && Session().IsFinishLevel(id);
            if (isWon && first == 0) first = id;
            if (!isWon && first > 0) finished += std::to_string(std::exchange(first, 0)) + "-" + std::to_string(id - 1);
        }
        return finished;
    }
};

TEST_F(CheatsTest, StagesAreWonUpToTheRightOneAndNothingElseIsTouched) {
    const int gems = PlayerData::Instance().i_coins = 1234;
    // Written to storage before the commands run, so the checks at the end can tell if one of them
    // clears or replaces unrelated data.
    PlayerData::SaveAndWrite();
    Preferences::SetText("something", "else");
    Session().debug_unlock1tox(-1);
    EXPECT_EQ(FinishedStages(), "");
    // The number counts from 0, so 0 wins stage 1 and -1 wins none. 500 is cut off at the last
    // stage, 209.
    Session().debug_unlock_Any(0);
    EXPECT_EQ(FinishedStages(), "1-1");
    Session().UnLock9Levels();
    EXPECT_EQ(FinishedStages(), "1-9");
    Session().UnLock1_9Levels();
    EXPECT_EQ(FinishedStages(), "1-10");
    Session().debug_unlock_Any(500);
    EXPECT_EQ(FinishedStages(), "1-209");
    EXPECT_EQ(Preferences::Text("something"), "else");
    EXPECT_EQ(PlayerData::Instance().i_coins, gems);
}

TEST_F(CheatsTest, TheBoardOnTheScreenIsThatOfTheRulesAfterEachCommand) {
    StartGame();
    // Each command comes with the lowest and highest level it may leave on the board. Empty cells
    // are allowed.
    for (const auto& [command, lowest, highest] :
         {std::tuple{&GameController::d_12, 12, 12}, std::tuple{&GameController::d_16, 16, 16},
          std::tuple{&GameController::d_50, 66, 66}, std::tuple{&GameController::d_5_5_trail, 5, 16}}) {
        (Session().*command)();
        for (const auto& column : Session().gc_tileMap.self_tileMap.ll_tiles) {
            for (const Tile& tile : column)
                EXPECT_TRUE(tile.b_empty() || (tile.level >= lowest && tile.level <= highest));
        }
        ExpectBoardIsShown(Session(), *Screens().tileView);
        // A command leaves nothing to undo. The swipe further down makes undoing possible again.
        EXPECT_FALSE(Session().CanReverse());
    }
    Session().d_15();
    ExpectBoardIsShown(Session(), *Screens().tileView);
    EXPECT_EQ(Session().gc_tileMap.self_tileMap.GetTile(3, 1).level, 15);
    EXPECT_EQ(Session().gc_score.score, 83950);
    Frames(60);
    ASSERT_TRUE(InputController::Instance->Swipe(MoveDirection::DOWN));
    Frames(60);
    EXPECT_TRUE(Session().CanReverse());
    ExpectBoardIsShown(Session(), *Screens().tileView);
}

TEST_F(CheatsTest, CommandsNeedARunningGame) {
    SkipTutorials();
    const GameState before = Session().m_state;
    Session().d_12();
    Session().d_15();
    Session().d_gameover();
    Session().d_shuffle();
    // Three seconds, so that a delayed change of state would be noticed as well.
    Frames(180);
    EXPECT_EQ(Session().m_state, before);
    EXPECT_EQ(Session().gc_score.score, 0);
}

TEST_F(CheatsTest, WhatThePlayerOwnsStaysAsItIs) {
    PlayerData& player = PlayerData::Instance();
    // The character may already be unlocked at the start. Its level is then raised to 3, because
    // unlocking it a second time could set the level back.
    if (player.IsCharLocked(Chars::hathren)) player.UnlockChar(Chars::hathren);
    player.GetCharData(Chars::hathren)->i_lvl = 3;
    Session().UnlockAllChars();
    for (const char* id : Chars::ids) EXPECT_FALSE(player.IsCharLocked(id)) << id;
    EXPECT_EQ(player.GetCharData(Chars::hathren)->i_lvl, 3);
}

TEST_F(CheatsTest, FourStoresOfEachCountryAreFull) {
    Session().CheatTime();
    for (const char* country : GameSettings::themes) {
        const CountryInfo* info = PlayerData::Instance().countryBuildingData->GetCountryInfo(country);
        ASSERT_TRUE(info) << country;
        EXPECT_GE(info->PlayerOwnedBuilding(), 4) << country;
    }
    // At 0 or below, no store has time left to wait, in whichever country it is.
    EXPECT_LE(PlayerData::Instance().countryBuildingData->ShortestStoreTime(), 0);
}

}  // namespace
