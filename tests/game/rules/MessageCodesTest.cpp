#include "game/rules/MessageCodes.h"

#include "engine/base/Random.h"
#include "game/records/MatchMessages.h"
#include "game/rules/GC_TileMap.h"

#include <gtest/gtest.h>

#include <limits>

namespace {

std::string Hex(const MatchPayload& payload) {
    std::string text;
    for (const char byte : payload.s_bytes) text += fmt::format("{:02X} ", static_cast<unsigned char>(byte));
    if (!text.empty()) text.pop_back();
    return text;
}

std::string Zeros(int count) {
    std::string text;
    for (int i = 0; i < count; ++i) text += " 00";
    return text;
}

class MessageCodesTest : public testing::Test {
protected:
    MessageCodesTest() {
        for (int seat = 1; seat <= 4; ++seat) {
            auto player = std::make_shared<PlayerState>();
            player->s_uID = "p" + std::to_string(seat);
            player->s_cID = std::array{"c1", "c4", "c7", "c3"}.at(static_cast<size_t>(seat) - 1);
            player->i_index = seat;
            l_players.push_back(player);
        }
    }

    // Returns whether the message is valid.
    template <class Message>
    bool Reads(const MatchPayload& payload) const {
        Message message;
        return m_codes.Read(payload, message) == nullptr;
    }
    bool ReadsAny(const MatchPayload& payload) const {
        return Reads<NetMessage_SYNC>(payload) || Reads<NetMessage_SKILL>(payload) ||
               Reads<NetMessage_SRV_CHAR>(payload) || Reads<NetMessage_SRV_FINISH>(payload) ||
               Reads<NetMessage_SRV_START>(payload) || Reads<NetMessage_SRV_PASS_STONE>(payload) ||
               Reads<NetMessage_SRV_PASS_BOMB>(payload) || Reads<NetMessage_SRV_PASS_FLASK>(payload);
    }

    MessageCodes::Players l_players;
    MessageCodes m_codes{l_players};
};

CreateEventInfo NewTile(const char* id, int x, int y, int level) {
    CreateEventInfo info;
    info.Init(id, x, y, level, CreateType::Normal, -1);
    return info;
}

GhostSync EmptyBoard(int side) {
    TileMap tileMap;
    tileMap.Init(side, side);
    GhostSync sync;
    tileMap.ToData(sync);
    return sync;
}

TEST_F(MessageCodesTest, BytesAreThoseOfTheRecords) {
    EXPECT_EQ(Hex(m_codes.Write({.ID = "p2", .b_win = true, .f_time = 61.25f})), "02 42 75 00 00 01");
    EXPECT_EQ(Hex(MessageCodes::Write(NetMessage_SRV_START{12.5f})), "41 48 00 00");
    EXPECT_EQ(Hex(m_codes.Write({.uID = "p2", .ID = Skill::lunard, .lvl = 1, .players = {3}})), "02 06 01 03");

    NetMessage_SRV_PASS_BOMB bomb;
    bomb.time = 70.5f, bomb.i_from = 1, bomb.i_to = 2;
    bomb.x_from = 3, bomb.x_to = 1, bomb.y_to = 2;
    bomb.bomb_timer = 5.5f, bomb.i_bID = 5;
    EXPECT_EQ(Hex(MessageCodes::Write(bomb)), "42 8D 00 00 01 02 03 00 01 02 40 B0 00 00 00 00 00 05 00");

    NetMessage_SYNC slide;
    slide.ghostData.t = 1.5f;
    slide.ghostData.index = 2;
    slide.ghostData.ev =
        GhostEvent{.mv = GhostEvent::_mv{MoveDirection::LEFT}, .cr = CreateEvent{{NewTile("7", 3, 2, 1)}}};
    EXPECT_EQ(Hex(MessageCodes::Write(slide)),
              "3F C0 00 00 02 1D 01 02" + Zeros(10) + " 01 00 00 00 07 81 14 FF FF FF FF" + Zeros(7));
}

TEST_F(MessageCodesTest, BoardRecordsHaveTheExpectedLength) {
    NetMessage_SYNC message;
    message.ghostData.index = 1;
    const auto length = [&message] { return MessageCodes::Write(message).s_bytes.size(); };
    EXPECT_EQ(length(), 7u);
    message.ghostData.sync = EmptyBoard(5);
    EXPECT_EQ(length(), 181u);
    message.ghostData.sync = EmptyBoard(4);
    EXPECT_EQ(length(), 164u);
    message.ghostData.ev = GhostEvent{.mv = GhostEvent::_mv{}, .cr = CreateEvent{{NewTile("7", 3, 2, 1)}}};
    EXPECT_EQ(length(), 222u);
}

TEST_F(MessageCodesTest, BoardsOfAnySizeArriveWhole) {
    for (const int side : {4, 5}) {
        for (const bool hasEvent : {false, true}) {
            TileMap tileMap;
            TileInstances tileInstances;
            tileMap.Init(side, side);
            for (int i = 0; i < side * side; i += 2) {
                GC::GC_TileMap::AddTileInstance(tileMap, tileInstances, {i / side, i % side}, i % 3 == 0 ? -5 : 3, {},
                                                i % 5);
            }
            GC::GC_TileMap::AddBombInstance(tileMap, tileInstances, {side - 1, side - 1}, 9);
            NetMessage_SYNC sent, received;
            sent.ghostData.index = side == 5 ? 3 : 1;
            tileMap.ToData(sent.ghostData.sync.emplace());
            if (hasEvent) sent.ghostData.ev = GhostEvent{.rm = GhostEvent::_rm{1, 2}};
            ASSERT_EQ(m_codes.Read(MessageCodes::Write(sent), received), nullptr);

            TileMap copy;
            TileInstances copyInstances;
            copy.Init(side, side);
            copy.Sync(*received.ghostData.sync, copyInstances);
            EXPECT_EQ(copy.ToIDs(), tileMap.ToIDs());
            EXPECT_EQ(copy.GetTile(side - 1, side - 1).bID, 9);
            EXPECT_EQ(copy.GetTile(side - 1, side - 1).belong, -1);
            EXPECT_EQ(received.ghostData.ev.has_value(), hasEvent);
        }
    }
}

TEST_F(MessageCodesTest, InvalidMessagesAreRejected) {
    const auto record = [](uint8_t kind, std::vector<int> bytes) {
        return MatchPayload{kind, {bytes.begin(), bytes.end()}};
    };
    const int nan = 0x7F;  // followed by C0
    const struct {
        const char* s_what;
        MatchPayload m_payload;
    } cases[] = {
        {"a finish too short", record(242, {2, 0, 0, 0, 0})},
        {"a finish of nobody", record(242, {5, 0, 0, 0, 0, 1})},
        {"a finish at no time", record(242, {2, nan, 0xC0, 0, 0, 1})},
        {"an unknown skill", record(244, {2, 9, 1})},
        {"a skill of level 4", record(244, {2, 1, 4})},
        {"a skill on seat 0", record(244, {2, 6, 1, 0})},
        {"a stone without strength", record(240, {0, 0, 0, 0, 1, 2, 0, 0, 0, 0, 0, 1, 0})},
        {"a stone that is a bomb", record(240, {0, 0, 0, 0, 1, 2, 0, 0, 0, 0, 5, 1, 1})},
        {"a flask of kind 3", record(237, {0, 0, 0, 0, 1, 2, 0, 0, 0, 0, 3, 0})},
        {"a bomb that no board knows", record(241, {0, 0, 0, 0, 1, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0})},
        {"a slide to nowhere",
         record(238, {0, 0, 0, 0, 1, 19, 1, 4, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0})},
        {"more tiles than there are", record(238, {0, 0, 0, 0, 1, 29, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0})},
        {"a snapshot of 10 bytes", record(238, {0, 0, 0, 0, 1, 0, 157, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0})},
        {"a finish before the start", record(242, {2, 0xC0, 0, 0, 0, 1})},
    };
    for (const auto& test : cases) EXPECT_FALSE(ReadsAny(test.m_payload)) << test.s_what;

    const std::string player = R"({"s_uID":"p1","s_cID":"c1","i_index":1,"i_cLvl":%})";
    const std::string room = R"({"l_sync":[],"room":{"f_startTime":1,%},"l_players":[)" + player + "]}";
    const std::string match = R"({"l_sync":[],"room":{"f_startTime":1},"l_players":[%]})";
    const auto fill = [](std::string text, const std::string& with) { return text.replace(text.find('%'), 1, with); };
    EXPECT_TRUE(Reads<NetMessage_SRV_REJOIN>({0, fill(match, fill(player, "3"))}));
    EXPECT_FALSE(Reads<NetMessage_SRV_REJOIN>({0, fill(match, fill(player, "9"))})) << "a character of level 9";
    EXPECT_FALSE(Reads<NetMessage_SRV_REJOIN>({0, fill(match, "")})) << "no players";
    for (const char* never : {R"("f_idleTimer":1e9)", R"("i_mirelle_charge":-1000000)", R"("i_bombs":2000000000)",
                              R"("s_theme":"XX")", R"("i_place":9)", R"("f_finish":-1)"}) {
        EXPECT_FALSE(Reads<NetMessage_SRV_REJOIN>({0, fill(match, fill(player, std::string("1,") + never))})) << never;
    }
    const std::string bomb = R"("l_bombs":[{"i_bID":2,"f_timer":%,"i_charge":0}])";
    const std::string stone = R"("l_pass":[{"s_from":"p1","s_to":"p1","timer":1,"level":%}])";
    for (const auto& [text, right, wrong] : {std::tuple{bomb, "5", "1e9"}, std::tuple{stone, "5", "97"}}) {
        EXPECT_TRUE(Reads<NetMessage_SRV_REJOIN>({0, fill(fill(room, fill(text, right)), "1")})) << text;
        EXPECT_FALSE(Reads<NetMessage_SRV_REJOIN>({0, fill(fill(room, fill(text, wrong)), "1")})) << text;
    }
    EXPECT_FALSE(Reads<NetMessage_SRV_REJOIN>({0, "[1,2"}));
    EXPECT_FALSE(Reads<NetMessage_MSG>({0, R"({"host_ghost_syncs":[{"i":"p1","s":"AAAAAAAAAAAAAA=="}]})"}));
}

// Right in form, but no game sends them: each differs in one number from a valid message. Seats 1 to 4 play Hathren,
// Renkin, Ysolde and Mirelle.
TEST_F(MessageCodesTest, ImpossibleNumbersAreRejected) {
    const struct {
        const char* s_what;
        uint8_t i_kind;
        std::vector<uint8_t> l_bytes;
        size_t i_place;
        uint8_t i_wrong;
    } CASES[]{
        {"a skill of another character", 244, {1, 4, 1}, 1, 6},
        {"a skill of level 2", 244, {1, 4, 1}, 2, 2},
        {"a stone as strong as a diamond", 240, {0, 0, 0, 0, 1, 2, 0, 0, 0, 0, 19, 1, 0}, 10, 20},
        {"a stone of another player", 240, {0, 0, 0, 0, 1, 2, 0, 0, 0, 0, 5, 1, 0}, 11, 2},
        {"a black hole by Hathren", 240, {0, 0, 0, 0, 1, 2, 0, 0, 0, 0, 5, 1, 0}, 12, 2},
        {"a bomb that Ysolde made", 241, {0, 0, 0, 0, 2, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 6, 0}, 17, 7},
        {"a new bomb from another board", 241, {0, 0, 0, 0, 2, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 6, 1}, 4, 3},
        {"the billionth bomb", 241, {0, 0, 0, 0, 2, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 6, 0}, 14, 0x70},
        {"a bomb that has burnt for days", 241, {0, 0, 0, 0, 2, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 6, 0}, 10, 0x48},
    };
    for (const auto& test : CASES) {
        std::string bytes(test.l_bytes.begin(), test.l_bytes.end());
        EXPECT_TRUE(ReadsAny({test.i_kind, bytes})) << "without " << test.s_what;
        bytes[test.i_place] = static_cast<char>(test.i_wrong);
        EXPECT_FALSE(ReadsAny({test.i_kind, bytes})) << test.s_what;
    }

    NetMessage_SYNC board;
    board.ghostData.index = 1;
    const auto takesTile = [&](int level) {
        board.ghostData.ev = GhostEvent{.cr = CreateEvent{{NewTile("7", 1, 1, level)}}};
        const bool isEvent = Reads<NetMessage_SYNC>(MessageCodes::Write(board));
        NetMessage_SYNC whole = board;
        whole.ghostData.ev.reset();
        whole.ghostData.sync = EmptyBoard(4);
        whole.ghostData.sync->lvls[7] = level;
        whole.ghostData.sync->ids[7] = "7";
        EXPECT_EQ(Reads<NetMessage_SYNC>(MessageCodes::Write(whole)), isEvent) << level;
        return isEvent;
    };
    for (const int level : {1, 12, -1, -19, Tile::LEVEL_DIAMOND}) EXPECT_TRUE(takesTile(level)) << level;
    for (const int level : {-20, -97, -100}) EXPECT_FALSE(takesTile(level)) << level;
}

TEST_F(MessageCodesTest, RandomBytesAreParsedOrRejected) {
    Random dice(5);
    int taken = 0;
    for (int i = 0; i < 20000; ++i) {
        const auto kind = static_cast<uint8_t>(dice.Int(MatchRecord::FLASK, MatchRecord::SKILL + 1));
        const int longest = static_cast<int>(std::min<size_t>(MatchRecord::Find(kind)->i_maxLength, 300));
        MatchPayload payload{kind, std::string(static_cast<size_t>(dice.Int(0, longest + 2)), '\0')};
        // Mostly small numbers, because they are more likely to be valid.
        for (char& byte : payload.s_bytes) byte = static_cast<char>(dice.Int(0, dice.Int(0, 3) == 0 ? 256 : 5));
        taken += ReadsAny(payload) ? 1 : 0;
    }
    EXPECT_GT(taken, 100);
}

}  // namespace
