#include "server/Server.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/FolderLock.h"
#include "engine/data/Resources.h"
#include "game/rules/tuning/GameTuning.h"
#include "game/rules/tuning/MaxScore.h"
#include "server/database/Sqlite.h"
#include "server/rooms/ClientSession.h"

#include <unistd.h>

#include <cerrno>
#include <cstring>

namespace {

constexpr double IDLE_TIMEOUT = 10;   // a game's own server ends this many seconds after its last connection and room
constexpr double STOP_TIMEOUT = 600;  // maximum seconds for running matches after the request to stop
constexpr double CERTIFICATE_CHECK_INTERVAL = 6 * 3600;  // seconds
constexpr double PREVIOUS_SERVER_TIMEOUT = 15;  // seconds in which a previous server of the same game must have ended

std::string GameProfileText() {
    const auto file = Resources::FindFile("config/gameProfile.json");
    const std::optional<std::string> text = file ? Files::Read(*file) : std::nullopt;
    if (!text) throw std::runtime_error("assets/config/gameProfile.json is missing: reinstall the game");
    return *text;
}

int MaxScoreOfSettings() {
    if (GameTuning::Instance().ReadStoredValues()) return MaxScore();
    throw std::runtime_error("assets/config/gameSettings.json is missing: reinstall the game");
}

// A single server may have kept accounts in its folder before it moved to a shared database. systemd names the folder
// of a service in this variable.
std::filesystem::path FindEarlierAccounts(const ServerOptions& options) {
    const char* const ofService = std::getenv("STATE_DIRECTORY");
    const std::filesystem::path folder =
        options.m_folder.empty() && ofService ? std::filesystem::path(ofService) : options.m_folder;
    const std::filesystem::path file = folder / "server.db";
    const bool isEarlier = !folder.empty() && options.s_database != "sqlite3://" + file.string();
    return isEarlier && Sqlite::HasRows(file, "accounts") ? file : std::filesystem::path();
}

Task<> RemoveScoreIn(Loop& loop, Database& database, std::string who, std::string& result,
                     std::exception_ptr& failure) {
    Scores scores(database, MaxScoreOfSettings());
    try {
        result = co_await scores.Remove(std::move(who));
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    loop.Stop();
}

}  // namespace

std::string Server::RemoveScore(const ServerOptions& options) {
    if (options.HasOwnDatabase() && !Files::Exists(options.m_folder / "server.db")) {
        throw std::runtime_error("there is no database in " + options.m_folder.string());
    }
    Loop loop;
    Database database(loop, options.s_database);
    database.AddTables(Accounts::CreateStatements());
    std::string result;
    std::exception_ptr failure;
    loop.Post([&] { RemoveScoreIn(loop, database, options.s_removedScore, result, failure); });
    loop.Run();
    if (failure) std::rethrow_exception(failure);
    return result;
}

bool Server::LockFolder(const ServerOptions& options) {
    if (options.m_folder.empty()) return true;
    if (const std::error_code error = Files::MakePrivateFolder(options.m_folder)) {
        throw std::runtime_error("can't create the folder " + options.m_folder.string() + ": " + error.message());
    }
    if (access(options.m_folder.c_str(), W_OK) != 0) {
        throw std::runtime_error("can't write to the folder " + options.m_folder.string() + ": " +
                                 std::strerror(errno));
    }
    static FolderLock lock;  // until the process ends
    const double end = Loop::Now() + (options.b_isPlayersServer ? 0 : PREVIOUS_SERVER_TIMEOUT);
    while (!lock.TryAcquire(options.m_folder)) {
        if (Loop::Now() >= end) return false;
        usleep(100'000);
    }
    return true;
}

Server::Server(ServerOptions options)
    : m_options(std::move(options)),
      m_earlierAccounts(FindEarlierAccounts(m_options)),
      m_listener(m_loop, m_limiter, m_options.m_listener),
      m_database(m_loop, m_options.s_database, m_options.b_isPlayersServer),
      m_rooms(m_loop, m_database, RoomsAddress(), m_options.HasOwnDatabase()),
      m_accounts(m_database, m_limiter, GameProfileText(), MaxScoreOfSettings(), m_options.b_isPlayersServer) {
    m_database.AddTables({Secret::CreateStatement()});
    m_database.AddTables(RoomList::CreateStatements());
    m_database.AddTables(Accounts::CreateStatements());
    if (!m_options.HasOwnDatabase()) m_database.ReserveName(RoomsAddress());
    if (!m_earlierAccounts.empty()) m_database.RequireRows("accounts");
    m_listener.Serve("/health", [this](WebRequest request) { return AnswerHealth(std::move(request)); });
    m_listener.Serve("/v1/", [this](WebRequest request) { return m_accounts.Answer(std::move(request)); });
    using Owner = ClientSession::Owner;
    const auto acceptAt = [this](Owner owner) {
        return [this, owner](Connection& client) { ClientSession::Accept(m_rooms, m_limiter, client, owner); };
    };
    m_listener.ServeSockets("/rooms", acceptAt(m_options.IsAtHome() ? Owner::Player : Owner::Operator));
    if (m_options.IsAtHome()) m_home.emplace(m_loop, m_limiter, m_rooms, acceptAt(Owner::Friend));
    m_loop.OnSignal([this] { Stop(); });
    // Without a certificate, the server ends with its terminal.
    if (!m_options.m_listener.s_certificateFile.empty()) {
        m_loop.OnHangup([this] { m_listener.ReadCertificateAgain(); });
        m_loop.Every(CERTIFICATE_CHECK_INTERVAL, [this] { m_listener.WarnAboutCertificate(); });
    }
}

// The address for clients on this machine.
std::string Server::Address(const char* scheme) const {
    const bool isSecure = !m_options.m_listener.s_certificateFile.empty();
    return fmt::format("{}{}://127.0.0.1:{}", scheme, isSecure ? "s" : "", m_listener.Port());
}

std::string Server::RoomsAddress() const {
    return m_options.s_address.empty() ? Address("ws") + "/rooms" : m_options.s_address;
}

void Server::Run() {
    m_rooms.Start();
    m_loop.Every(60, [this] { m_limiter.CleanUp(); });
    d_idleSince = d_gameSeenAt = Loop::Now();
    if (m_options.b_isPlayersServer) m_loop.Every(0.5, [this] { WatchForIdleness(); });
    Begin();
    m_loop.Run();
    m_database.End();
    m_loop.RunWaiting();
    if (s_failure.empty()) return;
    if (m_database.IsDamaged() || m_database.LacksRows()) throw UnusableDatabase(s_failure);
    throw std::runtime_error(s_failure);
}

// Written when the server can answer requests.
Task<> Server::Begin() {
    while (!b_isReady && !b_isEnding) {
        try {
            co_await m_rooms.GetSecret();
            b_isReady = true;
        } catch (const std::exception&) {  // the database isn't available yet
        }
        s_failure = b_isReady ? "" : FindFailure();
        if (!s_failure.empty()) {
            m_loop.Stop();
            co_return;
        }
        if (!b_isReady) co_await m_loop.Sleep(0.5);
    }
    if (!b_isReady) co_return;
    Announce();
    m_accounts.Start();
}

// Errors that don't disappear by waiting. A game's own server replaces a damaged database, and the player's record
// restores the account. A server of several players doesn't: it can't tell which records are correct.
std::string Server::FindFailure() const {
    if (m_database.IsNameTaken()) {
        return "another server of this database already has the address " + RoomsAddress() +
               ": give each server its own with --address";
    }
    if (m_database.LacksRows()) {
        return fmt::format(
            "{} has no accounts yet, but {} does: copy them (server/README.md, \"Several servers\"), or move that file "
            "away to start without them",
            m_database.Name(), m_earlierAccounts.string());
    }
    if (m_database.IsDamaged()) {
        if (const std::string obstacle = m_database.AccessProblem(); !obstacle.empty()) return obstacle;
        return m_database.Name() +
               " is damaged, and was left unchanged: restore a backup, or move it away to start without accounts";
    }
    return {};
}

void Server::Announce() {
    Log::Info("server: listening on {}{}", m_listener.Address(),
              m_options.b_isPlayersServer ? "" : " (all network interfaces)");
    if (m_options.m_folder.empty()) return;
    if (const std::error_code error = Files::Replace(m_options.m_folder / "address", Address("http"))) {
        Log::Error("server: can't write the file \"address\", so games on this machine won't find it: {}",
                   error.message());
    }
}

void Server::WatchForIdleness() {
    const double now = Loop::Now();
    if (m_listener.Count() > 0) d_gameSeenAt = now;
    if (m_listener.Count() > 0 || m_rooms.Count() > 0) d_idleSince = now;
    // Friends may finish their match after the last game of this computer has ended, but not keep the server forever.
    const double timeout = m_rooms.HasMatches() ? 2 * STOP_TIMEOUT : STOP_TIMEOUT;
    if (now - d_idleSince >= IDLE_TIMEOUT || now - d_gameSeenAt >= timeout) End();
}

Task<WebAnswer> Server::AnswerHealth(WebRequest request) {
    // Without the database nobody can begin a match, but players can return to a running one.
    const bool canPlay = m_database.IsAvailable() || m_rooms.HasMatches();
    const bool isOpen = b_isReady && !b_isEnding && m_rooms.TakesNewPlayers() && canPlay;
    WebAnswer answer{
        isOpen ? 200 : 503,
        fmt::format(R"({{"ok":{},"version":"{}","rooms":{},"players":{},"database":"{}","certificate":"{}"}})", isOpen,
                    s_version, m_rooms.Count(), m_rooms.CountPlayers(), m_database.StateName(),
                    m_listener.CertificateState())};
    answer.b_isDelayed = !m_options.b_isPlayersServer && !request.m_client->Allow(Action::Anonymous);
    co_return answer;
}

// Running matches may finish. A second signal doesn't wait for them; the next one ends the process.
void Server::Stop() {
    m_rooms.Close();
    m_loop.OnSignal([this] { End(); });
    if (!WaitsForMatches()) {
        Log::Info("server: stopping");
        End();
        return;
    }
    Log::Info("server: stopping after the last match, in {:.0f} minutes at the latest; signal again to stop now",
              STOP_TIMEOUT / 60);
    m_loop.After(STOP_TIMEOUT, [this] { End(); });
    m_loop.Every(0.5, [this] {
        if (!WaitsForMatches()) End();
    });
}

// The system creates this file when it begins to shut down. From then on nobody can log in, so a server that waits
// would look like a machine that hangs.
bool Server::WaitsForMatches() const {
    const char* const trial = std::getenv(SHUTDOWN_FILE_VARIABLE);
    return m_rooms.HasMatches() && !Files::Exists(trial ? trial : "/run/nologin");
}

// First removes the address file, then closes the port.
Task<> Server::End() {
    if (std::exchange(b_isEnding, true)) co_return;
    if (!m_options.m_folder.empty()) {
        std::error_code ignored;
        std::filesystem::remove(m_options.m_folder / "address", ignored);
    }
    m_listener.StopAccepting();
    co_await m_rooms.HandOver();
    co_await m_rooms.List().Leave();
    m_loop.Stop();
}
