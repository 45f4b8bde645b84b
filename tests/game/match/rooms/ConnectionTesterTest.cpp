#include "game/match/rooms/ConnectionTester.h"

#include "engine/data/Settings.h"
#include "engine/net/Http.h"
#include "engine/scene/SceneObject.h"
#include "tests/support/LoopbackServer.h"
#include "tests/support/SceneFixture.h"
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
    std::string address;
    {
        LoopbackServer server([](const std::string&) { return LoopbackServer::Ok(""); });
        address = server.Address();
        Settings::Set("server.address", address);
        const ConnectionTester& tester = Start();
        Clock::SetManualStep(0);  // it has as much time as it needs
        EXPECT_TRUE(WaitUntil([&tester] { return tester.b_testedConnection; }));
        Clock::SetManualStep(1.0 / 60);
        EXPECT_TRUE(tester.b_hasConnection);
    }
    ConnectionTester& tester = Start();  // the server is gone
    Frames(299);
    EXPECT_TRUE(tester.b_testingConnection);
    Frames(5);
    EXPECT_TRUE(tester.b_testedConnection);
    EXPECT_FALSE(tester.b_hasConnection);
}

}  // namespace
