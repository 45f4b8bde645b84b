// The driver's commands for the running game.

#include <nlohmann/json.hpp>

#include "engine/base/Clock.h"
#include "engine/base/Enums.h"
#include "game/board/InputController.h"
#include "game/debug/galleries/RunningSession.h"
#include "game/model/player/PlayerData.h"
#include "game/rules/BoardEvents.h"
#include "game/rules/BoardText.h"
#include "game/session/KeshLevelAimsController.h"

#ifdef BUILD_DEVELOPMENT

namespace {

// Makes a swipe and runs a frame. If the board is still moving, the swipe waits.
Driver::Value Swipe(const Driver::Arguments& given) {
    static constexpr EnumNames<MoveDirection> NAMES{"up", "down", "left", "right"};
    const auto name = std::ranges::find(NAMES, given.At(0));
    if (name == NAMES.end()) throw Driver::Error("say up, down, left or right");

    const Ref<GameController> session(&RunningSession());  // the frame may destroy it, by loading another scene
    bool hasMoved = false;
    const Tracked listener;
    GameController::OnMove.Add(&listener, [&hasMoved](const MoveEvent&) { hasMoved = true; });
    const auto direction = static_cast<MoveDirection>(name - NAMES.begin());
    if (InputController::Instance)
        InputController::Instance->Swipe(direction);
    else
        BoardEvents::OnInput({static_cast<float>(Clock::GameTime()), direction});  // the session has no visible board
    Driver::RunFrames(1);
    GameController::OnMove.Remove(&listener);
    return {{"moved", hasMoved}, {"waits", session && !session->gc_input.l_buffer.empty()}};
}

// In a stage, obstacles come from the stage's data, so update those too.
void SyncStageObstacles(GameController& session) {
    constexpr int SIDE = LevelConfigData::SIDE;
    LevelConfigData& stage = *session.CurLevelConfigData;
    for (int k = 0; k < SIDE * SIDE; ++k) {
        stage.tileProperties[static_cast<size_t>(k)] =
            session.gc_tileMap.self_tileMap.GetTile(k / SIDE, k % SIDE).tileProperty;
    }
    session.gc_tileMap.m_host->PrepareStage();
    if (KeshLevelAimsController* aims = KeshLevelAimsController::Instance) aims->localIceCount = stage.CountFrozen();
}

void SetBoard(GameController& session, const std::string& rows) {
    if (session.m_state != GameState::Playing) throw Driver::Error("no game is being played");
    GC::GC_TileMap& rules = session.gc_tileMap;
    TileMap board;
    TileInstances tiles;
    std::string error;
    if (!BoardText::Read(rows, board, tiles, error)) throw Driver::Error(error);
    const bool isStage = session.IsLevelMode() && session.CurLevelConfigData;
    if (isStage && board.size_x != LevelConfigData::SIDE) throw Driver::Error("a stage has 4 rows");
    rules.self_tileMap = std::move(board);
    rules.d_self_tileInstances = std::move(tiles);
    if (isStage) SyncStageObstacles(session);
    session.d_showBoard();
    if (session.IsMultiplayer()) TellSetBoard(session.SelfID());
}

Driver::Value DescribeBoard(const Driver::Arguments& given) {
    GameController& session = RunningSession();
    if (given.Count() > 0) SetBoard(session, given.RestFrom(0));

    const TileMap& board = session.gc_tileMap.self_tileMap;
    Driver::Value rows = Driver::Value::array();
    for (int y = board.size_y - 1; y >= 0 && !board.ll_tiles.empty(); --y) {
        Driver::Value& row = rows.emplace_back(Driver::Value::array());
        for (int x = 0; x < board.size_x; ++x) row.push_back(board.GetTile(x, y).level);
    }
    const PlayerData& player = PlayerData::Instance();
    return {{"state", NamesOf(session.m_state)[session.m_state]},
            {"side", board.size_x},
            {"rows", rows},
            {"ids", board.ToIDs()},
            {"undos", session.gc_stack.l_stack.size()},
            {"score", session.gc_score.score},
            {"gems", player.i_coins},
            {"hearts", player.i_heartCount},
            {"gameOver", !board.ll_tiles.empty() && session.gc_tileMap.IsGameOver(board)}};
}

const bool b_hasSessionCommands =
    Driver::Add("swipe", "up|down|left|right", Swipe) && Driver::Add("board", "[ROWS]", DescribeBoard);

}  // namespace

#endif
