/*
 * Tests how a connection hosts, finds, joins and rebuilds matches, first with a service in memory
 * and then over a real server. The fake service queues its answers to listing, creating, joining
 * and leaving in FakeMatchServer, so a test can look at the state between a request and its
 * answer. The later fixture runs three peers in one process, which exchange texts and replace a
 * host that has gone.
 */
#include "game/older/transport/MatchmakerConnection.h"

#include "engine/data/Settings.h"
#include "engine/net/RoomClient.h"
#include "game/model/shell/MainThreadCall.h"
#include "tests/support/SceneFixture.h"
#include "tests/support/WithRooms.h"

#include <chrono>
#include <deque>
#include <thread>

namespace {

// A match service in memory. Each response waits until the test releases it.
struct FakeMatchServer {
    std::vector<IMatchService::Match> l_matches;
    std::deque<std::function<void()>> l_responses;
    uint64_t i_lastID = 100;

    void Answer() {
        // Taken out of the queue before it runs, because a response may lead to a new request that
        // adds to the same queue. The queue must not be empty here.
        const auto response = std::move(l_responses.front());
        l_responses.pop_front();
        response();
    }
    // Also runs the responses that are added meanwhile, so a whole chain of requests is finished
    // by one call.
    void AnswerAll() {
        while (!l_responses.empty()) Answer();
    }
};

class FakeMatchService : public IMatchService {
public:
    explicit FakeMatchService(FakeMatchServer& server) : m_server(server) {}
    void List(const std::string& name, int domain, Listed done) override {
        // The matches are searched when the answer is released, not when the question is asked, so
        // those added in between are found too.
        m_server.l_responses.push_back([this, name, domain, done] {
            std::vector<Match> found;
            for (const Match& match : m_server.l_matches) {
                // With the flag set each match fits whatever name is asked for, which makes any
                // code look taken as long as the list isn't empty.
                if (b_isAlwaysTaken || (match.s_name == name && match.i_domain == domain)) found.push_back(match);
            }
            done(true, found);
        });
    }
    void Create(const std::string& name, int domain, Entered done) override {
        m_server.l_responses.push_back([this, name, domain, done] {
            // The ID is raised on release as well: the first match created gets 101, and the next
            // line reports the same number.
            m_server.l_matches.push_back({name, domain, ++m_server.i_lastID});
            done({}, {.i_networkID = m_server.i_lastID, .s_address = {}, .s_token = {}});
        });
    }
    void Join(uint64_t networkID, int /*domain*/, Entered done) override {
        // Succeeds for any ID without a look at the list, so a test may join matches that it never
        // entered there.
        m_server.l_responses.push_back(
            [networkID, done] { done({}, {.i_networkID = networkID, .s_address = {}, .s_token = {}}); });
    }
    void LeaveMatch(Done done) override {
        // Other answers give an empty text on success. This one doesn't, and the test that hosts
        // again still passes, so the text must not keep the connection from going on.
        m_server.l_responses.push_back([done] { done("whatever it says"); });
    }
    // Answered at once and not queued, so it never counts among the waiting responses.
    void SetListed(Done done) override { done({}); }
    std::string Open(const RelayAddress&, bool) override { return {}; }
    void Close() override {}
    std::string Send(int, const std::string&) override { return {}; }
    std::string DisconnectClient(int) override { return {}; }
    bool Poll(Event&) override { return false; }

    bool b_isAlwaysTaken = false;

private:
    FakeMatchServer& m_server;
};

class MatchmakerTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        m_connection = &SceneObject::Make("Matches").Add<MatchmakerConnection>();
        auto service = std::make_unique<FakeMatchService>(m_server);
        // The plain pointer is taken before the ownership moves to the connection, so that a test
        // can still change how the service behaves.
        m_service = service.get();
        m_connection->UseService(std::move(service));
    }
    // Appends and never clears, so the text shows the number and the order of the results, such as
    // "no yes ".
    auto ResultRecorder() {
        return [this](bool ok) { s_told += ok ? "yes " : "no "; };
    }
    FakeMatchServer m_server;
    FakeMatchService* m_service = nullptr;
    Ref<MatchmakerConnection> m_connection;
    std::string s_told;
};

}  // namespace

TEST_F(MatchmakerTest, UnknownNamesAreRefusedWithoutARequest) {
    m_connection->Join("0", ResultRecorder());
    EXPECT_EQ(s_told, "no ");
    EXPECT_TRUE(m_server.l_responses.empty());
    // No connection has this number, yet the result is a yes: unlike joining, sending to an
    // unknown receiver isn't reported as a failure.
    m_connection->SendTo("hello", "77", ResultRecorder());
    EXPECT_EQ(s_told, "no yes ");
}

TEST_F(MatchmakerTest, ListsOneMatchUnderAGrowingNumber) {
    m_server.l_matches = {{"public", 0, 5}, {"public", 0, 6}, {"private", 17, 7}};
    std::vector<std::string> ids;
    // Two matches are public, but each search adds a single id. The second search counts on from
    // the first, which gives "0" and then "1".
    for (int i = 0; i < 2; ++i) {
        m_connection->Find(
            [&ids](bool, const std::vector<std::string>& found) { ids.insert(ids.end(), found.begin(), found.end()); });
        m_server.AnswerAll();
    }
    EXPECT_EQ(ids, (std::vector<std::string>{"0", "1"}));
    m_connection->Join("0", ResultRecorder());
    EXPECT_EQ(s_told, "no ");  // ids of an earlier list are invalid
}

TEST_F(MatchmakerTest, GivesUpAPrivateCodeThatIsTakenTenTimes) {
    m_service->b_isAlwaysTaken = true;
    m_server.l_matches = {{"private", 1, 5}};
    std::string told;
    m_connection->HostPrivate([&told](bool ok, const std::string& code) { told = (ok ? "yes " : "no ") + code; });
    // One answer is released in each round. Up to the tenth there must be no result and a request
    // must be waiting; after it the host gets false with the code 0, and no eleventh request
    // follows.
    for (int i = 0; i < 10; ++i) {
        EXPECT_TRUE(told.empty());
        ASSERT_FALSE(m_server.l_responses.empty());
        m_server.Answer();
    }
    EXPECT_EQ(told, "no 0");
    EXPECT_TRUE(m_server.l_responses.empty());
}

TEST_F(MatchmakerTest, ACallbackMayHostTheNextPrivateMatch) {
    const std::string expected(100, 'x');
    std::string told;
    // The callback hosts again while it is itself running. If that call replaced and destroyed the
    // running callback, the captured text would be gone before the next line copies it. Its 100
    // characters are too long for the space inside a usual string object, so they lie on the heap.
    m_connection->HostPrivate([this, &told, kept = expected](bool, const std::string&) {
        m_connection->HostPrivate(nullptr);
        told = kept;
    });
    m_server.AnswerAll();
    EXPECT_EQ(told, expected);
}

TEST_F(MatchmakerTest, ANewMatchWaitsUntilTheOldOneIsLeft) {
    m_connection->Host(ResultRecorder());
    m_server.AnswerAll();
    const uint64_t old = m_connection->reconnectInfo.netID;
    m_connection->Rehost(old, ResultRecorder());
    ASSERT_EQ(m_server.l_responses.size(), 1u);  // only the request to leave the old match
    // The answer to leaving queues the request for the new match, and this one call works through
    // both.
    m_server.AnswerAll();
    EXPECT_EQ(s_told, "yes yes ");
    ASSERT_TRUE(m_connection->matchInfo);
    EXPECT_NE(m_connection->matchInfo->i_networkID, old);
    EXPECT_TRUE(m_connection->b_isHost);
    // The new match has a new ID but bears the old one as its name, so players who know only the
    // old ID can find it.
    EXPECT_EQ(m_server.l_matches.back().s_name, std::to_string(old));
}

TEST_F(MatchmakerTest, RejoinedPrivateMatchesAreInThePublicDomain) {
    // The name is what Rejoin looks for: 42 leads to the match with the ID 50. The domain 4711
    // from before is dropped for 0, or this match would not be found.
    m_server.l_matches = {{"42", 0, 50}};
    m_connection->reconnectInfo = {.b_isHost = false, .netID = 42, .i_domain = 4711};
    m_connection->Rejoin(42, ResultRecorder());
    m_server.AnswerAll();
    EXPECT_EQ(s_told, "yes ");
    EXPECT_EQ(m_connection->reconnectInfo.i_domain, 0);
    EXPECT_EQ(m_connection->reconnectInfo.netID, 50u);
}

// --- With a real server

namespace {

class MatchesOverRoomsTest : public WithRooms<SceneFixture> {
protected:
    struct Peer {
        Ref<MatchmakerConnection> m_connection;
        std::string s_heard, s_told;
    };

    void SetUp() override {
        WithRooms<SceneFixture>::SetUp();
        // Game time must not run ahead of the server: the search for a match that is created again ends after 4 s.
        constexpr double MIN_PAUSE_SECONDS = 0.001;  // of WaitUntil, after each frame
        Clock::SetManualStep(MIN_PAUSE_SECONDS);
        SceneObject::Make("Calls").Add<MainThreadCall>();
        for (Peer* peer : {&m_a, &m_b, &m_c}) Make(*peer);
    }
    // Also used to give a peer a second connection. It forgets the texts heard but keeps the
    // results told.
    static void Make(Peer& peer) {
        peer.s_heard.clear();
        peer.m_connection = &SceneObject::Make("Peer").Add<MatchmakerConnection>();
        peer.m_connection->Init([&peer](const auto&, const std::string& text) { peer.s_heard += text + " "; }, {}, {},
                                [&peer](const auto&) { peer.s_heard += "lost "; });
    }
    static auto ResultRecorder(Peer& peer) {
        return [&peer](bool ok) { peer.s_told += ok ? "yes " : "no "; };
    }
    static void Join(Peer& peer) {
        peer.m_connection->Find([&peer](bool, const std::vector<std::string>& servers) {
            // Leaves only the callback; front() on an empty list would be undefined.
            ASSERT_FALSE(servers.empty());
            peer.m_connection->Join(servers.front(), ResultRecorder(peer));
        });
        ASSERT_TRUE(WaitUntil([&peer] { return peer.m_connection->b_ConnectionEstablished; }));
    }
    // Counts direct connections: the host has one for each guest, a guest has just the one to the
    // host.
    static size_t Connections(const Peer& peer) { return peer.m_connection->m_ConnectionIds.size(); }

    Peer m_a, m_b, m_c;
};

}  // namespace

TEST_F(MatchesOverRoomsTest, TextsTravelInAStarAndTheMatchOutlivesItsHost) {
    m_a.m_connection->Host(ResultRecorder(m_a));
    ASSERT_TRUE(WaitUntil([&] { return !m_a.s_told.empty(); }));
    Join(m_b);
    Join(m_c);
    ASSERT_TRUE(WaitUntil([&] { return Connections(m_a) == 2; }));
    EXPECT_EQ(Connections(m_b), 1u);

    // The first connection is m_b, because its Join had finished before m_c began.
    const std::string b = std::to_string(m_a.m_connection->m_ConnectionIds[0]);
    m_a.m_connection->Send("all", {});
    m_a.m_connection->SendTo("one", b, {});
    // Goes to all guests except the one named, so m_b hears "all one " and m_c "all others ".
    m_a.m_connection->Relay("others", b, {});
    m_b.m_connection->Send("host", {});
    ASSERT_TRUE(WaitUntil([&] { return m_b.s_heard == "all one " && m_c.s_heard == "all others "; }));
    ASSERT_TRUE(WaitUntil([&] { return m_a.s_heard == "host "; }));
    m_b.m_connection->Send(std::string(65535, 'x'), {});
    // A byte that can't occur in UTF-8. Had the text arrived, the listener would have added at
    // least a space.
    m_b.m_connection->Send("\xFF", {});
    m_b.m_connection->Send("whole", {});
    ASSERT_TRUE(WaitUntil([&] { return m_a.s_heard.ends_with("whole "); }));
    // "host " has 5 characters, the long text 65535 and its space, "whole " 6. The sum leaves no
    // room for the invalid text, and the long one arrived in one piece, as a split would add more
    // spaces.
    EXPECT_EQ(m_a.s_heard.size(), 5u + 65536u + 6u);

    // Copied before the object is destroyed, since the new connection of m_a needs it to find its
    // way back.
    const MatchmakerConnection::ReconnectInfo past = m_a.m_connection->reconnectInfo;
    m_a.m_connection->Object().Destroy();
    ASSERT_TRUE(WaitUntil([&] { return m_b.s_heard.ends_with("lost ") && m_c.s_heard.ends_with("lost "); }));
    // Asks for the new match before m_b has been told to create it, so the search must go on until
    // the match appears.
    m_c.m_connection->Rejoin(past.netID, ResultRecorder(m_c));
    m_b.m_connection->Rehost(past.netID, ResultRecorder(m_b));
    Make(m_a);
    m_a.m_connection->reconnectInfo = past;
    m_a.m_connection->Reconnect(ResultRecorder(m_a));
    ASSERT_TRUE(WaitUntil([&] { return Connections(m_b) == 2; }));
    EXPECT_TRUE(m_b.m_connection->b_isHost);
    // The former host comes back as a guest of m_b, which now has both others connected.
    EXPECT_FALSE(m_a.m_connection->b_isHost);
}
