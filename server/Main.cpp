#include "engine/base/Log.h"
#include "engine/base/LogFormat.h"
#include "server/Server.h"

#include <sys/stat.h>

// Beside 2, for invalid options. veldaria-server.service restarts the server after the first one only.
constexpr int FAILED = 1, DAMAGED = 3;

int main(int count, char** words) {
    umask(077);  // the database, its secret and the log are for this user alone
    Log::SetTimestamps(true);
    int exitCode = 0;
    const std::optional<ServerOptions> options = ServerOptions::Parse(count, words, exitCode);
    if (!options) return exitCode;
    try {
        if (!Server::TakeFolder(*options)) {
            if (options->b_isOwn) return 0;  // of several that start at once, one remains
            Log::Error("server: {} is in use by another server: stop it, or quit the game that started it",
                       options->m_folder.string());
            return FAILED;
        }
        Server(*options).Run();
    } catch (const Server::DamagedDatabase& error) {
        Log::Error("server: {}", error.what());
        return DAMAGED;
    } catch (const std::exception& error) {
        Log::Error("server: {}", error.what());
        return FAILED;
    }
    return 0;
}
