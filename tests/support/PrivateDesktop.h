#pragma once

#include "tests/support/TemporaryFolder.h"

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

typedef struct _GDBusConnection GDBusConnection;

// A desktop of the tests' own: a bus with somebody who shows messages and files, and a service manager that writes down
// what it is asked. While one lives, nothing that the program does reaches the real ones.
class PrivateDesktop {
public:
    PrivateDesktop();
    ~PrivateDesktop();

    // "show TITLE|TEXT", "close NUMBER", "file ADDRESS", oldest first. Numbers count from 1.
    std::vector<std::string> Messages();
    // "systemd-run ARGUMENTS" and "systemctl ARGUMENTS"; waits until there are so many.
    std::vector<std::string> Orders(size_t count);

private:
    void SetVariable(const char* name, const std::string& value);
    void WriteProgram(const std::string& name);
    void StartBus();
    void AnswerCalls();

    TemporaryFolder m_folder;
    std::vector<std::pair<std::string, std::string>> l_variables;  // as they were
    pid_t i_bus = 0;
    GDBusConnection* m_connection = nullptr;
    struct Shown;
    std::shared_ptr<Shown> m_shown;  // shared with the bus's thread
};
