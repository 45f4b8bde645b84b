/*
 * Checks the milestones of a single game and the prizes they lead to. A merge raises the score or
 * makes a new building, the controller compares both with its next targets, and a reached one
 * lights a lamp, up to five. Other tests undo, relaunch or change the mode to see which lamps
 * remain. The last ones parse the weighted prize table and load saved prizes.
 */
#include "engine/data/Json.h"
#include "game/model/player/DraveloData.h"
#include "game/session/milestones/KeshGameAchi8RewardsConfig.h"
#include "game/session/milestones/KeshGameAchievementController.h"
#include "tests/game/screens/stages/MedalFixture.h"

namespace {

using enum MoveDirection;

class MilestonesTest : public MedalFixture {
protected:
    void SetUp() override {
        MedalFixture::SetUp();
        Game().Play(false);
    }
    // Merges two tiles into one of `level`.
    static void MergeInto(int level, int scoreBefore = 0) {
        // Must be set before the merge, whose points are added to it and may pass a target.
        Game().gc_score.score = scoreBefore;
        Set(fmt::format("{0} {0} . . / . . . . / . . . . / . . . .", level - 1));
        EventCounter merges(BoardEvents::OnMerge);
        for (const MoveDirection direction : {UP, RIGHT}) {
            // The second direction is for a pair that the first one doesn't merge. After a merge
            // it is skipped, so score and events come from exactly one.
            if (merges.i_count == 0) Swipe(direction);
        }
        ASSERT_EQ(merges.i_count, 1);
    }
    static int Lamps() { return Milestones::AchiStageCount(); }
};

TEST_F(MilestonesTest, EachScoreReachesOneMilestoneAtMost) {
    MergeInto(5, 7990);
    EXPECT_EQ(Lamps(), 1);
    EXPECT_EQ(GetMilestones().GetCurTargetScore(), 12000);
    MergeInto(5, 7990);  // the same score again, after an undo
    EXPECT_EQ(Lamps(), 1);
    // One merge lights one lamp even if the score has passed several targets; the next target then
    // lies beyond the score, at 18000.
    MergeInto(5, 16000);  // passes two milestones at once
    EXPECT_EQ(Lamps(), 2);
    EXPECT_EQ(GetMilestones().GetCurTargetScore(), 18000);
}

TEST_F(MilestonesTest, NewBuildingsReachMilestonesOnce) {
    MergeInto(7);
    EXPECT_EQ(Lamps(), 0);
    MergeInto(8);
    EXPECT_EQ(Lamps(), 1);
    // The undo takes back the building but not its milestone, so making it again lights no second
    // lamp.
    Game().Reverse();
    Settle();
    MergeInto(8);
    EXPECT_EQ(Lamps(), 1);
    EXPECT_EQ(GetMilestones().GetCurTargetLevel(), 9);
}

TEST_F(MilestonesTest, ScoreAndBuildingCountSeparately) {
    EventCounter score(Milestones::OnNewScoreAchievement), building(Milestones::OnNewBuildingAchievement);
    // Level 9 is a new building and the points lift 7990 past a score target: two lamps, one from
    // each kind.
    MergeInto(9, 7990);
    EXPECT_EQ(Lamps(), 2);
    EXPECT_EQ(score.i_count + building.i_count, 2);
    Milestones::SetAchiStageCount(5);
    // All five lamps are lit already, so a further milestone adds none. The video count is 3
    // afterwards.
    MergeInto(10, 8500);
    EXPECT_EQ(Lamps(), 5);
    EXPECT_EQ(Milestones::AchiADCount(), 3);
}

// A milestone triggers a save. It must not happen in the middle of a swipe, when the board is inconsistent.
TEST_F(MilestonesTest, AKillAfterASwipeLeavesAConsistentBoard) {
    Set("7 . . . / 7 . . . / . . . . / 3 . . .");
    // Calls Move directly so that nothing settles before the kill. If this direction doesn't merge
    // the pair, the timer is cleared so that the second move isn't held up.
    Game().Move(UP);
    if (Lamps() == 0) {
        Game().gc_tileMap.f_timer = 0;
        Game().Move(LEFT);
    }
    ASSERT_EQ(Lamps(), 1);
    const std::string board = Board().ToIDs();
    Relaunch();
    EXPECT_EQ(Board().ToIDs(), board);
    EXPECT_EQ(Lamps(), 1);
    // A new game starts with its lamps out, while the relaunch above kept them.
    Game().Reset(true);
    Game().Play(false);
    EXPECT_EQ(Lamps(), 0);
}

TEST_F(MilestonesTest, StagesAndTheTutorialHaveNone) {
    Milestones::SetAchiStageCount(5);
    Game().SaveAndQuitSolo();
    // The tutorial shows no lamps, yet the five of the interrupted game return when it is resumed.
    Game().Play(true);
    EXPECT_EQ(Lamps(), 0);
    Game().QuitTutorial();
    Game().Play(false);
    EXPECT_EQ(Lamps(), 5);
    Game().SetGameMode(GameMode::Level);
    Game().Score() = 20000;
    // The score was written directly, so the event has to be raised by hand. In level mode it
    // reaches no milestone, although 20000 is past several targets.
    GameController::OnScoreChange();
    EXPECT_EQ(Milestones::AchiADCount(), 0);
}

TEST_F(MilestonesTest, InvalidSettingsAreIgnored) {
    for (const auto& [text, first] :
         {std::pair{"1000,abc,3000", 1000}, std::pair{"abc", 1000}, std::pair{"", 1000}, std::pair{"700,600", 600}}) {
        // A new value takes effect in OnFetchFinish. Words between the numbers leave 1000 as the
        // first target, and of "700,600" the smaller one comes first.
        DraveloData::setConfig("achievement_Level_fraction", text);
        DraveloData::OnFetchFinish();
        EXPECT_EQ(GetMilestones().scores.front(), first) << text;
    }
    DraveloData::config.clear();
}

// --- Prizes

TEST(MilestonePrizesTest, RowsAreDrawnByWeight) {
    KeshGameAchi8RewardsConfig table;
    const std::string row = "30%1|2|3|4|5|6|7|-500", last = "30%(1,2)|(2,1)|(5,1)|(1,10)|(2,x)|0|7|8";
    ASSERT_TRUE(table.Parse(row + ";\n" + last + ";"));
    // Both rows weigh 30: 10 falls into the first, 45 into the second, and 70 lies beyond their
    // sum of 60 and gives the first again.
    for (const auto& [drawn, expected] : {std::pair{10, 1}, std::pair{45, 2}, std::pair{70, 1}}) {
        int number = 0;
        table.RewardsAt(static_cast<float>(drawn), number);
        EXPECT_EQ(number, expected) << drawn;
    }
    int number = 0;
    // The last prize of the first row is -500, which is invalid and becomes 100 gems.
    EXPECT_EQ(table.RewardsAt(0, number).back().gems, 100);
    const auto& tools = table.RewardsAt(45, number);
    EXPECT_EQ(tools[0].itemCount, 2);
    // Entries 2 to 5 are "(5,1)", "(1,10)", "(2,x)" and "0". Each is invalid and is replaced on
    // its own, while the rest of the row stays.
    for (size_t i = 2; i < 6; ++i) EXPECT_EQ(tools[i].gems, 100) << i;

    // Seven prizes, a weight that isn't a number, no weight and an empty row: each makes Parse
    // fail, and the table keeps the rows it had.
    for (const char* broken : {"30%1|2|3|4|5|6|7", "x%1|2|3|4|5|6|7|8", "1|2|3|4|5|6|7|8", ""}) {
        EXPECT_FALSE(table.Parse(row + ";" + broken + ";\n")) << broken;
    }
    EXPECT_EQ(table.RewardsAt(45, number)[0].itemCount, 2);
}

// Saved prizes that are invalid or all won are replaced by new ones.
TEST_F(MilestonesTest, UnusableSavedPrizesAreReplaced) {
    // A reference to the live prizes. Each text is written before the next change, so `good` still
    // has window 3 open, `empty` has none, and the last one also lacks a prize.
    RewardsData& won = GetMilestones().rewardsData();
    won.gets = {true, true, true, false, true, true, true, true};
    const std::string good = Json::Write(won);
    won.gets[3] = true;
    const std::string empty = Json::Write(won);
    won.rewards.pop_back();
    for (const std::string& stored : {empty, Json::Write(won), std::string("{"), std::string("[]")}) {
        Preferences::SetText("__RewardsData", stored);
        EXPECT_EQ(RewardsData::Load().NotGetIndex().size(), 8u) << stored;
    }
    Preferences::SetText("__RewardsData", good);
    EXPECT_EQ(RewardsData::Load().NotGetIndex(), std::vector{3});
}

}  // namespace
