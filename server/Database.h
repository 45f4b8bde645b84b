#pragma once

#include "server/Task.h"
#include "server/database/Kind.h"

#include <atomic>
#include <condition_variable>
#include <coroutine>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

class Loop;

// SQLite or PostgreSQL, by the same statements, on a thread of its own:
//
//   const long long count = co_await database.Run([&](soci::session& sql) {
//       long long found = 0;
//       sql << "select count(*) from rooms where server = :id", soci::use(id), soci::into(found);
//       return found;
//   });
//
// Each work is whole when Run comes back, and undone when it throws. It may run a second time, when another server or
// a work beside it was in the way, so it changes nothing but the database. Works run in the order of their calls.
// Values go into statements only by soci::use. Closures hold references alone: whoever waits keeps what they name.
//
// Nobody waits for long: a database that is away, locked, full or too slow is Unavailable within seconds.
class Database {
public:
    // Not now. It is found again by itself.
    struct Unavailable : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    enum class State {
        Unknown,  // not asked yet
        There,    // and for the last seconds it has refused nothing
        Away,     // or locked, full, too slow
        Damaged   // what is there can't be read
    };
    // Surely: on the disk before Run comes back. Loosely: a power cut may take the last ones.
    enum class Kept { Surely, Loosely };

    // "sqlite3://FILE", "postgresql://USER@HOST/NAME" or "postgresql://host=... dbname=...". With `mayReplace` a
    // damaged file is renamed, and a new one begins.
    Database(Loop& loop, const std::string& address, bool mayReplace = false);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    // Does what waits, then nothing more.
    void End();

    // Both before the first Run. Statements that may run each time the database is found: "create table if not exists
    // ...". Columns of the kinds text, bigint and "double precision" work everywhere.
    void AddTables(std::vector<std::string> statements);
    // Only one server of this database may bear it at a time.
    void BearName(std::string name) { m_needs.s_name = std::move(name); }

    template <class Work, class Result = std::invoke_result_t<Work, soci::session&>>
    Task<Result> Run(Work work, Kept kept = Kept::Surely) {
        static_assert(std::is_trivially_destructible_v<Work>, "capture by reference: see Task.h");
        if constexpr (std::is_void_v<Result>) {
            co_await Job(*this, kept, [&work](soci::session& sql) { work(sql); });
        } else {
            std::optional<Result> result;
            co_await Job(*this, kept, [&](soci::session& sql) { result.emplace(work(sql)); });
            co_return std::move(*result);
        }
    }

    const char* StateName() const;
    std::string Name() const { return m_kind->Name(); }  // for messages
    bool IsDamaged() const { return m_state == State::Damaged; }
    bool IsNameTaken() const { return b_isNameTaken; }

private:
    using Trouble = DatabaseKind::Trouble;

    struct Job {
        Database& m_database;
        Kept m_kept;
        std::function<void(soci::session&)> m_work;
        std::exception_ptr m_exception;
        std::coroutine_handle<> m_waiting;
        double d_asked = 0;

        Job(Database& database, Kept kept, std::function<void(soci::session&)> work)
            : m_database(database), m_kept(kept), m_work(std::move(work)) {}
        bool await_ready() const { return false; }
        void await_suspend(std::coroutine_handle<> waiting) {
            m_waiting = waiting;
            m_database.Add(*this);
        }
        void await_resume() const {
            if (m_exception) std::rethrow_exception(m_exception);
        }
    };

    void Add(Job& job);
    void Answer(const Job& job);
    void Refuse(Job& job);

    void Serve();
    std::vector<Job*> TakeJobs();
    void DoAll(const std::vector<Job*>& jobs);
    Trouble Do(Job& job);
    void Try(Job& job);

    void Take(Trouble trouble, const std::string& why);
    void Find();
    void Tell(State state, const std::string& why);

    void Expect(double seconds);
    void Watch();

    Loop& m_loop;
    const std::unique_ptr<DatabaseKind> m_kind;
    DatabaseKind::Needs m_needs;
    std::atomic<State> m_state = State::Unknown;
    std::atomic<bool> b_isNameTaken = false;

    // The database's thread only.
    std::unique_ptr<soci::session> m_session;
    Kept m_kept = Kept::Surely;
    bool b_isTold = false;  // the trouble that it has
    std::string s_told;
    double d_told = 0;
    double d_refused = 0;  // the last time

    std::mutex m_lock;  // for what follows
    std::condition_variable m_hasWork, m_hasEnded;
    std::deque<Job*> l_jobs;
    double d_deadline = 0;    // of what runs; 0: nothing does
    bool b_isSought = false;  // it was lost, and isn't found yet
    bool b_isEnding = false, b_isOver = false;

    std::thread m_thread, m_watch;
};
