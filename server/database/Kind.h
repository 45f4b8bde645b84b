#pragma once

#include <exception>
#include <memory>
#include <string>
#include <vector>

namespace soci {
class session;
}

// What SQLite and PostgreSQL do each in its own way. All but Interrupt is for the database's thread.
class DatabaseKind {
public:
    // What a failure says, told by its code: the sentences differ from one version to the next.
    enum class Trouble {
        None,
        Work,     // only this work can't be done
        Rival,    // another server was in the way: the same may succeed now
        Refused,  // not now: it is locked, full or too slow
        Lost,     // nobody is there
        Damaged   // what is there can't be read
    };

    // What has to be there before the first work.
    struct Needs {
        std::vector<std::string> l_tables;
        std::string s_name;  // of this server: only one may bear it at a time; empty: it needs none
    };
    struct NameTaken : std::exception {};

    virtual ~DatabaseKind() = default;

    virtual std::unique_ptr<soci::session> Open(const Needs& needs) = 0;
    virtual const char* Begin() const = 0;
    virtual void SetSurely(soci::session& session, bool isSurely) = 0;  // each begins with true
    // Without a session: it failed to open.
    virtual Trouble Judge(const std::exception& error, soci::session* session) = 0;
    // Renames a damaged database, so that the next call of Open begins a new one. False: it stays, for its owner to
    // repair.
    virtual bool Replace(const std::string& why) = 0;
    virtual std::string Name() const = 0;  // for messages

    // From any thread: what runs fails soon.
    virtual void Interrupt() = 0;
    virtual void Close(std::unique_ptr<soci::session> session) = 0;
};
