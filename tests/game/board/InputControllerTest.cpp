#include "game/board/InputController.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "game/rules/tuning/DebugSettings.h"
#include "tests/game/board/BoardFixture.h"

namespace {

using enum MoveDirection;

// Simulated touches on a board of 720x1280 pixels at 96 dpi.
class SwipeTest : public BoardFixture {
protected:
    void SetUp() override {
        Frame::GetSteps().m_pollInput = Input::BeginFrame;
        Input::Reset();
        Window::Close();  // left by another test, with another size
        Screen::SetSizeWithoutWindow(720, 1280);
        BoardFixture::SetUp();
        PlayerData::Instance().f_sen = 0.3f;
        InputController::OnInput.Add(this, std::function<void(LogicalInput)>([this](LogicalInput input) {
                                         s_swipes += "UDLR"[static_cast<size_t>(input.direction)];
                                     }));
    }
    void TearDown() override {
        InputController::OnInput.Remove(this);
        Input::Reset();
        Frame::GetSteps().m_pollInput = nullptr;
        BoardFixture::TearDown();
    }
    // Drags a finger along these positions and lifts it at the last one. Returns the swipes.
    std::string Drag(std::vector<Vec2> places) {
        s_swipes.clear();
        Input::HandleTouch(3, TouchPhase::Began, places.front());
        Frames(1);
        for (size_t i = 1; i + 1 < places.size(); ++i) {
            Input::HandleTouch(3, TouchPhase::Moved, places[i]);
            Frames(1);
        }
        Input::HandleTouch(3, TouchPhase::Ended, places.back());
        Frames(2);
        return s_swipes;
    }
    std::string DragBy(Vec2 way) { return Drag({{300, 600}, Vec2{300, 600} + way, Vec2{300, 600} + way}); }

    std::string s_swipes;
};

TEST_F(SwipeTest, SwipesRunAlongTheDiagonals) {
    EXPECT_EQ(DragBy({8, 8}), "");  // 0.299 cm, just below the threshold
    EXPECT_EQ(DragBy({9, 9}), "R");
    EXPECT_EQ(DragBy({40, -10}), "D");
    EXPECT_EQ(DragBy({-10, 40}), "U");
    EXPECT_EQ(DragBy({-40, -40}), "L");
    EXPECT_EQ(DragBy({50, 0}), "");
    EXPECT_EQ(Drag({{66, 1000}, {400, 1100}, {500, 1200}}), "");
    EXPECT_EQ(Drag({{67, 1000}, {400, 1100}, {500, 1200}}), "R");
    EXPECT_EQ(Drag({{300, 600}, {340, 640}, {300, 500}, {200, 700}}), "R");  // one swipe per touch
    EXPECT_EQ(Drag({{300, 600}, {303, 603}, {360, 660}}), "R");  // a flick, recognised when the finger lifts
    PlayerData::Instance().f_sen = 3;
    EXPECT_EQ(DragBy({40, 40}), "");
}

// Swipes that start in the margin are ignored, because they may come from outside the screen. That must not affect the
// board, whose front cell is close to the lower edge in a wide window.
TEST_F(SwipeTest, ASwipeOnTheBoardAlwaysCounts) {
    Screen::SetSizeWithoutWindow(1280, 720);
    Frames(3);
    const Vec2 front = Camera::Main()->WorldToScreen(Board().trans_tile(0, 0)->Position());
    EXPECT_EQ(Drag({front, front + Vec2{40, 40}, front + Vec2{40, 40}}), "R");
    EXPECT_EQ(Drag({{60, 360}, {100, 400}, {100, 400}}), "");
    EXPECT_EQ(Drag({{70, 360}, {110, 400}, {110, 400}}), "R");
}

TEST_F(SwipeTest, MouseAndKeysPlayToo) {
    Input::MoveMouse({300, 600});
    Input::Press(MouseButton::Primary, true);
    Frames(1);
    Input::MoveMouse({250, 650});
    Frames(1);
    Input::Press(MouseButton::Primary, false);
    Frames(2);
    EXPECT_EQ(s_swipes, "U");
    s_swipes.clear();
    Input::Press(Key::Left, true);
    Frames(3);
    EXPECT_EQ(s_swipes, "L");
    Game().ChangeState(GameState::Paused);
    EXPECT_EQ(DragBy({40, 40}), "");
}

// A finger that rests on the board while a dialog comes and goes has answered the dialog.
TEST_F(SwipeTest, ABoardThatWasCoveredForgetsItsTouches) {
    const auto touch = [this](GameState meanwhile, float moving) {
        s_swipes.clear();
        Game().gc_tileMap.f_timer = moving;
        Input::HandleTouch(3, TouchPhase::Began, {300, 600});
        Frames(2);
        Game().ChangeState(meanwhile);
        Frames(2);
        Game().ChangeState(GameState::Playing);
        Input::HandleTouch(3, TouchPhase::Moved, {340, 640});
        Frames(2);
        Input::HandleTouch(3, TouchPhase::Ended, {380, 680});
        Frames(2);
        return s_swipes;
    };
    EXPECT_EQ(touch(GameState::Paused, 0), "");
    EXPECT_EQ(touch(GameState::Playing, 1), "R");  // tiles that still move cover nothing
}

TEST_F(SwipeTest, AThirdSelectionStartsOver) {
    InputController& input = *InputController::Instance;
    input.SelectTwoCells(true);
    input.SelectedCell(0, 0);
    input.SelectedCell(1, 0);
    input.SelectedCell(2, 0);
    EXPECT_EQ(input.v2_selectedCell_1, (Cell{2, 0}));
    EXPECT_EQ(input.v2_selectedCell_2, InputController::NO_CELL);
    input.SelectedCell(2, 0);
    EXPECT_EQ(input.v2_selectedCell_1, InputController::NO_CELL);
}

TEST_F(SwipeTest, TheCursorGoesToTheNearestCellThatCanBeChosen) {
    struct Case {
        const char* rows;
        Cell m_from, m_excluded;
        MoveDirection m_direction;
        Cell m_to;
    };
    const char *FOUR = "1 1 1 1/1 1 1 1/1 1 1 1/1 1 1 1", *FIVE = "1 1 1 1 1/1 1 1 1 1/1 1 1 1 1/1 1 1 1 1/1 1 1 1 1";
    constexpr Cell NONE = InputController::NO_CELL;
    for (const Case& one : {Case{FOUR, {2, 1}, {2, 2}, UP, {1, 2}},
                            {FOUR, {2, 2}, {2, 1}, DOWN, {3, 1}},
                            {FOUR, {2, 2}, {1, 2}, LEFT, {1, 1}},
                            {FOUR, {1, 1}, {2, 1}, RIGHT, {2, 2}},
                            {FOUR, {0, 3}, NONE, UP, {0, 3}},
                            {FIVE, NONE, NONE, RIGHT, {4, 0}},
                            {FIVE, NONE, NONE, UP, {4, 4}},
                            {FIVE, NONE, NONE, DOWN, {0, 0}},
                            {FIVE, NONE, NONE, LEFT, {0, 4}}}) {
        Set(one.rows);
        Board().selection.OpenSelection({one.m_excluded}, GC::GC_Power::Type::Remove);
        Board().selection.v2_selected_1 = one.m_from;
        InputController::OnCellSelected_Movement(one.m_direction);
        EXPECT_EQ(Board().selection.v2_selected_1, one.m_to) << one.rows << " " << one.m_from.x << "," << one.m_from.y;
        Board().selection.CloseSelection();
    }
}

// It stands on a yellow slab, in front of all others: not everybody sees the colours of the tools.
TEST_F(SwipeTest, OnlyTheChosenCellIsRaisedInFrontOfAllOthers) {
    Set("1 1 1 1/1 0 1 1/1 1 1 1/1 1 1 1");
    GC::GC_Power& tools = Game().gc_power;
    const auto expectOnly = [](Cell chosen) {
        Frames(15);
        for (int k = 0; k < 16; ++k) {
            const Cell cell{k / 4, k % 4};
            const SpriteRenderer& slab = *Board().tileViews_base.Get(cell.x, cell.y)->spr_chosen;
            EXPECT_EQ(slab.Alpha(), cell == chosen ? 1 : 0) << k;
            const TileView *tile = Board().tileViews.Get(cell.x, cell.y), *front = Board().tileViews.Get(0, 0);
            if (!tile || tile == front) continue;
            EXPECT_EQ(tile->spr_tile->Object().Parent()->LocalPosition().y > 0, cell == chosen) << k;
            EXPECT_EQ(tile->spr_tile->IsInFrontOf(*front->spr_building), cell == chosen) << k;
        }
    };
    ASSERT_TRUE(tools.Remove(true));
    for (const Cell cell : {Cell{2, 1}, {3, 3}}) {
        InputController::Instance->SelectedCell(cell.x, cell.y);
        expectOnly(cell);
    }
    Board().selection.CloseSelection();
    expectOnly(InputController::NO_CELL);
    ASSERT_TRUE(tools.PutBuild());
    InputController::Instance->SelectedCell(1, 2);
    expectOnly({1, 2});
}

TEST_F(SwipeTest, ATapSelectsItsCellAndIsNotASwipe) {
    Set("1 1 1 1/1 1 1 1/1 1 1 1/1 1 1 1");
    ASSERT_TRUE(Game().gc_power.Remove(true));
    const Vec3 place = Board().trans_tile(2, 1)->Position();
    const Vec2 pixel = Camera::Main()->WorldToScreen(place);
    Drag({pixel, pixel});
    EXPECT_EQ(Board().selection.v2_selected_1, (Cell{2, 1}));
    // A tall building can be selected by its top, even though that covers another cell.
    Board().selection.CloseSelection();
    Game().gc_power.CancelSelection();
    Set("1 1 1 1/1 1 1 1/1 14 1 1/1 1 1 1");
    ASSERT_TRUE(Game().gc_power.Remove(true));
    const Vec2 top = Camera::Main()->WorldToScreen(Board().trans_tile(2, 2)->Position()) + Vec2{0, 20};
    Drag({top, top});
    EXPECT_EQ(Board().selection.v2_selected_1, (Cell{1, 1}));
    EXPECT_EQ(Drag({pixel, pixel + Vec2{60, 60}, pixel + Vec2{60, 60}}), "");
}

TEST_F(SwipeTest, TouchesWorkAtLowerResolution) {
    Set("1 1 1 1/1 1 1 1/1 1 1 1/1 1 1 1");
    const Vec3 place = Board().trans_tile(2, 1)->Position();
    const Vec2 pixel = Camera::Main()->WorldToScreen(place);
    DebugSettings::Instance().i_textureDownscale = 2;
    Frames(2);
    ASSERT_TRUE(Camera::Main()->Target());
    EXPECT_LT((Camera::Main()->WorldToScreen(place) - pixel).Length(), 1);
    ASSERT_TRUE(Game().gc_power.Remove(true));
    Drag({pixel, pixel});
    EXPECT_EQ(Board().selection.v2_selected_1, (Cell{2, 1}));
    DebugSettings::Instance().i_textureDownscale = 1;
    Frames(2);
    EXPECT_FALSE(Camera::Main()->Target());
}

}  // namespace
