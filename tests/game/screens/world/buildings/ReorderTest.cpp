#include "game/model/ads/AdMediationController.h"
#include "game/model/ads/AdsController.h"
#include "game/rules/GameUtilsBase.h"
#include "tests/game/screens/GameFixture.h"

namespace {

// A stuck board can be continued by sorting its buildings by size.
class Reorder : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
        Player().b_new_player_free = false;
        GetStuck();
    }
    static PlayerData& Player() { return PlayerData::Instance(); }
    static void GetStuck() {
        Session().Play(false);
        SetBoard("1 2 1 2 / 2 1 2 1 / 1 2 1 7 / 2 1 2 3");
        Settle();
        Press(Key::Up);
        Frames(70);
        Settle();
        ASSERT_EQ(View(), "Reorder_Building");
    }
    static void PressButton(const char* name) {
        const SceneObject* button =
            Screens().FindScreen(UIView::Reorder_Building)->Object().Find(std::string("Root/Plate/") + name);
        ASSERT_TRUE(button);
        button->Get<GenericMenuViewBtn>()->a_callback();
        Settle();
        Frames(150);
    }
    static void ExpectOrder() {
        EXPECT_EQ(Session().m_state, GameState::Playing);
        EXPECT_EQ(View(), "Game");
        EXPECT_TRUE(Session().gc_stack.l_stack.IsEmpty());
        int last = 0;
        const TileMap& board = Session().gc_tileMap.self_tileMap;
        for (const int number : Session().gc_tileMap.ShuffleInOrder()) {
            const Cell cell = GameUtilsBase::Int2Tile(number);
            EXPECT_GE(board.GetTile(cell).level, last);
            last = board.GetTile(cell).level;
        }
        EXPECT_EQ(last, 7);
    }
};

// The player may press a button in the frame in which the offer is due.
TEST_F(Reorder, DoesntCoverAScreenThatOpensAtTheSameTime) {
    int dueFrame = 0;
    for (const bool opensSettings : {false, true}) {
        Screens().RemoveAllViews();
        Session().Play(false);
        SetBoard("1 2 1 2 / 2 1 2 1 / 1 2 1 7 / 2 1 2 3");
        Settle();
        Press(Key::Up);
        if (opensSettings) {
            Frames(dueFrame - 1);
            Screens().AddViewOnTop(UIView::Settings);
        }
        while (View() == "Game") Frames(1), ++dueFrame;
        Settle();
        EXPECT_EQ(View(), opensSettings ? "Settings" : "Reorder_Building");
    }
}

TEST_F(Reorder, UsesAnOwnedItem) {
    Screens().RemoveAllViews();
    Player().reorderBuilding_count = 3;
    GetStuck();
    PressButton("Owned");
    ExpectOrder();
    EXPECT_EQ(Player().reorderBuilding_count, 2);
    EXPECT_TRUE(Session().gc_continue.b_used);
}

TEST_F(Reorder, ContinuesWithOneThatWasJustBought) {
    PressButton("Owned");
    ASSERT_EQ(View(), "IAP");
    Player().reorderBuilding_count = 1;  // bought there
    Screens().Back();
    Settle();
    ASSERT_EQ(View(), "Reorder_Building");
    PressButton("Owned");
    ExpectOrder();
    EXPECT_EQ(Player().reorderBuilding_count, 0);
}

TEST_F(Reorder, IsFreeForANewPlayer) {
    Screens().RemoveAllViews();
    Player().b_new_player_free = true;
    GetStuck();
    PressButton("Free");
    ExpectOrder();
    EXPECT_EQ(Player().i_cont_used, 1);
}

TEST_F(Reorder, NeedsACompletedVideo) {
    PressButton("Free");
    EXPECT_EQ(View(), "Reorder_Building") << "no video available";
    AdMediationController::Instance->b_hasVideo = AdMediationController::Instance->b_isBrokenOff = true;
    PressButton("Free");
    EXPECT_EQ(View(), "Reorder_Building") << "interrupted video";
    AdMediationController::Instance->b_hasVideo = false;
    AdsController::incentiveAdClose = true;
    Screens().OnPause(false);
    Settle();
    EXPECT_EQ(View(), "Reorder_Building") << "stays open for another attempt";
    AdMediationController::Instance->b_hasVideo = true;
    AdMediationController::Instance->b_isBrokenOff = false;
    PressButton("Free");
    ExpectOrder();
}

TEST_F(Reorder, DecliningOffersATool) {
    Player().remove_count = 1;
    PressButton("Close");
    EXPECT_EQ(View(), "Popup");
    PressEnter();
    Settle();
    EXPECT_EQ(View(), "Game");
    EXPECT_EQ(Session().m_state, GameState::Playing);
}

}  // namespace
