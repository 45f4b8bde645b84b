/*
 * Tests the medal wall: which stars can be pressed, with and without a rewarded video, and what a
 * press yields. Progress is added to the controller before the wall opens, and buttons are looked
 * up by medal key. Rewards arrive through the same controller, so its star count and the player's
 * items are compared afterwards.
 */
#include "engine/data/Settings.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/stages/AchievementController.h"
#include "game/screens/stages/achievements/AchievementComponent.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class MedalWallTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
    }
    // The setting outlives the fixture. Restoring it here also covers a test that stops at a
    // failed assertion.
    void TearDown() override {
        GameFixture::TearDown();
        Settings::Set("advertising.rewarded", "");
    }
    static AchievementController& Medals() { return *AchievementController::Instance; }
    static AchievementComponent& Wall() { return *AchievementComponent::Instance; }
    static void SetVideo(bool isThere) {
        AdMediationController::Instance->b_hasVideo = isThere;
        // Changing the flag is not enough; this call lets an open wall update its buttons.
        AdMediationController::Instance->OnFieldsChanged();
    }
    static GenericMenuViewBtn& ButtonOf(const char* key) {
        return *Wall().TrailPosition(key).Get<GenericMenuViewBtn>();
    }
    // Marked as earned, but its video is missing.
    static bool IsWaiting(const char* key) { return ButtonOf(key).Object().Parent()->Find("Earned")->IsActiveSelf(); }
    static void OpenMedals() {
        Screens().Achievement();
        Settle();
        ASSERT_EQ(View(), "Achievement");
    }
};

TEST_F(MedalWallTest, StarsNeedNoVideoIfNoneAreAvailable) {
    Medals().Add("a_s1", 250, false);
    OpenMedals();
    EXPECT_FALSE(ButtonOf("a_s2").IsPressable());
    ASSERT_TRUE(ButtonOf("a_s1").IsPressable());
    ButtonOf("a_s1").a_callback();
    EXPECT_EQ(Medals().GetWatched("a_s1"), 1);
    const std::string videosWatched(AchievementController::s_ad_num);
    // For a key without a medal of its own, TrailPosition falls back to the wall's own object.
    EXPECT_EQ(&Wall().TrailPosition(videosWatched), &Wall().Object()) << "a medal that can't be earned";
}

TEST_F(MedalWallTest, BackClosesNothingElse) {
    // A view below the wall shows whether the button or the key closes one view too many.
    Screens().AddViewOnTop(UIView::Gallery);
    Settle();
    OpenMedals();
    Click(Wall().Object().Find("Root/Body/Plate/Back")->Get<GenericMenuViewBtn>());
    EXPECT_EQ(View(), "Gallery");
    OpenMedals();
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Gallery");
}

TEST_F(MedalWallTest, AVideoUnlocksTheEarnedStar) {
    Settings::Set("advertising.rewarded", "clips");
    Medals().Add("a_s1", 250, false);
    SetVideo(false);
    OpenMedals();
    // The star is earned, but without a video it can't be pressed. It is shown as waiting, unlike
    // "a_s2", which has no progress.
    EXPECT_FALSE(ButtonOf("a_s1").IsPressable());
    EXPECT_TRUE(IsWaiting("a_s1"));
    EXPECT_FALSE(IsWaiting("a_s2"));
    SetVideo(true);
    // The arriving video enables the button while the wall stays open.
    ASSERT_TRUE(ButtonOf("a_s1").IsPressable());
    EXPECT_FALSE(IsWaiting("a_s1"));
    EXPECT_FALSE(ButtonOf("a_s2").IsPressable());

    const int rewinds = PlayerData::Instance().rewind_count;
    ButtonOf("a_s1").a_callback();
    ButtonOf("a_s1").a_callback();  // a double click counts once
    // The reward comes some frames after the click. Both clicks together must give one star and
    // two rewinds, and the relaunch shows that both were stored.
    Frames(10);
    EXPECT_EQ(Medals().GetWatched("a_s1"), 1);
    EXPECT_EQ(PlayerData::Instance().rewind_count, rewinds + 2);
    Relaunch();
    EXPECT_EQ(Medals().GetWatched("a_s1"), 1);
    EXPECT_EQ(PlayerData::Instance().rewind_count, rewinds + 2);
}

TEST_F(MedalWallTest, FinishedMedalsGiveNoFurtherRewards) {
    // 5 reaches all three goals of this medal, so three claims pay 3, 4 and 5 upgrades, 12 in all.
    // The remaining two claims pay nothing.
    Medals().Add("a_s14", 5, false);
    SetVideo(true);
    OpenMedals();
    for (int i = 0; i < 5; ++i) Wall().Ach_Claim("a_s14");
    EXPECT_EQ(Medals().GetWatched("a_s14"), 3);
    EXPECT_EQ(PlayerData::Instance().upgrade_count, 3 + 4 + 5);
    EXPECT_FALSE(ButtonOf("a_s14").Object().IsActiveInHierarchy());  // also unreachable by the arrow keys
}

}  // namespace
