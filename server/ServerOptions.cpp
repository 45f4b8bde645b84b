#include "server/ServerOptions.h"

#include "engine/base/CommandLine.h"

#include <fmt/format.h>

#include <cstdio>
#include <regex>
#include <stdexcept>

namespace {

constexpr const char* HELP = R"(Game server of Veldaria: rooms for multiplayer matches, and the players' accounts.

Usage: {0} --home FOLDER [OPTION]...
       {0} --database ADDRESS [OPTION]...

  --home FOLDER        keep all data in FOLDER (in an SQLite database, unless --database is given)
  --database ADDRESS   sqlite3://FILE or postgresql://USER@HOST/NAME; servers with the same database work together
  --port PORT          port to listen on, on all network interfaces (default: 7350)
  --address URL        public URL of this server's rooms, such as wss://a.example:7350/rooms; required when several
                       servers share a database
  --certificate FILE   TLS certificate chain (PEM); enables TLS. SIGHUP reads it and the key again
  --key FILE           private key of the certificate (PEM)
  --proxies NETWORKS   load balancers that tell the client's address in a header, such as 10.0.0.0/8,fd00::/8
  --proxy-header NAME  the header that they write: Forwarded (default) or X-Forwarded-For; the other is ignored
  --own FOLDER         for a single machine: started by the game, stops 10 s after the last game disconnects; friends in
                       a room may stay for ten minutes, and finish their match
  --remove-score NAME  remove the best score of the player with this name, and end; also while the server runs
  --help               show this help
  --version            show the version

SIGTERM and SIGINT stop the server when no match is running, in ten minutes at the latest; a second signal stops it now.
Exit status: 0 stopped, 1 failed, 2 invalid options, 3 unusable database.
)";

constexpr int DEFAULT_PORT = 7350;

std::string DatabaseIn(const std::filesystem::path& folder) { return "sqlite3://" + (folder / "server.db").string(); }

// Other servers send players to this address, so a wrong one would be noticed late.
void ReadAddress(const std::string& text, std::string& address) {
    static const std::regex ROOMS_ADDRESS("wss?://[^/?#@ ]+/([^?# ]*/)?rooms");
    if (!std::regex_match(text, ROOMS_ADDRESS)) {
        throw std::runtime_error("'" + text + "' isn't an address like wss://a.example:7350/rooms");
    }
    address = text;
}

void AddOptions(CommandLine& line, ServerOptions& options) {
    const auto readFolder = [&options](bool isOwn) {
        return [&options, isOwn](const std::string& folder) {
            options.m_folder = folder;
            options.b_isPlayersServer = isOwn;
        };
    };
    Listener::Options& listener = options.m_listener;
    line.Add("--home", readFolder(false));
    line.Add("--own", readFolder(true));
    line.Add("--database", options.s_database);
    line.Add("--port", listener.i_port, 0, 65535);
    line.Add("--address", [&options](const std::string& text) { ReadAddress(text, options.s_address); });
    line.Add("--certificate", listener.s_certificateFile);
    line.Add("--key", listener.s_key);
    line.Add("--proxies", [&listener](const std::string& networks) { listener.m_proxies.Add(networks); });
    line.Add("--proxy-header", [&listener](const std::string& name) { listener.m_proxies.SetHeader(name); });
    line.Add("--remove-score", options.s_removedScore);
}

void Complete(ServerOptions& options) {
    if (options.b_isPlayersServer) {
        options.m_listener.s_address = "127.0.0.1";
        options.m_listener.i_port = 0;
    }
    if (options.s_database.empty()) {
        if (options.m_folder.empty()) throw std::runtime_error("--home or --database is required: see --help");
        options.s_database = DatabaseIn(options.m_folder);
    }
    if (options.m_listener.s_certificateFile.empty() != options.m_listener.s_key.empty()) {
        throw std::runtime_error("--certificate and --key must be given together");
    }
}

}  // namespace

bool ServerOptions::HasOwnDatabase() const { return !m_folder.empty() && s_database == DatabaseIn(m_folder); }

// Public servers need at least one of these options.
bool ServerOptions::IsAtHome() const {
    return HasOwnDatabase() && s_address.empty() && m_listener.s_certificateFile.empty() &&
           m_listener.m_proxies.IsEmpty();
}

std::optional<ServerOptions> ServerOptions::Parse(int count, char** words, int& exitCode) {
    ServerOptions options;
    options.m_listener.s_address = "::";
    options.m_listener.i_port = DEFAULT_PORT;
    CommandLine line([program = std::string(words[0])] {
        fmt::print(HELP, program.substr(program.rfind('/') + 1));
        return 0;
    });
    AddOptions(line, options);
    if (!line.Read(count, words, exitCode)) return {};
    try {
        Complete(options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        exitCode = 2;
        return {};
    }
    return options;
}
