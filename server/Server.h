#pragma once

#include "engine/base/Build.h"
#include "server/Database.h"
#include "server/Listener.h"
#include "server/Loop.h"
#include "server/RateLimiter.h"
#include "server/ServerOptions.h"
#include "server/accounts/Accounts.h"
#include "server/rooms/HomeNetwork.h"
#include "server/rooms/Rooms.h"

// The lifetime of a server: creates its parts and decides when it stops.
class Server {
public:
    struct UnusableDatabase : std::runtime_error {
        using std::runtime_error::runtime_error;
    };

    // For tests: an environment variable with the name of another file than the system's.
    static constexpr const char* SHUTDOWN_FILE_VARIABLE = "VELDARIA_SHUTDOWN_FILE";

    explicit Server(ServerOptions options);

    // Returns false if another server uses this folder.
    static bool LockFolder(const ServerOptions& options);

    void Run();  // throws if it can't start

    // Only removes a player's score from the database, even while servers use it. Returns what was done.
    static std::string RemoveScore(const ServerOptions& options);

private:
    Task<WebAnswer> AnswerHealth(WebRequest request);
    Task<> Begin();
    std::string FindFailure() const;
    void Announce();
    void WatchForIdleness();
    void Stop();
    bool WaitsForMatches() const;
    Task<> End();
    std::string Address(const char* scheme) const;
    std::string RoomsAddress() const;

    const ServerOptions m_options;
    const std::filesystem::path m_earlierAccounts;       // a file that isn't the database; empty: there are none
    const std::string s_version = Build::FullVersion();  // an update replaces the files of a running server
    Loop m_loop;
    RateLimiter m_limiter;
    Listener m_listener;
    Database m_database;
    Rooms m_rooms;
    Accounts m_accounts;
    std::optional<HomeNetwork> m_home;  // unless this server is public
    double d_idleSince = 0, d_gameSeenAt = 0;
    std::string s_failure;  // why it couldn't start
    bool b_isReady = false, b_isEnding = false;
};
