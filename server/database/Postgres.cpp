#include "server/database/Postgres.h"

#include <fmt/format.h>
#include <soci/postgresql/soci-postgresql.h>
#include <soci/soci.h>
#include <sys/socket.h>

namespace {

constexpr const char* TABLES_LOCK = "7350";  // any number, the same for all servers
constexpr int NAMES_LOCK = 7350;

// Ends a connection that doesn't come about, instead of waiting for minutes.
std::string Complete(const std::string& address) {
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

Postgres::Postgres(const std::string& address) : s_parameters(Complete(address)) {}

std::unique_ptr<soci::session> Postgres::Open(const Needs& needs) {
    auto session = std::make_unique<soci::session>(soci::postgresql, s_parameters);
    {
        const std::lock_guard lock(m_lock);
        i_socket = PQsocket(PostgresOf(*session));
    }
    try {
        soci::session& sql = *session;
        // A new index may take long; but nobody waits for what others hold.
        sql << "set lock_timeout = '3s'";
        // When this machine fails, its name is free again before it is back.
        sql << "set tcp_keepalives_idle = 5";
        sql << "set tcp_keepalives_interval = 5";
        sql << "set tcp_keepalives_count = 2";
        MakeTables(sql, needs.l_tables);
        if (!needs.s_name.empty()) TakeName(sql, needs.s_name);
        sql << "set statement_timeout = '3s'";
    } catch (...) {
        Close(std::move(session));
        throw;
    }
    return session;
}

void Postgres::MakeTables(soci::session& sql, const std::vector<std::string>& tables) {
    sql << "begin";
    sql << "set local client_min_messages to warning";  // what is there already is no news
    // Two servers that make one table at once would fail.
    sql << "select pg_advisory_xact_lock(" << TABLES_LOCK << ")";
    for (const std::string& statement : tables) sql << statement;
    sql << "commit";
}

// The lock goes with the connection, so a server that fails leaves none behind.
void Postgres::TakeName(soci::session& sql, const std::string& name) {
    try {
        sql << "select pg_advisory_lock(hashtextextended(:name, " << NAMES_LOCK << "))", soci::use(name);
    } catch (const soci::postgresql_soci_error& error) {
        if (error.sqlstate() == "55P03") throw NameTaken();
        throw;
    }
}

void Postgres::SetSurely(soci::session& session, bool isSurely) {
    session << (isSurely ? "set synchronous_commit to on" : "set synchronous_commit to off");
}

DatabaseKind::Trouble Postgres::Judge(const std::exception& error, soci::session* session) {
    if (!session || PQstatus(PostgresOf(*session)) == CONNECTION_BAD) return Trouble::Lost;
    const auto* known = dynamic_cast<const soci::postgresql_soci_error*>(&error);
    const std::string code = known ? known->sqlstate() : "";
    // By the standard's classes and codes.
    const std::pair<const char*, Trouble> troubles[] = {
        {"40001", Trouble::Rival},    // changed meanwhile
        {"40P01", Trouble::Rival},    // two that wait for each other
        {"57014", Trouble::Refused},  // it took too long
        {"55P03", Trouble::Refused},  // somebody holds it
        {"53", Trouble::Refused},     // no room on the disk, in memory, or for another connection
        {"58", Trouble::Refused},     // the system fails it
        {" ", Trouble::Lost},         // there was no answer that could hold a code
        {"57P", Trouble::Lost},       // it is ending
        {"08", Trouble::Lost},        // the connection
        {"25006", Trouble::Lost},     // became a copy that can only be read: another one leads now
        {"42P01", Trouble::Lost},     // a table went away: the next connection makes it
        {"XX001", Trouble::Damaged},  // damaged tables
        {"XX002", Trouble::Damaged},  // damaged indexes
    };
    for (const auto& [start, trouble] : troubles) {
        if (code.starts_with(start)) return trouble;
    }
    return Trouble::Work;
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
