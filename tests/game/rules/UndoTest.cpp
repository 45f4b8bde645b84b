#include "tests/game/rules/RulesFixture.h"

#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "game/rules/GhostPlayer.h"

using enum MoveDirection;

class UndoTest : public RulesFixture {
protected:
    std::string Everything() { return Board() + "\n" + Map().ToIDs(); }

    // Swipes in the first direction that moves a tile.
    void MoveSomehow() {
        for (const MoveDirection direction : {UP, LEFT, DOWN, RIGHT}) {
            if (Move(direction)) return;
        }
        FAIL() << "the board is stuck";
    }
};

TEST_F(UndoTest, FiveMovesCanBeUndoneWithTheirIDs) {
    Set("1 . 2 . / . 1 . 1 / 2 . 1 . / . 2 . 1");
    std::vector<std::string> boards;
    for (int i = 0; i < 6; ++i) {
        MoveSomehow();
        boards.push_back(Everything());
    }
    for (int i = 4; i >= 0; --i) {
        EXPECT_EQ(m_history.Reverse(1).size(), 1u);
        EXPECT_EQ(Everything(), boards[static_cast<size_t>(i)]);
    }
    EXPECT_TRUE(m_history.l_stack.IsEmpty());
    EXPECT_TRUE(m_history.Reverse(1).empty());
}

// Undo restores merged tiles exactly, even if their levels were different.
TEST_F(UndoTest, MergesAreUndoneExactly) {
    for (const char* board : {"s5 s5 . . / . . . . / . . . . / . . . .", "16 17 . . / . . . . / . . . . / . . . .",
                              "s12 s9 . . / . . . . / . . . . / . . . .", "~4 4 . . / . . . . / . . . . / . . . .",
                              "2 2 2 2 / . 2 2 2 / . . . . / . . . ."}) {
        Set(board);
        const std::string before = Everything();
        ASSERT_TRUE(Move(LEFT));
        m_history.Reverse(1);
        EXPECT_EQ(Everything(), before);
    }
}

TEST_F(UndoTest, OldRecordsWithoutLevelsFollowTheMergedOne) {
    Set("3 3 . . / ~4 4 . . / . . . . / . . . .");
    const std::string before = Everything();
    ASSERT_TRUE(Move(LEFT));
    for (MoveEventInfo& info : m_history.l_stack.Newest().mov->l_moves) info.fromLevel = info.lastLevel = 0;
    m_history.Reverse(1);
    EXPECT_EQ(Everything(), before);

    m_rules.UpgradeTile(0, 3, m_history.l_stack.Add().upg.Set().l_upgrades);
    EXPECT_NE(Everything(), before);
    m_history.l_stack.Newest().upg->l_upgrades[0].fromLevel = 0;
    m_history.Reverse(1);
    EXPECT_EQ(Everything(), before);
}

TEST_F(UndoTest, ToolsCanBeUndone) {
    Set("1 2 3 4 / 5 . 7 8 / s9 D 1 2 / 3 4 x5 6");
    const std::string before = Everything();

    m_rules.RemoveTiles({{0, 0}, {0, 0}, {1, 2}, {0, 1}}, m_history.l_stack.Add().rmv.Set().l_removes);
    EXPECT_EQ(m_history.l_stack.Newest().rmv->l_removes.size(), 2u) << "no duplicates and no empty cells";
    EXPECT_EQ(Board(), "1 2 3 4 / 5 . 7 8 / . D 1 2 / . 4 x5 6");
    m_rules.UpgradeTile(1, 3, m_history.l_stack.Add().upg.Set().l_upgrades, 8);
    m_rules.SwapTiles(1, 2, 3, 3, m_history.l_stack.Add().swp.Set().l_swaps);
    EXPECT_EQ(Board(), "1 8 3 . / 5 4 7 8 / . D 1 2 / . 4 x5 6");
    m_rules.ShuffleTiles(m_history.l_stack.Add().shf.Set().l_moves);
    m_history.Reverse(4);
    EXPECT_EQ(Everything(), before);
}

TEST_F(UndoTest, ATurnIsUndoneOnTheBoardThatTurned) {
    Set("1 2 3 4 / . . . . / . . . . / . . . .");
    const std::string own = Everything();
    GhostPlayer player;
    std::string error;
    ASSERT_TRUE(
        BoardText::Read("5 6 . . / . . . . / . . 7 . / . . . .", player.tileMap, player.d_tileInstances, error));
    const std::string before = player.tileMap.ToIDs();
    GC::GC_TileMap::RotateTiles(player.tileMap, player.d_tileInstances, true);
    player.l_stack.Add().mov.Set().InitRotate(false, m_arg.Init());
    EXPECT_NE(player.tileMap.ToIDs(), before);
    GC::GC_EventStack::Reverse(player.tileMap, player.d_tileInstances, player.l_stack, 1);
    EXPECT_EQ(player.tileMap.ToIDs(), before);
    EXPECT_EQ(Everything(), own);
}

TEST_F(UndoTest, ASavedGameCanStillBeUndone) {
    Set("1 2 2 1 / s5 s5 . 1 / . . 3 3 / . . . 1");
    std::vector<std::string> boards;
    for (int i = 0; i < 7; ++i) {
        boards.push_back(Everything());
        MoveSomehow();
    }
    m_rules.RemoveTiles({{0, 0}, {0, 1}, {0, 2}, {0, 3}}, m_history.l_stack.Add().rmv.Set().l_removes);
    const std::string last = Everything(), board = Json::Write(Map()), history = Json::Write(m_history.l_stack);

    GC::GC_TileMap rules;
    GC::GC_EventStack restored{rules};
    TileMap map;
    ASSERT_TRUE(Json::Read(board, map));
    ASSERT_TRUE(Json::Read(history, restored.l_stack));
    rules.Init(map, map.i_ID_index);
    EXPECT_EQ(Text(rules.self_tileMap) + "\n" + rules.self_tileMap.ToIDs(), last);
    restored.Reverse(5);
    EXPECT_EQ(rules.self_tileMap.ToIDs(), boards[3].substr(boards[3].find('\n') + 1));
}

TEST_F(UndoTest, OtherBoardsDontAffectTheHistory) {
    Set("1 . 2 . / . 1 . 1 / 2 . 1 . / . 2 . 1");
    const std::string before = Everything();
    for (int i = 0; i < 5; ++i) MoveSomehow();

    std::array<GhostPlayer, 3> players;
    for (int i = 0; i < 70; ++i) {
        for (GhostPlayer& player : players) {
            m_arg.Init();
            const auto direction = static_cast<MoveDirection>(i % 4);
            m_rules.MoveTiles(&player, player.tileMap, player.d_tileInstances, direction, m_arg._moves, m_arg._movedCol,
                              m_arg._movedRow);
            m_rules.AddRandomEmptyTile(player.tileMap, player.d_tileInstances, 1, m_arg._creates);
            player.l_stack.Add().mov.Set().Init(direction, m_arg);
        }
    }
    EXPECT_GT(players[0].i_score, 0);
    m_history.Reverse(5);
    EXPECT_EQ(Everything(), before);
}

TEST_F(UndoTest, BlockingTilesAreRemovedAndMissingOnesReported) {
    Set(". . . 3 / . . . . / . . . . / 1 . . .");
    ASSERT_TRUE(Swipe(LEFT));
    m_history.l_stack.Add().mov.Set().Init(LEFT, m_arg);
    m_rules.AddTile(Map(), IDs(), 3, 3, 9, m_arg._creates);
    m_history.Reverse(1);
    EXPECT_EQ(Board(), ". . . 3 / . . . . / . . . . / 1 . . .");
    EXPECT_TRUE(GC::GC_TileMap::IsIDMapRight(Map(), IDs()));

    m_arg.Init();
    ASSERT_TRUE(Swipe(LEFT));
    m_history.l_stack.Add().mov.Set().Init(LEFT, m_arg);
    m_rules.RemoveTiles({{0, 3}}, m_arg._removes);
    const int errors = Log::Count(Log::Level::Error);
    m_history.Reverse(1);
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);
    EXPECT_EQ(Board(), ". . . . / . . . . / . . . . / 1 . . .");
}

TEST_F(UndoTest, IceIsRestored) {
    m_session.m_mode = GameMode::Level;
    Set("~~3 3 . . / ~3 3 . . / . . . . / . . . .");
    ASSERT_TRUE(Move(LEFT));
    m_history.Reverse(1);
    EXPECT_EQ(Board(), "~~3 3 . . / 3 3 . . / . . . . / . . . .") << "ice that has broken completely isn't restored";
}
