/*
 * Plays one table with several games in one process over a real server. Each Peer has its own
 * session, connection and handler, while GameController and NetConnection each have one static
 * Instance. These must therefore point to a peer before its handler is called. The callbacks for
 * changed properties and lost players make that switch themselves, as they arrive during frames,
 * when any peer may be the current one.
 */
#include "game/older/transport/RoomHandler.h"

#include "engine/data/Settings.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/rooms/NetConnection.h"
#include "game/model/shell/MainThreadCall.h"
#include "tests/game/session/SessionFixture.h"
#include "tests/support/WithRooms.h"

#include <chrono>
#include <thread>

namespace {

// Several games in one process, each with its own session and its own connection to a real server.
class RoomHandlerTest : public WithRooms<SessionFixture> {
protected:
    struct Peer {
        Ref<GameController> m_game;
        Ref<NetConnection> m_net;
        RoomHandler m_handler;

        void MakeCurrent() const {
            GameController::Instance = m_game.Get();
            NetConnection::Instance = m_net;
        }
        GC::GC_Multiplayer& Match() const { return *m_game->gc_multiplayer; }
        // Returns the players by seat, as "1:c1 2:c2 ".
        std::string Seats() const {
            std::string seats;
            // Looks beyond seats 1 to 4 on both sides, so a player in a wrong seat shows up in the
            // text.
            for (int seat = -1; seat <= 5; ++seat) {
                const PlayerState* player = Match().GetPlayerByIndex(seat);
                if (player) seats += fmt::format("{}:{} ", seat, player->b_AI ? "ai" : player->s_cID);
            }
            return seats;
        }
    };

    void SetUp() override {
        WithRooms<SessionFixture>::SetUp();
        SceneObject::Make("Calls").Add<MainThreadCall>();
    }
    static void Connect(Peer& peer) {
        peer.m_game = &SceneObject::Make("Session").Add<GameController>();
        peer.m_net = &SceneObject::Make("Net").Add<NetConnection>();
        peer.m_net->OnGamePropertyChanged = [&peer](const RoomProperties& changed) {
            peer.MakeCurrent();
            peer.m_handler.HandlePropertyChanges(changed);
        };
        peer.m_net->OnClientDisconnected = [&peer](const RoomPlayer& player) {
            peer.MakeCurrent();
            peer.m_handler.ClientDisconnected(player);
        };
        bool isReady = false;
        peer.m_net->ConnectToMaster([&isReady](bool ok) { isReady = ok; });
        ASSERT_TRUE(WaitUntil([&isReady] { return isReady; }));
    }
    void Join(Peer& peer, const std::string& cID) {
        Connect(peer);
        bool isIn = false;
        peer.m_net->JoinPrivate(s_code, [&isIn](bool ok) { isIn = ok; });
        ASSERT_TRUE(WaitUntil([&isIn] { return isIn; }));
        peer.MakeCurrent();
        // The number from the connection becomes the wanted seat, which is why the first guest
        // appears as "2:c2".
        peer.m_handler.JoinedAsClient(StateOf(peer, cID, peer.m_net->i_selfNumber()), true);
    }
    static PlayerState StateOf(const Peer& peer, const std::string& cID, int number) {
        PlayerState self;
        self.s_uID = peer.m_net->s_selfUserID();
        self.s_cID = cID;
        self.i_index = number;
        return self;
    }

    std::string s_code;
};

}  // namespace

TEST_F(RoomHandlerTest, AllSeeTheSameTableAndTheHostBeginsOnceItIsFull) {
    Peer host, guest, late;
    Connect(host);
    host.m_net->HostPrivate([this](bool, const std::string& code) { s_code = code; });
    ASSERT_TRUE(WaitUntil([this] { return !s_code.empty(); }));
    host.MakeCurrent();
    host.m_handler.JoinedAsHost(StateOf(host, "c1", 1), true);
    Join(guest, "c2");
    EXPECT_TRUE(WaitUntil([&] { return host.Seats() == "1:c1 2:c2 " && guest.Seats() == host.Seats(); }))
        << host.Seats() << "| " << guest.Seats();

    // Join has left the guest as the current peer, so the host must be set again before its
    // handler is used.
    host.MakeCurrent();
    // Asks for more than fit: two seats are free, so only 3 and 4 are filled.
    host.m_handler.AddAIs(5);
    EXPECT_TRUE(WaitUntil([&] { return guest.Seats() == "1:c1 2:c2 3:ai 4:ai "; })) << guest.Seats();
    // Join checks that the room lets this player in. The table must stay as it is all the same.
    Join(late, "c3");  // all seats are taken
    Frames(30);
    EXPECT_EQ(host.Seats(), "1:c1 2:c2 3:ai 4:ai ");

    int starts = 0;
    host.m_handler.a_start = [&starts] { ++starts; };
    host.MakeCurrent();
    // 59 steps stay just below one second and must not start the match. The next 60 go past it, to
    // nearly two seconds, and must start it only once.
    for (int i = 0; i < 59; ++i) host.m_handler.Update(1 / 60.0f);
    EXPECT_EQ(starts, 0);
    for (int i = 0; i < 60; ++i) host.m_handler.Update(1 / 60.0f);
    EXPECT_EQ(starts, 1);
    guest.m_net->Leave();
    // The seat of a player who leaves isn't cleared: the player stays in seat 2 and is only
    // marked.
    EXPECT_TRUE(WaitUntil([&] { return host.Match().GetPlayerByIndex(2)->b_disconnected; }));
}
