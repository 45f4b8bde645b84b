#pragma once

#include "engine/data/Settings.h"
#include "engine/net/RoomClient.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/rooms/NetConnection.h"
#include "game/match/rooms/NetConnectionTester.h"
#include "game/model/services/ClientServerController.h"
#include "game/screens/matches/MPComponent_Main.h"
#include "game/screens/matches/UIController_MP.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/server/support/TrialClock.h"
#include "tests/support/WithRooms.h"

#include <chrono>
#include <thread>

// The complete game with its scene of matches and a real server for the rooms. The account server is simulated.
class MultiplayerFixture : public WithRooms<GameFixture> {
protected:
    void SetUp() override {
        WithRooms<GameFixture>::SetUp();
        SkipTutorials();
        ClientServerController::Instance->b_dryRun = true;
    }

    static bool WaitForView(const std::string& view) {
        const bool came = WaitUntil([&] { return View() == view; });
        Settle();
        return came;
    }

    static UIController_MP& Menus() { return *UIController_MP::Instance; }
    static GC::GC_Multiplayer& Match() { return *Session().gc_multiplayer; }
    static void OpenMultiplayer() {
        Title().btn_mp->clicked();
        ASSERT_TRUE(WaitForView("MP_Main"));
    }
    // Confirms the preselected character and outfit.
    static void GoToRoom(MPType type) {
        Menus().Main_Next(type);
        Settle();
        Menus().Char_SkinSelect();
        Settle();
        Menus().Skin_ToLobby(std::string(Menus().s_lastSelectedCharSkin));
        Settle();
    }

private:
    // The server removes hosts who don't begin in time. Its time stands still, because a busy machine may need longer
    // for the frames until then.
    TemporaryFolder m_clockFolder;
    TrialClock m_clock{m_clockFolder};
};
