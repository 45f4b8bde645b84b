#include "engine/base/Log.h"
#include "server/Database.h"
#include "server/Listener.h"
#include "server/Loop.h"
#include "server/Secret.h"
#include "server/ServerOptions.h"

namespace {

Task<WebAnswer> AnswerHealth(WebRequest) { co_return WebAnswer{200, R"({"ok":true})"}; }

void Run(const ServerOptions& options) {
    Loop loop;
    Listener listener(loop, options.m_listener);
    Database database(loop, options.s_database);
    database.AddTables({Secret::Table()});
    listener.Serve("/health", AnswerHealth);
    loop.OnSignal([&loop](int) { loop.Stop(); });
    Log::Info("server: port {}", listener.Port());
    loop.Run();
}

}  // namespace

int main(int count, char** words) {
    int exitCode = 0;
    const std::optional<ServerOptions> options = ServerOptions::Parse(count, words, exitCode);
    if (!options) return exitCode;
    try {
        Run(*options);
    } catch (const std::exception& error) {
        Log::Error("server: {}", error.what());
        return 1;
    }
    return 0;
}
