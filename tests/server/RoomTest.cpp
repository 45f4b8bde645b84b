#include "server/rooms/Room.h"

#include "engine/base/Random.h"
#include "engine/data/Json.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

struct SilentClient : Room::Client {
    std::string s_told;  // who has left or entered
    void Send(const Connection::Bytes& frame, bool isBinary) override {
        const Room::Json told = isBinary ? Room::Json::object() : Room::Json::parse(*frame);
        const std::string what = told.value("tell", "");
        if (what == "left") s_told += fmt::format("-{} ", told.at("number").get<int>());
        if (what == "entered") s_told += fmt::format("+{} ", told.at("player").at("number").get<int>());
    }
    void OnRemoved(const char*) override {}
    void Report(std::string_view) override {}
    double HeardAt() const override { return 0; }
    void Disconnect() override {}
    bool AllowWaiting() override { return true; }
};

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

// The host may be silent when somebody returns, and is replaced later.
TEST(RoomTest, ANewMasterLearnsWhoHasReturnedToTheMatch) {
    SilentClient ann, bob, cleo;
    Room room("1", "room", true, "");
    const int master = room.Add("ann", ann), lost = room.Add("bob", bob);
    room.Add("cleo", cleo);
    PlayerState record;
    record.s_uID = "bob", record.s_name = "AI 0", record.s_cID = "c1", record.b_votedRestart = true;
    room.Set(0, "bob", record);
    room.Set(0, Room::SEATS_KEY, MatchPlayers::Seats{{2, "bob"}});
    room.PassOn(master, 0, std::string("\0\0\x08\xef\0\0\0\0", 8));
    EXPECT_FALSE(room.Find<PlayerState>("bob")->b_votedRestart) << "for this match, not for the next one";
    room.Remove(lost, true);
    room.Add("bob", bob);
    cleo.s_told.clear();
    room.Remove(master, true);
    EXPECT_EQ(cleo.s_told, "-1 -4 +4 ");

    record.s_name = "Bob";
    room.Set(0, "bob", record);
    NetMessage_SRV_REJOIN match;
    ASSERT_TRUE(Json::Read(room.Save().at("match").get<std::string>(), match));
    EXPECT_EQ(match.l_players.at(0).s_name, "Bob") << "no longer a computer player's name";
}

// While a server is updated, its matches continue on the next one: with the same boards, and whoever was out stays out.
TEST(RoomTest, MatchesContinueAlsoIfAnEarlierServerHasSavedThem) {
    constexpr float START = 20;
    GhostSync board;
    board.lvls[0] = 5;
    board.ids[0] = "1";
    std::string bytes;
    board.Serialize(bytes);
    const std::vector<uint8_t> numbers(bytes.begin(), bytes.end());
    const Room::Json earlier = {
        {"visible", true},
        {"about", ""},
        {"time", 90.0},
        {"number", 2},
        {"users", {"ann", "bob"}},
        {"barred", Room::Json::array()},
        {"playing", {"ann", "bob"}},
        {"finished", {2}},
        {"start", START},
        {"properties",
         {{"ann", R"({"s_uID":"ann","s_cID":"c3"})"},
          {"bob", R"({"s_uID":"bob","s_cID":"c1"})"},
          {"player_entries", MatchPlayers::WriteSeats({{1, "ann"}, {2, "bob"}})}}},
        {"boards",
         {{{"seat", 1}, {"board", numbers}, {"charge", 4}}, {{"seat", 2}, {"board", numbers}, {"charge", 0}}}}};
    const Room::Json state = Room(std::string("1") + Room::JUDGED, "room", earlier, 2).Save();
    for (const Room::Json& saved : {state, Room(std::string("1") + Room::JUDGED, "room", state, 2).Save()}) {
        NetMessage_SRV_REJOIN match;
        ASSERT_TRUE(Json::Read(saved.at("match").get<std::string>(), match));
        ASSERT_EQ(match.l_players.size(), 2u);
        EXPECT_EQ(match.room->f_startTime, START);
        EXPECT_EQ(match.l_players[0].i_mirelle_charge, 4);
        EXPECT_FALSE(match.l_players[0].b_finished);
        EXPECT_TRUE(match.l_players[1].b_finished);
        GhostIDSync continued;
        ASSERT_TRUE(continued.Deserialize(match.l_sync[0]));
        EXPECT_EQ(continued.sync.lvls[0], 5);
    }
}

}  // namespace
