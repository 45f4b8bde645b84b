#include "engine/data/JsonBinder.h"
#include "engine/data/Settings.h"
#include "engine/net/Http.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/QorvinGDPRUtils.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/model/shell/Utils.h"
#include "tests/game/model/player/RecordFixture.h"
#include "tests/support/LoopbackServer.h"
#include "tests/support/Pace.h"

#include <chrono>
#include <thread>

namespace {

constexpr const char* ATTRIBUTION_KEY = "0123456789abcdef";

// With a local attribution server.
class AttributionTest : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        m_takeBefore = std::exchange(Frame::GetSteps().m_takeAnswers, Http::RunCallbacks);
        Settings::Set("attribution.address", m_web.Address(""));
        Settings::Set("attribution.key", ATTRIBUTION_KEY);
        Settings::Set("attribution.product", "12");
        Begin();
    }
    void TearDown() override {
        Http::Stop();
        for (const char* name : {"address", "key", "product"}) Settings::Set(std::string("attribution.") + name, "");
        Frame::GetSteps().m_takeAnswers = m_takeBefore;
        RecordFixture::TearDown();
    }
    void Begin() {
        while (!Preferences::IsSaved()) std::this_thread::yield();
        Restart();
        m_server = &SceneObject::Make("Server").Add<ClientServerController>();
        m_server->Init();
    }
    void SetAnswer(const std::string& answer) {
        const std::lock_guard lock(m_lock);
        l_requests.clear();
        s_answer = answer;
    }
    // Passes time in steps of 0.1 s, with real time for the network in between. Returns the number of requests so far.
    size_t RequestsAfter(double seconds) {
        for (int i = 0; i < static_cast<int>(seconds * 10); ++i) {
            Clock::AdvanceManual(0.1);
            Frames(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            Pace::WaitForThreads();
        }
        const std::lock_guard lock(m_lock);
        return l_requests.size();
    }

    std::mutex m_lock;
    std::vector<std::string> l_requests;
    std::string s_answer = R"({"ret":0})";
    LoopbackServer m_web{[this](const std::string& request) {
        const std::lock_guard lock(m_lock);
        l_requests.push_back(request);
        return s_answer == LoopbackServer::NO_RESPONSE ? s_answer : LoopbackServer::Ok(s_answer);
    }};
    ClientServerController* m_server = nullptr;
    void (*m_takeBefore)() = nullptr;
};

TEST_F(AttributionTest, RequestsAreSignedAndEncoded) {
    PlatformSettings::GetCurrentPlatformInfo()->version = "1.0.0";
    Preferences::SetText("attributionID", "ab c");
    EXPECT_EQ(ClientServerController::OCPA_SIGN(), "996810bb5cc9b6b9b51bd8594f9db29d");

    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(true);
    ASSERT_GE(RequestsAfter(4), 1u);
    const std::string& request = l_requests[0];
    EXPECT_TRUE(request.starts_with("POST /v2/ios/api/12/match?sign=")) << request;
    EXPECT_NE(request.find("&ver=1.0.0 HTTP"), std::string::npos);
    const std::string body = request.substr(request.find("\r\n\r\n") + 4), key = ATTRIBUTION_KEY;
    const std::u16string plain =
        Tarvik::Utils::XOR(std::u16string(body.begin(), body.end()), std::u16string(key.begin(), key.end()));
    const std::optional<JsonValue> json = ParseJson(std::string(plain.begin(), plain.end()));
    ASSERT_TRUE(json);
    EXPECT_EQ((*json)["ver"], "1.0.0");
    EXPECT_EQ((*json)["idfa"], "ab c");
    EXPECT_EQ((*json)["os"], "iOS");
    EXPECT_EQ(json->size(), 4u);
    EXPECT_EQ(request.find(ClientServerController::GetDUID()), std::string::npos);
    PlatformSettings::GetCurrentPlatformInfo()->version = Build::Version();
}

TEST_F(AttributionTest, RetriesUntilItSucceeds) {
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(true);
    for (const char* answer : {R"({"ret":0})", "nonsense", "", R"({"ret":"1"})", "[1]"}) {
        SetAnswer(answer);
        const size_t requests = RequestsAfter(6.5);
        EXPECT_GE(requests, 1u) << answer;
        EXPECT_LE(requests, 3u) << answer;
    }
    SetAnswer(R"({"ret":1})");
    const size_t requests = RequestsAfter(4);
    EXPECT_EQ(RequestsAfter(10), requests);
    Begin();
    EXPECT_EQ(m_server->OCPADATA, "OCPA alrealy Success!");
    EXPECT_EQ(RequestsAfter(10), requests);
}

TEST_F(AttributionTest, SendsOnlyWithConsent) {
    EXPECT_EQ(RequestsAfter(10), 0u);
    SetAnswer(LoopbackServer::NO_RESPONSE);
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(true);
    EXPECT_EQ(RequestsAfter(4), 1u);
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(false);
    EXPECT_EQ(RequestsAfter(12), 1u);
    Begin();
    EXPECT_EQ(RequestsAfter(10), 1u);

    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(true);
    ClientServerController::OCPA_KEY = "short";
    EXPECT_EQ(RequestsAfter(10), 1u);
}

}  // namespace
