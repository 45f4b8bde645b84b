/*
 * Runs the game against a server process that is started for each test and keeps its database in a
 * temporary folder. SetUp puts RoomClient::TakeAnswers into the steps of a frame, and TearDown
 * restores what was there. The waiting helpers run frames themselves, since answers are taken only
 * while frames go on.
 */
#pragma once

#include "engine/data/Settings.h"
#include "engine/net/RoomClient.h"
#include "game/multiplayer/net/GC_Multiplayer.h"
#include "game/multiplayer/net/NetConnection.h"
#include "game/multiplayer/net/NetConnectionTester.h"
#include "game/multiplayer/screens/MPComponent_Main.h"
#include "game/multiplayer/screens/UIController_MP.h"
#include "game/services/ClientServerController.h"
#include "tests/game/ui/screens/GameFixture.h"
#include "tests/server/support/ServerProcess.h"
#include "tests/support/TemporaryFolder.h"

#include <chrono>
#include <thread>

// The whole game with its scene of matches, and a real server for its rooms. Accounts answer by themselves.
class RoadFixture : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        KnowTheGame();
        m_server =
            std::make_unique<ServerProcess>("sqlite3://" + (m_serverFolder / "test.db").string(), m_serverFolder);
        Settings::Set("server.address", m_server->Address());
        m_answersBefore = std::exchange(Frame::GetSteps().m_takeAnswers, RoomClient::TakeAnswers);
        ClientServerController::Instance->b_dryRun = true;
    }
    void TearDown() override {
        GameFixture::TearDown();
        // Restored after the teardown of the base, so answers are still taken while the game shuts
        // down. The server stops last.
        Frame::GetSteps().m_takeAnswers = m_answersBefore;
        Settings::Set("server.address", "");
        m_server.reset();
    }

    // Frames until it is so; false after a time that no test should take.
    static bool WaitUntil(const std::function<bool()>& isSo, double seconds = 30) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        while (!isSo()) {
            // The limit is real time, not game time. The condition is tested first, so one that
            // already holds succeeds even with a limit of 0.
            if (std::chrono::steady_clock::now() > end) return false;
            Frames(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }
    static bool WaitForView(const std::string& view) {
        const bool came = WaitUntil([&] { return View() == view; });
        // Also settles after a timeout; the result tells whether the view came before that.
        Settle();
        return came;
    }

    static UIController_MP& Menus() { return *UIController_MP::Instance; }
    static GC::GC_Multiplayer& Match() { return *Session().gc_multiplayer; }
    static void OpenMultiplayer() {
        Title().btn_mp->clicked();
        // A failure leaves only this helper, and the calling test goes on.
        ASSERT_TRUE(WaitForView("MP_Main"));
    }
    // Past the choice of character and clothes.
    static void GoToRoom(MPType type) {
        Menus().Main_Next(type);
        Settle();
        Menus().Char_SkinSelect();
        Settle();
        Menus().Skin_ToLobby(std::string(Menus().s_lastSelectedCharSkin));
        Settle();
    }

    // Declared before the server and so destroyed after it, because the database lies in this
    // folder.
    TemporaryFolder m_serverFolder;
    std::unique_ptr<ServerProcess> m_server;
    decltype(Frame::GetSteps().m_takeAnswers) m_answersBefore{};
};
