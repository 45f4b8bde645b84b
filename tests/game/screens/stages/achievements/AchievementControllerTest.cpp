/*
 * Checks how medals count, pay out, load and save. Progress enters through swipes, Add or a server
 * record, a claim turns a reached goal into a star and a reward, and a relaunch shows what was
 * really stored. Goals can also be replaced by a configured list, which takes effect when the
 * fetch finishes.
 */
#include "game/model/stages/AchievementController.h"

#include "game/model/player/DraveloData.h"
#include "game/model/player/PlayerData_Remote.h"
#include "game/records/JsonValues.h"
#include "tests/game/screens/stages/MedalFixture.h"
#include "tests/support/Allocations.h"

namespace {

using enum MoveDirection;
using Tarvik::Utils::JsonValue;

class AchievementControllerTest : public MedalFixture {
protected:
    static void Claim(std::string_view key) {
        GetMedals().AddWatched(key);
        GetMedals().GetRewardAndReset(key);
        GetMedals().UpdateData();
    }
    // A swipe to the left merges the pair of 4s in three rows, which makes three 5s and adds 3 to
    // the medal "a_s3".
    static constexpr const char* THREE_FIVES = "4 4 . . / 4 4 . . / 4 4 . . / . . . .";
};

TEST_F(AchievementControllerTest, MergesOfTheSingleGameCount) {
    Game().Play(false);
    Set(THREE_FIVES);
    const int writes = Preferences::FlushCount();
    Swipe(LEFT);
    EXPECT_EQ(GetMedals().GetCurrent("a_s3"), 3);
    // A swipe counts in memory without flushing to storage. SaveIfPending does the writing, so it
    // has to come before the relaunch.
    EXPECT_EQ(Preferences::FlushCount(), writes);
    Game().SaveIfPending();
    Relaunch();
    EXPECT_EQ(GetMedals().GetCurrent("a_s3"), 3);

    Game().SetGameMode(GameMode::Level);
    Set(THREE_FIVES);
    Swipe(LEFT);
    EXPECT_EQ(GetMedals().GetCurrent("a_s3"), 3);
}

TEST_F(AchievementControllerTest, CountingASwipeDoesntAllocate) {
    constexpr int WARM_UP_MOVES = 100;  // moves until all lists have their final capacity
    Game().Play(false);
    // A high record and a distant score goal keep new records and milestones out of the measured
    // moves.
    Player().SetCurrentHighestLevel(16, "US");
    GetMilestones().scores = {1'000'000};
    long taken = 0;
    for (int i = 0; i < 2 * WARM_UP_MOVES; ++i) {
        Set(THREE_FIVES);
        Game().gc_tileMap.f_timer = 0;
        // Measured around Move alone, since setting up the board may allocate. The first half of
        // the moves isn't added up.
        const long before = Allocations::Count();
        Game().Move(LEFT);
        if (i >= WARM_UP_MOVES) taken += Allocations::Count() - before;
    }
    // Guards the zero below: without real merges there would be nothing to measure.
    EXPECT_GE(GetMedals().GetCurrent("a_s3"), 250);
    EXPECT_EQ(taken, 0);
}

TEST_F(AchievementControllerTest, SeveralReachedStarsCanBeClaimedInARow) {
    const int rewinds = Player().rewind_count;
    GetMedals().Add("a_s1", 250, false);
    Claim("a_s1");
    EXPECT_EQ(Player().rewind_count, rewinds + 2);
    EXPECT_EQ(GetMedals().GetWatched("a_s1"), 1);
    // 250 is past the goal of 200 but short of 500. So the first claim leaves another star to
    // take, and the second leaves none.
    EXPECT_EQ(GetMedals().GetProfile("a_s1")->i_req, 200);
    EXPECT_TRUE(GetMedals().b_available);
    Claim("a_s1");
    EXPECT_EQ(GetMedals().GetProfile("a_s1")->i_req, 500);
    EXPECT_FALSE(GetMedals().b_available);

    GetMedals().Add("a_s1", 1000, false);
    // More claims than stars: only the one for the goal of 500 succeeds, and the count stays at
    // three.
    for (int i = 0; i < 5; ++i) Claim("a_s1");
    EXPECT_EQ(GetMedals().GetWatched("a_s1"), 3);
    EXPECT_FALSE(GetMedals().b_available);
}

TEST_F(AchievementControllerTest, CountingEndsAtTheLastGoal) {
    EventCounter completed(Medals::OnCompletedAchievement);
    GetMedals().Add(Medals::s_ufo, 7, false);
    EXPECT_TRUE(GetMedals().CanClaim(Medals::s_ufo));
    EXPECT_EQ(completed.i_count, 0);
    // 7 + 100 would be 107, but the count stops at the last goal of 100. The event belongs to that
    // goal, so it is raised once and not for the goal reached at 7.
    for (int i = 0; i < 100; ++i) GetMedals().Add(Medals::s_ufo, 1, false);
    EXPECT_EQ(GetMedals().GetCurrent(Medals::s_ufo), 100);
    EXPECT_EQ(completed.i_count, 1);
    GetMedals().Add(Medals::s_cont, 1, true);  // not a medal
    EXPECT_EQ(GetMedals().GetCurrent(Medals::s_cont), 0);
}

// After an update of the game the player's record is saved before the medals are loaded. That must not overwrite them.
TEST_F(AchievementControllerTest, SavingBeforeLoadingKeepsTheStoredMedals) {
    GetMedals().Add("a_s2", 40, true);
    PlayerData::SaveAndWrite();
    SessionFixture::Relaunch();
    // The medals exist but Init hasn't run. The Add and the save that follow must therefore leave
    // the stored 40 untouched, and the added 1 is not kept.
    SceneObject::Make("Services").Add<Medals>();
    Frames(1);
    GetMedals().Add("a_s2", 1, true);
    PlayerData::SaveAndWrite();
    GetMedals().Init();
    EXPECT_EQ(GetMedals().GetCurrent("a_s2"), 40);
}

TEST_F(AchievementControllerTest, UnreadableDataIsBackedUp) {
    Preferences::SetText("ach", "scrambled");
    // Text that can't be read is copied to a second key and the medals start empty, so the next
    // save doesn't destroy it.
    GetMedals().Init();
    EXPECT_TRUE(GetMedals().data.l_items.empty());
    EXPECT_EQ(Preferences::Text("ach_damaged"), "scrambled");
}

TEST_F(AchievementControllerTest, IncompleteListsAreIgnored) {
    const int packaged = GetMedals().count2FromRemote.front();
    ASSERT_NE(packaged, 9);
    // A list counts only if it is complete and its entries are positive numbers; one bad entry
    // rejects it all. The valid list comes last because the goals it sets would stay in force for
    // the others.
    const std::pair<const char*, int> lists[] = {
        {"1,2,3", packaged},
        {"9,9,9,9,9,9,9,9,9,9,9,9,9,9,9,9,0", packaged},
        {"9,9,9,9,9,9,9,9,9,9,9,9,9,9,9,9,x", packaged},
        {"", packaged},
        {"9,9,9,9,9,9,9,9,9,9,9,9,9,9,9,9,8", 9},
    };
    for (const auto& [list, goal] : lists) {
        DraveloData::setConfig("count2", list);
        DraveloData::OnFetchFinish();
        EXPECT_EQ(GetMedals().count2FromRemote.front(), goal) << list;
    }
    // The configuration is static and would carry over into later tests.
    DraveloData::setConfig("count2", "");
}

TEST_F(AchievementControllerTest, UnknownMedalsFromAServerAreDiscarded) {
    GetMedals().data.l_items.push_back({.key = "from an earlier version", .i_current = 5});
    GetMedals().Save();
    Relaunch();
    JsonValue sent{{"a_s3", 7}};
    // Thousands of unknown keys must neither stay in the decoded record nor reach the saved
    // medals, where just "a_s3" remains.
    for (int i = 0; i < 9000; ++i) sent["x" + std::to_string(i)] = 1;
    PlayerData_Remote remote;
    remote.DecodeJson({{"a", sent}}, Player(), true);
    EXPECT_EQ(remote.d_achProgress.size(), 1u);
    EXPECT_EQ(GetMedals().GetCurrent("a_s3"), 7);
    EXPECT_EQ(GetMedals().data.l_items.size(), 1u);
}

}  // namespace
