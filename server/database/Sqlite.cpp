#include "server/database/Sqlite.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"

#include <fcntl.h>
#include <pwd.h>
#include <soci/soci.h>
#include <soci/sqlite3/soci-sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <chrono>
#include <set>
#include <thread>

// SOCI 4.0 includes it like this, newer versions don't.
namespace sqlite_api {
#include <sqlite3.h>
}

namespace {

// Maximum time to wait for another server that is starting or, with the same name, shutting down.
constexpr auto LOCK_TIMEOUT = std::chrono::seconds(3);
constexpr std::array<const char*, 3> FILE_SUFFIXES{"", "-wal", "-shm"};

struct Broken : std::runtime_error {
    using std::runtime_error::runtime_error;
};

std::string UserName(uid_t user) {
    const passwd* const known = getpwuid(user);
    return known ? known->pw_name : fmt::format("user {}", user);
}

std::set<std::string> ColumnsOf(soci::session& sql) {
    const soci::rowset<std::string> rows =
        (sql.prepare << "select tables.name || '.' || columns.name from sqlite_master tables "
                        "join pragma_table_info(tables.name) columns where tables.type = 'table'");
    return {rows.begin(), rows.end()};
}

// Fails immediately, without SQLite's own timeout, while another server creates the same file.
void UseWriteAheadLog(soci::session& sql) {
    const auto end = std::chrono::steady_clock::now() + LOCK_TIMEOUT;
    while (true) {
        try {
            std::string mode;
            sql << "pragma journal_mode = wal", soci::into(mode);
            return;
        } catch (const soci::sqlite3_soci_error& error) {
            if ((error.result() & 0xff) != SQLITE_BUSY || std::chrono::steady_clock::now() > end) throw;
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
}

sqlite_api::sqlite3* SqliteOf(soci::session& session) {
    return static_cast<soci::sqlite3_session_backend*>(session.get_backend())->conn_;
}

}  // namespace

Sqlite::Sqlite(const std::string& address, bool mayReplace)
    : m_file(address.substr(address.find("://") + 3)), b_mayReplace(mayReplace) {}

Sqlite::~Sqlite() { ReleaseName(); }

bool Sqlite::HasRows(const std::filesystem::path& file, const std::string& table) try {
    if (!Files::Exists(file)) return false;
    soci::session sql(soci::sqlite3, "db=\"" + file.string() + "\" timeout=3");
    int count = 0;
    sql << "select count(*) from (select 1 from " << table << " limit 1)", soci::into(count);
    return count > 0;
} catch (const soci::soci_error&) {
    return false;
}

std::unique_ptr<soci::session> Sqlite::Open(const Needs& needs) {
    ReleaseName();  // must come first: closing any descriptor of this file releases SQLite's own locks
    MakePrivate();
    m_mark.emplace(m_file);
    m_mark->Check();
    auto session = std::make_unique<soci::session>(soci::sqlite3, "db=\"" + m_file.string() + "\" timeout=3");
    soci::session& sql = *session;
    UseWriteAheadLog(sql);
    sql << "pragma wal_autocheckpoint = 0";  // the file stays unchanged until it is checked
    SetDurable(sql, true);
    sql << Begin();
    CreateTables(sql, needs);
    sql << "commit";
    Check(sql, needs.l_tables);
    m_mark->Renew(sql);
    sql << "pragma wal_autocheckpoint = 1000";
    if (!needs.s_name.empty()) ReserveName(needs.s_name);
    const std::lock_guard lock(m_lock);
    m_session = session.get();
    return session;
}

// The database contains the secret that signs tokens: anyone who can read it can act as any player.
void Sqlite::MakePrivate() const {
    for (const char* part : FILE_SUFFIXES) {
        const std::filesystem::path file = WithSuffix(m_file, part);
        struct stat state{};
        const bool isShared = stat(file.c_str(), &state) == 0 && S_ISREG(state.st_mode) && (state.st_mode & 077) != 0;
        if (!isShared || chmod(file.c_str(), 0600) == 0) continue;
        Log::Warning("database: other users can read {}: take their permission away", file.string());
    }
}

// Detects a damaged file or one of another program now, because it would fail repeatedly later.
void Sqlite::Check(soci::session& sql, const std::vector<std::string>& tables) {
    std::string state;
    sql << "pragma quick_check(1)", soci::into(state);
    if (state != "ok") throw Broken(state);
    soci::session fresh(soci::sqlite3, "db=:memory:");
    for (const std::string& statement : tables) fresh << statement;
    const std::set<std::string> needed = ColumnsOf(fresh), present = ColumnsOf(sql);
    if (!std::ranges::includes(present, needed)) throw Broken("it has the tables of another program");
}

// A lock on a byte of the file that SQLite doesn't use; the system releases it when the process ends.
void Sqlite::ReserveName(const std::string& name) {
    i_nameFile = open(m_file.c_str(), O_RDWR | O_CLOEXEC);
    struct flock place{};
    place.l_type = F_WRLCK;
    place.l_start = (off_t{1} << 61) + static_cast<uint32_t>(std::hash<std::string>{}(name));
    place.l_len = 1;
    const auto end = std::chrono::steady_clock::now() + LOCK_TIMEOUT;
    while (fcntl(i_nameFile, F_OFD_SETLK, &place) != 0 && (errno == EAGAIN || errno == EACCES)) {
        if (std::chrono::steady_clock::now() > end) throw NameTaken();
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
}

void Sqlite::ReleaseName() {
    if (i_nameFile >= 0) close(i_nameFile);
    i_nameFile = -1;
}

void Sqlite::SetDurable(soci::session& session, bool isDurable) {
    session << (isDurable ? "pragma synchronous = full" : "pragma synchronous = normal");
}

DatabaseBackend::ErrorKind Sqlite::Classify(const std::exception& error, soci::session* session) {
    if (dynamic_cast<const Broken*>(&error)) return ErrorKind::Damaged;
    const auto* known = dynamic_cast<const soci::sqlite3_soci_error*>(&error);
    switch (known ? known->result() & 0xff : SQLITE_ERROR) {
        case SQLITE_CORRUPT:
        case SQLITE_NOTADB: return ErrorKind::Damaged;
        case SQLITE_CANTOPEN:
        case SQLITE_READONLY: return IsInaccessible() ? ErrorKind::Damaged : ErrorKind::Lost;
        case SQLITE_IOERR: return ErrorKind::Lost;
        case SQLITE_BUSY:
        case SQLITE_LOCKED:
        case SQLITE_FULL:
        case SQLITE_NOMEM:
        case SQLITE_INTERRUPT: return ErrorKind::Refused;
        default: return session ? ErrorKind::TaskError : ErrorKind::Damaged;  // the tables can't be created
    }
}

// The path exists but can't be opened, for example a folder or another user's file. Freeing disk space wouldn't help.
bool Sqlite::IsInaccessible() const {
    for (const char* part : FILE_SUFFIXES) {
        const std::filesystem::path file = WithSuffix(m_file, part);
        if (!Files::Exists(file)) continue;
        const int opened = open(file.c_str(), O_RDWR | O_CLOEXEC);
        if (opened >= 0) {
            close(opened);
        } else if (errno == EISDIR || errno == EACCES || errno == ENOENT || errno == ELOOP) {
            return true;
        }
    }
    return false;
}

// Typical for a backup that root has restored.
std::string Sqlite::AccessProblem() const {
    for (const char* part : FILE_SUFFIXES) {
        const std::filesystem::path file = WithSuffix(m_file, part);
        struct stat state{};
        if (stat(file.c_str(), &state) != 0 || state.st_uid == geteuid()) continue;
        if (access(file.c_str(), R_OK | W_OK) == 0) continue;
        return fmt::format("{} belongs to {}, and this server runs as {}: chown --reference={} {}", file.string(),
                           UserName(state.st_uid), UserName(geteuid()), file.parent_path().string(), file.string());
    }
    return {};
}

bool Sqlite::ReplaceDamaged(const std::string& why) {
    if (!b_mayReplace) return false;
    const std::filesystem::path aside = Files::DamagedName(m_file);
    for (const char* part : FILE_SUFFIXES) {
        const std::filesystem::path file = WithSuffix(m_file, part);
        if (Files::Exists(file) && rename(file.c_str(), WithSuffix(aside, part).c_str()) != 0) return false;
    }
    Log::Error("database: {} is damaged ({}): renamed it to {} and started a new one", m_file.string(), why,
               aside.filename().string());
    return true;
}

void Sqlite::Interrupt() {
    const std::lock_guard lock(m_lock);
    if (m_session) sqlite_api::sqlite3_interrupt(SqliteOf(*m_session));
}

void Sqlite::Close(std::unique_ptr<soci::session> session) {
    {
        const std::lock_guard lock(m_lock);
        m_session = nullptr;
    }
    session.reset();
}
