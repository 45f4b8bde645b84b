/*
 * Moves the sky to chosen times and checks that windows light up and go dark with it, and that
 * level labels and stars suit the tile. The window tests prepare tints and a schedule, set the
 * time with SetIndex and then run frames before they read the view. Rows passed to Set are listed
 * from the top, so cell (0, 3) is the first one in the text.
 */
#include "game/themes/UIGradientAnimation.h"
#include "tests/game/board/BoardFixture.h"

namespace {

using LightsTest = BoardFixture;

TEST_F(LightsTest, WindowsFollowTheSky) {
    Set("5 . . ./. . . ./. . . ./. . . .");
    TileView& view = *Board().tileViews.Get(0, 3);
    UIGradientAnimation& sky = *Board().lights.sky;
    sky.tints.assign(25, {});
    sky.tints.pop_back();
    Board().lights.l_lightSch.assign(1, {false, 1, {20.5f, 20.5f}, {26, 26}});  // until 2:00 on the next day
    view.f_time_night_start = 20.5f;
    view.f_time_night_end = 26;
    std::string lit;
    // With 24 tints the index is an hour. 1:00 belongs to the evening before: as 25 it lies
    // between 20.5 and 26 and is lit, while 3:00 is already past the end.
    for (const float now : {3.0f, 20.0f, 21.0f, 22.0f, 1.0f, 3.0f, 3.1f, 21.0f}) {
        sky.SetIndex(now);
        Frames(1);
        lit += view.b_showingNight ? '1' : '0';
    }
    EXPECT_EQ(lit, "00111001");

    // The loop left the windows lit, so the sky passes through 3:00 first to make 21:00 a new
    // evening. With a chance of 0 it stays dark, although 21 is within the times.
    Board().lights.l_lightSch.front().f_night_show_chance = 0;
    sky.SetIndex(3);
    Frames(3);
    sky.SetIndex(21);
    Frames(1);
    EXPECT_FALSE(view.b_showingNight);
    Board().lights.l_lightSch.clear();  // without a schedule, each building's own times apply every night
    sky.SetIndex(3);
    Frames(3);
    sky.SetIndex(22.5f);
    view.f_time_night_start = 22;
    view.f_time_night_end = 23.5f;
    Frames(1);
    EXPECT_TRUE(view.b_showingNight);
}

// After a celebration the evening ends, and the next game's day returns within a second.
TEST_F(LightsTest, GoOutWhenTheSkyReturnsToTheDay) {
    UIGradientAnimation& sky = *Board().lights.sky;
    sky.tints.assign(9, {});
    Board().lights.l_lightSch.assign(1, {false, 1, {3.5f, 3.5f}, {6.5f, 6.5f}});
    sky.SetIndex(5);
    Set("1 . . ./. . . ./. . . ./. . . .");
    const TileView& view = *Board().tileViews.Get(0, 3);
    Frames(1);
    EXPECT_TRUE(view.b_showingNight);
    sky.SetIndex(1);
    Frames(2);
    EXPECT_FALSE(view.b_showingNight);
    sky.SetIndex(5);
    Frames(1);
    EXPECT_TRUE(view.b_showingNight);
}

TEST_F(LightsTest, LevelsAreShownUntilTheGameIsOver) {
    Set("5 . . ./. . . ./. . . ./. . . .");
    const TileView& view = *Board().tileViews.Get(0, 3);
    Board().ShowLevel(true);
    EXPECT_TRUE(view.go_level->IsActiveSelf());
    EXPECT_EQ(view.lbl_lvl_building->Text(), "5");
    Board().PlayGameOver();
    Board().ShowLevel(true);
    EXPECT_FALSE(view.go_level->IsActiveSelf());
}

TEST_F(LightsTest, StarsAboveTheTopLevel) {
    // Stars count the levels above 16. 76 needs 60: 34 and 16 fill the two grids, and the label
    // stands for the other 10. 18 needs two and no label.
    Set("76 . . ./. 18 . ./. . . ./. . . .");
    const TileView &many = *Board().tileViews.Get(0, 3), &two = *Board().tileViews.Get(1, 2);
    EXPECT_EQ(many.grid_add_1->Items().size(), 34u);
    EXPECT_EQ(many.grid_add_2->Items().size(), 16u);
    EXPECT_EQ(many.lbl_addStar->Text(), "+10");
    EXPECT_EQ(two.l_addStar.size(), 2u);
    EXPECT_FALSE(two.lbl_addStar->Object().IsActiveSelf());
}

}  // namespace
