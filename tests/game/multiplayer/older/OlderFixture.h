/*
 * Starts a session on the stored settings and loads two scenes, the second on top of the first, so
 * that a derived test can fetch a screen by its view and use it as its own type. SetUp needs the
 * settings instance before the session begins, and TearDown takes it away last.
 */
#pragma once

#include "game/core/GameController.h"
#include "game/data/tuning/GameSettings.h"
#include "game/debug/galleries/TableMatch.h"
#include "game/multiplayer/match/GC_Multiplayer.h"
#include "game/multiplayer/older/screens/OlderMatch.h"
#include "game/shell/ResourceController.h"
#include "game/ui/screens/root/UIController.h"
#include "tests/game/data/RecordFixture.h"

// The scene of matches, and the earlier screens on top of it.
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
        // The instance points at a member of this fixture, so it must not outlive it.
        GameSettings::SetInstance(nullptr);
    }

    static UIController& Screens() { return *UIController::Instance; }
    static GC::GC_Multiplayer& Match() { return *GameController::Instance->gc_multiplayer; }
    template <class T>
    static T& Screen(UIView view) {
        // The cast to a reference throws std::bad_cast if the view holds another type, so a wrong
        // T fails at once.
        return dynamic_cast<T&>(*Screens().FindScreen(view));
    }

private:
    GameSettings m_settings;
};
