#pragma once

#include <exception>
#include <memory>
#include <string>
#include <vector>

namespace soci {
class session;
}

// The differences between SQLite and PostgreSQL. All functions except Interrupt are called by the database's thread.
class DatabaseBackend {
public:
    // The meaning of an error, derived from its code because messages differ between versions.
    enum class ErrorKind {
        None,
        TaskError,  // only this task fails
        Conflict,   // conflict with another server: repeating may succeed
        Refused,    // temporarily locked, full or too slow
        Lost,       // no connection
        Damaged     // its content can't be read
    };

    // What Open must set up before the first task runs.
    struct Needs {
        std::vector<std::string> l_tables;
        std::string s_name;         // this server's name, which only one server may use at a time; empty: not needed
        std::string s_filledTable;  // must have rows already, otherwise nothing is created; empty: not needed
    };
    struct NameTaken : std::exception {};
    struct TableEmpty : std::exception {};

    virtual ~DatabaseBackend() = default;

    virtual std::unique_ptr<soci::session> Open(const Needs& needs) = 0;
    virtual const char* Begin() const = 0;
    virtual const char* SelectNow() const = 0;  // the seconds since 1970 on the database's clock
    virtual void SetDurable(soci::session& session, bool isDurable) = 0;  // initially true: commits wait for the disk
    // Null session: it could not be opened.
    virtual ErrorKind Classify(const std::exception& error, soci::session* session) = 0;
    // Renames a damaged database, so that the next call of Open creates a new one. Returns false if it is left for its
    // operator to repair.
    virtual bool ReplaceDamaged(const std::string& why) = 0;
    virtual std::string Name() const = 0;  // for messages
    // Why the database can't be used although its content may be fine, and what to do; usually empty. Callable from any
    // thread.
    virtual std::string AccessProblem() const { return {}; }

    // Callable from any thread: makes the running statement fail.
    virtual void Interrupt() = 0;
    virtual void Close(std::unique_ptr<soci::session> session) = 0;

protected:
    static void CreateTables(soci::session& sql, const Needs& needs);  // call it in a transaction
};
