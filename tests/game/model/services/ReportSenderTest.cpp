#include "game/model/services/ReportSender.h"

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/data/Settings.h"
#include "game/model/services/QorvinGDPRUtils.h"
#include "tests/game/model/player/RecordFixture.h"
#include "tests/support/LoopbackServer.h"

namespace {

// A test server that returns a given status and records the requests.
class ReportSenderTest : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        m_takeBefore = std::exchange(Frame::GetSteps().m_takeAnswers, Http::RunCallbacks);
        Settings::Set("reports.address", m_server.Address(""));
        Begin();
    }
    void TearDown() override {
        Settings::Set("reports.address", "");
        Frame::GetSteps().m_takeAnswers = m_takeBefore;
        Scenes::Clear();
        EventRecorder::Close();
        RecordFixture::TearDown();
    }
    void Begin() {
        EventRecorder::Open(m_folder);
        m_sender = &SceneObject::Make("Services").Add<ReportSender>();
        Frames(1);
    }
    void Relaunch() {
        Scenes::Clear();
        EventRecorder::Close();
        Preferences::Flush();
        Preferences::Open(m_folder);
        Begin();
    }
    // Passes time and waits until the sender has finished.
    void Wait(double seconds) {
        Clock::AdvanceManual(seconds);
        EventRecorder::Flush();
        do {
            Frames(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        } while (m_sender->IsBusy());
    }
    static void Report(const char* name) { EventRecorder::Add("Vantor", name); }

    std::vector<std::string> Names() {
        std::lock_guard lock(m_lock);
        std::vector<std::string> names;
        for (const std::string& request : l_requests) {
            const auto body = nlohmann::json::parse(request.substr(request.find("\r\n\r\n") + 4));
            for (const auto& line : body["lines"]) names.push_back(line["name"]);
        }
        return names;
    }
    size_t Requests() {
        std::lock_guard lock(m_lock);
        return l_requests.size();
    }
    using Strings = std::vector<std::string>;

    Ref<ReportSender> m_sender;
    std::atomic<int> i_status = 200;
    std::mutex m_lock;
    Strings l_requests;
    LoopbackServer m_server{[this](const std::string& request) {
        std::lock_guard lock(m_lock);
        l_requests.push_back(request);
        return fmt::format("HTTP/1.1 {} .\r\nConnection: close\r\nContent-Length: 0\r\n\r\n", i_status.load());
    }};
    void (*m_takeBefore)() = nullptr;
};

TEST_F(ReportSenderTest, SendsNothingWithoutConsent) {
    Report("before");
    Wait(60);
    EXPECT_EQ(Requests(), 0u);

    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(true);
    Report("after");
    Wait(30);
    EXPECT_EQ(Names(), Strings{"after"});
    EXPECT_TRUE(l_requests[0].starts_with("POST /reports "));

    Report("unsent");
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(false);
    Report("later");
    Relaunch();
    Wait(60);
    EXPECT_EQ(Requests(), 1u);
    // Reports discarded after a withdrawn consent aren't sent later.
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(true);
    Wait(60);
    EXPECT_EQ(Requests(), 1u);
}

TEST_F(ReportSenderTest, RetriesBackOff) {
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(true);
    i_status = 503;
    Report("one");
    const int lines = Log::Count(Log::Level::Warning) + Log::Count(Log::Level::Error);
    for (int minute = 0; minute < 120; ++minute) Wait(30);
    EXPECT_EQ(Requests(), 7u);
    EXPECT_EQ(Log::Count(Log::Level::Warning) + Log::Count(Log::Level::Error), lines + 1);

    Report("two");
    i_status = 200;
    l_requests.clear();
    Wait(3600);
    EXPECT_EQ(Names(), (Strings{"one", "two"}));
}

TEST_F(ReportSenderTest, RejectedReportsAreDropped) {
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(true);
    i_status = 400;
    Report("bad");
    Wait(10);
    i_status = 200;
    Report("good");
    Wait(30);
    EXPECT_EQ(Names(), (Strings{"bad", "good"}));
}

TEST_F(ReportSenderTest, UnacknowledgedReportsAreSentAgain) {
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(true);
    Preferences::Flush();
    Report("one");
    Wait(10);
    Scenes::Clear();
    EventRecorder::Close();
    Preferences::Open(m_folder);  // killed before the acknowledgement reached the disk
    Begin();
    Wait(10);
    ASSERT_EQ(Requests(), 2u);
    const auto body = [](const std::string& request) { return request.substr(request.find("\r\n\r\n")); };
    // The run and the sequence number are equal, too, so the server can detect the duplicate.
    EXPECT_EQ(body(l_requests[0]), body(l_requests[1]));
}

TEST_F(ReportSenderTest, PausingSendsPendingReports) {
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(true);
    Report("one");
    Frame::ReportPause(true);
    while (Requests() == 0) std::this_thread::yield();
    EXPECT_EQ(Names(), Strings{"one"});
    Frame::ReportPause(false);
    Wait(60);
    EXPECT_EQ(Requests(), 1u);
}

}  // namespace
