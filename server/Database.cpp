#include "server/Database.h"

#include "engine/base/Enums.h"
#include "engine/base/Log.h"
#include "server/Loop.h"
#include "server/database/Postgres.h"
#include "server/database/Sqlite.h"

#include <soci/soci.h>

#include <algorithm>
#include <chrono>

namespace {

constexpr auto FIRST_RETRY_DELAY = std::chrono::milliseconds(100);  // delay before the first attempt to reconnect
constexpr auto RETRY_DELAY = std::chrono::seconds(1);               // delay between further attempts
// Delay between attempts to open a damaged database, because reading all of it takes long.
constexpr auto REPAIR_RETRY_DELAY = std::chrono::seconds(10);
constexpr auto WATCHDOG_INTERVAL = std::chrono::milliseconds(250);
constexpr double TASK_TIMEOUT = 5;       // maximum seconds for one task, and for waiting in the queue
constexpr double OPENING_TIMEOUT = 600;  // creating indexes of large tables may take long
constexpr double LOG_INTERVAL = 60;      // seconds until the same problem is logged again
constexpr double RECOVERY_SECONDS = 5;   // seconds without a failure until the database counts as available again
constexpr int MAX_ATTEMPTS = 5;          // per task, if it conflicts with other servers
constexpr size_t MAX_TASKS_PER_TRANSACTION = 64;  // maximum number of tasks in one transaction

// The error message in one line, without the values of the statement.
std::string TextOf(const std::exception& error) {
    const auto* known = dynamic_cast<const soci::soci_error*>(&error);
    std::string text = known ? known->get_error_message() : error.what();
    if (text.starts_with("sqlite3_")) text.erase(0, text.find(": ") + 2);  // removes the name of the library function
    std::ranges::replace_if(text, [](char letter) { return letter == '\n' || letter == '\t'; }, ' ');
    return text;
}

std::unique_ptr<DatabaseBackend> MakeBackend(const std::string& address, bool mayReplace) {
    if (address.starts_with("sqlite3://")) return std::make_unique<Sqlite>(address, mayReplace);
    if (address.starts_with("postgresql://")) return std::make_unique<Postgres>(address);
    throw std::runtime_error("--database must be sqlite3://FILE or postgresql://USER@HOST/NAME");
}

std::exception_ptr MakeUnavailable(const std::string& why) {
    return std::make_exception_ptr(Database::Unavailable(why));
}

}  // namespace

Database::Database(Loop& loop, const std::string& address, bool mayReplace)
    : m_loop(loop), m_backend(MakeBackend(address, mayReplace)) {
    m_thread = std::thread([this] { ProcessJobs(); });
    m_watchdog = std::thread([this] { RunWatchdog(); });
}

Database::~Database() { End(); }

void Database::End() {
    if (!m_thread.joinable()) return;
    {
        const std::lock_guard lock(m_lock);
        b_isEnding = true;
        if (d_deadline > 0) d_deadline = std::min(d_deadline, Loop::Now() + TASK_TIMEOUT);
    }
    m_hasWork.notify_one();
    m_thread.join();
    m_hasEnded.notify_one();
    m_watchdog.join();
}

void Database::AddTables(std::vector<std::string> statements) {
    for (std::string& statement : statements) m_needs.l_tables.push_back(std::move(statement));
}

long long Database::Now(soci::session& sql) const {
    long long now = 0;
    sql << m_backend->SelectNow(), soci::into(now);
    return now;
}

const char* Database::StateName() const {
    static constexpr EnumTable<State, const char*> NAMES{"unknown", "available", "unavailable", "damaged"};
    return NAMES[m_state.load()];
}

// --- tasks

void Database::Add(Job& job) {
    job.d_queuedAt = Loop::Now();
    const std::lock_guard lock(m_lock);
    if (b_isReconnecting || b_isOver) return Refuse(job);
    l_jobs.push_back(&job);
    m_hasWork.notify_one();
}

void Database::Resume(const Job& job) {
    m_loop.Post([waiting = job.m_waiting] { waiting.resume(); });
}

void Database::Refuse(Job& job) {
    job.m_exception = MakeUnavailable("the database is unavailable");
    Resume(job);
}

void Database::ProcessJobs() {
    std::unique_lock lock(m_lock);
    std::chrono::milliseconds pause = FIRST_RETRY_DELAY;
    while (true) {
        if (b_isReconnecting) {
            m_hasWork.wait_for(lock, pause, [this] { return b_isEnding; });
        } else {
            m_hasWork.wait(lock, [this] { return b_isEnding || !l_jobs.empty(); });
        }
        if (b_isEnding && l_jobs.empty()) break;
        const std::vector<Job*> jobs = m_session ? TakeJobs() : std::vector<Job*>();
        lock.unlock();
        m_session ? RunBatch(jobs) : Connect();
        for (const Job* job : jobs) Resume(*job);
        lock.lock();
        pause = m_state == State::Damaged ? REPAIR_RETRY_DELAY : jobs.empty() ? RETRY_DELAY : FIRST_RETRY_DELAY;
        d_deadline = 0;
        b_isReconnecting = !m_session;
        if (b_isReconnecting) {
            for (Job* job : std::exchange(l_jobs, {})) Refuse(*job);
        }
    }
    if (m_session) m_backend->Close(std::move(m_session));
    b_isOver = true;
}

// Takes the next task, and further ones from the queue that also need a write to disk.
std::vector<Database::Job*> Database::TakeJobs() {
    std::vector<Job*> jobs;
    do {
        jobs.push_back(l_jobs.front());
        l_jobs.pop_front();
    } while (!l_jobs.empty() && jobs.size() < MAX_TASKS_PER_TRANSACTION &&
             jobs.front()->m_durability == Durability::Full && l_jobs.front()->m_durability == Durability::Full);
    return jobs;
}

// Writing to disk is the slow part, so waiting tasks share a transaction. If one of them fails, the transaction is
// rolled back and each task runs separately.
void Database::RunBatch(const std::vector<Job*>& jobs) {
    const auto isUnavailable = [](ErrorKind kind) { return kind > ErrorKind::Conflict; };
    ErrorKind kind = ErrorKind::None;
    std::exception_ptr reason;
    if (jobs.size() > 1) {
        Job all(*this, Durability::Full, [&jobs](soci::session& sql) {
            for (const Job* job : jobs) job->m_work(sql);
        });
        kind = RunJob(all);
        if (kind == ErrorKind::None) return;
        reason = all.m_exception;
    }
    for (Job* job : jobs) {
        if (isUnavailable(kind)) {
            job->m_exception = reason;
            continue;
        }
        int tries = 0;
        do kind = RunJob(*job);
        while (kind == ErrorKind::Conflict && ++tries < MAX_ATTEMPTS);
        reason = job->m_exception;
    }
}

Database::ErrorKind Database::RunJob(Job& job) {
    SetDeadline(TASK_TIMEOUT);
    ErrorKind kind = ErrorKind::None;
    std::string why;
    try {
        RunTransaction(job);
        job.m_exception = nullptr;
    } catch (const soci::soci_error& error) {
        kind = m_backend->Classify(error, m_session.get());
        why = TextOf(error);
        // Not the error itself: its message contains the statement with the player's data, and may reach the log.
        job.m_exception =
            kind == ErrorKind::TaskError ? std::make_exception_ptr(std::runtime_error(why)) : MakeUnavailable(why);
    } catch (...) {
        kind = ErrorKind::TaskError;
        job.m_exception = std::current_exception();
    }
    HandleResult(kind, why);
    return kind;
}

// Rolls back unless it is committed.
void Database::RunTransaction(Job& job) {
    soci::session& sql = *m_session;
    if (m_durability != job.m_durability) {
        m_backend->SetDurable(sql, job.m_durability == Durability::Full);
        m_durability = job.m_durability;
    }
    sql << m_backend->Begin();
    try {
        job.m_work(sql);
        sql << "commit";
    } catch (...) {
        try {
            sql << "rollback";
        } catch (const soci::soci_error&) {  // already rolled back with the connection
        }
        throw;
    }
}

// --- state

void Database::HandleResult(ErrorKind kind, const std::string& why) {
    if (kind <= ErrorKind::Conflict) {
        // A failure of one table or a full disk doesn't affect all tasks.
        if (Loop::Now() - d_lastFailure > RECOVERY_SECONDS) SetState(State::Available, "");
        return;
    }
    if (kind == ErrorKind::Refused) {
        d_lastFailure = Loop::Now();
    } else {
        m_backend->Close(std::move(m_session));
    }
    const bool isDamaged = kind == ErrorKind::Damaged && !m_backend->ReplaceDamaged(why);
    SetState(isDamaged ? State::Damaged : State::Unavailable, why);
}

void Database::Connect() {
    SetDeadline(OPENING_TIMEOUT);
    for (bool triesAgain = true; triesAgain;) {
        triesAgain = false;
        try {
            m_session = m_backend->Open(m_needs);
            m_durability = Durability::Full;
            b_isNameTaken = b_isTableEmpty = false;
            SetState(State::Available, "");
        } catch (const DatabaseBackend::NameTaken&) {
            b_isNameTaken = true;
            if (m_state != State::Unknown)
                SetState(State::Unavailable, "another server uses the address " + m_needs.s_name);
        } catch (const DatabaseBackend::TableEmpty&) {
            b_isTableEmpty = true;
            if (m_state != State::Unknown)
                SetState(State::Unavailable, fmt::format("the table {} is empty", m_needs.s_filledTable));
        } catch (const std::exception& error) {
            const std::string why = TextOf(error);
            const bool isDamaged = m_backend->Classify(error, nullptr) == ErrorKind::Damaged;
            triesAgain = isDamaged && m_backend->ReplaceDamaged(why);
            if (!triesAgain) SetState(isDamaged ? State::Damaged : State::Unavailable, why);
        }
    }
}

// Logs the same problem once a minute, and its end only if the problem was logged.
void Database::SetState(State state, const std::string& why) {
    m_state = state;
    if (state == State::Available) {
        if (std::exchange(b_isLogged, false)) Log::Info("database: available again");
        return;
    }
    if (b_isLogged || (why == s_loggedProblem && Loop::Now() - d_loggedAt < LOG_INTERVAL)) return;
    const std::string obstacle = state == State::Damaged ? AccessProblem() : "";
    if (obstacle.empty())
        Log::Error("database: {}: {}", StateName(), why);
    else
        Log::Error("database: {}", obstacle);
    b_isLogged = true;
    s_loggedProblem = why;
    d_loggedAt = Loop::Now();
}

// --- timeouts

void Database::SetDeadline(double seconds) {
    const std::lock_guard lock(m_lock);
    d_deadline = Loop::Now() + seconds;
}

// The database may stop responding during a statement. Then the statement is interrupted and the waiting tasks fail.
void Database::RunWatchdog() {
    std::unique_lock lock(m_lock);
    while (!m_hasEnded.wait_for(lock, WATCHDOG_INTERVAL, [this] { return b_isOver; })) {
        const double now = Loop::Now();
        for (; !l_jobs.empty() && now - l_jobs.front()->d_queuedAt > TASK_TIMEOUT; l_jobs.pop_front())
            Refuse(*l_jobs.front());
        if (d_deadline == 0 || now < d_deadline) continue;
        m_backend->Interrupt();
        d_deadline = now + 1;
    }
}
