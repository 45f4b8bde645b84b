#include "game/match/rooms/NetConnection.h"

#include "engine/base/Log.h"
#include "engine/data/Settings.h"
#include "engine/net/Http.h"
#include "engine/scene/SceneObject.h"
#include "game/model/services/GameServer.h"
#include "game/model/shell/MainThreadCall.h"
#include "tests/support/Allocations.h"
#include "tests/support/SceneFixture.h"
#include "tests/support/WithRooms.h"

#include <chrono>
#include <thread>

namespace {

class NetConnectionTest : public WithRooms<SceneFixture> {
protected:
    void SetUp() override {
        WithRooms<SceneFixture>::SetUp();
        SceneObject::Make("Calls").Add<MainThreadCall>();
        m_net = &SceneObject::Make("Net").Add<NetConnection>();
        Frames(1);
    }

    static void PollFor(double seconds) {
        WaitUntil([] { return false; }, seconds);
    }
    // Returns a callback that records `name`.
    auto Recorder(const std::string& name) {
        return [this, name] { s_log += name + " "; };
    }
    auto ResultRecorder() {
        return [this](bool isDone) { s_log += isDone ? "yes " : "no "; };
    }

    Ref<NetConnection> m_net;
    std::string s_log;
};

TEST_F(NetConnectionTest, HostsAPrivateRoomByFiveDigitsThatOthersFind) {
    bool isReady = false;
    m_net->ConnectToMaster([&](bool isConnected) { isReady = isConnected; });
    ASSERT_TRUE(WaitUntil([&] { return isReady; }));
    int seed = 0;  // finds a seed that gives a code with a leading zero
    for (int code = 100000; code >= 10000; ++seed) {
        Random::SeedAll(seed);
        code = Random::Fresh().Int(0, 100000);
    }
    Random::SeedAll(seed - 1);
    std::string code;
    m_net->HostPrivate([&](bool, const std::string& given) { code = given; });
    ASSERT_TRUE(WaitUntil([&] { return !code.empty(); }));
    EXPECT_EQ(code.size(), 5u);
    EXPECT_EQ(code[0], '0');
    EXPECT_EQ(NetConnection::s_cachedRoomID, code);
    EXPECT_TRUE(m_net->b_isHost());
    EXPECT_TRUE(m_net->IsOpen());  // the default

    const Ref<NetConnection> other = &SceneObject::Make("Other").Add<NetConnection>();
    Frames(1);
    other->JoinPrivate("99999x", ResultRecorder(), Recorder("unknown"));
    ASSERT_TRUE(WaitUntil([&] { return !s_log.empty(); }));
    other->JoinPrivate("99999x", ResultRecorder());
    ASSERT_TRUE(WaitUntil([&] { return s_log.size() > 8; }));
    other->JoinPrivate(code, ResultRecorder(), Recorder("unknown"));
    ASSERT_TRUE(WaitUntil([&] { return m_net->Players().size() == 2 && s_log.ends_with("yes "); }));
    PollFor(0.1);
    EXPECT_EQ(s_log, "unknown no yes ");
    EXPECT_EQ(m_net->i_IDof(other->s_selfUserID()), 2);
    EXPECT_EQ(m_net->i_IDof("nobody"), 1);
}

// As after a lost connection: friends may have stayed, or not.
TEST_F(NetConnectionTest, OpensItsRoomAgainOrEntersIt) {
    std::string code;
    const auto keep = [&code](bool isIn, const std::string& given) { code = isIn ? given : "failed"; };
    m_net->HostPrivate(keep, "01234");
    ASSERT_TRUE(WaitUntil([&] { return !code.empty(); }));
    EXPECT_EQ(code, "01234");
    EXPECT_TRUE(m_net->b_isHost());

    const Ref<NetConnection> other = &SceneObject::Make("Other").Add<NetConnection>();
    Frames(1);
    code.clear();
    other->HostPrivate(keep, "01234");
    ASSERT_TRUE(WaitUntil([&] { return !code.empty(); }));
    EXPECT_EQ(code, "01234");
    EXPECT_FALSE(other->b_isHost());
    EXPECT_TRUE(WaitUntil([&] { return m_net->Players().size() == 2; }));
}

// As the session does: leaves the room, requests another one at once, and requests it again when notified of having
// left.
TEST_F(NetConnectionTest, LeavingAndJoiningInOneFrameEndsInExactlyOneRoom) {
    m_net->FindPublicAndJoin(ResultRecorder());
    ASSERT_TRUE(WaitUntil([&] { return m_net->b_joinedRoom(); }));
    const std::string first = NetConnection::s_cachedRoomID;
    m_net->OnLeaveRoom = [this] {
        s_log += "left ";
        m_net->_a_connected = [this] { m_net->FindPublicAndJoin(ResultRecorder()); };
    };
    m_net->Leave();
    m_net->FindPublicAndJoin(ResultRecorder());
    ASSERT_TRUE(WaitUntil([&] { return m_net->b_joinedRoom(); }));
    PollFor(0.2);
    EXPECT_EQ(s_log, "yes left yes ");
    EXPECT_NE(NetConnection::s_cachedRoomID, first);

    bool isOver = false;
    m_net->Disconnect([&] { isOver = true; });
    ASSERT_TRUE(WaitUntil([&] { return isOver; }));
    m_net->ConnectToMaster([](bool) {});
    ASSERT_TRUE(WaitUntil([&] { return m_net->IsReady(); }));
    PollFor(0.2);
    EXPECT_TRUE(m_net->IsReady());  // connected, but not in a room
}

TEST_F(NetConnectionTest, LostConnectionsAreReportedOnceAndRequestedOnesOnlyToTheCaller) {
    m_net->OnDisconnectedWhilePlaying = Recorder("lost");
    m_net->FindPublicAndJoin(ResultRecorder());
    ASSERT_TRUE(WaitUntil([&] { return m_net->b_joinedRoom(); }));
    bool wasHost = false;
    m_net->Disconnect([&] {
        wasHost = m_net->b_isHost();
        Recorder("done")();
    });
    ASSERT_TRUE(WaitUntil([&] { return !m_net->IsConnected(); }));
    EXPECT_TRUE(wasHost);
    EXPECT_FALSE(m_net->b_isHost());
    m_net->Disconnect(Recorder("already"));
    EXPECT_EQ(s_log, "yes done already ");

    m_net->FindPublicAndJoin(ResultRecorder());
    ASSERT_TRUE(WaitUntil([&] { return m_net->b_joinedRoom(); }));
    const double before = NetConnection::ServerTime();
    s_log.clear();
    m_server->Kill();
    ASSERT_TRUE(WaitUntil([&] { return !m_net->IsConnected(); }));
    PollFor(0.1);
    EXPECT_EQ(s_log, "lost ");
    EXPECT_GT(NetConnection::ServerTime(), before);

    // The server is gone: each request fails once, and changes only log a warning.
    m_net->FindPublicAndJoin(ResultRecorder());
    m_net->SetOpen(true);
    EXPECT_EQ(Log::LastText(), "room is null ,can not set open,_b:True");
    EXPECT_FALSE(m_net->IsOpen());
    ASSERT_TRUE(WaitUntil([&] { return s_log != "lost "; }));
    PollFor(0.1);
    EXPECT_EQ(s_log, "lost no ");
}

TEST_F(NetConnectionTest, ConnectionLossWhileJoiningFailsTheJoin) {
    m_net->OnDisconnectedWhilePlaying = Recorder("lost");
    bool isReady = false;
    m_net->ConnectToMaster([&](bool isConnected) { isReady = isConnected; });
    ASSERT_TRUE(WaitUntil([&] { return isReady; }));
    m_server->Signal(SIGSTOP);
    m_net->JoinPrivate("00001", ResultRecorder(), Recorder("unknown"));
    PollFor(0.1);
    EXPECT_EQ(s_log, "");
    m_server->Kill();
    ASSERT_TRUE(WaitUntil([&] { return !s_log.empty(); }));
    PollFor(0.1);
    EXPECT_EQ(s_log, "no ");
}

// A new request cancels the pending join. Losing the connection must then fail the request, which waits for the end of
// that join.
TEST_F(NetConnectionTest, ConnectionLossAfterACancelledJoinFailsTheNextRequest) {
    m_net->ConnectToMaster(ResultRecorder());
    ASSERT_TRUE(WaitUntil([&] { return m_net->IsReady(); }));
    m_server->Signal(SIGSTOP);
    m_net->JoinPrivate("00001", [this](bool) { s_log += "cancelled "; });
    m_net->FindPublicAndJoin(ResultRecorder());
    m_server->Kill();
    ASSERT_TRUE(WaitUntil([&] { return !m_net->IsConnected(); }));
    PollFor(0.1);
    EXPECT_EQ(s_log, "yes no ");
}

// When already connected, the callback comes in the next frame, after the later call has changed the state.
TEST_F(NetConnectionTest, ConnectingAgainDoesntUndoALaterRequestOfTheSameFrame) {
    m_net->ConnectToMaster([](bool) {});
    ASSERT_TRUE(WaitUntil([&] { return m_net->IsReady(); }));
    m_net->ConnectToMaster([](bool) {});
    m_net->Disconnect(Recorder("disconnected"));
    RoomClient::RunCallbacks();
    EXPECT_FALSE(m_net->IsReady());

    m_net->ConnectToMaster([](bool) {});
    ASSERT_TRUE(WaitUntil([&] { return m_net->IsReady(); }));
    m_net->ConnectToMaster([](bool) {});
    m_net->FindPublicAndJoin(ResultRecorder());
    EXPECT_TRUE(WaitUntil([&] { return m_net->b_joinedRoom(); }, 5));
    EXPECT_EQ(s_log, "disconnected yes ");
}

// Without a configured server, the first request starts a local one and the others share it.
TEST_F(NetConnectionTest, TheLocalServerIsStartedOnDemand) {
    Settings::Set("server.address", "");
    Settings::Set("server.folder", (m_serverFolder / "own").string());
    std::vector<std::string> found;
    for (int i = 0; i < 3; ++i)
        GameServer::Find(nullptr, [&](const std::string& address) { found.push_back(address); });
    {
        const Ref<NetConnection> gone = &SceneObject::Make("Gone").Add<NetConnection>();
        GameServer::Find(gone.Get(), [&](const std::string&) { found.push_back("told a dead one"); });
        gone->Object().Destroy();
    }
    EXPECT_TRUE(found.empty());
    ASSERT_TRUE(WaitUntil([&] { return found.size() == 3; }));
    EXPECT_TRUE(found[0].starts_with("http://127.0.0.1:"));
    GameServer::Find(nullptr, [&](const std::string& address) { found.push_back(address); });
    ASSERT_TRUE(WaitUntil([&] { return found.size() == 4; }));
    EXPECT_EQ(found[3], found[0]);

    Http::SetReachability(Reachability::None);  // --offline disables the local server, too
    GameServer::Find(nullptr, [&](const std::string& address) { found.push_back(address); });
    ASSERT_TRUE(WaitUntil([&] { return found.size() == 5; }));
    EXPECT_EQ(found[4], "");
    Http::SetReachability({});
    Settings::Set("server.folder", "");
}

TEST_F(NetConnectionTest, IdleFramesInARoomDontAllocate) {
    m_net->FindPublicAndJoin(ResultRecorder());
    ASSERT_TRUE(WaitUntil([&] { return m_net->b_joinedRoom(); }));
    PollFor(0.2);
    const long before = Allocations::Count();
    for (int i = 0; i < 100; ++i) RoomClient::RunCallbacks();
    EXPECT_EQ(Allocations::Count(), before);
}

}  // namespace
