/*
 * Reads the session's board, lets the solver choose a swipe and sends it to the session, until a
 * callback reports a win or a loss. The board is read again before each swipe, so the solver works
 * from what the game has really made of the last one. Only the progress of the aims is kept
 * outside the session.
 */
#include "game/session/KeshLevelAimsController.h"
#include "tests/game/session/SessionFixture.h"
#include "tools/stages/Play.h"

namespace {

// The solver plays each stage in the real session, with its clock, animations and win conditions.
class EachStage : public SessionFixture {
protected:
    void SetUp() override {
        SessionFixture::SetUp();
        SceneObject::Make("Aims").Add<KeshLevelAimsController>();
        Frames(1);
        KeshLevelAimsController::OnSucceed.Add(&m_listener, std::function<void()>([this] { b_won = true; }));
        KeshLevelAimsController::OnFail.Add(&m_listener, std::function<void()>([this] { b_lost = true; }));
    }

    static SmallBoard ReadBoard() {
        SmallBoard board;
        for (int cell = 0; cell < SmallBoard::CELLS; ++cell) {
            const Tile& tile = Board().GetTile(cell / SmallBoard::SIDE, cell % SmallBoard::SIDE);
            board.l_levels[size_t(cell)] = static_cast<uint8_t>(tile.level);
            board.l_ice[size_t(cell)] = static_cast<uint8_t>(tile.Freeze() ? tile.tileProperty->count : 0);
            // One bit for each cell: cell 5 sets 32.
            if (tile.UnMoveableForever()) board.i_fixedMask = static_cast<uint16_t>(board.i_fixedMask | 1 << cell);
        }
        return board;
    }

    bool PlaysAndWins(int number) {
        constexpr int MAX_SWIPES = 1000;
        if (!Game().LoadLevelData(number)) return false;
        Game().SetGameMode(GameMode::Level);
        Game().Play_Level();
        // One fixture serves all stages, so the result of the previous one would end the loop at
        // once.
        b_won = b_lost = false;
        const LevelConfigData stage = *Game().CurLevelConfigData;
        Aims aims(stage);
        for (int swipe = 0; swipe < MAX_SWIPES && !b_won && !b_lost; ++swipe) {
            SmallBoard board = ReadBoard();
            const std::optional<MoveDirection> direction = ChooseSwipe(board, stage, aims, PRACTISED, m_random);
            if (!direction) return false;  // no move is possible
            SmallBoard::Merges merges;
            // Only tells which tiles will merge. The slid board is dropped, and the next round
            // reads the session's.
            board.Slide(*direction, merges);
            for (int i = 0; i < merges.i_count; ++i) aims.AddMerge(merges.l_merges[size_t(i)]);
            SendSwipe(*direction);
            Frames(static_cast<int>(PRACTISED.f_secondsPerSwipe * 60));
        }
        return b_won;
    }

    Tracked m_listener;
    Random m_random{3};
    bool b_won = false, b_lost = false;
};

TEST_F(EachStage, CanBeWon) {
    constexpr int ATTEMPTS = 12;
    for (int number = 1; number <= LevelModeProcess::LevelMaxCount; ++number) {
        // Counts failed attempts: 3 means that the fourth won, 12 that none did. The random
        // numbers go on between attempts, so these can differ.
        int attempt = 0;
        while (attempt < ATTEMPTS && !PlaysAndWins(number)) ++attempt;
        EXPECT_LT(attempt, ATTEMPTS) << "stage " << number;
    }
}

}  // namespace
