#pragma once

#include "server/database/DatabaseBackend.h"
#include "server/database/SqliteMark.h"

#include <filesystem>
#include <mutex>
#include <optional>

class Sqlite : public DatabaseBackend {
public:
    Sqlite(const std::string& address, bool mayReplace);
    // Returns false if the file is missing or can't be read.
    static bool HasRows(const std::filesystem::path& file, const std::string& table);
    ~Sqlite() override;

    std::unique_ptr<soci::session> Open(const Needs& needs) override;
    // Transactions lock at their start: reading first and writing later could fail because of other writers.
    const char* Begin() const override { return "begin immediate"; }
    const char* SelectNow() const override { return "select unixepoch()"; }
    void SetDurable(soci::session& session, bool isDurable) override;
    ErrorKind Classify(const std::exception& error, soci::session* session) override;
    bool ReplaceDamaged(const std::string& why) override;
    std::string Name() const override { return "the database " + m_file.string(); }
    std::string AccessProblem() const override;
    void Interrupt() override;
    void Close(std::unique_ptr<soci::session> session) override;

private:
    static void Check(soci::session& sql, const std::vector<std::string>& tables);
    void ReserveName(const std::string& name);
    void ReleaseName();
    void MakePrivate() const;
    bool IsInaccessible() const;

    const std::filesystem::path m_file;
    const bool b_mayReplace;
    std::optional<SqliteMark> m_mark;
    int i_nameFile = -1;  // holds the lock of this server's name
    std::mutex m_lock;
    soci::session* m_session = nullptr;
};
