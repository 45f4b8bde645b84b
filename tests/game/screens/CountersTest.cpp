#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/model/player/PlayerDataController.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/economy/shop/PricePill.h"
#include "game/ui/Counter.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class Counters : public GameFixture {
protected:
    static PlayerData& Player() { return PlayerData::Instance(); }
    static const std::string& Gems() { return TopBarBaseController::Instance->lbl_diamonds->Text(); }
    static void SetGems(int gems) {
        Player().i_coins = gems;
        Frames(60);
    }
    static void ExpectAllEqual() {
        EXPECT_FALSE(Counter::All().empty());
        for (const Counter* counter : Counter::All()) {
            const std::optional<int> owned = Delivery::OwnedAmount(counter->Kind());
            EXPECT_FALSE(counter->IsMoving()) << counter->Object().Path();
            if (!owned) continue;
            EXPECT_EQ(counter->DisplayedText(), counter->FormatNumber(*owned)) << counter->Object().Path();
        }
    }
};

TEST_F(Counters, NumbersRiseWithoutOvershooting) {
    SetGems(2008);
    Player().i_coins = 2508;
    int last = 2008;
    for (int i = 0; i < 60; ++i) {
        Frames(1);
        std::string digits = Gems();
        std::erase(digits, ',');
        const int shown = Parse::Int(digits).value_or(0);
        ASSERT_TRUE(shown >= last && shown <= 2508) << last << " -> " << shown;
        last = shown;
    }
    EXPECT_EQ(Gems(), "2,508");
}

TEST_F(Counters, FollowEveryChange) {
    StartGame();
    Player().i_Ticket = 1200;
    Player().i_heartCount = 7;
    Player().rewind_count = 4;
    Player().RaiseHighScore(123'456);
    Session().gc_score.score = 3456;
    SetGems(51'500);
    ExpectAllEqual();
    Texts::SetLanguage("german");
    EXPECT_EQ(Gems(), "51.500");
    ExpectAllEqual();
    Texts::SetLanguage("russian");
    ExpectAllEqual();
    Texts::SetLanguage("english");
}

TEST_F(Counters, OnlyFlyingRewardsAreDelayed) {
    SetGems(1000);
    {
        const Delivery gems(CounterKind::Gems);
        Player().i_coins += 300;
        Frames(60);
        EXPECT_EQ(Gems(), "1,000");
        Player().i_coins -= 200;  // payments are shown at once
        Frames(60);
        EXPECT_EQ(Gems(), "800");
        const Delivery more(CounterKind::Gems);
        Player().i_coins += 50;
        Frames(60);
        EXPECT_EQ(Gems(), "800");
        gems.Land();
        Frames(60);
        EXPECT_EQ(Gems(), "1,100");
    }
    Frames(60);  // the second delivery ended without landing
    EXPECT_EQ(Gems(), "1,150");
}

TEST_F(Counters, ScoreStaysWhileItIsVisible) {
    StartGame();
    Session().gc_score.score = 8260;
    Frames(60);
    const SceneObject* number = Scenes::FindObject("SP/ThemeScreens/Screens/Game/Root/Head/Numbers/Score/Number");
    ASSERT_TRUE(number);
    Screens().Game_Home();
    int seen = 0;
    for (; number->IsActiveInHierarchy(); ++seen) {
        ASSERT_EQ(number->Get<Label>()->Text(), "8,260");
        Frames(1);
        ASSERT_LT(seen, 200);
    }
    EXPECT_GT(seen, 5);
}

TEST_F(Counters, UnaffordablePricesTurnGrey) {
    Screens().AddViewOnTop(UIView::IAP);
    Settle();
    const std::vector<PricePill*> pills = Screens().FindScreen(UIView::IAP)->Object().GetAllInChildren<PricePill>();
    const auto count = [&pills](const Colour& colour) {
        return std::ranges::count_if(pills, [&](PricePill* pill) { return pill->lbl_price->GetColour() == colour; });
    };
    SetGems(1'000'000);
    const Colour ink = pills.front()->lbl_price->GetColour();
    const auto affordable = count(ink);
    ASSERT_GT(affordable, 3);
    SetGems(0);
    EXPECT_LT(count(ink), affordable);
    SetGems(1'000'000);
    EXPECT_EQ(count(ink), affordable);
}

// While the machine was suspended, only the wall clock advanced.
TEST_F(Counters, HeartsRefillWhileTheMachineSleeps) {
    PlayerDataController::Instance->ConsumeHeart(5, false);
    Frames(2);
    EXPECT_EQ(TopBarBaseController::Instance->hearts->ShownNumber(), 0);
    Clock::UseManual(Clock::WallTime() + 24 * 3600);
    Frames(60);
    EXPECT_EQ(TopBarBaseController::Instance->hearts->ShownNumber(), 5);
}

}  // namespace
