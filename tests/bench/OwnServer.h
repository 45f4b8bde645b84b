#pragma once

#include "engine/data/Settings.h"
#include "game/model/services/GameServer.h"
#include "game/model/shell/MainThreadCall.h"
#include "tests/support/TemporaryFolder.h"

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <thread>

// The machine's own server for a benchmark, in a folder of its own while this lives. It ends by itself soon after.
class OwnServer {
public:
    OwnServer() { Settings::Set("server.folder", m_folder.string()); }
    ~OwnServer() { Settings::Set("server.folder", ""); }
    OwnServer(const OwnServer&) = delete;
    OwnServer& operator=(const OwnServer&) = delete;

    // Starts it when none runs. Empty: it doesn't answer.
    static std::string Find() {
        std::string address;
        bool isDone = false;
        GameServer::Find(nullptr, [&](const std::string& found) {
            address = found;
            isDone = true;
        });
        while (!isDone) {
            MainThreadCall::RunCalls();
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        return address;
    }

private:
    TemporaryFolder m_folder;
};
