#pragma once

#include "engine/data/Settings.h"
#include "game/model/services/GameServer.h"
#include "game/model/shell/MainThreadCall.h"
#include "tests/support/TemporaryFolder.h"

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <thread>

// The local server, for benchmarks, in a temporary folder. It exits by itself soon after this object is destroyed.
class LocalServer {
public:
    LocalServer() { Settings::Set("server.folder", m_folder.string()); }
    ~LocalServer() { Settings::Set("server.folder", ""); }
    LocalServer(const LocalServer&) = delete;
    LocalServer& operator=(const LocalServer&) = delete;

    // Returns the server's address and starts the server if necessary. Empty: no response.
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
