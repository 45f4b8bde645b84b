#include "engine/platform/Driver.h"
#include "game/data/tuning/GameSettings.h"
#include "tests/support/SceneFixture.h"

#include <nlohmann/json.hpp>

// The rules as a person plays them: by commands alone.
class TextBoardTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        Scenes::Load("TextBoard");
        Frames(2);
    }
    static nlohmann::json Say(const std::string& command) { return nlohmann::json::parse(Driver::Answer(command)); }
    static std::string Rows() { return Say("board")["rows"].dump(); }
    static void Call(const std::string& method) {
        const nlohmann::json answer = Say("call TextBoard.TextBoard." + method);
        EXPECT_TRUE(answer["ok"]) << method << answer;
    }
};

TEST_F(TextBoardTest, PlaysByCommands) {
    Call("Set \". . . . / 3 . . . / . . . . / 2 . s5 s5\"");
    EXPECT_TRUE(Say("swipe left")["moved"]);
    const nlohmann::json board = Say("board");
    EXPECT_EQ(board["side"], 4);
    EXPECT_EQ(board["rows"][3][1], -10);
    EXPECT_EQ(board["gameOver"], false);
    Call("Undo");
    EXPECT_EQ(Rows(), "[[0,0,0,0],[3,0,0,0],[0,0,0,0],[2,0,-5,-5]]");

    Call("Remove 2 0");
    Call("Upgrade 0 0 3");
    Call("Swap 0 0 0 1");
    Call("Turn");
    EXPECT_EQ(Rows(), "[[0,0,0,-5],[0,0,0,0],[0,0,0,0],[0,3,3,0]]");
    Call("Shuffle");
    for (int i = 0; i < 5; ++i) Call("Undo");
    EXPECT_EQ(Rows(), "[[0,0,0,0],[3,0,0,0],[0,0,0,0],[2,0,-5,-5]]");
    Call("Order");
    EXPECT_EQ(Say("call TextBoard.TextBoard.Undo")["result"], "false");
    Call("New 5");
    EXPECT_EQ(Say("board")["side"], 5);

    for (const char* wrong : {"swipe", "swipe north", "board 1,2", "call TextBoard.TextBoard.New 7",
                              "call TextBoard.TextBoard.Remove 5 0"}) {
        EXPECT_EQ(Say(wrong)["ok"], false) << wrong;
    }
}

// Merging all the way up to a first building of level 10 just misses the first milestone at 8,000.
TEST_F(TextBoardTest, ThePlayableValuesAreInForce) {
    const GameSettings& settings = GameSettings::Instance();
    int points = 0, gems = 0;
    for (int level = 2; level <= 10; ++level) {
        points += settings.GetScore(level) << (10 - level);
        gems += settings.GetCoins(level) << (10 - level);
    }
    EXPECT_EQ(points, 6300);
    EXPECT_NEAR(gems, 900, 30);
    EXPECT_EQ(settings.GetScore(17), settings.GetScore(16) + 10);
    EXPECT_EQ(settings.i_cost_remove, 200);
}
