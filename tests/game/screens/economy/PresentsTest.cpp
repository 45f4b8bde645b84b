#include "engine/base/Clock.h"
#include "engine/data/DateTime.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/economy/DailyRewardController.h"
#include "game/model/economy/SignInController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/shell/TimeController.h"
#include "game/screens/ads/clips/ClipTestSettings.h"
#include "game/screens/economy/presents/SignViewComponent.h"
#include "game/screens/economy/presents/UFOGemComponent.h"
#include "game/screens/world/globe/PortPoint.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/support/Allocations.h"
#include "tests/support/Pace.h"

namespace {

// The calendar and the daily box on the title screen.
class Presents : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
        SetTime(0, 10);
        Player().i_coins = 0;
    }
    static PlayerData& Player() { return PlayerData::Instance(); }
    static SignInController& Days() { return *SignInController::Instance; }
    static SignViewComponent& Calendar() {
        return *dynamic_cast<SignViewComponent*>(Screens().FindScreen(UIView::DailySignIn));
    }
    static void SetVideo(bool isThere, bool isBrokenOff = false) {
        AdMediationController::Instance->b_hasVideo = isThere;
        AdMediationController::Instance->b_isBrokenOff = isBrokenOff;
    }
    // Sets the clock to a local time `day` days after the first one.
    static void SetTime(int day, int hour, int minute = 0, int second = 0) {
        DateTime time = DateTime::Local(START_TIME).Date();
        time.i_day += day + 1;
        time.i_hour = hour;
        time.i_minute = minute;
        time.i_second = second;
        Clock::UseManual(time.LocalToUnix());
        TimeController::Instance->OnPause(false);
        Frames(3);
    }
    static void OpenCalendar() {
        if (View() == "DailySignIn") Screens().Back();
        Settle();
        Screens().AddViewOnTop(UIView::DailySignIn);
        Settle();
    }
    static void Claim() { Click(Calendar().getRewardBtn); }
    static void ClaimWithVideo() { Click(Calendar().adGetRewardtn); }
    static int Times() { return Preferences::Int("SignInTimes"); }
    static int CountTicks() {
        return static_cast<int>(std::ranges::count_if(Calendar().signInItems,
                                                      [](const auto& day) { return day->signedMask->IsActiveSelf(); }));
    }
    static int FramedDay() {  // 0: none
        const auto& days = Calendar().signInItems;
        const auto framed = std::ranges::find_if(days, [](const auto& day) { return day->go_frame->IsActiveSelf(); });
        return framed == days.end() ? 0 : static_cast<int>(framed - days.begin()) + 1;
    }
    static bool CanPress(const GenericMenuViewBtn& button) {
        return button.IsActiveAndEnabled() && button.IsPressable();
    }
};

TEST_F(Presents, CalendarDoesntOpenForNewPlayers) {
    EXPECT_EQ(View(), "Start");
    Preferences::Flush();
    Relaunch();
    ASSERT_EQ(View(), "DailySignIn");
    EXPECT_EQ(FramedDay(), 1);
    Claim();
    Relaunch();
    EXPECT_EQ(View(), "Start") << "no second present on the same date";
}

// In the released game the time service determines the date. It may respond late, or when the title screen is no longer
// open.
TEST_F(Presents, CalendarWaitsForTheTimeService) {
    Days().b_trustsDevice = false;
    TimeController& clock = *TimeController::Instance;
    clock.b_isAvailable = false;
    OpenCalendar();
    EXPECT_FALSE(CanPress(*Calendar().getRewardBtn));
    Screens().Back();
    Settle();
    clock.b_isAvailable = false;
    Days().ShowSignViewOnStart();
    EXPECT_EQ(View(), "Start");
    Settle();
    EXPECT_EQ(View(), "DailySignIn");
    EXPECT_TRUE(CanPress(*Calendar().getRewardBtn));

    Screens().Back();
    Screens().AddViewOnTop(UIView::Settings);
    Settle();
    clock.b_isAvailable = false;
    Days().ShowSignViewOnStart();
    Settle();
    EXPECT_EQ(View(), "Settings");
    Screens().Back();
    Settle();
    EXPECT_EQ(View(), "DailySignIn");
}

// Whatever the player chooses, the present comes when the title is free again, unless they have already taken it.
TEST_F(Presents, CalendarWaitsWhileThePlayerChoosesAGame) {
    Preferences::SetInt("IsNewPlayer", 0);
    StartGame();
    for (const bool isTaken : {false, true}) {
        for (const bool goesBack : {false, true}) {
            SCOPED_TRACE(fmt::format("{} {}", isTaken, goesBack));
            Preferences::Delete("LastSignData");
            if (View() == "Game") Screens().Game_SaveAndHome();
            Settle();
            Click(Title().btn_sp);
            ASSERT_TRUE(Title().b_showingCont);
            Days().ShowSignViewOnStart();
            Settle();
            EXPECT_EQ(View(), "Start");
            if (isTaken) Days().SignClickUpdateData();
            if (!goesBack) {
                Click(Title().btn_sp_cont);
                EXPECT_EQ(View(), "Game");
                Screens().Game_SaveAndHome();
            } else {
                Press(Key::Escape);
            }
            Settle();
            EXPECT_EQ(View(), isTaken ? "Start" : "DailySignIn");
            if (!isTaken) Screens().Back();
            Settle();
        }
    }
}

TEST_F(Presents, EachDateCountsOnce) {
    SetVideo(true);
    OpenCalendar();
    EXPECT_EQ(FramedDay(), 1);
    Claim();
    EXPECT_EQ(Player().i_coins, 500);
    EXPECT_EQ(CountTicks(), 1);
    EXPECT_EQ(FramedDay(), 0);
    Calendar().NoAdClickReward();
    ClaimWithVideo();
    EXPECT_EQ(Player().i_coins, 1000);
    EXPECT_EQ(Times(), 1);

    SetTime(12, 10);  // missed days don't reset the calendar
    Preferences::SetInt("SignInTimes", 3);
    OpenCalendar();
    EXPECT_EQ(FramedDay(), 4);
    SetVideo(true, true);
    ClaimWithVideo();
    EXPECT_EQ(Times(), 3) << "interrupted video";
    EXPECT_TRUE(CanPress(*Calendar().getRewardBtn) && CanPress(*Calendar().adGetRewardtn));
    SetVideo(true);
    ClipTestSettings::m_nextShow = ClipAnswer::Fails;
    ClaimWithVideo();
    Settle();
    EXPECT_EQ(Times(), 3) << "a video that can't be shown";
    ClaimWithVideo();
    EXPECT_EQ(Player().i_coins, 1000 + 2 * 1000);
    EXPECT_EQ(Times(), 4);
    EXPECT_FALSE(CanPress(*Calendar().getRewardBtn));
    EXPECT_FALSE(Calendar().adGetRewardtn->Object().IsActiveSelf());
}

TEST_F(Presents, CalendarRestartsAfterSevenDays) {
    for (int day = 0; day < 7; ++day) {
        SetTime(day, 10);
        OpenCalendar();
        Claim();
    }
    EXPECT_EQ(CountTicks(), 7);
    EXPECT_EQ(Player().i_coins, 500 + 1000 + 2000);
    EXPECT_EQ(Player().i_Ticket, 200);
    EXPECT_EQ(Player().remove_count + Player().renew_count * 10 + Player().upgrade_count * 100, 111);
    OpenCalendar();
    EXPECT_EQ(CountTicks(), 7);
    SetTime(7, 10);
    OpenCalendar();
    EXPECT_EQ(CountTicks(), 0);
    EXPECT_EQ(FramedDay(), 1);
    Claim();
    EXPECT_EQ(Times(), 8);
    EXPECT_EQ(Player().i_coins, 3500 + 500);
}

TEST_F(Presents, TheNextDayOpensAtMidnight) {
    SetTime(0, 23, 59, 56);
    OpenCalendar();
    Claim();
    EXPECT_FALSE(CanPress(*Calendar().getRewardBtn));
    Frames(60 * 5);
    EXPECT_EQ(FramedDay(), 2);
    Claim();
    EXPECT_EQ(Times(), 2);
}

TEST_F(Presents, VideosCountForTheDateOfTheirStart) {
    Preferences::SetInt("SignInTimes", 6);
    SetVideo(true);
    SetTime(0, 23, 59, 50);
    OpenCalendar();
    Calendar().WatchAD();
    SetTime(1, 0, 0, 20);
    EXPECT_EQ(Player().i_Ticket, 400);
    EXPECT_EQ(Calendar().toastLabel->Text(), "Tickets × 400");
    EXPECT_EQ(Times(), 7);
    EXPECT_EQ(FramedDay(), 1);
    EXPECT_TRUE(CanPress(*Calendar().getRewardBtn));
}

TEST_F(Presents, AmountsFromOutside) {
    using Amounts = SignInController::Amounts;
    const Amounts usual{500, 1, 1, 1000, 1, 2000, 200};
    const std::pair<const char*, Amounts> cases[] = {
        {"100", {100, 1, 1, 1000, 1, 2000, 200}},
        {"100,x,3,1000,1,2000,200", {100, 3, 1000, 1, 2000, 200, 200}},
        {"1,2,3,4,5,6,7,8", {1, 2, 3, 4, 5, 6, 7}},
        {"", usual},
        {"-5,1,1,1,1,1,1", usual},
    };
    for (const auto& [list, amounts] : cases) {
        Days().dailyRewardsFromRemote = usual;
        DraveloData::config["dailyrewards"] = list;
        DraveloData::OnFetchFinish();
        EXPECT_EQ(Days().dailyRewardsFromRemote, amounts) << list;
    }
    Days().dailyRewardsFromRemote[0] = 2'000'000'000;
    EXPECT_GT(Days().GetAmount(1, 2), 2'000'000'000);
}

TEST_F(Presents, AToolFliesToTheTray) {
    Preferences::SetInt("SignInTimes", 1);
    OpenCalendar();
    Calendar().getRewardBtn->clicked();
    Frames(5);
    EXPECT_EQ(Player().remove_count, 1);
    EXPECT_TRUE(Calendar().tray->IsActiveInHierarchy());
    Frames(200);
    EXPECT_FALSE(Calendar().tray->IsActiveSelf());
    EXPECT_FALSE(Calendar().toast->IsActiveSelf());
}

TEST_F(Presents, DailyBoxIsSavedBeforeItsAnimation) {
    for (const int times : {1, 3}) {
        Player().b_tripleDaily = times == 3;
        SetTime(times * 2, 23);
        Player().i_coins = 0;
        Screens().DailyReward();
        Settle();
        ASSERT_EQ(View(), "Daily_Reward");
        EXPECT_EQ(Screens().comp_daily_reward->lbl_coins->Text(), fmt::format("{},000", times));
        Press(Key::Escape);
        EXPECT_EQ(Player().i_coins, 1000 * times);
        Screens().DailyReward();
        Settle();
        EXPECT_EQ(View(), "Start") << "already taken";
        SetTime(times * 2 + 1, 11, 59);
        EXPECT_FALSE(DailyRewardController::Instance->b_cachedDailyReward());
        SetTime(times * 2 + 1, 12, 0, 1);
        EXPECT_TRUE(DailyRewardController::Instance->b_cachedDailyReward());
    }
    Screens().DailyReward();
    Settle();
    Screens().comp_daily_reward->btn_ok->clicked();
    Relaunch();  // while the gems are still flying
    EXPECT_EQ(Player().i_coins, 3000 + 3000);
    EXPECT_FALSE(DailyRewardController::Instance->b_cachedDailyReward());
}

TEST_F(Presents, SaucerGemsNeedOneVideo) {
    Screens().NewUFOGemADPopup(300);
    Settle();
    EXPECT_EQ(Screens().comp_ufo_gem->lbl_coins->Text(), "30") << "without a video";
    Click(Screens().comp_ufo_gem->btn_ok);
    EXPECT_EQ(Player().i_coins, 30);

    SetVideo(true, true);
    Screens().NewUFOGemADPopup(300);
    Settle();
    Click(Screens().comp_ufo_gem->btn_AD);
    EXPECT_EQ(View(), "UFO_Gem") << "interrupted video";
    SetVideo(true);
    Screens().comp_ufo_gem->btn_AD->clicked();
    Screens().comp_ufo_gem->btn_AD->clicked();
    Frames(3);
    EXPECT_EQ(Player().i_coins, 330);
    Screens().Back();
    Screens().AddViewOnTop(UIView::Settings);
    Settle();
    EXPECT_EQ(View(), "Settings") << "closes only the popup, not the screen on top";
    EXPECT_EQ(Player().i_coins, 330);
}

// Departing ships and planes allocate, so the ports are disabled.
TEST_F(Presents, IdleFramesDontAllocate) {
    for (PortPoint* port : Scenes::FindAll<PortPoint>()) port->SetEnabled(false);
    SetVideo(true);
    Frames(60 * 6);  // until the title has freed unused pictures
    const std::pair<const char*, std::function<void()>> popups[] = {
        {"DailySignIn", [] { Screens().AddViewOnTop(UIView::DailySignIn); }},
        {"Daily_Reward", [] { Screens().NewDailyRewardPopup(1000); }},
        {"UFO_Gem", [] { Screens().NewUFOGemADPopup(300); }},
        {"Headstart_DC", [] { Screens().Game_Headstart_DC(); }},
        {"Headstart_Upgrade", [] { Screens().Game_Headstart_Upgrade(); }},
    };
    for (const auto& [view, open] : popups) {
        open();
        Settle();
        ASSERT_EQ(View(), view);
        Pace::WaitForThreads();  // for pictures that are still being decoded
        Frames(120);
        const long before = Allocations::Count();
        Frames(120);
        EXPECT_EQ(Allocations::Count(), before) << view;
        Screens().Back();
        Settle();
    }
}

}  // namespace
