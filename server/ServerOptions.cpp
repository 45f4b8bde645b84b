#include "server/ServerOptions.h"

#include <fmt/format.h>

#include <charconv>
#include <cstdio>
#include <stdexcept>

namespace {

constexpr const char* HELP = R"(Joins games: rooms for matches, and accounts. Options:
  --own FOLDER        for the games of this machine; started by them, ends after them
  --home FOLDER       for the games of a home, until it is ended
  --port N            7350 unless told; on all addresses of this machine
  --database ADDRESS  sqlite3://FILE or postgresql://USER@HOST/NAME, the same for all servers that work together
  --address ADDRESS   under which clients find this server's rooms: wss://a.example/rooms
  --certificate FILE  speaks TLS, with the private key in the file of
  --key FILE
  --proxies ADDRESSES machines between clients and this server whose header "Forwarded" is believed: 10.0.0.0/8,::1
)";

constexpr int USUAL_PORT = 7350;

std::string DatabaseIn(const std::filesystem::path& folder) { return "sqlite3://" + (folder / "server.db").string(); }

int ToPort(const std::string& text) {
    int port = 0;
    const auto [end, code] = std::from_chars(text.data(), text.data() + text.size(), port);
    if (code != std::errc() || end != text.data() + text.size() || port < 0 || port > 65535) {
        throw std::runtime_error("--port needs a number up to 65535, not '" + text + "'");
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
        if (options.m_folder.empty()) throw std::runtime_error("--database or --home is missing: see --help");
        options.s_database = DatabaseIn(options.m_folder);
    }
    if (options.m_listener.s_certificate.empty() != options.m_listener.s_key.empty()) {
        throw std::runtime_error("--certificate and --key belong together");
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
                std::fputs(HELP, stdout);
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
