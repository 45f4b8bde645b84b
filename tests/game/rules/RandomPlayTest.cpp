#include "tests/game/rules/RulesFixture.h"

#include "tests/support/Allocations.h"

// Long random play, to find faults that no single case shows.
class RandomPlayTest : public RulesFixture {
protected:
    static int RandomInt(int to) { return Random::Shared().Int(0, to); }

    // A board with occasional stones, ice, ponds and building sites.
    void SetRandom(int side) {
        std::string text;
        for (int i = 0; i < side * side; ++i) {
            static constexpr const char* SIGNS[] = {".", ".", "1", "2", "3", "s3", "D", "B"};
            static constexpr const char* RARE[] = {"#", "x2", "~1", "~~2", "x.", "~."};
            text += RandomInt(12) == 0 ? RARE[RandomInt(6)] : SIGNS[RandomInt(8)];
            text += i % side == side - 1 ? " / " : " ";
        }
        Set(text);
        m_history.Init();
        l_undoBoards.clear();
    }

    void Remember() {
        l_undoBoards.push_back(Map().ToIDs());
        if (l_undoBoards.size() > 5) l_undoBoards.erase(l_undoBoards.begin());
    }

    // Usually a swipe, sometimes a tool.
    void Act() {
        Cell cell{RandomInt(Map().size_x), RandomInt(Map().size_y)};
        const int tool = RandomInt(20);
        const std::string before = Map().ToIDs();
        if (tool == 0) {
            m_rules.RemoveTiles({cell}, m_history.l_stack.Add().rmv.Set().l_removes = {});
        } else if (tool == 1) {
            m_rules.UpgradeTile(cell.x, cell.y, m_history.l_stack.Add().upg.Set().l_upgrades = {});
        } else if (tool == 2) {
            m_rules.ShuffleTiles(m_history.l_stack.Add().shf.Set().l_moves = {});
        } else if (!Move(static_cast<MoveDirection>(RandomInt(4)))) {
            return;
        }
        l_undoBoards.push_back(before);
        if (l_undoBoards.size() > 5) l_undoBoards.erase(l_undoBoards.begin());
    }

    void Undo() {
        if (l_undoBoards.empty()) return;
        m_history.Reverse(1);
        ASSERT_EQ(Map().ToIDs(), l_undoBoards.back());
        l_undoBoards.pop_back();
    }

    std::vector<std::string> l_undoBoards;  // the boards that undo must restore, oldest first
};

TEST_F(RandomPlayTest, TheBoardStaysSoundAndUndoIsExact) {
    m_session.m_mode = GameMode::Level;
    for (int i = 0; i < 100000; ++i) {
        if (i % 100 == 0) SetRandom(4 + i / 100 % 3);
        RandomInt(6) == 0 ? Undo() : Act();
        ASSERT_FALSE(HasFatalFailure());
        ASSERT_TRUE(GC::GC_TileMap::IsIDMapRight(Map(), IDs()));
        for (const std::vector<Tile>& column : Map().ll_tiles) {
            for (const Tile& tile : column) {
                const bool isPond = tile.tileProperty && tile.tileProperty->type == TileProperty::TILE_TYPE::UNFILLED;
                ASSERT_FALSE(isPond && !tile.b_empty()) << Board();
            }
        }
    }
}

// Includes the new tile and the undo entry.
TEST_F(RandomPlayTest, ASwipeAllocatesNothing) {
    for (const int side : {4, 5, 6}) {
        m_rules.SetSize(side, side);
        m_history.Init();
        long before = 0;
        for (int i = 0; i < 101000; ++i) {
            if (i == 1000) before = Allocations::Count();
            if (Map().GetFilledCount() == side * side && m_rules.IsGameOver(Map())) {
                m_arg._removes.clear();
                for (Tile& tile : Map().ll_tiles[0]) {
                    GC::GC_TileMap::RemoveTileInstance(Map(), IDs(), tile.ID);
                }
            }
            if (!Move(static_cast<MoveDirection>(RandomInt(4)))) m_rules.AddRandomEmptyTile(1, m_arg._creates);
        }
        EXPECT_EQ(Allocations::Count() - before, 0) << side;
    }
}
