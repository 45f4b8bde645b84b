#include "server/database/Postgres.h"

#include <fmt/format.h>
#include <libpq-fe.h>
#include <soci/postgresql/soci-postgresql.h>
#include <soci/soci.h>
#include <sys/socket.h>

namespace {

constexpr const char* TABLES_LOCK = "7350";  // an arbitrary number, the same for all servers
constexpr int NAMES_LOCK = 7350;

// Limits the time for connecting, which could otherwise take minutes.
std::string AddTimeouts(const std::string& address) {
    std::string rest = address.substr(address.find("://") + 3);
    const size_t equals = rest.find('=');
    const bool isList =
        equals != std::string::npos && equals > 0 && rest.find_first_not_of("abcdefghijklmnopqrstuvwxyz_") == equals;
    std::string whole = isList ? rest : address;
    for (const char* one : {"connect_timeout=3", "tcp_user_timeout=5000"}) {
        const char* const separator = isList ? " " : whole.find('?') == std::string::npos ? "?" : "&";
        whole += separator + std::string(one);
    }
    return whole;
}

PGconn* PostgresOf(soci::session& session) {
    return static_cast<soci::postgresql_session_backend*>(session.get_backend())->conn_;
}

}  // namespace

Postgres::Postgres(const std::string& address) : s_parameters(AddTimeouts(address)) {}

std::unique_ptr<soci::session> Postgres::Open(const Needs& needs) {
    auto session = std::make_unique<soci::session>(soci::postgresql, s_parameters);
    {
        const std::lock_guard lock(m_lock);
        i_socket = PQsocket(PostgresOf(*session));
    }
    try {
        soci::session& sql = *session;
        // Creating an index may take long, but waiting for the locks of others may not.
        sql << "set lock_timeout = '3s'";
        // If this machine fails, its name is released before it has restarted.
        sql << "set tcp_keepalives_idle = 5";
        sql << "set tcp_keepalives_interval = 5";
        sql << "set tcp_keepalives_count = 2";
        MakeTables(sql, needs);
        if (!needs.s_name.empty()) ReserveName(sql, needs.s_name);
        sql << "set statement_timeout = '3s'";
    } catch (...) {
        Close(std::move(session));
        throw;
    }
    return session;
}

void Postgres::MakeTables(soci::session& sql, const Needs& needs) {
    sql << "begin";
    sql << "set local client_min_messages to warning";  // no notices about existing tables
    // Creating the same table from two servers at once would fail.
    sql << "select pg_advisory_xact_lock(" << TABLES_LOCK << ")";
    CreateTables(sql, needs);
    sql << "commit";
}

// The lock belongs to the connection, so a crashed server releases it.
void Postgres::ReserveName(soci::session& sql, const std::string& name) {
    try {
        sql << "select pg_advisory_lock(hashtextextended(:name, " << NAMES_LOCK << "))", soci::use(name);
    } catch (const soci::postgresql_soci_error& error) {
        if (error.sqlstate() == "55P03") throw NameTaken();
        throw;
    }
}

void Postgres::SetDurable(soci::session& session, bool isDurable) {
    session << (isDurable ? "set synchronous_commit to on" : "set synchronous_commit to off");
}

DatabaseBackend::ErrorKind Postgres::Classify(const std::exception& error, soci::session* session) {
    if (!session || PQstatus(PostgresOf(*session)) == CONNECTION_BAD) return ErrorKind::Lost;
    const auto* known = dynamic_cast<const soci::postgresql_soci_error*>(&error);
    const std::string code = known ? known->sqlstate() : "";
    // Error classes and codes of the SQL standard.
    const std::pair<const char*, ErrorKind> kinds[] = {
        {"40001", ErrorKind::Conflict},  // serialization failure
        {"40P01", ErrorKind::Conflict},  // deadlock
        {"57014", ErrorKind::Refused},   // timeout
        {"55P03", ErrorKind::Refused},   // locked
        {"53", ErrorKind::Refused},      // no disk space, memory or free connection
        {"58", ErrorKind::Refused},      // system error
        {" ", ErrorKind::Lost},          // no answer with a code
        {"57P", ErrorKind::Lost},        // shutting down
        {"08", ErrorKind::Lost},         // connection error
        {"25006", ErrorKind::Lost},      // read-only: another server has become the primary one
        {"42P01", ErrorKind::Lost},      // a table is missing: created at the next connection
        {"XX001", ErrorKind::Damaged},   // damaged tables
        {"XX002", ErrorKind::Damaged},   // damaged indexes
    };
    for (const auto& [start, kind] : kinds) {
        if (code.starts_with(start)) return kind;
    }
    return ErrorKind::TaskError;
}

void Postgres::Interrupt() {
    const std::lock_guard lock(m_lock);
    if (i_socket >= 0) shutdown(i_socket, SHUT_RDWR);
}

void Postgres::Close(std::unique_ptr<soci::session> session) {
    {
        const std::lock_guard lock(m_lock);
        i_socket = -1;
    }
    session.reset();
}
