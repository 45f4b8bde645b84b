#pragma once

#include "engine/data/Settings.h"
#include "engine/net/RoomClient.h"
#include "engine/scene/Frame.h"
#include "tests/server/support/ServerLogs.h"
#include "tests/server/support/ServerProcess.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/WaitUntil.h"

#include <memory>
#include <utility>

// Adds a real room server for the game to a fixture.
template <class Game>
class WithRooms : public Game {
protected:
    void SetUp() override {
        Game::SetUp();
        m_server =
            std::make_unique<ServerProcess>("sqlite3://" + (m_serverFolder / "test.db").string(), m_serverFolder);
        Settings::Set("server.address", m_server->Address());
        m_answersBefore = std::exchange(Frame::GetSteps().m_takeAnswers, RoomClient::RunCallbacks);
    }
    void TearDown() override {
        Game::TearDown();
        Frame::GetSteps().m_takeAnswers = m_answersBefore;
        Settings::Set("server.address", "");
        m_server.reset();
        PrintServerLogsAfterFailure(m_serverFolder);
    }

    TemporaryFolder m_serverFolder;
    std::unique_ptr<ServerProcess> m_server;

private:
    decltype(Frame::GetSteps().m_takeAnswers) m_answersBefore{};
};
