#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UiCamera.h"
#include "game/board/TileViewController.h"
#include "game/screens/GameOverComponent.h"
#include "game/screens/ResultComponent.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class Results : public GameFixture {
protected:
    static void End(int score, bool isRecord) {
        SkipTutorials();
        Session().Play(false);
        Settle();
        Session().gc_score.score = score;
        Session().gc_score.b_newHighscore = isRecord;
        Session().Finish();
        Settle();
        ASSERT_EQ(View(), "GameOver");
    }
    static GameOverComponent& Ending() {
        return *dynamic_cast<GameOverComponent*>(Screens().viewController->FindComponent("GameOver"));
    }
    static ResultComponent& Result() {
        return *dynamic_cast<ResultComponent*>(Screens().viewController->FindComponent("Result"));
    }
};

TEST_F(Results, ShowAndReportScoreAndRecord) {
    for (const bool isRecord : {false, true}) {
        End(31000, isRecord);
        EXPECT_EQ(CountReports("sp_score score=35000"), isRecord ? 2u : 1u);
        Press(Key::Escape);
        Settle();
        ASSERT_EQ(View(), "Result");
        EXPECT_EQ(Result().lbl_score->Text(), "31,000");
        EXPECT_EQ(Result().go_newRecord->IsActiveSelf(), isRecord);
        EXPECT_NE(Result().go_noRecord->IsActiveSelf(), isRecord);
        Press(Key::Escape);
        Settle();
        EXPECT_EQ(View(), "Start");
    }
}

TEST_F(Results, FollowTheCountedScoreByThemselvesOrAfterATapAnywhere) {
    for (const bool hasTapped : {false, true}) {
        End(31000, true);
        EXPECT_NE(Ending().lbl_score->Text(), "31,000");
        if (hasTapped) {
            Tap(*Ending().btn_return);
            Settle();
        } else {
            Frames(120);
        }
        EXPECT_EQ(View(), "Result");
        EXPECT_FALSE(Ending().btn_return->IsActiveAndEnabled()) << "it would cover the buttons";
        EXPECT_EQ(CountReports("sp_score"), hasTapped ? 2u : 1u);
        Press(Key::Escape);
        Settle();
    }
}

// Even while the drawer with other games is open.
TEST_F(Results, ButtonsLeaveTheBoardFree) {
    CrossPromotionViewController::GetInstance()->setExternalCPActivateConstraint([] { return true; });
    for (const Vec2 size : {Vec2{720, 1280}, Vec2{768, 1024}, Vec2{720, 1080}}) {
        Screen::SetSizeWithoutWindow(static_cast<int>(size.x), static_cast<int>(size.y));
        End(10, false);
        Press(Key::Escape);
        Settle();
        ASSERT_EQ(View(), "Result");
        for (const auto& button : {Result().btn_home, Result().btn_retry, Result().btn_share}) {
            const auto corners = button->Object().Get<WidgetRect>()->WorldCorners();
            const Vec2 low = UiCamera::Current()->GetCamera()->WorldToScreen(corners[0]);
            const Vec2 high = UiCamera::Current()->GetCamera()->WorldToScreen(corners[2]);
            for (int cell = 0; cell < 16; ++cell) {
                const SceneObject& ground = *Screens().tileView->trans_tile(cell / 4, cell % 4);
                const Vec2 place = Camera::Main()->WorldToScreen(ground.Position());
                const bool isCovered = place.x > std::min(low.x, high.x) && place.x < std::max(low.x, high.x) &&
                                       place.y > std::min(low.y, high.y) && place.y < std::max(low.y, high.y);
                EXPECT_FALSE(isCovered) << ground.Name() << " in " << size.x << "x" << size.y;
            }
        }
        Press(Key::Escape);
        Settle();
    }
    Screen::SetSizeWithoutWindow(720, 1280);
}

TEST_F(Results, KeysSelectHomeOrContinue) {
    End(10, false);
    Press(Key::Right);  // "continue" is the last one
    Frames(2);
    EXPECT_FALSE(Ending().btn_return->Object().Find("Focus")) << "the frame would surround the whole window";
    PressEnter();
    Settle();
    ASSERT_EQ(View(), "Result");
    PressEnter();
    Settle();
    EXPECT_EQ(View(), "Start");

    End(10, false);
    PressEnter();  // the selection was remembered
    Settle();
    ASSERT_EQ(View(), "Result");
    Press(Key::Right);
    PressEnter();
    Settle();
    EXPECT_EQ(View(), "Game");
}

}  // namespace
