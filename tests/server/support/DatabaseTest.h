#pragma once

#include "tests/server/support/PostgresServer.h"
#include "tests/server/support/ServerLogs.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <string>

// Returns the address of a new, empty database, or an empty string if it needs PostgreSQL and that isn't installed.
inline std::string FreshDatabase(const std::string& kind, const std::filesystem::path& folder) {
    if (kind == "SQLite") return "sqlite3://" + (folder / "test.db").string();
    return PostgresServer::IsInstalled() ? PostgresServer::Instance().FreshDatabase() : "";
}

// Runs each test with SQLite and with PostgreSQL, in a fresh database:
//
//   TEST_P(AccountsTest, BuysOnce) { Database database(loop, s_database); ... }
//   INSTANTIATE_BOTH_DATABASES(AccountsTest);
class DatabaseTest : public testing::TestWithParam<std::string> {
protected:
    void SetUp() override {
        s_database = FreshDatabase(GetParam(), m_folder);
        if (s_database.empty()) GTEST_SKIP() << "a package is missing: see tools/packages-development.txt";
    }
    void TearDown() override { PrintServerLogsAfterFailure(m_folder); }

    TemporaryFolder m_folder;
    std::string s_database;
};

#define INSTANTIATE_BOTH_DATABASES(name)                                               \
    INSTANTIATE_TEST_SUITE_P(Databases, name, testing::Values("SQLite", "PostgreSQL"), \
                             [](const auto& given) { return given.param; })
