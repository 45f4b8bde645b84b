/*
 * Checks which reminders are listed when the game pauses, and that they are gone when it resumes.
 * Each test sets due times in the player data or passes them directly, then compares the list from
 * Reminders as a map of seconds by notification id.
 */
#include "engine/platform/Reminders.h"
#include "game/model/player/GameSettings.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class NotificationsTest : public GameFixture {
protected:
    // Notification id to seconds from now.
    static std::map<int, int> SecondsById() {
        std::map<int, int> listed;
        for (const Reminders::Reminder& reminder : Reminders::List()) {
            // The clock may move on between scheduling and listing, so the difference is rounded
            // to whole seconds.
            listed[reminder.i_id] = static_cast<int>(std::round(reminder.d_due - Clock::WallTime()));
        }
        return listed;
    }
    static constexpr int DAY = 86400, WEEK = 7 * DAY;
    static constexpr int MIN_DELAY_SECONDS = 900;  // no notification comes earlier
};

TEST_F(NotificationsTest, PausingSchedulesRemindersAndResumingCancelsThem) {
    PlayerData& player = PlayerData::Instance();
    player.countryBuildingData.reset();
    // Due in 10 seconds, so notification 2 is raised to 900. The 5000 seconds of the first win are
    // above the minimum and stay as they are.
    player.d_dailyReward = Clock::WallTime() + 10;
    player.d_firstWin = Clock::WallTime() + 5000;
    Frame::ReportPause(true);
    EXPECT_EQ(SecondsById(),
              (std::map<int, int>{{2, MIN_DELAY_SECONDS}, {3, WEEK}, {4, 15 * DAY}, {5, 30 * DAY}, {10, 5000}}));
    EXPECT_EQ(Reminders::List()[0].s_text, "Your daily present is waiting");
    Frame::ReportPause(false);
    EXPECT_TRUE(SecondsById().empty());

    player.b_notif = false;  // the others stay listed, but aren't shown: see SetNotificationsEnabled
    Frame::ReportPause(true);
    EXPECT_EQ(SecondsById(), (std::map<int, int>{{3, WEEK}, {4, 15 * DAY}, {5, 30 * DAY}, {10, 5000}}));
    Frame::ReportPause(false);
}

TEST_F(NotificationsTest, BuildingsDueTogetherShareOneNotification) {
    // 5000 and 5000.5 merge under id 6, so 7 is absent, while 9000 keeps id 8. Below, -1 lists
    // nothing and the equal pair uses the earlier id, 7.
    UIController::RemindOfBuildings(5000, 5000.5, 9000);
    EXPECT_EQ(SecondsById(), (std::map<int, int>{{6, 5000}, {8, 9000}}));
    Reminders::CancelAll();
    UIController::RemindOfBuildings(-1, 7000, 7000);
    EXPECT_EQ(SecondsById(), (std::map<int, int>{{7, 7000}}));
    Reminders::CancelAll();
}

TEST_F(NotificationsTest, CharactersHaveANotificationWhenFullyRested) {
    PlayerData& player = PlayerData::Instance();
    const int most = GameSettings::Instance().GetMaxCharEnergy();
    player.l_charData.resize(2);
    // Two units are missing: one comes after 2000 seconds and the other a full refresh time later.
    player.l_charData[0].i_energyLeft = most - 2;
    player.l_charData[0].d_energyRefresh = Clock::WallTime() + 2000;
    player.l_charData[1].b_locked = true;
    Frame::ReportPause(true);
    EXPECT_EQ(SecondsById()[9], 2000 + static_cast<int>(GameSettings::Instance().GetCharEnergyRefreshTime()));
    Frame::ReportPause(false);
}

}  // namespace
