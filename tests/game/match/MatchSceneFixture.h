#pragma once

#include "game/match/GC_Multiplayer.h"
#include "game/model/player/GameSettings.h"
#include "game/model/shell/ResourceController.h"
#include "game/session/GameController.h"
#include "tests/game/model/player/RecordFixture.h"

// The scene of matches, without the title and its screens.
class MatchSceneFixture : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        ASSERT_TRUE(m_settings.ReadStoredValues());
        GameSettings::SetInstance(&m_settings);
        Start().Object().Add<ResourceController>();
        Scenes::Load("game_US_MP", LoadMode::Added);
        Frames(3);
    }
    void TearDown() override {
        RecordFixture::TearDown();
        GameSettings::SetInstance(nullptr);
    }
    static GC::GC_Multiplayer& Match() { return *GameController::Instance->gc_multiplayer; }

private:
    GameSettings m_settings;
};
