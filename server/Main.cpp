#include "engine/base/Log.h"
#include "server/Server.h"

int main(int count, char** words) {
    int exitCode = 0;
    const std::optional<ServerOptions> options = ServerOptions::Parse(count, words, exitCode);
    if (!options) return exitCode;
    try {
        if (!Server::TakeFolder(*options)) {
            if (options->b_isOwn) return 0;  // of many that start at once one remains
            Log::Error("server: a game on this machine runs its own: end the game first");
            return 1;
        }
        Server(*options).Run();
    } catch (const std::exception& error) {
        Log::Error("server: {}", error.what());
        return 1;
    }
    return 0;
}
