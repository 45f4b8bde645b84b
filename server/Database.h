#pragma once

#include "server/Task.h"
#include "server/database/DatabaseBackend.h"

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

// Access to SQLite or PostgreSQL with the same SQL statements, in a separate thread:
//
//   const long long count = co_await database.Run([&](soci::session& sql) {
//       long long found = 0;
//       sql << "select count(*) from rooms where server = :id", soci::use(id), soci::into(found);
//       return found;
//   });
//
// A task is complete when Run returns, and rolled back if it throws. It may run a second time after a conflict with
// another server or task, so it must not change anything but the database. Tasks run in the order of their calls. Pass
// values to statements only with soci::use. Lambdas may capture by reference: the caller waits and keeps the objects
// alive.
//
// If the database is unreachable, locked, full or too slow, Run throws Unavailable within seconds.
class Database {
public:
    // Temporary: the database reconnects automatically.
    struct Unavailable : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    enum class State {
        Unknown,      // not connected yet
        Available,    // connected, and no failure in the last seconds
        Unavailable,  // unreachable, locked, full or too slow
        Damaged       // its content can't be read
    };
    // Full: written to disk before Run returns. Relaxed: the last changes may be lost in a power failure.
    enum class Durability { Full, Relaxed };

    // "sqlite3://FILE", "postgresql://USER@HOST/NAME" or "postgresql://host=... dbname=...". With `mayReplace`, a
    // damaged file is renamed and a new one is created.
    Database(Loop& loop, const std::string& address, bool mayReplace = false);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    // Finishes the queued tasks, then accepts no more.
    void End();

    // Call these before the first Run. The statements run at every connection, so write "create table if not exists
    // ...". Column types that work in both databases: text, bigint and "double precision".
    void AddTables(std::vector<std::string> statements);
    // Only one server of this database may use the name at a time.
    void ReserveName(std::string name) { m_needs.s_name = std::move(name); }
    // Doesn't open the database while this table has no rows, and leaves it unchanged.
    void RequireRows(std::string table) { m_needs.s_filledTable = std::move(table); }

    template <class Work, class Result = std::invoke_result_t<Work, soci::session&>>
    Task<Result> Run(Work work, Durability durability = Durability::Full) {
        static_assert(std::is_trivially_destructible_v<Work>, "capture by reference: see Task.h");
        if constexpr (std::is_void_v<Result>) {
            co_await Job(*this, durability, [&work](soci::session& sql) { work(sql); });
        } else {
            std::optional<Result> result;
            co_await Job(*this, durability, [&](soci::session& sql) { result.emplace(work(sql)); });
            co_return std::move(*result);
        }
    }

    // Call it in a task: seconds since 1970 on the clock of the database, because those of its servers may differ.
    long long Now(soci::session& sql) const;

    const char* StateName() const;
    std::string Name() const { return m_backend->Name(); }  // for messages
    std::string AccessProblem() const { return m_backend->AccessProblem(); }
    bool IsAvailable() const { return m_state == State::Available; }
    bool IsDamaged() const { return m_state == State::Damaged; }
    bool IsNameTaken() const { return b_isNameTaken; }
    bool LacksRows() const { return b_isTableEmpty; }

private:
    using ErrorKind = DatabaseBackend::ErrorKind;

    struct Job {
        Database& m_database;
        Durability m_durability;
        std::function<void(soci::session&)> m_work;
        std::exception_ptr m_exception;
        std::coroutine_handle<> m_waiting;
        double d_queuedAt = 0;

        Job(Database& database, Durability durability, std::function<void(soci::session&)> work)
            : m_database(database), m_durability(durability), m_work(std::move(work)) {}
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
    void Resume(const Job& job);
    void Refuse(Job& job);

    void ProcessJobs();
    std::vector<Job*> TakeJobs();
    void RunBatch(const std::vector<Job*>& jobs);
    ErrorKind RunJob(Job& job);
    void RunTransaction(Job& job);

    void HandleResult(ErrorKind kind, const std::string& why);
    void Connect();
    void SetState(State state, const std::string& why);

    void SetDeadline(double seconds);
    void RunWatchdog();

    Loop& m_loop;
    const std::unique_ptr<DatabaseBackend> m_backend;
    DatabaseBackend::Needs m_needs;
    std::atomic<State> m_state = State::Unknown;
    std::atomic<bool> b_isNameTaken = false, b_isTableEmpty = false;

    // Used only by the database's thread.
    std::unique_ptr<soci::session> m_session;
    Durability m_durability = Durability::Full;
    bool b_isLogged = false;  // the current problem was logged
    std::string s_loggedProblem;
    double d_loggedAt = 0;
    double d_lastFailure = 0;  // time of the last failure

    std::mutex m_lock;  // protects the members below
    std::condition_variable m_hasWork, m_hasEnded;
    std::deque<Job*> l_jobs;
    double d_deadline = 0;          // of the running task; 0: none is running
    bool b_isReconnecting = false;  // the connection was lost and not yet restored
    bool b_isEnding = false, b_isOver = false;

    std::thread m_thread, m_watchdog;
};
