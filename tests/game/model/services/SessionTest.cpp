#include "game/model/services/SessionController.h"

#include "game/model/player/GameSettings.h"
#include "game/model/services/EventRecorder.h"
#include "game/model/services/UpGameTime.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/TimeController.h"
#include "tests/game/model/player/RecordFixture.h"

namespace {

class SessionTest : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        PlayerData::Instance().b_new_player_free = false;
        Begin();
    }
    static void Begin() {
        SceneObject& shell = SceneObject::Make("Shell");
        shell.Add<SessionController>();
        shell.Add<VantorController>();
        shell.Add<UpGameTime>();
        shell.Add<TimeController>().Init();
        Frames(3);
        EventRecorder::Clear();
    }
    static void Leave(double seconds) {
        Frame::ReportPause(true);
        Clock::AdvanceManual(seconds);
        Frame::ReportPause(false);
        Frames(3);
    }
    static std::vector<std::string> Reports(std::string_view service) {
        std::vector<std::string> found;
        for (const std::string& event : EventRecorder::All()) {
            if (event.starts_with(service)) found.push_back(event.substr(service.size() + 1));
        }
        return found;
    }
    static double SavedStart() { return std::stod(Preferences::Text("session_start")); }
};

TEST_F(SessionTest, SurvivesThreeMinutesAndNoMore) {
    const double start = SavedStart();
    Clock::AdvanceManual(100);
    Leave(179);  // plus one frame until the clock is confirmed
    EXPECT_EQ(SavedStart(), start);
    EXPECT_TRUE(Reports("Analytics").empty());

    const double left = Clock::WallTime();
    Leave(181);
    const auto reports = Reports("Analytics");
    ASSERT_EQ(reports.size(), 2u);
    EXPECT_NEAR(std::stod(reports[0].substr(reports[0].find('=') + 1)), left - start, 0.1);
    EXPECT_NEAR(SavedStart(), left + 181, 0.1);
}

TEST_F(SessionTest, EndsWithTheProgramWithItsLength) {
    for (const auto& [seconds, name] : std::vector<std::pair<double, std::string>>{
             {599.9, "session_under10"}, {600, "session_10"}, {1800, "session_30"}, {-5000, "session_under10"}}) {
        Preferences::SetText("session_start", fmt::format("{}", Clock::WallTime() - seconds));
        Preferences::Delete("session_end");
        Leave(0);
        EventRecorder::Clear();
        Frame::Shutdown();
        EXPECT_EQ(Reports("Analytics").back().substr(0, name.size()), name) << seconds;
        EXPECT_FALSE(Preferences::Has("session_start"));
        EXPECT_EQ(Reports("Analytics")[0].find("time=-"), std::string::npos);
        Begin();
    }
}

TEST_F(SessionTest, ContinuesAfterAKillAndIgnoresInvalidData) {
    const double start = SavedStart();
    Frame::ReportPause(true);
    Frame::ReportPause(false);
    Scenes::Clear();
    Clock::AdvanceManual(60);
    Begin();
    EXPECT_EQ(SavedStart(), start);

    Preferences::SetText("session_start", "soon");
    Scenes::Clear();
    Begin();
    EXPECT_NEAR(SavedStart(), Clock::WallTime(), 0.2);
}

TEST_F(SessionTest, ReportsWholeSecondsOfPlay) {
    Clock::SetManualStep(0.25);
    Leave(0);
    EventRecorder::Clear();
    const auto play = [](int quarters) {
        Frames(quarters);
        Frame::ReportPause(true);
        size_t count = 0;
        std::string last;
        for (const std::string& report : Reports("Vantor")) {
            if (report.starts_with("Ostramere_game_duration")) ++count, last = report.substr(report.rfind('=') + 1);
        }
        EventRecorder::Clear();
        Frame::ReportPause(false);
        return count == 0 ? "" : last;
    };
    Frame::ReportPause(true);
    Frame::ReportPause(false);
    EventRecorder::Clear();
    EXPECT_EQ(play(11), "2");
    EXPECT_EQ(play(4), "");
    EXPECT_EQ(play(5), "1");
}

}  // namespace
