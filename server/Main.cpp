#include "engine/base/CrashReport.h"
#include "engine/base/Log.h"
#include "engine/base/LogFormat.h"
#include "server/Server.h"

#include <sys/stat.h>

// Exit codes, besides 2 for invalid options. veldaria-server.service restarts the server only after the first one.
constexpr int EXIT_CODE_FAILED = 1, EXIT_CODE_UNUSABLE = 3;

int main(int count, char** words) {
    CrashReport::Install();
    umask(077);  // the database, its secret and the log are readable by this user only
    Log::SetTimestamps(true);
    int exitCode = 0;
    const std::optional<ServerOptions> options = ServerOptions::Parse(count, words, exitCode);
    if (!options) return exitCode;
    try {
        if (!options->s_removedScore.empty()) {
            fmt::print("{}\n", Server::RemoveScore(*options));
            return 0;
        }
        if (!Server::LockFolder(*options)) {
            if (options->b_isPlayersServer) return 0;  // if several start at the same time, only one keeps running
            Log::Error("server: {} is in use by another server: stop it, or quit the game that started it",
                       options->m_folder.string());
            return EXIT_CODE_FAILED;
        }
        Server(*options).Run();
    } catch (const Server::UnusableDatabase& error) {
        Log::Error("server: {}", error.what());
        return EXIT_CODE_UNUSABLE;
    } catch (const std::exception& error) {
        Log::Error("server: {}", error.what());
        return EXIT_CODE_FAILED;
    }
    return 0;
}
