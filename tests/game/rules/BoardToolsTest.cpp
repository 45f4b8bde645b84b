#include "tests/game/rules/RulesFixture.h"

#include "engine/base/Log.h"
#include "game/model/player/GameUtils.h"
#include "game/rules/GhostPlayer.h"

class BoardToolsTest : public RulesFixture {};

TEST_F(BoardToolsTest, AFullBoardTakesNoNewTile) {
    Set("1 2 1 2 / # 1 2 1 / 1 2 1 2 / 2 1 2 x.");
    const int counter = Map().i_ID_index;
    EXPECT_FALSE(m_rules.AddRandomEmptyTile(1, m_arg._creates));
    EXPECT_TRUE(m_arg._creates.empty());
    EXPECT_EQ(Map().i_ID_index, counter);
}

TEST_F(BoardToolsTest, ATileReplacesABomb) {
    Set("B . . . / . . . . / . . . . / . . . .");
    m_rules.AddBomb(Map(), IDs(), 0, 3, 0, m_arg._creates, 7);
    EXPECT_EQ(Map().GetBomb(7)->Position(), (Cell{0, 3}));
    EXPECT_EQ(m_arg._creates.back().bID, 7);
    const std::string bomb = IDAt(0, 3);
    m_rules.AddTile(Map(), IDs(), 0, 3, 2, m_arg._creates, CreateType::Pass, 4);
    EXPECT_FALSE(IDs().Contains(bomb));
    EXPECT_FALSE(Map().HasBomb(7));
    EXPECT_EQ(m_arg._creates.back().bID, -1);
    EXPECT_EQ(m_arg._creates.back().belong, 4);
    EXPECT_EQ(Board(), "2 . . . / . . . . / . . . . / . . . .");
}

TEST_F(BoardToolsTest, RotatingBackRestoresTheBoard) {
    Set("1 2 3 4 / 5 6 7 8 / 9 10 11 12 / 13 14 15 16");
    const std::string ids = Map().ToIDs();
    m_rules.RotateTiles(true);
    EXPECT_EQ(Map().GetTile(3, 0).level, 13);
    EXPECT_EQ(Map().GetTile(3, 3).level, 16);
    EXPECT_EQ(Map().FindTile(IDs(), IDAt(3, 3))->Position(), (Cell{3, 3}));
    m_rules.RotateTiles(false);
    EXPECT_EQ(Map().ToIDs(), ids);

    Cell first, final;
    EXPECT_EQ(GameUtils::RotateBoard(4, 1, 0, first, final, true), 3);
    EXPECT_EQ(first, (Cell{3, 0}));
    EXPECT_EQ(final, (Cell{3, 1}));
    EXPECT_EQ(GameUtils::RotateBoard(5, 2, 2, first, final, false), 0);
    EXPECT_EQ(final, (Cell{2, 2}));
}

TEST_F(BoardToolsTest, TilesLineUpByLevel) {
    Set("9 1 8 2 / 7 3 6 4 / 5 5 4 6 / 3 7 2 10");
    m_rules.ShuffleTilesInOrder(m_arg._moves);
    EXPECT_EQ(Board(), "7 8 9 10 / 7 6 6 5 / 3 4 4 5 / 3 2 2 1");
    EXPECT_EQ(m_arg._moves.size(), 16u);

    Set("# 1 . 2 . / . 3 . 4 . / s5 5 . 6 . / . 7 . 2 . / . . . . .");
    m_rules.ShuffleTilesInOrder(m_arg._moves);
    EXPECT_EQ(Board().substr(0, 9), "3 4 5 6 7") << "empty cells are filled first";
    EXPECT_TRUE(GC::GC_TileMap::IsIDMapRight(Map(), IDs()));
    EXPECT_EQ(m_rules.ShuffleInOrder(), (std::vector<int>{0,  6,  12, 18, 24, 25, 19, 13, 7,  1,  2,  8, 14,
                                                          20, 26, 27, 21, 15, 9,  3,  4,  10, 16, 22, 28}));
}

TEST_F(BoardToolsTest, AShuffleLeavesWhatCannotMove) {
    for (int seed = 0; seed < 20; ++seed) {
        Random::Shared().Seed(seed);
        Set("1 ~2 3 4 / 5 6 x7 8 / 9 10 # 11 / 12 13 14 .");
        m_arg.Init();
        m_rules.ShuffleTiles(m_arg._moves);
        EXPECT_EQ(Map().GetTile(1, 3).level, 2);
        EXPECT_EQ(Map().GetTile(2, 2).level, 7);
        EXPECT_TRUE(Map().GetTile(2, 1).b_empty());
        std::vector<int> touched;
        for (const MoveEventInfo& info : m_arg._moves) {
            touched.push_back(GameUtils::Tile2Int(info.fromX, info.fromY));
            touched.push_back(GameUtils::Tile2Int(info.toX, info.toY));
        }
        std::sort(touched.begin(), touched.end());
        EXPECT_EQ(std::adjacent_find(touched.begin(), touched.end()), touched.end()) << "no cell twice";
    }
}

TEST_F(BoardToolsTest, SnapshotsRestoreBoardsOfAnySize) {
    for (const size_t length : {size_t{25}, size_t{29}}) {
        Set("1 2 3 4 5 / s6 D B 9 10 / . . . . . / 1 1 1 1 1 / 2 2 2 2 2");
        const std::string ids = Map().ToIDs();
        GhostIDSync data;
        GhostSync& sync = data.sync;
        sync.lvls.resize(length), sync.ids.resize(length);
        sync.bids.resize(length), sync.belong.resize(length);
        Map().ToData(sync.lvls, sync.ids, sync.bids, sync.belong);

        const int warnings = Log::Count(Log::Level::Warning);
        m_rules.SyncSelf(data);
        EXPECT_EQ(Log::Count(Log::Level::Warning), warnings) << "no difference";

        m_rules.RemoveTiles({{0, 0}, {1, 4}, {2, 3}}, m_arg._removes);
        m_rules.SyncSelf(data);
        EXPECT_EQ(Map().ToIDs(), ids);
        EXPECT_TRUE(GC::GC_TileMap::IsIDMapRight(Map(), IDs()));
    }
}

TEST_F(BoardToolsTest, NewIDsNeverRepeatReceivedOnes) {
    TileMap saved;
    saved.Init(4, 4);
    saved.GetTile(0, 0).Create("41", 3, -1);
    saved.GetTile(1, 0).Create("odd", 3, -1);
    m_rules.Init(saved, 7);
    EXPECT_EQ(Map().i_ID_index, 42);
    EXPECT_EQ(Map().FindTile(IDs(), "odd")->Position(), (Cell{1, 0}));
}

TEST_F(BoardToolsTest, OnlyTheOwnBoardSetsTheShadow) {
    struct Host : HeadlessBoardHost {
        int i_side = 0;
        void SetShadow(int side) override { i_side = side; }
    } host;
    m_rules.SetHost(&host);
    GhostPlayer player;
    m_rules.SetSize(player.tileMap, "c7");
    EXPECT_EQ(player.tileMap.size_x, 5);
    EXPECT_EQ(host.i_side, 0);
    m_rules.SetSize(Map(), "c1");
    EXPECT_EQ(host.i_side, 4);
}

TEST_F(BoardToolsTest, PlayersAreFoundByTheirIDs) {
    struct Match : Session {
        GhostPlayer m_other;
        const std::string& SelfID() const override { return s_self; }
        const std::string s_self = "me";
        GhostPlayer* FindPlayer(const std::string& uID) override { return uID == "you" ? &m_other : nullptr; }
        std::string PlayerIDs() const override { return "you"; }
    } match;
    GC::GC_TileMap rules{&match};
    EXPECT_EQ(rules.TileMapOf(""), &rules.self_tileMap);
    EXPECT_EQ(rules.TileMapOf("me"), &rules.self_tileMap);
    EXPECT_EQ(rules.TileMapOf("you"), &match.m_other.tileMap);
    EXPECT_EQ(rules.TileInstanceOf("you"), &match.m_other.d_tileInstances);
    EXPECT_EQ(rules.TileMapOf("her"), nullptr);
    EXPECT_EQ(Log::LastText(), "TileMapOf no _uID:her,have:you");
}

TEST_F(BoardToolsTest, WrittenBoardsAreReadOrRefusedWithThePlace) {
    const std::string board = "~~1 x2 # . / s3 D B ~. / x. 7 16 s19 / 1 2 3 4";
    Set(board);
    EXPECT_EQ(Board(), board);

    Set("1,0,0,2/0,-5,0,0/0,0,0,0/3,0,-98,-99");
    EXPECT_EQ(Board(), "1 . . 2 / . s5 . . / . . . . / 3 . D B");
    Set(board);

    const std::pair<const char*, const char*> cases[] = {
        {"1 2 3", "1 rows: a board has 4, 5 or 6"},
        {"1 2 3 4 / 1 2 3 / 1 2 3 4 / 1 2 3 4", "row 2: 3 cells instead of 4"},
        {"1 2 3 4 / 1 2 3 4 / 1 2 q 4 / 1 2 3 4", "row 3, cell 3: unknown text 'q'"},
        {"1 2 3 4 / 1 2 3 4 / 1 2 3 4 / 1 2 3 s", "row 4, cell 4: unknown text 's'"},
        {"~~~1 2 3 4 / 1 2 3 4 / 1 2 3 4 / 1 2 3 4", "row 1, cell 1: unknown text '~~~1'"},
        {"1 2 3 4 / 1 s0 3 4 / 1 2 3 4 / 1 2 3 4", "row 2, cell 2: unknown text 's0'"},
    };
    for (const auto& [text, message] : cases) {
        std::string error;
        EXPECT_FALSE(BoardText::Read(text, Map(), IDs(), error));
        EXPECT_EQ(error, message);
        EXPECT_EQ(Board(), board);
    }
}

TEST_F(BoardToolsTest, PointsAndGemsFollowTheTables) {
    GameTuning settings;
    EXPECT_EQ(settings.GetScore(4), 150);
    EXPECT_EQ(settings.GetCoins(5), 120);
    EXPECT_EQ(settings.GetCoins(-1), 0);
    m_session.extraGem = 5;
    EXPECT_EQ(settings.GetCoins(1), 7);
    m_session.m_mode = GameMode::Survival;
    EXPECT_EQ(settings.GetCoins(1), 2);
    const int errors = Log::Count(Log::Level::Error);
    EXPECT_EQ(settings.GetScore(3), 3) << "level 3 is beyond the end of the table";
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);
}
