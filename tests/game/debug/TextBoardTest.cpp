#include <nlohmann/json.hpp>

#include "engine/platform/Driver.h"
#include "game/model/player/GameSettings.h"
#include "tests/game/model/player/RecordFixture.h"

// Plays in the terminal, using commands only.
class TextBoardTest : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        Scenes::Load("TextBoard");
        Frames(3);
    }
    static nlohmann::json Ask(const std::string& command) { return nlohmann::json::parse(Driver::Execute(command)); }
    static std::string Rows() { return Ask("board")["rows"].dump(); }
    static void Call(const std::string& method) {
        const nlohmann::json answer = Ask("call " + method);
        EXPECT_TRUE(answer["ok"]) << method << answer;
        Settle();
    }
    static void Settle() { Frames(45); }
};

TEST_F(TextBoardTest, PlaysByCommands) {
    EXPECT_EQ(Ask("board")["state"], "Start");
    EXPECT_EQ(Ask("board 1")["ok"], false);  // no game has started
    Call("Session.GameController.Play false");
    Ask("board . . . . / 3 . . . / . . . . / 2 . 4 4");
    EXPECT_TRUE(Ask("swipe left")["moved"]);
    Frames(5);
    EXPECT_TRUE(Ask("swipe up")["waits"]);
    for (int i = 0; i < 2; ++i) Settle();
    const nlohmann::json board = Ask("board");
    EXPECT_EQ(board["undos"], 2);
    EXPECT_EQ(board["score"], 30);
    EXPECT_EQ(board["gems"], 2004);
    Call("Session.GameController.Rewind true");
    Call("Session.GameController.Rewind true");

    Call("Session.GameController.Remove true");
    EXPECT_FALSE(Ask("swipe left")["moved"]);  // the tool waits for a cell
    Call("Session.GameController.FinishSelection 2 0 1 true");
    Call("Session.GameController.Upgrade true");
    Call("Session.GameController.FinishSelection 0 0 3 true");
    Call("Session.GameController.Swap true");
    Call("TextBoard.TextBoard.Swap 0 0 0 1");
    EXPECT_EQ(Rows(), "[[0,0,0,0],[3,0,0,0],[3,0,0,0],[0,0,0,4]]");

    for (const char* wrong : {"swipe", "swipe north", "board 1,2", "call Session.GameController.Remove"}) {
        EXPECT_EQ(Ask(wrong)["ok"], false) << wrong;
    }
}

TEST_F(TextBoardTest, DefaultSettingsAreLoaded) {
    const GameSettings& settings = GameSettings::Instance();
    EXPECT_GT(settings.i_levels, GameSettings().i_levels) << "more than the three levels of the code's defaults";
    EXPECT_GT(settings.i_cost_remove, 0);

    int points = 0;  // from all merges up to the first building of level 10
    for (int level = 2; level <= 10; ++level) points += settings.GetScore(level) << (10 - level);
    constexpr int FIRST_MILESTONE = 8000;
    EXPECT_LT(points, FIRST_MILESTONE) << "the building is reached before the milestone";
    const int last = settings.i_levels;
    EXPECT_EQ(settings.GetScore(last + 1), settings.GetScore(last) + settings.i_maxLvlScoreInc);
}
