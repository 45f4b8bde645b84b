#include "server/Database.h"

#include "engine/base/Log.h"
#include "server/Loop.h"
#include "server/database/Postgres.h"
#include "server/database/Sqlite.h"

#include <soci/soci.h>

#include <algorithm>
#include <chrono>

namespace {

constexpr auto SOON = std::chrono::milliseconds(100);  // it is sought after it was lost
constexpr auto TRY_AGAIN = std::chrono::seconds(1);    // and again, when nobody was there
constexpr auto REPAIR = std::chrono::seconds(10);      // and again, when it is damaged: reading it all takes a while
constexpr auto WATCH = std::chrono::milliseconds(250);
constexpr double MAX_WORK = 5;       // seconds with one work, and in the queue before it
constexpr double MAX_OPENING = 600;  // with new indexes of large tables
constexpr double TELL_AGAIN = 60;    // the same trouble, to the log
constexpr double CALM = 5;           // seconds after which a refusal is past
constexpr int MAX_ATTEMPTS = 5;      // of one work, when other servers are in the way
constexpr size_t MAX_TOGETHER = 64;  // works in one transaction

// In one line, and without the values that went into the statement.
std::string TextOf(const std::exception& error) {
    const auto* known = dynamic_cast<const soci::soci_error*>(&error);
    std::string text = known ? known->get_error_message() : error.what();
    if (text.starts_with("sqlite3_")) text.erase(0, text.find(": ") + 2);  // the library's own function
    std::ranges::replace_if(
        text, [](char letter) { return letter == '\n' || letter == '\t'; }, ' ');
    return text;
}

std::unique_ptr<DatabaseKind> KindOf(const std::string& address, bool mayReplace) {
    if (address.starts_with("sqlite3://")) return std::make_unique<Sqlite>(address, mayReplace);
    if (address.starts_with("postgresql://")) return std::make_unique<Postgres>(address);
    throw std::runtime_error("--database must be sqlite3://FILE or postgresql://USER@HOST/NAME");
}

std::exception_ptr NotNow(const std::string& why) { return std::make_exception_ptr(Database::Unavailable(why)); }

}  // namespace

Database::Database(Loop& loop, const std::string& address, bool mayReplace)
    : m_loop(loop), m_kind(KindOf(address, mayReplace)) {
    m_thread = std::thread([this] { Serve(); });
    m_watch = std::thread([this] { Watch(); });
}

Database::~Database() { End(); }

void Database::End() {
    if (!m_thread.joinable()) return;
    {
        const std::lock_guard lock(m_lock);
        b_isEnding = true;
        if (d_deadline > 0) d_deadline = std::min(d_deadline, Loop::Now() + MAX_WORK);
    }
    m_hasWork.notify_one();
    m_thread.join();
    m_hasEnded.notify_one();
    m_watch.join();
}

void Database::AddTables(std::vector<std::string> statements) {
    for (std::string& statement : statements) m_needs.l_tables.push_back(std::move(statement));
}

const char* Database::StateName() const {
    static constexpr std::array<const char*, 4> names{"unknown", "available", "unavailable", "damaged"};
    return names[static_cast<size_t>(m_state.load())];
}

// --- Works

void Database::Add(Job& job) {
    job.d_asked = Loop::Now();
    const std::lock_guard lock(m_lock);
    if (b_isSought || b_isOver) return Refuse(job);
    l_jobs.push_back(&job);
    m_hasWork.notify_one();
}

void Database::Answer(const Job& job) {
    m_loop.Post([waiting = job.m_waiting] { waiting.resume(); });
}

void Database::Refuse(Job& job) {
    job.m_exception = NotNow("the database is unavailable");
    Answer(job);
}

void Database::Serve() {
    std::unique_lock lock(m_lock);
    std::chrono::milliseconds pause = SOON;
    while (true) {
        if (b_isSought) {
            m_hasWork.wait_for(lock, pause, [this] { return b_isEnding; });
        } else {
            m_hasWork.wait(lock, [this] { return b_isEnding || !l_jobs.empty(); });
        }
        if (b_isEnding && l_jobs.empty()) break;
        const std::vector<Job*> jobs = m_session ? TakeJobs() : std::vector<Job*>();
        lock.unlock();
        m_session ? DoAll(jobs) : Find();
        for (const Job* job : jobs) Answer(*job);
        lock.lock();
        pause = m_state == State::Damaged ? REPAIR : jobs.empty() ? TRY_AGAIN : SOON;
        d_deadline = 0;
        b_isSought = !m_session;
        if (b_isSought) {
            for (Job* job : std::exchange(l_jobs, {})) Refuse(*job);
        }
    }
    if (m_session) m_kind->Close(std::move(m_session));
    b_isOver = true;
}

// The next one, and those behind it that wait for the disk as well.
std::vector<Database::Job*> Database::TakeJobs() {
    std::vector<Job*> jobs;
    do {
        jobs.push_back(l_jobs.front());
        l_jobs.pop_front();
    } while (!l_jobs.empty() && jobs.size() < MAX_TOGETHER && jobs.front()->m_kept == Kept::Surely &&
             l_jobs.front()->m_kept == Kept::Surely);
    return jobs;
}

// The disk is what takes the time: many who wait for it share one visit. When one of them can't be done, nothing has
// happened, and each is tried on its own.
void Database::DoAll(const std::vector<Job*>& jobs) {
    const auto isNotNow = [](Trouble trouble) { return trouble > Trouble::Rival; };
    Trouble trouble = Trouble::None;
    std::exception_ptr reason;
    if (jobs.size() > 1) {
        Job all(*this, Kept::Surely, [&jobs](soci::session& sql) {
            for (const Job* job : jobs) job->m_work(sql);
        });
        trouble = Do(all);
        if (trouble == Trouble::None) return;
        reason = all.m_exception;
    }
    for (Job* job : jobs) {
        if (isNotNow(trouble)) {
            job->m_exception = reason;
            continue;
        }
        int tries = 0;
        do trouble = Do(*job);
        while (trouble == Trouble::Rival && ++tries < MAX_ATTEMPTS);
        reason = job->m_exception;
    }
}

Database::Trouble Database::Do(Job& job) {
    Expect(MAX_WORK);
    Trouble trouble = Trouble::None;
    std::string why;
    try {
        Try(job);
        job.m_exception = nullptr;
    } catch (const soci::soci_error& error) {
        trouble = m_kind->Judge(error, m_session.get());
        why = TextOf(error);
        job.m_exception = trouble == Trouble::Work ? std::current_exception() : NotNow(why);
    } catch (...) {
        trouble = Trouble::Work;
        job.m_exception = std::current_exception();
    }
    Take(trouble, why);
    return trouble;
}

// Undone unless it comes to its end.
void Database::Try(Job& job) {
    soci::session& sql = *m_session;
    if (m_kept != job.m_kept) {
        m_kind->SetSurely(sql, job.m_kept == Kept::Surely);
        m_kept = job.m_kept;
    }
    sql << m_kind->Begin();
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

// --- Its state

void Database::Take(Trouble trouble, const std::string& why) {
    if (trouble <= Trouble::Rival) {
        // What one table or a full disk refuses, others beside it may do all the while.
        if (Loop::Now() - d_refused > CALM) Tell(State::There, "");
        return;
    }
    if (trouble == Trouble::Refused) {
        d_refused = Loop::Now();
    } else {
        m_kind->Close(std::move(m_session));
    }
    const bool isDamaged = trouble == Trouble::Damaged && !m_kind->Replace(why);
    Tell(isDamaged ? State::Damaged : State::Away, why);
}

void Database::Find() {
    Expect(MAX_OPENING);
    for (bool isAnew = true; isAnew;) {
        isAnew = false;
        try {
            m_session = m_kind->Open(m_needs);
            m_kept = Kept::Surely;
            b_isNameTaken = false;
            Tell(State::There, "");
        } catch (const DatabaseKind::NameTaken&) {
            b_isNameTaken = true;
            if (m_state != State::Unknown) Tell(State::Away, "another server uses the address " + m_needs.s_name);
        } catch (const std::exception& error) {
            const std::string why = TextOf(error);
            const bool isDamaged = m_kind->Judge(error, nullptr) == Trouble::Damaged;
            isAnew = isDamaged && m_kind->Replace(why);
            if (!isAnew) Tell(isDamaged ? State::Damaged : State::Away, why);
        }
    }
}

// The same trouble is told once a minute, and its end only after it was told.
void Database::Tell(State state, const std::string& why) {
    m_state = state;
    if (state == State::There) {
        if (std::exchange(b_isTold, false)) Log::Info("database: available again");
        return;
    }
    if (b_isTold || (why == s_told && Loop::Now() - d_told < TELL_AGAIN)) return;
    Log::Error("database: {}: {}", StateName(), why);
    b_isTold = true;
    s_told = why;
    d_told = Loop::Now();
}

// --- Patience

void Database::Expect(double seconds) {
    const std::lock_guard lock(m_lock);
    d_deadline = Loop::Now() + seconds;
}

// A database may fall silent in the middle of a word. Then what runs is broken off, and nobody waits behind it.
void Database::Watch() {
    std::unique_lock lock(m_lock);
    while (!m_hasEnded.wait_for(lock, WATCH, [this] { return b_isOver; })) {
        const double now = Loop::Now();
        for (; !l_jobs.empty() && now - l_jobs.front()->d_asked > MAX_WORK; l_jobs.pop_front()) Refuse(*l_jobs.front());
        if (d_deadline == 0 || now < d_deadline) continue;
        m_kind->Interrupt();
        d_deadline = now + 1;
    }
}
