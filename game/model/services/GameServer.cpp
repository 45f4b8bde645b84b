#include "game/model/services/GameServer.h"

#include "engine/base/AddressScope.h"
#include "engine/base/Build.h"
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Settings.h"
#include "engine/net/Http.h"
#include "engine/net/WebAddress.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Programs.h"
#include "game/model/shell/MainThreadCall.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <thread>
#include <vector>

namespace {

using Time = std::chrono::steady_clock;
constexpr auto START_TIMEOUT = std::chrono::seconds(5);
constexpr auto POLL_INTERVAL = std::chrono::milliseconds(10);
// Time after which to start another server: the first one may have exited because a third one was running, which has
// also exited since.
constexpr auto RESTART_DELAY = std::chrono::milliseconds(500);

struct AddressCallback {
    Ref<const Tracked> m_owner;
    bool b_hasOwner;
    std::function<void(const std::string&)> a_done;
};
std::vector<AddressCallback> l_callbacks;  // of the callers that wait for the current search

// Checks whether a game server answers at the address: another program may be using its port.
bool IsServer(const std::string& address) {
    const WebAddress url(address);
    if (url.s_host != "127.0.0.1") return false;
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_port = htons(static_cast<uint16_t>(url.i_port));
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (socket < 0) return false;
    const timeval second{1, 0};
    setsockopt(socket, SOL_SOCKET, SO_SNDTIMEO, &second, sizeof second);
    setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &second, sizeof second);
    std::string answer(512, '\0');
    ssize_t count = 0;
    const std::string_view question = "GET /health HTTP/1.0\r\n\r\n";
    if (connect(socket, reinterpret_cast<sockaddr*>(&place), sizeof place) == 0 &&
        send(socket, question.data(), question.size(), MSG_NOSIGNAL) > 0) {
        count = recv(socket, answer.data(), answer.size(), 0);
    }
    close(socket);
    // While its database is unavailable, running matches continue.
    const auto has = [&answer](const char* part) { return answer.find(part) != std::string::npos; };
    return count > 0 && has("\"rooms\"") && (has("200 OK") || has("\"database\":\"unavailable\""));
}

// In the folder of this program; an installed server has a longer name.
std::filesystem::path ServerProgram() {
    const std::filesystem::path folder = std::filesystem::path(Build::Program()).parent_path();
    const std::filesystem::path installed = folder / "veldaria-server";
    return Files::Exists(installed) ? installed : folder / "server";
}

std::string FindOrStart(const std::filesystem::path& folder) {
    // In a shared folder, another user may have created it first.
    struct stat state{};
    if (Files::MakePrivateFolder(folder) || stat(folder.c_str(), &state) != 0 || state.st_uid != getuid()) {
        Log::Error("server: can't create its private folder {}", folder.string());
        return {};
    }
    const std::filesystem::path program = ServerProgram();
    const auto end = Time::now() + START_TIMEOUT;
    auto nextStart = Time::now();
    while (Time::now() < end) {
        const std::string address = Files::Read(folder / "address").value_or("");
        if (IsServer(address)) return address;
        if (Time::now() >= nextStart) {
            nextStart = Time::now() + RESTART_DELAY;
            Programs::Start({program.string(), "--own", folder.string()});
        }
        std::this_thread::sleep_for(POLL_INTERVAL);
    }
    Log::Error("server: can't start or reach the server of the folder {}", folder.string());
    return {};
}

void RunCallbacks(const std::string& address) {
    for (const AddressCallback& callback : std::exchange(l_callbacks, {})) {
        if (!callback.b_hasOwner || callback.m_owner) callback.a_done(address);
    }
}

std::filesystem::path Folder() {
    const std::string folder = Settings::Text("server.folder");
    return folder.empty() ? Platform::StandardDataFolder() / "server" : std::filesystem::path(folder);
}

constexpr const char *ID_KEY = "gameServer", *OWN_SERVER = "own";

std::string StoredID() {
    const std::string text = Preferences::Text(ID_KEY), address = Settings::Text("server.address") + " ";
    return text.starts_with(address) ? text.substr(address.size()) : "";
}

WebAddress ConfiguredAddress() { return WebAddress(Settings::Text("server.address")); }

}  // namespace

void GameServer::ShareWithDrivenGames() {
    if (!Settings::Text("server.folder").empty()) return;
    std::error_code error;
    const std::filesystem::path program = ServerProgram();
    const auto built = std::filesystem::last_write_time(program, error).time_since_epoch().count();
    const size_t build = std::hash<std::string>{}(fmt::format("{} {}", program.string(), built));
    const std::string name = fmt::format("veldaria-{}-{:x}", getuid(), build);
    Settings::Set("server.folder", (std::filesystem::temp_directory_path(error) / name).string());
}

bool GameServer::IsOwn() { return Settings::Text("server.address").empty(); }

void GameServer::Find(const Tracked* owner, std::function<void(const std::string&)> done) {
    l_callbacks.push_back({owner, owner != nullptr, std::move(done)});
    if (l_callbacks.size() > 1) return;
    std::string address = Settings::Text("server.address");
    while (address.ends_with('/')) address.pop_back();
    if (Http::IsForcedOffline()) return MainThreadCall::AddCall([] { RunCallbacks(""); });
    if (!address.empty()) return MainThreadCall::AddCall([address] { RunCallbacks(address); });
    std::thread([folder = Folder()] {
        std::string found;
        try {
            found = FindOrStart(folder);
        } catch (const std::exception& error) {
            Log::Error("server: {}", error.what());
        }
        MainThreadCall::AddCall([found] { RunCallbacks(found); });
    }).detach();
}

bool GameServer::IsLocal() { return IsOwn() || ScopeOf(Host()) == AddressScope::ThisMachine; }

// Stored with the address, so that it is known even while the server can't be reached.
std::string GameServer::ID() { return IsOwn() ? OWN_SERVER : StoredID(); }

void GameServer::SetID(const std::string& id) {
    const std::string text = Settings::Text("server.address") + " " + id;
    if (Preferences::Text(ID_KEY) != text) Preferences::SetText(ID_KEY, text);
}

bool GameServer::IsID(std::string_view id) { return id == ID() || id == StoredID(); }

std::string GameServer::Host() { return ConfiguredAddress().s_host; }

std::string GameServer::Name() { return IsLocal() ? OWN_SERVER : Settings::Text("server.address"); }

Ping GameServer::PingServer(const Purpose& purpose) {
    const WebAddress address = ConfiguredAddress();
    return Ping::Port(purpose, address.s_host, address.i_port);
}

std::string GameServer::CommandsAddress(const std::string& address) { return address + "/v1/"; }

std::string GameServer::RoomsAddress(const std::string& address) {
    return (address.starts_with("https:") ? "wss" : "ws") + address.substr(address.find(':')) + "/rooms";
}

void GameServer::FindRoomsAddress(std::function<void(std::string)> done) {
    Find(nullptr, [done = std::move(done)](const std::string& address) {
        done(address.empty() ? address : RoomsAddress(address));
    });
}
