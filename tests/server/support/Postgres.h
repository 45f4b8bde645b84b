#include "tests/support/TemporaryFolder.h"

#pragma once

#include <filesystem>
#include <string>

#include <sys/types.h>

// A PostgreSQL of the tests' own: in a temporary folder, reached over a socket there, gone afterwards. Made once for
// a program's run; each test takes a fresh database in it.
class Postgres {
public:
    static bool IsInstalled();
    static Postgres& Instance();

    std::string FreshDatabase();  // its address
    void Execute(const std::string& database, const std::string& statements);

    void Start();
    void Stop();                 // at once, as after a crash
    void Freeze(bool isFrozen);  // connected, and silent

private:
    Postgres();
    ~Postgres();

    TemporaryFolder m_folder;
    pid_t i_process = -1;
    int i_databases = 0;
};
