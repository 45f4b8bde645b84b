#include "game/match/rooms/ConnectionTester.h"

#include "engine/data/Settings.h"
#include "engine/net/Http.h"
#include "engine/scene/SceneObject.h"
#include "tests/support/LoopbackServer.h"
#include "tests/support/SceneFixture.h"
#include "tests/support/SilentPort.h"
#include "tests/support/WaitUntil.h"

namespace {

class ConnectionTesterTest : public SceneFixture {
protected:
    void TearDown() override {
        Settings::Set("server.address", "");
        Http::SetReachability({});
        SceneFixture::TearDown();
    }
    static ConnectionTester& Start() { return SceneObject::Make("Tester").Add<ConnectionTester>(); }
    static bool Finds(const std::string& server) {
        Settings::Set("server.address", server);
        const ConnectionTester& tester = Start();
        Clock::SetManualStep(0);  // it has as much time as it needs
        EXPECT_TRUE(WaitUntil([&tester] { return tester.b_testedConnection; }));
        Clock::SetManualStep(1.0 / 60);
        return tester.b_hasConnection;
    }
};

TEST_F(ConnectionTesterTest, TheLocalServerIsReachableUnlessOffline) {
    ConnectionTester& tester = Start();
    Frames(1);
    EXPECT_TRUE(tester.b_hasConnection);

    Http::SetReachability(Reachability::None);
    Clock::AdvanceManual(9);
    Frame::ReportPause(true);
    Frame::ReportPause(false);
    EXPECT_TRUE(tester.b_hasConnection);  // too early for another test
    Clock::AdvanceManual(2);
    Frame::ReportPause(true);
    Frame::ReportPause(false);
    EXPECT_FALSE(tester.b_hasConnection);
    EXPECT_TRUE(tester.b_testedConnection);
}

// With the local server the ping address from the settings isn't used; only a remote server needs it.
TEST_F(ConnectionTesterTest, TheLocalServerNeedsNoInternet) {
    Settings::Set("ping", "192.0.2.1");
    const ConnectionTester& tester = Start();
    Frames(1);
    Settings::Set("ping", "");
    EXPECT_TRUE(tester.b_testedConnection);
    EXPECT_TRUE(tester.b_hasConnection);
}

TEST_F(ConnectionTesterTest, AnotherServerHasToTakeConnectionsWithinFiveSeconds) {
    Http::SetReachability(Reachability::LocalNetwork);
    auto server = std::make_unique<LoopbackServer>([](const std::string&) { return LoopbackServer::Ok(""); });
    const std::string address = server->Address();
    EXPECT_TRUE(Finds(address));
    server.reset();
    EXPECT_FALSE(Finds(address));

    const SilentPort silent;
    Settings::Set("server.address", "http://127.0.0.1:" + silent.s_port);
    const ConnectionTester& tester = Start();
    Frames(299);
    EXPECT_TRUE(tester.b_testingConnection);
    Frames(5);
    EXPECT_TRUE(tester.b_testedConnection);
    EXPECT_FALSE(tester.b_hasConnection);
}

}  // namespace
