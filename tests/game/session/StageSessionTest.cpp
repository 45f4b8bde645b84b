/*
 * Plays whole stages and checks goals, loss by time, undo, reports and what outlives a session.
 * Play() turns a drawn board into stage text, stores it in the static cloud config as stage 1,
 * loads it and starts it. Swipes and frames then drive the game, while listeners on the
 * controller's two events count victories and defeats. The config is shared by all tests of the
 * program, so TearDown() has to empty it.
 */
#include "game/model/services/ReportFacts.h"
#include "game/session/KeshLevelAimsController.h"
#include "tests/game/session/SessionFixture.h"

#include <sstream>

namespace {

// A stage without a window, defined by its text.
class StageSession : public SessionFixture {
protected:
    void SetUp() override {
        SessionFixture::SetUp();
        SceneObject::Make("Aims").Add<KeshLevelAimsController>();
        Frames(1);
        KeshLevelAimsController::OnSucceed.Add(&m_listener, std::function<void()>([this] { ++i_won; }));
        KeshLevelAimsController::OnFail.Add(&m_listener, std::function<void()>([this] { ++i_lost; }));
    }
    void TearDown() override {
        RulesSession::cloudLevelsConfig = {};
        SessionFixture::TearDown();
    }

    // Converts a board to the format of stages. `rows` begins at the top; "~" is a layer of ice, "#" a gap.
    static std::string Text(const std::string& header, const std::string& rows) {
        // Cells are numbered by column, from the bottom up: the top left word goes to cell 3 and
        // the bottom left one to cell 0. The board needs sixteen words; a cell left empty, or one
        // of "~" alone, makes substr() throw, because no character other than "~" is found.
        std::array<std::string, 16> cells;
        std::istringstream words(rows);
        for (size_t row = 0; row < 4; ++row) {
            for (size_t x = 0; x < 4; ++x) words >> cells[4 * x + 3 - row];
        }
        std::string text = "id=1@map=US,4@" + header + "#";
        for (size_t i = 0; i < cells.size(); ++i) {
            const std::string& cell = cells[i];
            const size_t layers = cell.find_first_not_of('~');
            text += fmt::format("{}{}=", i == 0 ? "" : "@", i);
            // The gap is tested before the ice and the plain level, as "#" would otherwise be
            // written as a level. For example, "~~3" has its first other character at 2 and
            // becomes "t:FREEZE|c:2|l:3", while "." leaves nothing after the equals sign.
            if (cell == "#")
                text += "t:UNFILLED|l:0";
            else if (layers > 0)
                text += fmt::format("t:FREEZE|c:{}|l:{}", layers, cell.substr(layers));
            else if (cell != ".")
                text += "l:" + cell;
        }
        return text;
    }
    // A failed assertion in here leaves this helper but not the test that called it. The counters
    // are reset last, so that a test counts just what happens after the start of its own stage,
    // even if it plays several.
    void Play(const std::string& header, const std::string& rows) {
        RulesSession::cloudLevelsConfig.levels = {{1, Text(header, rows)}};
        ASSERT_TRUE(Game().LoadLevelData(1));
        Game().SetGameMode(GameMode::Level);
        Game().Play_Level();
        i_won = i_lost = 0;
    }
    static KeshLevelAimsController& Aims() { return *KeshLevelAimsController::Instance; }

    Tracked m_listener;
    int i_won = 0, i_lost = 0;
};

TEST_F(StageSession, InvalidServerStagesFallBackToPackagedOnes) {
    for (const char* text : {"no stage at all",
                             "id=2@map=US,5@base=2@limit=@goal=l:3,1#0=l:1@1=@2=@3=@4=@5=@6=@7=@8=@9=@10="
                             "@11=@12=@13=@14=@15="}) {
        // The second text asks for a building of level 3, so reading level 5 below proves that the
        // packaged stage was loaded in its place.
        RulesSession::cloudLevelsConfig.levels = {{2, text}};
        ASSERT_TRUE(Game().LoadLevelData(2));
        EXPECT_EQ(Game().CurLevelConfigData->target.buildingTarget.front().buildinglvl, 5);
    }
    EXPECT_FALSE(Game().LoadLevelData(9999));
}

TEST_F(StageSession, EachGoalCountsAndTheLastOneWinsOnce) {
    Play("base=1,0@limit=@goal=l:5,2,6,1", "4 4 4 4 . . . . . . . . 5 5 . .");
    // Goals are pairs of level and count: "5,2,6,1" asks for two buildings of level 5 and one of
    // level 6. This one swipe reaches both, and must still report a single victory.
    Swipe(MoveDirection::LEFT);  // makes two buildings of level 5 and one of level 6
    EXPECT_EQ(i_won, 1);
    EXPECT_TRUE(Game().IsLevelSuccess());
    const std::string board = BoardText::Write(Board());
    Swipe(MoveDirection::UP);
    EXPECT_EQ(BoardText::Write(Board()), board) << "a won board ignores swipes";
}

TEST_F(StageSession, BreakingIceIsNotANewBuildingAndUndoReverts) {
    Play("base=1,0@limit=@goal=l:3,1|i:1", "~~3 3 . . . . . . . . . . . . 2 2");
    // The two 2s at the bottom make the 3 that the goal wants. The merge at the top takes one of
    // two layers of ice and leaves a 3 there, which must not be counted as built.
    Swipe(MoveDirection::LEFT);
    EXPECT_EQ(LevelAt(0, 3), 3);
    EXPECT_EQ(LevelAt(0, 0), 3);
    EXPECT_EQ(i_won, 0) << "one layer is left";
    EXPECT_EQ(Aims().Missing(3), 0);
    Game().Reverse();
    Settle();
    EXPECT_EQ(Aims().Missing(3), 1);
    EXPECT_EQ(Board().GetTile(0, 3).tileProperty->count, 2);
}

// Each level takes two buildings of the previous one.
TEST_F(StageSession, ALowerBuildingIsAPartOfTheWay) {
    // Only the best building below the goal counts: a 7 is half of an 8 and a 6 beside it adds
    // nothing, so the first case is 0.5. A 9 can't become an 8 and gives 0. Several goals are
    // averaged: no points and half a building make 0.25.
    const std::tuple<const char*, const char*, float> cases[] = {
        {"l:8,1", "7 . . . 6 . . . . . . . . . . .", 0.5f},        {"l:8,1", "6 . . . 1 . . . . . . . . . . .", 0.25f},
        {"l:8,2", "7 . . . . . . . . . . . . . . .", 0.25f},       {"l:8,1", "9 . . . . . . . . . . . . . . .", 0},
        {"s:100|l:8,1", "7 . . . . . . . . . . . . . . .", 0.25f},
    };
    for (const auto& [goal, board, expected] : cases) {
        Play(fmt::format("base=1,0@limit=@goal={}", goal), board);
        EXPECT_FLOAT_EQ(Aims().Progress(), expected) << goal << " " << board;
    }
    Play("base=7,0@limit=@goal=l:8,2", "7 . . . . . . . . . . . 7 . . .");
    Swipe(MoveDirection::DOWN);
    // One of two buildings is complete and the new 7 is half of the other: (1 + 0.5) / 2 = 0.75.
    EXPECT_FLOAT_EQ(Aims().Progress(), 0.75f) << "one is built, and the new tile is half of the next one";
}

TEST_F(StageSession, ReportsIncludeThePointsOfAStageThatAsksForThem) {
    // The same merge earns the points in both stages, but the one without a goal for points has to
    // report 0.
    for (const auto& [goal, points] : {std::pair{"s:100", 5}, {"l:8,1", 0}}) {
        Play(fmt::format("base=1,0@limit=@goal={}", goal), "1 . . . . . . . . . . . 1 . . .");
        Swipe(MoveDirection::DOWN);
        EXPECT_EQ(ReportFacts::OnAsk().i_stageScore, points);
    }
}

TEST_F(StageSession, TimeBeginsWithTheFirstSwipeAndABoardIsLostOnce) {
    Play("base=1,0@limit=t:60@goal=l:9,1", ". . . . . . . . . . . . 1 . . .");
    Frames(600);
    EXPECT_FALSE(Aims().IsTicking());
    Swipe(MoveDirection::DOWN);  // no tile moves
    EXPECT_TRUE(Aims().IsTicking());
    // The timer counts up in seconds, at 60 frames each. This runs to just under 59.9 seconds, and
    // the 12 frames after it add 0.2, which crosses the limit of 60.
    Frames(static_cast<int>((59.9f - Aims().timer) * 60));
    EXPECT_EQ(i_lost, 0);
    Frames(12);
    EXPECT_EQ(i_lost, 1);
    Aims().Fail();
    Frames(60 * 60);
    EXPECT_EQ(i_lost, 1);
}

// Stages record no highest level, so none of their merges reaches a new one.
TEST_F(StageSession, NoMergeIsCelebratedAsANewBuilding) {
    Play("base=1,0@limit=@goal=l:15,1", "9 . . . 9 . . . . . . . . . . .");
    int merges = 0, news = 0;
    // Declared after the two counters that its handler refers to, and therefore destroyed before
    // them.
    Tracked listener;
    GameController::OnMove.Add(&listener, std::function<void(const MoveEvent&)>([&](const MoveEvent& move) {
        merges += static_cast<int>(
            std::ranges::count_if(move.l_moves, [](const MoveEventInfo& info) { return info.IsMerge(); }));
        news += move.b_new;
    }));
    Swipe(MoveDirection::UP);
    // Without a merge, the check for new buildings would pass without testing anything.
    EXPECT_GT(merges, 0);
    EXPECT_EQ(news, 0);
}

TEST_F(StageSession, NewTilesHaveTheLevelOfTheStage) {
    const std::pair<const char*, int> cases[] = {{"base=4,0@limit=@goal=l:15,1", 4},
                                                 {"base=1,0.5@limit=@goal=l:15,1", 1}};
    for (const auto& [header, level] : cases) {
        Play(header, "9 . . . . . . . . . . . . . . .");
        EXPECT_EQ(Game().BaseTileLvl(), level);
        // A single draw could hit the right level by luck, so it is repeated.
        for (int i = 0; i < 20; ++i) EXPECT_EQ(Game().GetRandomTileId(Game().BaseTileLvl()), level);
    }
}

TEST_F(StageSession, AnotherCountrysSessionKnowsHowOftenAStageWasPlayed) {
    for (int i = 0; i < 2; ++i) Play("base=1,0@limit=@goal=l:9,1", "1 . . . . . . . . . . . . . . .");
    // The session object is destroyed and replaced, so the count of 2 can't come from a field of
    // the old one.
    Game().Object().Destroy();
    Frames(2);
    SceneObject::Make("Session").Add<GameController>();
    Frames(1);
    EXPECT_EQ(Game().GetLevelData(GameController::LEVEL_PROCESS_TYPE::PLAY_COUNT), 2);
}

// The last goal is reached in the middle of a swipe, and what follows counts, too.
TEST_F(StageSession, AVictoryIsSavedWithAllThatItsSwipeEarned) {
    Play("base=1,0@limit=@goal=l:8,1", "7 7 . . 10 10 . . 7 7 . . . . . .");
    // Finishes the stage from within the victory event, while the swipe is still being carried
    // out. The board also holds a pair of 10s and a second pair of 7s, whose rewards must be in
    // the save as well.
    KeshLevelAimsController::OnSucceed.Add(&m_listener, std::function<void()>([] { Game().FinishLevel(); }));
    const int gems = Player().i_coins;
    Swipe(MoveDirection::RIGHT);
    const int earned = Player().i_coins - gems;
    // A copy, since it is compared with the player's data after the relaunch.
    const std::vector<int> merged = Player().l_mergedBuildings;
    Relaunch();
    EXPECT_TRUE(Game().IsFinishLevel(1));
    EXPECT_GT(earned, 0);
    EXPECT_EQ(Player().i_coins, gems + earned);
    EXPECT_EQ(Player().l_mergedBuildings, merged);
}

TEST_F(StageSession, StagesDontAffectThePausedGame) {
    Game().Play(false);
    Swipe(MoveDirection::UP);
    Swipe(MoveDirection::LEFT);
    // The expected board is written down before the solo game is saved and left. A stage is then
    // played and finished and the game relaunched, before Play(false) has to bring back the same
    // tiles.
    const std::string board = BoardText::Write(Board());
    Game().SaveAndQuitSolo();
    Play("base=1,0@limit=@goal=l:2,1", "1 1 . . . . . . . . . . . . . .");
    Swipe(MoveDirection::LEFT);
    Game().FinishLevel();
    EXPECT_TRUE(Game().IsFinishLevel(1));
    EXPECT_EQ(Game().GetLastLevelId(), 2);
    Game().QuitStageMap();
    Game().FullResetWithLevelMode();
    Relaunch();
    EXPECT_EQ(Game().GetLastLevelId(), 2);
    Game().Play(false);
    EXPECT_EQ(BoardText::Write(Board()), board);
}

}  // namespace
