#include "engine/base/Random.h"
#include "engine/draw/Screen.h"
#include "game/board/InputController.h"
#include "game/board/TileViewController.h"
#include "game/model/player/GameSettings.h"
#include "tests/game/screens/GameFixture.h"

namespace {

using Levels = std::vector<std::vector<int>>;  // [x][y]

// An independent implementation of the rules, which predicts the board, the score and the gems.
struct Expected {
    Levels l_board;
    int i_score = 0, i_highScore = 0, i_gems = 0;

    // All tiles slide in this direction. Two equal ones merge into the next level, each at most once.
    void Swipe(MoveDirection direction) {
        const bool isAlongY = direction == MoveDirection::UP || direction == MoveDirection::DOWN;
        const bool isForwards = direction == MoveDirection::UP || direction == MoveDirection::RIGHT;
        const int side = static_cast<int>(l_board.size());
        for (int line = 0; line < side; ++line) {
            const auto cell = [&](int step) -> int& {
                const auto place = static_cast<size_t>(isForwards ? side - 1 - step : step);
                const auto across = static_cast<size_t>(line);
                return isAlongY ? l_board[across][place] : l_board[place][across];
            };
            std::vector<int> row;
            bool canMerge = false;
            for (int step = 0; step < side; ++step) {
                const int level = std::exchange(cell(step), 0);
                if (level == 0) continue;
                canMerge = canMerge && row.back() == level;
                if (canMerge)
                    AddMerge(++row.back());
                else
                    row.push_back(level);
                canMerge = !canMerge;
            }
            for (size_t step = 0; step < row.size(); ++step) cell(static_cast<int>(step)) = row[step];
        }
    }
    void AddMerge(int level) {
        i_score += GameSettings::Instance().GetScore(level);
        i_highScore = std::max(i_highScore, i_score);
        i_gems += GameSettings::Instance().GetCoins(level);
    }
};

class ThousandMoves : public GameFixture {
protected:
    static Levels Board() {
        Levels levels;
        for (const auto& column : Session().gc_tileMap.self_tileMap.ll_tiles) {
            levels.emplace_back();
            for (const Tile& tile : column) levels.back().push_back(tile.level);
        }
        return levels;
    }
    static void GiveTools() {
        for (const UFOReward tool : {UFOReward::Rewind, UFOReward::Remove, UFOReward::Renew, UFOReward::Upgrade})
            PlayerData::Instance().SetPropItem(tool, 1000);
    }
    int RandomInt(int to) { return m_random.Int(0, to); }

    void Begin() {
        m_expected.l_board = Board();
        m_expected.i_score = 0;
    }
    // Compares the prediction, the rules and the visible tiles.
    void Check(const char* after) {
        EXPECT_EQ(Board(), m_expected.l_board) << after;
        EXPECT_EQ(Session().gc_score.score, m_expected.i_score) << after;
        EXPECT_EQ(PlayerData::Instance().I_hScore(), m_expected.i_highScore) << after;
        EXPECT_EQ(PlayerData::Instance().i_coins, m_expected.i_gems) << after;
        for (const auto& column : Session().gc_tileMap.self_tileMap.ll_tiles) {
            for (const Tile& tile : column) {
                const TileView* view = Screens().tileView->tileViews.Get(tile.x, tile.y);
                EXPECT_EQ(view ? view->i_lvl : 0, tile.level) << after;
            }
        }
    }

    // Swipes in a random direction. Returns whether a tile moved.
    bool DragSomewhere() {
        static constexpr std::array<std::pair<Vec2, MoveDirection>, 4> WAYS{{{{-100, 60}, MoveDirection::UP},
                                                                             {{100, 60}, MoveDirection::RIGHT},
                                                                             {{100, -60}, MoveDirection::DOWN},
                                                                             {{-100, -60}, MoveDirection::LEFT}}};
        const auto& [way, direction] = WAYS[static_cast<size_t>(RandomInt(4))];
        const Levels before = Board();
        constexpr Vec2 MIDDLE{360, 560};
        Input::HandleTouch(1, TouchPhase::Began, MIDDLE);
        Frames(2);
        Input::HandleTouch(1, TouchPhase::Moved, MIDDLE + way * 0.5f);
        Frames(2);
        Input::HandleTouch(1, TouchPhase::Ended, MIDDLE + way);
        Frames(36);
        Expected after = m_expected;
        after.Swipe(direction);
        if (after.l_board == before) return false;
        m_expected = after;
        CopyNewTile();
        l_undoBoard = before;
        return true;
    }
    // Each move adds one tile of level 1 or 2 on an empty cell. Copies it into the prediction.
    void CopyNewTile() {
        int added = 0;
        const Levels now = Board();
        for (size_t x = 0; x < now.size(); ++x) {
            for (size_t y = 0; y < now.size(); ++y) {
                int& cell = m_expected.l_board[x][y];
                if (cell != 0 || now[x][y] == 0) continue;
                EXPECT_LE(now[x][y], 2);
                cell = now[x][y];
                ++added;
            }
        }
        EXPECT_EQ(added, 1);
    }

    void UseATool() {
        const size_t x = static_cast<size_t>(RandomInt(4)), y = static_cast<size_t>(RandomInt(4));
        int& cell = m_expected.l_board[x][y];
        int top = 0;
        for (const auto& column : m_expected.l_board) top = std::max(top, std::ranges::max(column));
        const auto pick = [&](Key key) {
            Press(key);
            InputController::Instance->SelectedCell(static_cast<int>(x), static_cast<int>(y));  // as by a tap
            Frames(20);  // an Enter that comes sooner may answer what the player hasn't seen yet
            PressEnter();
        };
        switch (RandomInt(3)) {
            case 0:
                if (l_undoBoard.empty()) return;
                Press(Key::Digit1);
                m_expected.l_board = std::exchange(l_undoBoard, {});
                break;
            case 1:
                if (cell == 0) return;
                pick(Key::Digit2);
                cell = 0;
                l_undoBoard.clear();
                break;
            default:
                if (cell == 0 || cell >= top) return;
                pick(Key::Digit4);
                ++cell;
                l_undoBoard.clear();
        }
        Frames(60);
        Check("a tool");
    }

    void BeginAnew() {
        Frames(160);
        EXPECT_EQ(View(), "Reorder_Building");
        Press(Key::Escape);
        Settle();
        EXPECT_EQ(View(), "Popup");
        Press(Key::Escape);  // declines to use a tool
        Settle();
        EXPECT_EQ(View(), "GameOver");
        Press(Key::Escape);
        Settle();
        if (View() == "Popup") {  // "Do you like the game?"
            Press(Key::Escape);
            Settle();
        }
        EXPECT_EQ(View(), "Result");
        Screens().Result_Retry();
        Settle();
        Settle();
        EXPECT_EQ(View(), "Game");
        Begin();
        l_undoBoard.clear();
        Check("a new game");
    }

    Expected m_expected;
    Levels l_undoBoard;  // the board that undo restores; empty: nothing to undo
    Random m_random{17};
};

TEST_F(ThousandMoves, EndWithBoardAndRecordAsTheRulesSay) {
    Screen::SetSizeWithoutWindow(720, 1280);
    SkipTutorials();
    GiveTools();
    m_expected.i_gems = PlayerData::Instance().i_coins;
    Click(Title().btn_sp);
    Begin();
    int games = 1;
    for (int moves = 0, misses = 0; moves < 1000 && !HasFailure();) {
        const bool hasMoved = DragSomewhere();
        misses = hasMoved ? 0 : misses + 1;
        ASSERT_LT(misses, 200);
        if (Session().m_state != GameState::Playing) {
            BeginAnew();
            ++games;
            continue;
        }
        if (!hasMoved) continue;
        Check("a move");
        ++moves;
        if (moves % 12 == 0) UseATool();
        if (moves % 90 == 0) {
            Screens().Game_Home();
            Settle();
            Screens().Title_Continue();
            Settle();
            Check("a visit to the title");
        }
        if (moves % 240 == 0) {
            Session().ForceSave();  // called when the window is closed
            Relaunch();
            Check("a new start of the program");
        }
    }
    EXPECT_GT(games, 1);
}

}  // namespace
