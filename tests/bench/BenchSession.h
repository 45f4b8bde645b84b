#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerDataController.h"
#include "game/session/GameController.h"

// A player with the default settings and their session, without a visible board.
class BenchSession {
public:
    BenchSession() {
        m_settings.ReadStoredValues();
        GameSettings::SetInstance(&m_settings);
        GC::GC_TileMap::b_checkIDMap = false;
        Clock::UseManual(0);
        SceneObject::Make("Player").Add<PlayerDataController>().Init();
        SceneObject::Make("Session").Add<GameController>();
        Frame::Run();
        Random::Shared().Seed(1);
    }
    ~BenchSession() {
        Scenes::Clear();
        Clock::Reset();
        GC::GC_TileMap::b_checkIDMap = true;
        GameSettings::SetInstance(nullptr);
    }
    BenchSession(const BenchSession&) = delete;
    BenchSession& operator=(const BenchSession&) = delete;

    static GameController& Game() { return *GameController::Instance; }

private:
    GameSettings m_settings;
};
