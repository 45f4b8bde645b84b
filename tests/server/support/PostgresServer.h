#pragma once

#include "tests/support/TemporaryFolder.h"

#include <filesystem>
#include <string>

#include <sys/types.h>

// A PostgreSQL server for the tests, in a temporary folder and reached over a socket there. Started once per run of the
// program; each test gets a fresh database in it.
class PostgresServer {
public:
    static bool IsInstalled();
    static PostgresServer& Instance();

    std::string FreshDatabase();  // returns its address
    void Execute(const std::string& database, const std::string& statements);
    void SetClockBack(const std::string& database);  // by an hour, for later connections to this database

    void Start();
    void Stop();                 // immediately, as in a crash
    void Freeze(bool isFrozen);  // stays connected, but doesn't respond

private:
    PostgresServer();
    ~PostgresServer();

    TemporaryFolder m_folder;
    pid_t i_process = -1;
    int i_databases = 0;
};
