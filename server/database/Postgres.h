#pragma once

#include "server/database/DatabaseBackend.h"

#include <mutex>

class Postgres : public DatabaseBackend {
public:
    explicit Postgres(const std::string& address);

    std::unique_ptr<soci::session> Open(const Needs& needs) override;
    const char* Begin() const override { return "begin"; }
    const char* SelectNow() const override { return "select cast(extract(epoch from now()) as bigint)"; }
    void SetDurable(soci::session& session, bool isDurable) override;
    ErrorKind Classify(const std::exception& error, soci::session* session) override;
    bool ReplaceDamaged(const std::string&) override { return false; }
    std::string Name() const override { return "the PostgreSQL database"; }
    void Interrupt() override;
    void Close(std::unique_ptr<soci::session> session) override;

private:
    static void MakeTables(soci::session& sql, const Needs& needs);
    static void ReserveName(soci::session& sql, const std::string& name);

    const std::string s_parameters;
    std::mutex m_lock;
    int i_socket = -1;
};
