#include "engine/data/DateTime.h"
#include "game/model/economy/DailyRewardController.h"
#include "game/model/economy/DailyUfoController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/shell/TimeController.h"
#include "game/screens/economy/EnergyController.h"
#include "tests/game/model/player/RecordFixture.h"

namespace {

class Timers : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        Start();
        SceneObject::Make("Clock").Add<TimeController>().Init();
        Frames(2);
    }
    // Sets both the wall clock and the game's clock.
    static void SetTime(double time) {
        Clock::UseManual(time);
        TimeController::Instance->OnPause(false);
        Frames(2);
    }
    static PlayerData& Player() { return PlayerData::Instance(); }
};

TEST_F(Timers, ANewDayBeginsAtNoon) {
    DateTime noon = DateTime::Local(START_TIME).Date();
    noon.i_day += 2;
    noon.i_hour = 12;
    const double today = noon.LocalToUnix();
    ++noon.i_day;
    const double tomorrow = noon.LocalToUnix();
    DailyRewardController& daily = SceneObject::Make("Daily").Add<DailyRewardController>();
    Frames(2);
    EXPECT_TRUE(daily.b_cachedDailyReward()) << "available at once for new players";

    SetTime(today - 1);
    EXPECT_EQ(daily.GetNextDailyRewardTime(), today);
    Player().d_dailyReward = today;
    Frames(1);
    EXPECT_FALSE(daily.b_cachedDailyReward());
    SetTime(today + 1);
    EXPECT_EQ(daily.GetNextDailyRewardTime(), tomorrow);
    EXPECT_TRUE(daily.b_cachedDailyReward());
}

TEST_F(Timers, SummerTimeNeitherAddsNorMovesARewardAtNoon) {
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    DailyRewardController& daily = SceneObject::Make("Daily").Add<DailyRewardController>();
    for (const double saturdayNoon : {1729936800.0, 1743246000.0}) {  // before summer time ends and begins
        SetTime(saturdayNoon + 30);
        const double next = Player().d_dailyReward = daily.GetNextDailyRewardTime();
        EXPECT_EQ(DateTime::Local(next).i_hour, 12);
        SetTime(saturdayNoon + 600);
        EXPECT_EQ(Player().d_dailyReward, next);
    }
    unsetenv("TZ");
}

TEST_F(Timers, SaucersAreFilledUpOnceADay) {
    DailyUfoController::DecreaseTodayCount(7);
    SceneObject::Make("Saucers").Add<DailyUfoController>();
    Frames(60);
    EXPECT_EQ(DailyUfoController::GetDailyUfoCount(), 7);
    Frames(90);
    EXPECT_EQ(DailyUfoController::GetDailyUfoCount(), 1);
    DailyUfoController::DecreaseTodayCount(0);
    SceneObject::Make("Next scene").Add<DailyUfoController>();
    Frames(150);
    EXPECT_TRUE(DailyUfoController::IsDailyUfoRunOff());
    SetTime(Player().d_dailyUfoTime + 1);  // the next day, without a restart
    Frames(2);
    EXPECT_EQ(DailyUfoController::GetDailyUfoCount(), 1);
    DailyUfoController::DecreaseTodayCount(0);
    Frames(150);
    EXPECT_TRUE(DailyUfoController::IsDailyUfoRunOff()) << "refilled once a day";
}

TEST_F(Timers, EnergyComesBackPointByPoint) {
    EnergyController& energy = SceneObject::Make("Energy").Add<EnergyController>();
    CharData& character = *Player().GetCharData("c1");
    ASSERT_EQ(character.i_energyLeft, 3);
    const double begin = TimeController::d_currentTime();
    energy.UseEnergy("c1");
    EXPECT_EQ(character.i_energyLeft, 2);
    const auto after = [&](double seconds) {
        SetTime(begin + seconds - 2.0 / 60);  // SetTime runs two frames
        energy.Refresh();
        return character.i_energyLeft;
    };
    EXPECT_EQ(after(299), 2);
    EXPECT_EQ(after(301), 3);

    character.i_energyLeft = 0;
    character.d_energyRefresh = TimeController::d_currentTime() - 1200;
    energy.Refresh();
    EXPECT_EQ(character.i_energyLeft, 3);
    character.i_energyLeft = 0;
    energy.UseEnergy("c1");
    EXPECT_EQ(character.i_energyLeft, -1);
    energy.UseEnergy("c7");  // a character that isn't owned
}

}  // namespace
