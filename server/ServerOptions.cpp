#include "server/ServerOptions.h"

#include "engine/base/Build.h"

#include <fmt/format.h>

#include <charconv>
#include <cstdio>
#include <stdexcept>

namespace {

constexpr const char* HELP = R"(Game server of Veldaria: rooms for multiplayer matches, and the players' accounts.

Usage: {0} --home FOLDER [OPTION]...
       {0} --database ADDRESS [OPTION]...

  --home FOLDER        keep all data in FOLDER (in an SQLite database, unless --database is given)
  --database ADDRESS   sqlite3://FILE or postgresql://USER@HOST/NAME; servers with the same database work together
  --port PORT          port to listen on, on all network interfaces (default: 7350)
  --address URL        public URL of this server's rooms, such as wss://a.example/rooms; required when several
                       servers share a database
  --certificate FILE   TLS certificate chain (PEM); enables TLS
  --key FILE           private key of the certificate (PEM)
  --proxies NETWORKS   load balancers whose "Forwarded" header is trusted, such as 10.0.0.0/8,::1
  --own FOLDER         for a single machine: started by the game, stops 10 s after the last game disconnects
  --help               show this help
  --version            show the version

SIGTERM and SIGINT stop the server after its last room has closed; a second signal stops it now.
Exit status: 0 stopped, 1 failed, 2 invalid options, 3 damaged database.
)";

constexpr int USUAL_PORT = 7350;

std::string DatabaseIn(const std::filesystem::path& folder) { return "sqlite3://" + (folder / "server.db").string(); }

int ToPort(const std::string& text) {
    int port = 0;
    const auto [end, code] = std::from_chars(text.data(), text.data() + text.size(), port);
    if (code != std::errc() || end != text.data() + text.size() || port < 0 || port > 65535) {
        throw std::runtime_error("--port must be a number from 0 to 65535, not '" + text + "'");
    }
    return port;
}

bool Read(ServerOptions& options, const std::string& name, const std::string& value) {
    if (name == "--own" || name == "--home") {
        options.m_folder = value;
        options.b_isOwn = name == "--own";
    } else if (name == "--port") {
        options.m_listener.i_port = ToPort(value);
    } else if (name == "--database") {
        options.s_database = value;
    } else if (name == "--address") {
        options.s_address = value;
    } else if (name == "--certificate") {
        options.m_listener.s_certificate = value;
    } else if (name == "--key") {
        options.m_listener.s_key = value;
    } else if (name == "--proxies") {
        options.m_listener.m_proxies.Add(value);
    } else {
        return false;
    }
    return true;
}

void Complete(ServerOptions& options) {
    if (options.b_isOwn) {
        options.m_listener.s_address = "127.0.0.1";
        options.m_listener.i_port = 0;
    }
    if (options.s_database.empty()) {
        if (options.m_folder.empty()) throw std::runtime_error("--home or --database is required: see --help");
        options.s_database = DatabaseIn(options.m_folder);
    }
    if (options.m_listener.s_certificate.empty() != options.m_listener.s_key.empty()) {
        throw std::runtime_error("--certificate and --key must be given together");
    }
}

}  // namespace

bool ServerOptions::HasOwnDatabase() const { return !m_folder.empty() && s_database == DatabaseIn(m_folder); }

std::optional<ServerOptions> ServerOptions::Parse(int count, char** words, int& exitCode) {
    ServerOptions options;
    options.m_listener.s_address = "::";
    options.m_listener.i_port = USUAL_PORT;
    try {
        for (int i = 1; i < count; i += 2) {
            const std::string name = words[i];
            if (name == "--help") {
                const std::string program = words[0];
                fmt::print(HELP, program.substr(program.rfind('/') + 1));
                exitCode = 0;
                return {};
            }
            if (name == "--version") {
                std::printf("Veldaria %s\n", Build::Version());
                exitCode = 0;
                return {};
            }
            const std::string value = i + 1 < count ? words[i + 1] : "";
            if (!Read(options, name, value)) throw std::runtime_error("unknown option '" + name + "': see --help");
            if (value.empty()) throw std::runtime_error(name + " needs a value");
        }
        Complete(options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        exitCode = 2;
        return {};
    }
    return options;
}
