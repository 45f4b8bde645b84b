#include "engine/widgets/Label.h"
#include "game/ui/screens/GameOverComponent.h"
#include "game/ui/screens/ResultComponent.h"
#include "tests/game/ui/screens/GameFixture.h"

namespace {

class Results : public GameFixture {
protected:
    static void End(int score, bool isRecord) {
        KnowTheGame();
        Session().Play(false);
        Settle();
        Session().gc_score.score = score;
        Session().gc_score.b_newHighscore = isRecord;
        Session().Finish();
        Settle();
        ASSERT_EQ(View(), "GameOver");
    }
    static ResultComponent& Result() {
        return *dynamic_cast<ResultComponent*>(Screens().viewController->FindComponent("Result"));
    }
};

TEST_F(Results, TellTheScoreAndTheRecord) {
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

TEST_F(Results, KeysLeadHomeOrOn) {
    End(10, false);
    Press(Key::Right);  // from sharing to the way on
    Enter();
    Settle();
    ASSERT_EQ(View(), "Result");
    Enter();
    Settle();
    EXPECT_EQ(View(), "Start");

    End(10, false);
    Enter();  // the choice was kept
    Settle();
    ASSERT_EQ(View(), "Result");
    Press(Key::Right);
    Enter();
    Settle();
    EXPECT_EQ(View(), "Game");
}

}  // namespace
