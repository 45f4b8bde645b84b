// The flying saucer and its wheel, within the complete game.

#include "engine/input/Input.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/ads/AdsController.h"
#include "game/model/economy/PendingPrizes.h"
#include "game/model/shell/TimeController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/economy/UfoController.h"
#include "game/screens/economy/wheel/WheelComponent.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/support/Allocations.h"

namespace {

using enum UFOReward;

class SaucerAndWheel : public GameFixture {
protected:
    static UfoController& Saucer() { return *UfoController::Instance; }
    static WheelComponent& Dialog() { return *WheelComponent::Instance; }
    static WheelController& Wheel() { return *Dialog().wheel; }
    static PlayerData& Player() { return PlayerData::Instance(); }
    static bool IsFlying() { return Saucer().IsFlying(); }

    static void StartStage() {
        SkipTutorials();
        Session().SetGameMode(GameMode::Level);
        ASSERT_TRUE(Session().LoadLevelData(1));
        KeshStageGameComponent::Instance->EnterStage(1);
        Settle();
        KeshStageGameComponent::Instance->StartStage();
        Frames(60 * 4);
        ASSERT_EQ(View(), "Game");
    }
    // Returns the seconds until the next flight begins, or -1 if there is none within the time.
    static float SecondsToFlight(float longest) {
        for (int i = 0; i < static_cast<int>(longest * 60); ++i) {
            const bool wasFlying = IsFlying();
            Frames(1);
            if (!wasFlying && IsFlying()) return static_cast<float>(i) / 60;
        }
        return -1;
    }
    static void TurnFor(UFOReward prize) {
        Saucer().ShowSpecialWheel(prize);
        Settle();
        PressEnter();
        Frames(60 * 8);
    }
};

}  // namespace

// --- The wheel's motion

TEST_F(SaucerAndWheel, TheWheelStopsWhereItMustAtAnyFrameRate) {
    for (const int rate : {30, 60, 144}) {
        for (int prize = 0; prize < 5; ++prize) {
            SCOPED_TRACE(fmt::format("{} frames a second, slot {}", rate, prize));
            Wheel().Init({gem_30, gem_40, gem_50, Remove, Swap}, {0.2f, 0.2f, 0.2f, 0.2f, 0.2f}, prize);
            const float goal = Wheel().f_goalAngle, first = 72.0f * static_cast<float>(prize);
            EXPECT_GE(goal, first + 1.49f);
            EXPECT_LE(goal, first + 70.51f);

            WheelBoardController& board = *Wheel().board;
            Wheel().StartWheel();
            float seconds = 0, turned = 0;
            for (int i = 0; !board.b_finished && seconds < 10; ++i) {
                const float frame = i == rate * 2 ? 0.5f : 1 / static_cast<float>(rate);
                const bool turnedFreely = board.b_loseVelocity_flat;
                const float before = board.f_angle;
                board._Update(frame);
                seconds += frame;
                // Full turns are added to the angle at this transition.
                const bool isCounted = !turnedFreely || !board.b_loseVelocity_curve;
                turned += isCounted ? before - board.f_angle : 0;
            }
            EXPECT_TRUE(board.b_finished);
            EXPECT_EQ(board.f_angle, goal);
            EXPECT_GT(seconds, 3.8f);
            EXPECT_LT(seconds, 6);
            EXPECT_GT(turned, 2 * 360);
            EXPECT_LT(turned, 5.5f * 360);
        }
    }
}

TEST_F(SaucerAndWheel, SlotsShareTheWholeDisc) {
    Wheel().Init({gem_30, gem_40, gem_50}, {0.2f, 0.2f, 0.2f}, 2);
    EXPECT_NEAR(Wheel().param.l_rewardChances[0], 1 / 3.0f, 1e-5);
    EXPECT_GE(Wheel().f_goalAngle, 241.4f);
    EXPECT_TRUE(Wheel().l_rewards[2]->trans_pivot->IsActiveSelf());
    EXPECT_FALSE(Wheel().l_rewards[3]->trans_pivot->IsActiveSelf());
    EXPECT_EQ(Wheel().l_rewards[3]->tex_base->FillAmount(), 0);
    Wheel().Init({Remove}, {1}, 0);
    EXPECT_GE(Wheel().f_goalAngle, 1.49f);
    EXPECT_LE(Wheel().f_goalAngle, 358.51f);
}

// --- The saucer's timer

TEST_F(SaucerAndWheel, SaucerAppearsOnlyWhilePlaying) {
    StartGame();
    Saucer().Restart();
    const float interval = Saucer().f_currentInterval;
    EXPECT_GE(interval, 120);
    EXPECT_LE(interval, 240);
    Saucer().f_elasped = interval - 10;
    Screens().AddViewOnTop(UIView::Settings);
    EXPECT_LT(SecondsToFlight(60), 0);
    Screens().Back();
    EXPECT_NEAR(SecondsToFlight(20), 10, 1.5);

    Session().ChangeState(GameState::AskForContinue);
    EXPECT_TRUE(IsFlying());
    Session().ChangeState(GameState::Paused);
    EXPECT_FALSE(Saucer().go_container->IsActiveSelf());
}

TEST_F(SaucerAndWheel, StagesHaveTwoSaucers) {
    StartStage();
    Saucer().ResetWhenChooseLevel();
    EXPECT_NEAR(SecondsToFlight(60), 45, 0.5);
    EXPECT_NEAR(SecondsToFlight(80), 56, 0.5);
    EXPECT_LT(SecondsToFlight(120), 0);
}

// --- A turn of the wheel

TEST_F(SaucerAndWheel, WheelTurnsOnceAndGivesOnePrize) {
    StartGame();
    AdMediationController::Instance->b_hasVideo = false;
    Saucer().ShowUFO();
    Frames(60 * 3);
    PressEnter();  // same as tapping the saucer
    Settle();
    ASSERT_EQ(View(), "Wheel");
    EXPECT_FALSE(IsFlying());
    EXPECT_TRUE(Player().b_ufoOnce);
    Press(Key::Escape);
    EXPECT_EQ(View(), "Wheel");

    const int position = Player().pos_free_type, gems = Player().i_coins;
    Screens().UFOWheel_Finish(gem_40, false, false);  // normally called when the wheel stops
    Settle();
    Frames(120);
    EXPECT_EQ(Player().i_coins, gems + 40);
    EXPECT_EQ(View(), "Game");

    Saucer().ShowSpecialWheel(gem_50);
    Settle();
    for (int i = 0; i < 10; ++i) {
        PressEnter();
        Frames(20);
    }
    Frames(60 * 10);
    EXPECT_EQ(Player().i_coins, gems + 90);
    EXPECT_EQ(CountReports("ufopanel"), 1u) << "only one turn is reported";
    EXPECT_NE(Player().pos_free_type, position);
    EXPECT_EQ(View(), "Game");
}

TEST_F(SaucerAndWheel, InterruptedVideosDontTurnTheWheel) {
    StartGame();
    AdMediationController& videos = *AdMediationController::Instance;
    videos.b_hasVideo = videos.b_isBrokenOff = true;
    Screens().Game_UFOWheel_AD();
    Settle();
    const int position = Player().pos_AD_type, seed = Player().seed_AD_type;
    Click(Dialog().btn_AD);
    EXPECT_EQ(Wheel().board->f_velocity, 0);
    EXPECT_EQ(Player().pos_AD_type, position);

    videos.b_isBrokenOff = false;
    Click(Dialog().btn_AD);
    EXPECT_NE(Wheel().board->f_velocity, 0);
    EXPECT_TRUE(Player().pos_AD_type != position || Player().seed_AD_type != seed);
    Dialog().btn_AD_close->clicked();  // ignored: the wheel is already turning
    Settle();
    EXPECT_EQ(View(), "Wheel");
}

TEST_F(SaucerAndWheel, ReturningFromAFailedVideoClosesTheWheel) {
    StartGame();
    Screens().AddViewOnTop(UIView::Wheel);
    Settle();
    Screens().AddViewOnTop(UIView::Settings);
    Settle();
    AdsController::incentiveAdClose = true;
    Screens().OnPause(false);
    Settle();
    EXPECT_EQ(View(), "Settings");
    EXPECT_FALSE(Screens().viewController->ContainsView("Wheel"));
    Screens().OnPause(false);  // the flag was reset, so nothing else closes
    Settle();
    EXPECT_EQ(View(), "Settings");

    AdMediationController::Instance->b_hasVideo = true;
    AdsController::incentiveAdClose = true;
    Screens().OnPause(false);
    EXPECT_FALSE(AdsController::incentiveAdClose);
}

// --- Prizes

TEST_F(SaucerAndWheel, EachPrizeIsWorthWhatItsNameSays) {
    for (const std::string_view name : NamesOf(UFOReward{})) {
        const UFOReward prize = *ParseUFOReward(name);
        EXPECT_EQ(PendingPrizes::GemsOf(prize) > 0, name.starts_with("gem_")) << name;
        EXPECT_EQ(PendingPrizes::DoubleGemsMinutes(prize) > 0, name.starts_with("gem2_")) << name;
    }
}

// If the game ends before the wheel stops, the next start gives the prize.
TEST_F(SaucerAndWheel, PrizesAreSavedBeforeTheWheelTurns) {
    StartGame();
    const int gems = Player().i_coins, tools = Player().upgrade_count, removals = Player().remove_count;
    TurnFor(Upgrade);
    Click(Dialog().btn_yes);
    EXPECT_EQ(Player().upgrade_count, tools);
    EXPECT_EQ(Player().l_pendingPrizes.size(), 1u);
    Press(Key::Escape);
    EXPECT_EQ(Player().upgrade_count, tools + 1) << "cancelled before a cell was selected, so the tool is kept";
    EXPECT_TRUE(Player().l_pendingPrizes.empty());

    PendingPrizes::Add(Swap);  // works at once, so it can't be kept
    Saucer().ShowSpecialWheel(gem_50);
    Settle();
    EXPECT_EQ(Player().l_pendingPrizes.size(), 2u);
    EXPECT_EQ(Player().i_coins, gems);
    Relaunch();
    EXPECT_EQ(Player().i_coins, gems + 50);
    EXPECT_EQ(Player().remove_count, removals + 1);
    EXPECT_TRUE(Player().l_pendingPrizes.empty());
}

TEST_F(SaucerAndWheel, AToolIsKeptOrUsed) {
    StartGame();
    Player().SetPropItem(Remove, 98);
    TurnFor(Remove);
    ASSERT_EQ(View(), "Wheel");
    EXPECT_TRUE(Dialog().go_store->IsActiveSelf() && !Dialog().go_no->IsActiveSelf());
    Dialog().btn_store->a_callback();
    Dialog().btn_store->a_callback();  // a double tap
    Settle();
    EXPECT_EQ(Player().GetPropItem(Remove, 0), 99);
    EXPECT_EQ(View(), "Game");

    const int upgrades = Player().GetPropItem(Upgrade, 0);
    TurnFor(Upgrade);
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(Player().GetPropItem(Upgrade, 0), upgrades + 1) << "Escape keeps it too";
    EXPECT_EQ(View(), "Game");

    TurnFor(Remove);
    EXPECT_TRUE(Dialog().go_no->IsActiveSelf() && Dialog().lbl_propOverTip->IsActiveSelf());
    Click(Dialog().btn_yes);
    EXPECT_TRUE(Session().gc_power.b_openedSelection);
    Session().gc_power.FinishSelection(0, 0, GC::GC_Power::Type::Remove, GameComponent::Instance->currentFree);
    EXPECT_EQ(Player().GetPropItem(Remove, 0), 99) << "the prize was used, not an owned tool";
}

TEST_F(SaucerAndWheel, DoubleGemsNeverEndEarlier) {
    StartGame();
    const double end = TimeController::d_currentTime() + 900;
    Player().d_doubleCoin = end;
    Screens().AddViewOnTop(UIView::Wheel);
    Settle();
    Screens().UFOWheel_Finish(gem2_10m, false, false);
    Settle();
    EXPECT_EQ(Player().d_doubleCoin, end);
    EXPECT_EQ(View(), "Game");
    Screens().UFOWheel_Finish(gem2_20m, false, false);
    EXPECT_GT(Player().d_doubleCoin, end);
}

TEST_F(SaucerAndWheel, AToolFromTheWheelContinuesAStuckBoard) {
    StartGame();
    AdMediationController::Instance->b_hasVideo = true;
    Screens().NewAskForContinuePopup();
    Settle();
    Screens().Game_Clicked_Continue();
    Screens().Game_Clicked_Continue();
    Settle();
    ASSERT_EQ(View(), "Wheel");
    EXPECT_TRUE(Dialog().go_noAD->IsActiveSelf()) << "the video has been watched";
    PressEnter();
    Frames(60 * 9);
    EXPECT_EQ(View(), "Game");
    EXPECT_TRUE(Session().gc_continue.b_used);
}

// --- Allocations

TEST_F(SaucerAndWheel, FlightAndWheelDontAllocate) {
    StartGame();
    const auto count = [](int frames) {
        const long before = Allocations::Count();
        Frames(frames);
        return Allocations::Count() - before;
    };
    Frames(60 * 10);
    Saucer().ShowUFO();
    Frames(240);
    EXPECT_EQ(count(60), 0);
    Saucer().Restart();
    TurnFor(gem_50);  // loads its sounds
    Settle();
    Saucer().ShowSpecialWheel(gem_50);
    Settle();
    PressEnter();
    Frames(10);
    EXPECT_EQ(count(200), 0);
}
