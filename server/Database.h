#pragma once

#include "server/Task.h"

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

namespace soci {
class session;
}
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
class Database {
public:
    // No connection to it now. It is found again by itself.
    struct Unavailable : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    // Surely: on the disk before Run comes back. Loosely: a power cut may take the last ones.
    enum class Kept { Surely, Loosely };

    // "sqlite3://FILE", "postgresql://USER@HOST/NAME" or "postgresql://host=... dbname=...".
    Database(Loop& loop, std::string address);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    // Does what waits, then nothing more.
    void End();

    // Statements that may run each time the database is found: "create table if not exists ...". Columns of the
    // kinds text, bigint and "double precision" work everywhere. Before the first Run.
    void AddTables(std::vector<std::string> statements);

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

    bool IsThere() const { return b_isThere; }  // as of the last work

private:
    struct Job {
        Database& m_database;
        Kept m_kept;
        std::function<void(soci::session&)> m_work;
        std::exception_ptr m_exception;
        std::coroutine_handle<> m_waiting;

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
    void Serve();
    std::vector<Job*> TakeJobs();
    bool TryTogether(const std::vector<Job*>& jobs);
    void Do(Job& job);
    void Try(Job& job);
    void Connect();
    void MakeTables();
    void SetKept(Kept kept);
    void CheckConnection();

    Loop& m_loop;
    const std::string s_address;
    const bool b_isSqlite;
    std::vector<std::string> l_tables;
    std::atomic<bool> b_isThere = false;

    // The database's thread only.
    std::unique_ptr<soci::session> m_session;
    Kept m_kept = Kept::Surely;
    double d_nextTry = 0;

    std::mutex m_lock;  // for what follows
    std::condition_variable m_hasWork;
    std::deque<Job*> l_jobs;
    bool b_isEnding = false;

    std::thread m_thread;
};
