#pragma once

#include "game/model/player/GameSettings.h"
#include "game/rules/BoardEvents.h"
#include "game/rules/BoardText.h"
#include "game/session/GameController.h"
#include "tests/game/model/player/RecordFixture.h"

// A session with the default settings, started as in the program.
class SessionFixture : public RecordFixture {
protected:
    using Power = GC::GC_Power;

    void SetUp() override {
        RecordFixture::SetUp();
        ASSERT_TRUE(m_settings.ReadStoredValues());
        GameSettings::SetInstance(&m_settings);
        Launch();
    }
    void TearDown() override {
        RecordFixture::TearDown();
        GameSettings::SetInstance(nullptr);
    }

    void Launch() {
        Start();
        AddSession();
    }
    // Restarts with what is on the disk, as after a kill.
    void Relaunch() {
        Restart();
        AddSession();
    }

    static GameController& Game() { return *GameController::Instance; }
    static PlayerData& Player() { return PlayerData::Instance(); }
    static TileMap& Board() { return Game().gc_tileMap.self_tileMap; }
    static int LevelAt(int x, int y) { return Board().GetTile(x, y).level; }

    static void Set(const std::string& rows) {
        GC::GC_TileMap& rules = Game().gc_tileMap;
        std::string error;
        ASSERT_TRUE(BoardText::Read(rows, rules.self_tileMap, rules.d_self_tileInstances, error)) << error;
        Game().gc_stack.Init();
    }
    static void SendSwipe(MoveDirection direction) {
        BoardEvents::OnInput({static_cast<float>(Clock::GameTime()), direction});
    }
    // Swipes and waits until the animation has ended.
    static void Swipe(MoveDirection direction) {
        SendSwipe(direction);
        Settle();
    }
    static void Settle() { Frames(45); }

    GameSettings m_settings;

private:
    static void AddSession() {
        SceneObject::Make("Session").Add<GameController>();
        Frames(1);
        Game().Begin();
    }
};
