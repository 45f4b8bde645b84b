#pragma once

#include <cstdint>
#include <filesystem>
#include <set>

namespace soci {
class session;
}

// Other files of a database are next to it: "server.db-wal" contains its write-ahead log.
inline std::filesystem::path WithSuffix(std::filesystem::path file, const char* suffix) { return file += suffix; }

// Detects that an SQLite file was replaced, for example by a backup. After a crash, changes of the previous file remain
// in its write-ahead log, and SQLite would apply them to the new file.
//
// Each start gives the file a random schema version, which is also stored in a file next to it. Copies have another
// one: SQLite renews it in a copy that it makes, and in other copies it is that of an earlier start.
class SqliteMark {
public:
    explicit SqliteMark(const std::filesystem::path& database);
    ~SqliteMark();
    SqliteMark(const SqliteMark&) = delete;
    SqliteMark& operator=(const SqliteMark&) = delete;

    // Call it before the database is opened. Renames a log that belongs to another file.
    void Check();
    // Call it before other tasks. Does nothing if another server uses the database.
    void Renew(soci::session& sql);

private:
    std::set<int64_t> Read() const;
    bool Write(const std::set<int64_t>& versions) const;
    int64_t VersionOfFile() const;

    const std::filesystem::path m_database, m_logFile;
    const int i_file;  // locked while a server uses the database
    bool b_isAlone = false;
    int64_t i_previousVersion = 0;
};
