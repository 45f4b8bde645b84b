#include "engine/base/Log.h"
#include "engine/data/JsonBinder.h"
#include "game/model/themes/ThemeController.h"
#include "tests/game/session/SessionFixture.h"

namespace {

using enum MoveDirection;

class SaveTest : public SessionFixture {
protected:
    // Plays from a known board until five moves can be undone.
    void FillUndoStack() {
        Game().Play(false);
        Set("1 . . . / . 5 . . / . . . . / . . . 3");
        for (MoveDirection direction : {LEFT, UP, RIGHT, DOWN, LEFT, UP}) Swipe(direction);
    }
    static std::string Plain(const char* key) { return Cipher::Decrypt(Preferences::Text(key)).value_or(""); }
    static void Store(const char* key, const std::string& text) { Preferences::SetText(key, Cipher::Encrypt(text)); }
};

TEST_F(SaveTest, AKilledGameContinues) {
    FillUndoStack();
    Game().ForceSave();
    Swipe(RIGHT);
    Swipe(DOWN);
    const std::string board = Board().ToIDs();
    const int score = Game().gc_score.score, counter = Board().i_ID_index, gems = Player().i_coins;
    Frame::ReportPause(true);
    Frame::ReportPause(false);
    JsonValue stored = JsonValue::parse(Plain("Save_Unsafe"));
    int number = 3;  // another one for each counter
    for (auto& [key, value] : stored.items()) {
        if (key.starts_with("i_used") || key.starts_with("i_keshachi")) value = ++number;
    }
    stored["b_continued"] = stored["NewLevelFirstOpenDraw"] = true;
    Store("Save_Unsafe", stored.dump());
    Preferences::Flush();

    Relaunch();
    EXPECT_EQ(Game().m_state, GameState::Playing);
    Game().gc_save.progress = {};  // all values come from the running game
    Game().ForceSave();
    JsonValue again = JsonValue::parse(Plain("Save_Unsafe"));
    again["f_time"] = stored["f_time"];  // isn't restored
    EXPECT_EQ(JsonValue::diff(stored, again).dump(), "[]");
    EXPECT_EQ(Board().ToIDs(), board);  // the state saved by the pause, although "Save" is older
    EXPECT_EQ(Board().i_ID_index, counter);
    EXPECT_EQ(Game().gc_score.score, score);
    EXPECT_EQ(Player().i_coins, gems);

    EventCounter undos(GameController::OnReverse);
    for (int i = 0; i < 6; ++i) {
        Game().Reverse();
        Settle();
    }
    EXPECT_EQ(undos.i_count, 5);
    Swipe(LEFT);
}

TEST_F(SaveTest, ClosingTheWindowKeepsTheLastMove) {
    FillUndoStack();
    const std::string board = Board().ToIDs();
    Frame::Shutdown();
    Preferences::Flush();
    Relaunch();
    EXPECT_EQ(Board().ToIDs(), board);
}

TEST_F(SaveTest, APauseBeforeTheFirstMoveStoresABoard) {
    FillUndoStack();
    Game().Reset(true);
    Game().Play(false);
    const std::string board = Board().ToIDs();
    Frame::ReportPause(true);
    Frame::ReportPause(false);
    Relaunch();
    EXPECT_EQ(Game().m_state, GameState::Playing);
    EXPECT_EQ(Board().ToIDs(), board);
    EXPECT_EQ(Game().gc_score.score, 0);
}

TEST_F(SaveTest, APausedGameCanBeContinuedFromTheTitle) {
    FillUndoStack();
    const std::string board = Board().ToIDs();
    Game().SaveAndQuitSolo();
    EXPECT_EQ(Game().m_state, GameState::Start);
    Game().Shuffle();  // a tool that was chosen on the board, but is used only after the title has opened
    Relaunch();
    EXPECT_EQ(Game().m_state, GameState::Start);
    Game().Play(false);
    EXPECT_EQ(Board().ToIDs(), board);
}

TEST_F(SaveTest, FinishedGamesAreDeletedBeforeTheEventIsRaised) {
    FillUndoStack();
    bool hadSave = true;
    const Tracked listener;
    GameController::OnGameOver.Add(&listener, [&] { hadSave = Game().gc_save.b_hasSave(); });
    Game().Finish();
    GameController::OnGameOver.Remove(&listener);
    EXPECT_FALSE(hadSave);
    EXPECT_EQ(Player().i_completedGames, 1);
    Relaunch();
    EXPECT_EQ(Game().m_state, GameState::Start);
}

TEST_F(SaveTest, DamagedTextsNeverStopTheStart) {
    FillUndoStack();
    Game().ForceSave();
    const std::string good = Plain("Save"), board = Board().ToIDs();
    const auto changed = [&good](auto change) {
        JsonValue record = JsonValue::parse(good);
        change(record);
        return record.dump();
    };
    struct Case {
        const char* s_name;
        std::string s_text;
    };
    const std::vector<Case> cases = {
        {"no record", "rubbish"},
        {"side 7", changed([](JsonValue& record) { record["map"]["size_x"] = record["map"]["size_y"] = 7; })},
        {"short column", changed([](JsonValue& record) { record["map"]["ll_tiles"][2].erase(3); })},
        {"an id twice", changed([](JsonValue& record) {
             for (JsonValue& column : record["map"]["ll_tiles"]) column[0]["ID"] = "9";
         })},
        {"no board", changed([](JsonValue& record) { record["map"] = nullptr; })},
        {"half written", changed([](JsonValue& record) { record["b_valid"] = false; })},
    };
    for (const auto& [name, text] : cases) {
        SCOPED_TRACE(name);
        Store("Save", good);
        Store("Save_Unsafe", text);
        Preferences::Flush();
        int messages = Log::Count(Log::Level::Error);
        Relaunch();
        EXPECT_EQ(Board().ToIDs(), board);
        EXPECT_EQ(Log::Count(Log::Level::Error), messages + 1);

        Preferences::Delete("Save_Unsafe_damaged");
        Store("Save", text);
        Store("Save_Unsafe", text);
        const std::string stored = Preferences::Text("Save_Unsafe");
        Preferences::Flush();
        messages = Log::Count(Log::Level::Error);
        Relaunch();
        EXPECT_EQ(Game().m_state, GameState::Start);
        EXPECT_FALSE(Game().gc_save.b_hasSave()) << "nothing to continue";
        EXPECT_EQ(Preferences::Text("Save_Unsafe_damaged"), stored);
        EXPECT_EQ(Log::Count(Log::Level::Error), messages + 2);  // one for each of the two keys
        Preferences::Delete("Save_damaged");
        Preferences::Delete("Save_Unsafe_damaged");
    }
    Preferences::SetText("Save", "not enciphered");
    Preferences::Flush();
    Relaunch();
    Game().Play(false);
    EXPECT_EQ(Board().GetFilledCount(), 2);
}

TEST_F(SaveTest, InvalidUndoHistoriesAreCleared) {
    FillUndoStack();
    Game().ForceSave();
    JsonValue record = JsonValue::parse(Plain("Save"));
    record["l_stack"][0]["mov"]["l_moves"][0]["toX"] = 4;
    Store("Save_Unsafe", record.dump());
    Preferences::Flush();
    Relaunch();
    EXPECT_EQ(Game().m_state, GameState::Playing);
    EXPECT_TRUE(Game().gc_stack.l_stack.IsEmpty());
}

TEST_F(SaveTest, StageProgress) {
    EXPECT_EQ(Game().GetLastLevelId(), 1);
    Game().UnlockLevel(2);
    Game().levelModeProcess.Find(1)->finish = true;
    Game().gc_save.SaveLevelData();
    EXPECT_EQ(Plain("Save_LevelData").substr(0, 18), R"({"levelData":{"1":)");
    Preferences::Flush();
    Relaunch();
    EXPECT_TRUE(Game().IsFinishLevel(1));
    EXPECT_FALSE(Game().IsFinishLevel(2));

    Preferences::SetText("Save_LevelData", "rubbish");
    Preferences::Flush();
    Relaunch();
    EXPECT_EQ(Game().GetLastLevelId(), 1);
    EXPECT_EQ(Preferences::Text("Save_LevelData_damaged"), "rubbish");
}

// The worst case: a full board of size 6, and five moves that each changed all of it.
TEST_F(SaveTest, TheStoredGameStaysSmall) {
    Player().b_expand_use_6_6 = true;
    Game().Play(false);
    std::string rows;
    for (int row = 0; row < 6; ++row) rows += row % 2 ? "11 12 13 14 15 16 / " : "1 2 3 4 5 6 / ";
    Set(rows);
    for (MoveDirection direction : {UP, DOWN, UP, DOWN, UP}) {
        MoveEvent& move = Game().gc_stack.l_stack.Add().mov.Set();
        MoveArg arg;
        for (int i = 0; i < 30; ++i) {
            arg._moves.emplace_back().InitMerge(std::to_string(1000 + i), std::to_string(2000 + i), i / 6, i % 6, i / 6,
                                                i % 6, 12, false);
        }
        move.Init(direction, arg);
    }
    Game().ForceSave();
    EXPECT_LT(Preferences::Text("Save").size(), 64u * 1024);
}

TEST_F(SaveTest, WhatReachesTheDisk) {
    FillUndoStack();
    Player().b_freeItemFiveTimes = true;
    const auto flushes = [](auto act) {
        const int before = Preferences::FlushCount();
        act();
        return Preferences::FlushCount() - before;
    };
    Preferences::Flush();
    EXPECT_EQ(flushes([] { Swipe(RIGHT); }), 0);
    EXPECT_EQ(flushes([] { Game().gc_power.Rewind(false); }), 1);
    Settle();
    Swipe(RIGHT);
    EXPECT_EQ(flushes([] { Frame::ReportPause(true); }), 1);
    Frame::ReportPause(false);
    Settle();
    Swipe(LEFT);
    const std::string before = Preferences::Text("Save");
    Clock::AdvanceManual(30);
    Frames(2);
    EXPECT_NE(Preferences::Text("Save"), before) << "long games are saved, too";
}

}  // namespace
