/*
 * Plays through the prize house, where five lit lamps or a watched video pay for one draw among
 * eight windows. The fixture starts a game and fills the windows with equal prizes; the tests then
 * set lamps or videos, press the house's buttons and count the windows won. The later tests reach
 * the house through the last chance, which is offered on a stuck board before the other offers.
 */
#include "engine/data/Preferences.h"
#include "engine/data/Settings.h"
#include "game/board/InputController.h"
#include "game/model/ads/AdMediationController.h"
#include "game/screens/stages/milestones/KeshNewAchiComponent.h"
#include "game/screens/stages/milestones/KeshNewAchiLastChance.h"
#include "game/session/milestones/KeshGameAchievementController.h"
#include "tests/game/screens/GameFixture.h"

namespace {

using Milestones = KeshGameAchievementController;

class PrizeHouseTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
        Click(Title().btn_sp);
        ASSERT_EQ(View(), "Game");
        // Equal prizes make the gain known in advance, whichever window the draw picks.
        Prizes().rewards.assign(8, {.gems = 100});
        Prizes().gets.assign(8, false);
    }
    static KeshNewAchiComponent& House() { return *KeshNewAchiComponent::Instance; }
    static RewardsData& Prizes() { return Milestones::Instance->rewardsData(); }
    static PlayerData& Player() { return PlayerData::Instance(); }
    static GenericMenuViewBtn* Button(const char* path) {
        return House().go_root->Find(path)->Get<GenericMenuViewBtn>();
    }
    static void OpenPrizeHouse() {
        Screens().ShowNewAchievementDialog();
        Settle();
        // The shutters need time to open, and clicks before that are ignored. AllowPlay tells when
        // a draw can start.
        Frames(60);
        ASSERT_TRUE(House().AllowPlay());
    }
    static size_t CountWon() { return 8 - Prizes().NotGetIndex().size(); }
};

TEST_F(PrizeHouseTest, FiveMilestonesGiveAPrize) {
    Screens().ShowNewAchievementDialog();
    Settle();
    Milestones::SetAchiStageCount(5);
    // Had this click counted, it would have used up the lamps, which are checked next.
    if (!House().AllowPlay()) Button("Plate/Free")->clicked();  // ignored while the shutters open
    EXPECT_EQ(Milestones::AchiStageCount(), 5);
    Frames(90);
    // One lamp short: the button must not draw.
    Milestones::SetAchiStageCount(4);
    Button("Plate/Free")->clicked();
    EXPECT_EQ(CountWon(), 0u);

    Milestones::SetAchiStageCount(5);
    const int gems = Player().i_coins;
    Button("Plate/Free")->clicked();
    EXPECT_EQ(Milestones::AchiStageCount(), 0);
    EXPECT_FALSE(House().AllowPlay());
    // The click itself books the prize and spends the lamps; the moving light merely shows the
    // result. So a kill in between neither loses the 100 gems nor gives them twice.
    Relaunch();  // killed before the prize was shown
    EXPECT_EQ(Player().i_coins, gems + 100);
    EXPECT_EQ(CountWon(), 1u);
    EXPECT_EQ(Milestones::AchiStageCount(), 0);
}

TEST_F(PrizeHouseTest, EachVideoGivesOnePrize) {
    Settings::Set("advertising.rewarded", "clips");
    OpenPrizeHouse();
    Milestones::SetAchiADCount(3);
    AdMediationController::Instance->b_hasVideo = true;
    // A video that is broken off gives no prize and uses up none of the three.
    AdMediationController::Instance->b_isBrokenOff = true;
    Frames(1);
    Button("Plate/Video")->clicked();
    Frames(5);
    EXPECT_EQ(Milestones::AchiADCount(), 3);
    AdMediationController::Instance->b_isBrokenOff = false;
    Button("Plate/Video")->clicked();
    // The second click comes while the first is still being handled, so one video is counted and
    // one window is won.
    Button("Plate/Video")->clicked();
    Frames(5);
    EXPECT_EQ(Milestones::AchiADCount(), 2);
    EXPECT_EQ(CountWon(), 1u);
    Settings::Set("advertising.rewarded", "");
}

// After the last prize eight new ones appear, even if the screen was closed in the meantime.
TEST_F(PrizeHouseTest, NewPrizesAppearAfterTheLastOne) {
    OpenPrizeHouse();
    Prizes().gets.assign(8, true);
    // With window 5 as the only open one, the draw can't pick another, and the count goes from 7
    // to 8.
    Prizes().gets[5] = false;
    Milestones::SetAchiStageCount(5);
    Frames(1);
    Button("Plate/Free")->clicked();
    Frames(2);
    EXPECT_EQ(CountWon(), 8u);
    Screens().RemoveAllViews(UIView::Kesh_NewAchiDialog);
    // The renewal must go on without the view; the house is then ready for another draw.
    Frames(180);
    EXPECT_EQ(CountWon(), 0u);
    EXPECT_TRUE(House().AllowPlay());
}

TEST_F(PrizeHouseTest, StuckBoardsAskOnce) {
    Player().SetPropItem(UFOReward::Remove, 1);
    // The house can be left by key or by button, and both ways must lead on to the next offer.
    for (const bool byKey : {true, false}) {
        // Each pass needs five lamps again for the last chance to be offered.
        Milestones::SetAchiStageCount(5);
        Screens().NewGameOverPopup();
        Settle();
        ASSERT_EQ(View(), "Kesh_NewAchiLastChance");
        PressEnterLater();
        Settle();
        Frames(60);
        ASSERT_EQ(View(), "Kesh_NewAchiDialog");
        if (byKey)
            Press(Key::Escape);
        else
            Button("Plate/Close")->clicked();
        Settle();
        EXPECT_EQ(View(), "Popup");
        // Both are static and would otherwise carry over from this visit to the next one.
        EXPECT_FALSE(Milestones::OnCloseUI);
        EXPECT_FALSE(KeshNewAchiLastChance::ENTER_WITH_LASTCHANCE);
        Screens().RemoveAllViews(UIView::Popup);
        Settle();
    }
}

TEST_F(PrizeHouseTest, TheLastChanceCanBeDeclined) {
    Player().SetPropItem(UFOReward::Remove, 1);
    Milestones::SetAchiStageCount(5);
    Screens().NewGameOverPopup();
    Settle();
    ASSERT_EQ(View(), "Kesh_NewAchiLastChance");
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Popup") << "the next offer, without the house";
    // Declining skips the house and spends nothing, so the lamps remain for a later draw.
    EXPECT_EQ(Milestones::AchiStageCount(), 5);
}

// The game first offers to reorder the board. Declining leads to the prize house, in the second game as in the first.
TEST_F(PrizeHouseTest, TheLastChanceComesInEachGame) {
    for (int game = 0; game < 2; ++game) {
        Milestones::SetAchiStageCount(5);
        // A full board on which no two neighbours are equal, so no swipe can move or merge
        // anything.
        SetBoard("1 2 1 2/2 1 2 1/1 2 1 2/2 1 2 1");
        InputController::Instance->Swipe(MoveDirection::UP);
        Frames(90);
        Settle();
        ASSERT_EQ(View(), "Reorder_Building");
        Press(Key::Escape);
        Settle();
        ASSERT_EQ(View(), "Kesh_NewAchiLastChance");
        // Both screens are removed before the game is finished, so that the retry starts the
        // second game without leftovers of the first.
        Screens().RemoveAllViews(UIView::Kesh_NewAchiLastChance);
        Screens().RemoveAllViews(UIView::Kesh_NewAchiDialog);
        Session().Finish();
        Settle();
        Screens().Result_Retry();
        Settle();
    }
}

}  // namespace
