#include "server/rooms/Room.h"

#include "engine/base/Random.h"
#include "engine/data/Json.h"
#include "game/rules/GameUtilsBase.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <fstream>

namespace {

struct SilentClient : Room::Client {
    std::string s_told;  // who has left or entered, or knows the match
    void Send(const Connection::Bytes& frame, bool isBinary) override {
        if (isBinary) return void(s_told += fmt::format("event {} from {} ", int{(*frame)[2]}, int{(*frame)[1]}));
        const Room::Json told = Room::Json::parse(*frame);
        const std::string what = told.at("tell");
        if (what == "left") s_told += fmt::format("-{} ", told.at("number").get<int>());
        if (what == "entered") s_told += fmt::format("+{} ", told.at("player").at("number").get<int>());
        const auto* record = what == "set" ? told.at("value").get_ptr<const std::string*>() : nullptr;
        if (!record || !record->starts_with("{")) return;
        const auto is = [record](const char* flag) { return record->find(flag) != std::string::npos; };
        s_told += told.at("key").get<std::string>();
        s_told += is(R"("b_AI":true)") ? " is a computer " : is(R"("b_disconnected":true)") ? " is away " : " is here ";
    }
    void OnRemoved(const char*) override {}
    void Report(std::string_view) override {}
    double HeardAt() const override { return 0; }
    void Disconnect() override {}
    bool AllowWaiting() override { return true; }
    std::string s_network = "192.0.2.1";
    std::string NetworkPrefix() const override { return s_network; }
};

// Ann, Bob and Cleo play against a computer.
struct FriendsRoom : testing::Test {
    SilentClient m_ann, m_bob, m_cleo;
    Room m_room;
    const int i_ann = m_room.Add("ann", m_ann), i_bob = m_room.Add("bob", m_bob), i_cleo = m_room.Add("cleo", m_cleo);

    explicit FriendsRoom(const char* version = "1+") : m_room(version, "room", false, "") {}
    void SetUp() override {
        for (const char* user : {"ann", "bob", "cleo", "ai_0"}) {
            PlayerState record;
            record.s_uID = record.s_name = user;
            record.s_cID = "c1";
            m_room.Set(i_ann, user, record);
        }
        m_room.Set(i_ann, Room::SEATS_KEY, MatchPlayers::Seats{{1, "ann"}, {2, "bob"}, {3, "cleo"}, {4, "ai_0"}});
        Send(i_ann, NetMessageType::SRV_START, std::string(4, 0));
    }
    Referee::Verdict Send(int sender, NetMessageType type, const std::string& record, int target = 0) {
        const std::string header{0, 0, static_cast<char>(type), static_cast<char>(RuleOf(type).m_kind)};
        return m_room.Receive(sender, target, header + record);
    }
    Referee::Verdict End(int sender, char seat) {
        return Send(sender, NetMessageType::SRV_FINISH, {seat, 0, 0, 0, 0, 0});
    }
    // As the next server would read it.
    PlayerState PlayerAt(size_t seat) const {
        NetMessage_SRV_REJOIN match;
        EXPECT_TRUE(Json::Read(m_room.Save().at("match").get<std::string>(), match));
        return match.l_players.at(seat - 1);
    }
};

// Otherwise somebody could enter and leave without end, and keep a public match from beginning.
TEST(RoomTest, WhoeverHasLeftTooOftenWaitsButNobodyElse) {
    for (const bool isPublic : {true, false}) {
        SilentClient ann, stranger, bob;
        stranger.s_network = "192.0.2.2", bob.s_network = "192.0.2.3";
        Room room("1+", "room", isPublic, "");
        const int host = room.Add("ann", ann);
        room.Remove(room.Add("bob", bob), false);
        int visits = 0;
        for (; visits < 100 && !room.HasLeftTooOften(stranger.s_network); ++visits)
            room.Remove(room.Add("stranger", stranger), visits % 2 == 0);
        EXPECT_GE(visits, 3) << "three friends at one home may lose their line and return";
        EXPECT_LT(visits, 10);

        room.Set(host, Room::SEATS_KEY, MatchPlayers::Seats{{1, "ann"}, {2, "ai_0"}, {3, "ai_1"}});
        EXPECT_FALSE(room.HasLeftTooOften(bob.s_network));
        room.Set(host, Room::SEATS_KEY, MatchPlayers::Seats{{1, "ann"}, {2, "ai_0"}, {3, "ai_1"}, {4, "ai_2"}});
        EXPECT_EQ(room.HasLeftTooOften(bob.s_network), isPublic) << "the match is about to begin";
        EXPECT_FALSE(room.HasLeftTooOften(ann.s_network));
    }
}

// A modified game fills its room again and again, also with entries of players who have left. The room deletes those
// when it needs their memory.
TEST(RoomTest, PropertiesNeverNeedMoreThanTheirMemory) {
    constexpr size_t MAX_BYTES = 64 << 10;
    constexpr int WRITES = 3000, MASTER = 1;
    SilentClient client;
    Room room("1", "room", true, "");
    room.Add("master", client);
    std::vector<std::string> keys;
    for (int i = 0; i < 20; ++i) {
        keys.push_back(fmt::format("u{}", i));
        room.Remove(room.Add(keys.back(), client), false);
        keys.push_back(fmt::format("ai_{}", i));
    }
    Random random(1);
    for (int i = 0; i < WRITES; ++i) {
        const std::string& key = keys[static_cast<size_t>(random.Int(0, static_cast<int>(keys.size())))];
        PlayerState player;
        player.s_name.assign(static_cast<size_t>(random.Int(0, 4000)), 'x');
        room.Set(MASTER, key, player);
        size_t bytes = 0;
        const auto properties = room.Describe(MASTER)["properties"];
        for (const auto& [name, value] : properties.items())
            bytes += name.size() + value.get_ref<const std::string&>().size();
        ASSERT_LE(bytes, MAX_BYTES) << "after " << i << " writes";
    }
    EXPECT_TRUE(room.Set(MASTER, "ai_0", PlayerState())) << "less than before always fits";
}

// The host may be silent when somebody returns, and lost before it has handed over their board. A new host plays the
// boards of those who are away at that moment.
TEST_F(FriendsRoom, ANewHostKnowsWhoHasReturned) {
    m_room.Remove(i_bob, true);
    m_room.Add("bob", m_bob);
    m_cleo.s_told = m_bob.s_told = "";
    m_room.Remove(i_ann, true);
    EXPECT_EQ(m_cleo.s_told, "bob is here -1 ");
    EXPECT_EQ(m_bob.s_told, "bob is here event 13 from 1 -1 ") << "games believe only their host";
    EXPECT_EQ(m_room.Master(), i_cleo);
}

TEST_F(FriendsRoom, ComputersReplaceAbsentPlayersInARematchUntilTheyReturn) {
    End(i_bob, 2), End(i_cleo, 3), End(i_ann, 4), End(i_ann, 1);
    Send(i_ann, NetMessageType::SRV_VOTE_RESTART, "ann");
    EXPECT_TRUE(PlayerAt(1).b_votedRestart);
    m_room.Remove(i_bob, true);
    m_cleo.s_told = "";
    Send(i_ann, NetMessageType::SRV_RESTART, std::string(4, 0));
    EXPECT_EQ(m_cleo.s_told, "ann is here bob is a computer cleo is here ai_0 is a computer event 14 from 1 ");
    EXPECT_FALSE(PlayerAt(1).b_votedRestart) << "the vote was for this match, not for the next one";
    EXPECT_TRUE(PlayerAt(2).b_AI);
    EXPECT_EQ(PlayerAt(2).s_name, "AI 0");

    Room next(m_room.s_version, "room", m_room.Save(), 1);  // of another server
    m_bob.s_told = "";
    next.Add("bob", m_bob);
    next.TellReturned();
    EXPECT_EQ(m_bob.s_told, "bob is here event 13 from 4 ");
    EXPECT_NE(next.Property("bob").dump().find(R"(\"s_name\":\"bob\")"), std::string::npos) << next.Property("bob");

    EXPECT_EQ(End(i_ann, 2), Referee::Verdict::Possible) << "when only computers are left, in any order";
}

// With games that don't tell everything.
struct OlderFriendsRoom : FriendsRoom {
    OlderFriendsRoom() : FriendsRoom("1") {}
};

// The first who returns leads on from memory, and keeps their board when somebody else becomes the host.
TEST_F(OlderFriendsRoom, AMatchGoesOnAfterAllHaveLostTheirConnections) {
    for (const int player : {i_ann, i_bob, i_cleo}) m_room.Remove(player, true);
    const int bob = m_room.Add("bob", m_bob);
    m_room.TellReturned();
    const int ann = m_room.Add("ann", m_ann);
    m_room.TellReturned(0);
    EXPECT_EQ(End(ann, 1), Referee::Verdict::Outdated) << "she doesn't know the match yet";
    Send(bob, NetMessageType::SRV_REJOIN, "{}", ann);
    EXPECT_TRUE(m_ann.s_told.ends_with("ann is here event 13 from 4 ")) << m_ann.s_told;
    m_room.SetMaster(ann);
    EXPECT_EQ(End(bob, 2), Referee::Verdict::Possible);
    EXPECT_EQ(End(ann, 1), Referee::Verdict::Possible);
}

// While a server is updated, its matches continue on the next one. Each file was written by the last server that saved
// rooms in that form: a match in which one computer player is out, and one that is over and whose players vote.
TEST(RoomTest, MatchesContinueWhicheverServerHasSavedThem) {
    const struct {
        const char* file;
        const char* version;
        float start;
        bool hasBoards;
    } CASES[]{
        {"1-players", "4.1.0", 0, false},
        {"2-start", "4.1.0+", 20, false},
        {"3-boards", "4.1.0+", 20, true},
        {"4-match", "4.1.0+", 20, true},
    };
    for (const auto& [file, version, start, hasBoards] : CASES) {
        SCOPED_TRACE(file);
        std::ifstream text(fmt::format("tests/server/rooms/{}.json", file));
        const Room::Json saved = Room::Json::parse(text);
        for (const bool isOver : {false, true}) {
            SCOPED_TRACE(isOver);
            SilentClient ann;
            Room room(version, "4711", saved.at(isOver ? "over" : "running"), 2);
            EXPECT_TRUE(room.Accepts("ann", true) && room.Accepts("bob", true) && room.IsAwaited());
            EXPECT_FALSE(room.Accepts("cleo", true) || room.Accepts("ann", false));
            EXPECT_EQ(room.HasMatch(), !isOver);
            EXPECT_EQ(room.Describe(room.Add("ann", ann)).at("referee"), hasBoards) << "else, games continue their own";

            NetMessage_SRV_REJOIN match;
            ASSERT_TRUE(Json::Read(room.Save().at("match").get<std::string>(), match));
            EXPECT_EQ(match.room->f_startTime, start);
            std::string players;
            for (const PlayerState& player : match.l_players)
                players += fmt::format("{} {} {} {}{}{}, ", player.i_index, player.s_uID, player.s_name, player.s_cID,
                                       player.b_finished ? " out" : "", player.b_votedRestart ? " votes" : "");
            EXPECT_EQ(players, isOver ? "1 ann Ann c3 out, 2 bob Bob c7 out votes, 3 ai_0 Quiller c2 out, "
                                        "4 ai_1 Renkin c4 out, "
                                      : "1 ann Ann c3, 2 bob Bob c7, 3 ai_0 Quiller c2, 4 ai_1 Renkin c4 out, ");
            ASSERT_EQ(match.l_sync.size(), hasBoards ? 4u : 0u);
            for (const int seat : hasBoards ? std::vector{1, 2} : std::vector<int>()) {
                GhostIDSync board;
                ASSERT_TRUE(board.Deserialize(match.l_sync.at(static_cast<size_t>(seat - 1))));
                EXPECT_EQ(board.sync.lvls[static_cast<size_t>(GameUtilsBase::Tile2Int(seat, 3))], 1);
            }
        }
    }
}

}  // namespace
