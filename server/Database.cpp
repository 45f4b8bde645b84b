#include "server/Database.h"

#include "engine/base/Log.h"
#include "server/Loop.h"

#include <soci/soci.h>

#include <cctype>

namespace {

constexpr double TRY_AGAIN = 1;       // seconds between two tries to find it
constexpr int MOST_TRIES = 5;         // of one work, when other servers are in the way
constexpr size_t MOST_TOGETHER = 64;  // works in one transaction
constexpr const char* LOCK = "7350";  // any number, the same for all servers

struct Address {
    std::string s_backend, s_rest;
};

// Ends a database that doesn't answer, instead of waiting for minutes.
Address Split(const std::string& text) {
    const size_t middle = text.find("://");
    if (middle == std::string::npos) throw std::runtime_error("the database's address is like sqlite3://FILE");
    Address address{text.substr(0, middle), text.substr(middle + 3)};
    if (address.s_backend == "sqlite3") {
        address.s_rest = "db=\"" + address.s_rest + "\" timeout=5";
        return address;
    }
    const size_t equals = address.s_rest.find('=');
    const bool isList = equals != std::string::npos && equals > 0 &&
                        address.s_rest.find_first_not_of("abcdefghijklmnopqrstuvwxyz_") == equals;
    const std::string patience[] = {"connect_timeout=3", "tcp_user_timeout=5000"};
    if (isList) {
        for (const std::string& one : patience) address.s_rest += " " + one;
        return address;
    }
    address.s_rest = text;
    for (const std::string& one : patience)
        address.s_rest += (address.s_rest.find('?') != std::string::npos ? "&" : "?") + one;
    return address;
}

}  // namespace

Database::Database(Loop& loop, std::string address)
    : m_loop(loop), s_address(std::move(address)), b_isSqlite(s_address.starts_with("sqlite3:")) {
    Split(s_address);
    m_thread = std::thread([this] { Serve(); });
}

Database::~Database() { End(); }

void Database::End() {
    if (!m_thread.joinable()) return;
    {
        std::lock_guard lock(m_lock);
        b_isEnding = true;
    }
    m_hasWork.notify_one();
    m_thread.join();
}

void Database::AddTables(std::vector<std::string> statements) {
    for (std::string& statement : statements) l_tables.push_back(std::move(statement));
}

void Database::Add(Job& job) {
    {
        std::lock_guard lock(m_lock);
        l_jobs.push_back(&job);
    }
    m_hasWork.notify_one();
}

void Database::Serve() {
    std::unique_lock lock(m_lock);
    while (true) {
        m_hasWork.wait(lock, [this] { return b_isEnding || !l_jobs.empty(); });
        if (l_jobs.empty()) break;
        const std::vector<Job*> jobs = TakeJobs();
        lock.unlock();
        if (jobs.size() == 1 || !TryTogether(jobs)) {
            for (Job* job : jobs) Do(*job);
        }
        for (const Job* job : jobs) m_loop.Post([waiting = job->m_waiting] { waiting.resume(); });
        lock.lock();
    }
    m_session.reset();
}

// The next one, and those behind it that wait for the disk as well.
std::vector<Database::Job*> Database::TakeJobs() {
    std::vector<Job*> jobs;
    do {
        jobs.push_back(l_jobs.front());
        l_jobs.pop_front();
    } while (!l_jobs.empty() && jobs.size() < MOST_TOGETHER && jobs.front()->m_kept == Kept::Surely &&
             l_jobs.front()->m_kept == Kept::Surely);
    return jobs;
}

// The disk is what takes the time: many who wait for it share one visit. False: nothing has happened, and each must
// try on its own.
bool Database::TryTogether(const std::vector<Job*>& jobs) {
    Job all(*this, Kept::Surely, [&jobs](soci::session& sql) {
        for (const Job* job : jobs) job->m_work(sql);
    });
    try {
        Try(all);
        b_isThere = true;
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

void Database::Do(Job& job) {
    for (int i = 1;; ++i) {
        try {
            Try(job);
            b_isThere = true;
            return;
        } catch (const Unavailable&) {
            job.m_exception = std::current_exception();
            return;
        } catch (const soci::soci_error& error) {
            CheckConnection();
            if (!m_session) {
                job.m_exception = std::make_exception_ptr(Unavailable(error.what()));
                return;
            }
            job.m_exception = std::current_exception();
            // Two servers that wait for each other: one of them is told to begin anew.
            const bool isInTheWay = !b_isSqlite && error.get_error_category() == soci::soci_error::unknown;
            if (!isInTheWay || i == MOST_TRIES) return;
        } catch (...) {
            job.m_exception = std::current_exception();
            return;
        }
        job.m_exception = nullptr;
    }
}

// Undone unless it comes to its end.
void Database::Try(Job& job) {
    if (!m_session) Connect();
    soci::session& sql = *m_session;
    SetKept(job.m_kept);
    sql << (b_isSqlite ? "begin immediate" : "begin");
    try {
        job.m_work(sql);
        sql << "commit";
    } catch (...) {
        try {
            sql << "rollback";
        } catch (const soci::soci_error&) {  // with the connection it went by itself
        }
        throw;
    }
}

void Database::Connect() {
    if (Loop::Now() < d_nextTry) throw Unavailable("the database can't be reached");
    const Address address = Split(s_address);
    const bool isFirst = d_nextTry == 0;
    try {
        m_session = std::make_unique<soci::session>(address.s_backend, address.s_rest);
        MakeTables();
        if (!isFirst) Log::Info("database: found again");
        d_nextTry = 0;
    } catch (const std::exception& error) {
        m_session.reset();
        d_nextTry = Loop::Now() + TRY_AGAIN;
        if (isFirst) Log::Error("database: {}", error.what());
        b_isThere = false;
        throw Unavailable(error.what());
    }
}

void Database::MakeTables() {
    soci::session& sql = *m_session;
    m_kept = Kept::Surely;  // as each connection begins
    if (b_isSqlite) {
        std::string mode;
        sql << "pragma journal_mode = wal", soci::into(mode);
        sql << "pragma synchronous = full";
    }
    sql << (b_isSqlite ? "begin immediate" : "begin");
    if (!b_isSqlite) sql << "set local client_min_messages to warning";  // what is there already is no news
    // Two servers that make one table at once would fail.
    if (!b_isSqlite) sql << "select pg_advisory_xact_lock(" << LOCK << ")";
    for (const std::string& statement : l_tables) sql << statement;
    sql << "commit";
}

void Database::SetKept(Kept kept) {
    if (m_kept == kept) return;
    const bool isSurely = kept == Kept::Surely;
    if (b_isSqlite) {
        *m_session << (isSurely ? "pragma synchronous = full" : "pragma synchronous = normal");
    } else {
        *m_session << (isSurely ? "set synchronous_commit to on" : "set synchronous_commit to off");
    }
    m_kept = kept;
}

// After a failure: was it the statement, or is nobody there any more?
void Database::CheckConnection() {
    try {
        int one = 0;
        *m_session << "select 1", soci::into(one);
        if (one == 1) return;
    } catch (const std::exception& error) {
        Log::Error("database: lost: {}", error.what());
    }
    m_session.reset();
    b_isThere = false;
}
