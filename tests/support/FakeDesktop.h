#pragma once

#include "tests/support/TemporaryFolder.h"

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

typedef struct _GDBusConnection GDBusConnection;

// A fake desktop: a message bus with a notification service and a file manager, and a service manager that records its
// commands. While an instance exists, the program can't reach the real services.
class FakeDesktop {
public:
    FakeDesktop();
    ~FakeDesktop();

    // "show TITLE|TEXT", "close NUMBER" or "file ADDRESS", oldest first. Notifications are numbered from 1.
    std::vector<std::string> Messages();
    // "systemd-run ARGUMENTS" and "systemctl ARGUMENTS". Waits until there are at least `count`.
    std::vector<std::string> Commands(size_t count);

private:
    void SetVariable(const char* name, const std::string& value);
    void WriteProgram(const std::string& name);
    void StartBus();
    void AnswerCalls();

    TemporaryFolder m_folder;
    std::vector<std::pair<std::string, std::string>>
        l_previousVariables;  // previous values of the environment variables
    pid_t i_busProcess = 0;
    GDBusConnection* m_connection = nullptr;
    struct NotificationServer;
    std::shared_ptr<NotificationServer> m_server;  // shared with the bus's thread
};
