#include "game/model/shell/TimeController.h"

#include "engine/data/Settings.h"
#include "tests/support/LoopbackServer.h"
#include "tests/support/SceneFixture.h"

#include <thread>

namespace {

std::string Zone(const std::string& zone, const std::string& status = "OK") {
    return R"({"status":")" + status + R"(","zones":[)" + zone + "]}";
}

class TimeControllerTest : public SceneFixture {
protected:
    static constexpr double DEVICE_TIME = 1'600'000'000;

    void SetUp() override {
        SceneFixture::SetUp();
        Clock::UseManual(DEVICE_TIME);
        m_clock = &SceneObject::Make("Clock").Add<TimeController>();
        Frames(1);
    }
    void TearDown() override {
        Settings::Set("timeZone.address", "");
        SceneFixture::TearDown();
    }
    void Serve(const std::string& reply) {
        s_reply = reply;
        Settings::Set("timeZone.address", m_server.Address(""));
    }
    void WaitForAnswer() {
        for (int i = 0; i < 5000 && m_clock->IsRequesting(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Http::RunCallbacks();
        }
    }

    std::string s_reply;
    std::atomic<int> i_requests = 0;
    LoopbackServer m_server{[this](const std::string&) {
        ++i_requests;
        return LoopbackServer::Ok(s_reply);
    }};
    TimeController* m_clock = nullptr;
    int i_calls = 0;
    std::function<void()> m_callback = [this] { ++i_calls; };
};

TEST_F(TimeControllerTest, TimeContinuesFromTheLastResponse) {
    Serve(Zone(R"({"gmtOffset":-18000,"timestamp":1700000000})"));
    EXPECT_FALSE(TimeController::IsWithinTime(0, 1e12));
    EXPECT_EQ(TimeController::d_currentTime(), Clock::WallTime());
    m_clock->Request(m_callback);
    m_clock->Request(m_callback);
    WaitForAnswer();
    EXPECT_EQ(i_requests, 1);
    EXPECT_EQ(i_calls, 2);
    EXPECT_EQ(TimeController::d_currentTime(), 1'700'018'000);
    Clock::AdvanceManual(10.5);
    EXPECT_EQ(TimeController::d_currentTime(), 1'700'018'010.5);
    EXPECT_TRUE(TimeController::IsWithinTime(1'700'018'010.5, 1'700'018'010.5));

    m_clock->OnPause(false);
    EXPECT_EQ(TimeController::d_currentTime(), Clock::WallTime());
    WaitForAnswer();
    EXPECT_EQ(TimeController::d_currentTime(), 1'700'018'000);
    EXPECT_EQ(i_calls, 2);
}

TEST_F(TimeControllerTest, IgnoresInvalidResponses) {
    for (const std::string& reply :
         {std::string("<html>"), Zone("{}"), Zone(""), Zone(R"({"gmtOffset":0,"timestamp":1700000000})", "FAILED"),
          Zone(R"({"gmtOffset":0,"timestamp":600000000})"), Zone(R"({"gmtOffset":0,"timestamp":1e300})"),
          Zone(R"({"gmtOffset":0,"timestamp":"soon"})")}) {
        Serve(reply);
        m_clock->Request(m_callback);
        WaitForAnswer();
        EXPECT_FALSE(m_clock->b_isAvailable) << reply;
    }
    EXPECT_EQ(i_requests, 7);
    EXPECT_EQ(i_calls, 0);
}

TEST_F(TimeControllerTest, WithoutAServiceTheDeviceAnswersOneFrameLater) {
    m_clock->Request(m_callback);
    EXPECT_EQ(i_calls, 0);
    Frames(1);
    EXPECT_EQ(i_calls, 1);
    EXPECT_TRUE(TimeController::IsWithinTime(DEVICE_TIME, DEVICE_TIME + 1));
}

TEST_F(TimeControllerTest, FollowsTheTimeZoneOfTheDevice) {
    const auto hourAfter = [this](const char* zone, auto hook, bool value) {
        setenv("TZ", zone, 1);
        (m_clock->*hook)(value);
        return TimeController::currentTime().i_hour;
    };
    const int home = hourAfter("XXX-1", &TimeController::OnPause, false);
    EXPECT_EQ(hourAfter("XXX-3", &TimeController::OnFocus, true), (home + 2) % 24);
    EXPECT_EQ(hourAfter("XXX-7", &TimeController::OnPause, false), (home + 6) % 24);
    unsetenv("TZ");
    tzset();
}

}  // namespace
