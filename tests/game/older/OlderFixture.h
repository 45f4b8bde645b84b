#pragma once

#include "game/debug/galleries/TableMatch.h"
#include "game/match/GC_Multiplayer.h"
#include "game/model/player/GameSettings.h"
#include "game/model/shell/ResourceController.h"
#include "game/older/screens/OlderMatch.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "tests/game/model/player/RecordFixture.h"

// The scene of matches with the older screens on top of it.
class OlderFixture : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        ASSERT_TRUE(m_settings.ReadStoredValues());
        GameSettings::SetInstance(&m_settings);
        Start().Object().Add<ResourceController>();
        Scenes::Load("game_US_MP", LoadMode::Added);
        Frames(3);
        Scenes::Load("OlderMatch", LoadMode::Added);
        Frames(3);
    }
    void TearDown() override {
        RecordFixture::TearDown();
        GameSettings::SetInstance(nullptr);
    }

    static UIController& Screens() { return *UIController::Instance; }
    static GC::GC_Multiplayer& Match() { return *GameController::Instance->gc_multiplayer; }
    template <class T>
    static T& Screen(UIView view) {
        return dynamic_cast<T&>(*Screens().FindScreen(view));
    }

private:
    GameSettings m_settings;
};
