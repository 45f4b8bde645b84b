#include "tests/support/TemporaryFolder.h"

#pragma once

#include <atomic>
#include <filesystem>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

struct DBusConnection;
struct DBusMessage;

// A desktop of the tests' own: a bus with somebody who shows messages, and a service manager that writes down
// what it is asked. While one lives, nothing that the program does reaches the real ones.
class PrivateDesktop {
public:
    PrivateDesktop();
    ~PrivateDesktop();

    // "show TITLE|TEXT", "close NUMBER", oldest first. Numbers count from 1.
    std::vector<std::string> Messages();
    // "systemd-run ARGUMENTS" and "systemctl ARGUMENTS"; waits until there are so many.
    std::vector<std::string> Orders(size_t count);

private:
    void SetVariable(const char* name, const std::string& value);
    void WriteProgram(const std::string& name);
    void StartBus();
    void Serve();
    void Answer(DBusMessage* call);

    TemporaryFolder m_folder;
    std::vector<std::pair<std::string, std::string>> l_variables;  // as they were
    pid_t i_bus = 0;
    DBusConnection* m_connection = nullptr;
    std::mutex m_lock;
    std::vector<std::string> l_messages;
    uint32_t i_shown = 0;
    std::atomic<bool> b_isEnding = false;
    std::thread m_server;
};
