#include "server/database/SqliteMark.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"

#include <fcntl.h>
#include <fmt/ranges.h>
#include <soci/soci.h>
#include <sodium.h>
#include <sys/file.h>
#include <unistd.h>

#include <array>
#include <fstream>
#include <limits>
#include <sstream>

namespace {

constexpr std::streamoff SCHEMA_VERSION_OFFSET = 40;  // its place in the file: 4 bytes, the highest first
constexpr uint32_t MIN_VERSION = 1'000'000;           // SQLite counts from 1

}  // namespace

SqliteMark::SqliteMark(const std::filesystem::path& database)
    : m_database(database),
      m_logFile(WithSuffix(database, "-wal")),
      i_file(open(WithSuffix(database, "-mark").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {}

SqliteMark::~SqliteMark() {
    if (i_file >= 0) close(i_file);
}

std::set<int64_t> SqliteMark::Read() const {
    std::array<char, 64> text{};
    std::set<int64_t> versions;
    if (pread(i_file, text.data(), text.size() - 1, 0) <= 0) return versions;
    std::istringstream words(text.data());
    for (int64_t version = 0; words >> version;) versions.insert(version);
    return versions;
}

// Padded, so that a shorter text replaces a longer one completely.
bool SqliteMark::Write(const std::set<int64_t>& versions) const {
    const std::string text = fmt::format("{:<40}\n", fmt::format("{}", fmt::join(versions, " ")));
    return pwrite(i_file, text.data(), text.size(), 0) == static_cast<ssize_t>(text.size()) && fdatasync(i_file) == 0;
}

int64_t SqliteMark::VersionOfFile() const {
    std::ifstream file(m_database, std::ios::binary);
    int64_t version = 0;
    file.seekg(SCHEMA_VERSION_OFFSET);
    for (int i = 0; i < 4; ++i) version = version << 8 | (file.get() & 0xff);
    return version;
}

void SqliteMark::Check() {
    b_isAlone = i_file >= 0 && flock(i_file, LOCK_EX | LOCK_NB) == 0;
    if (!b_isAlone) {
        flock(i_file, LOCK_SH);
        return;
    }
    i_previousVersion = VersionOfFile();
    const std::set<int64_t> known = Read();
    std::error_code isMissing;
    const bool hasLog = std::filesystem::file_size(m_logFile, isMissing) > 0 && !isMissing;
    if (!hasLog || known.empty() || known.contains(i_previousVersion)) return;
    const std::filesystem::path aside = Files::DamagedName(m_logFile);
    std::filesystem::rename(m_logFile, aside);
    std::filesystem::remove(WithSuffix(m_database, "-shm"), isMissing);
    Log::Warning("database: {} was replaced: the last changes of the previous file are in {}", m_database.string(),
                 aside.filename().string());
}

// The file has the previous version until the log is written to it, so both are valid meanwhile. If that fails, for
// example on a full disk, they stay valid.
void SqliteMark::Renew(soci::session& sql) {
    if (!b_isAlone) return;
    const int64_t version = MIN_VERSION + randombytes_uniform(std::numeric_limits<int32_t>::max() - MIN_VERSION);
    try {
        int isBusy = 1;
        if (Write({i_previousVersion, version})) {
            sql << "pragma schema_version = " << version;
            sql << "pragma wal_checkpoint(truncate)", soci::into(isBusy);
        }
        if (isBusy == 0) Write({version});
    } catch (const soci::soci_error&) {
    }
    flock(i_file, LOCK_SH);
}
