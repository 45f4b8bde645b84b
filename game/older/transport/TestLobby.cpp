/*
 * Brings players together through a match service and loads the play scene for them when all are
 * ready. StartMultiplayer joins the first match listed or creates one; from then on OnFrame passes
 * polled events to HandleEvent. Clients send "ready" to the host, which keeps the players' state
 * in d_ready and answers with "start" once CheckReady is satisfied. Quit resets the state, after
 * which a new match can begin.
 */
#include "game/older/transport/TestLobby.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/scene/Scenes.h"
#include "game/older/transport/RoomMatchService.h"

REGISTER_COMPONENT(mptest_lobby);
REGISTER_COMPONENT(mptest_lobbyPlayer);
REGISTER_COMPONENT(mptest);
REGISTER_COMPONENT(NetworkManagerLogger);
REGISTER_COMPONENT(NetworkPlayerLogger);

namespace {

constexpr const char *READY = "ready", *START = "start";
constexpr const char* PLAY_SCENE = "Trials";

// A new player isn't ready yet; when all are ready, the match starts again.
void Play() {
    // Play can be called again while the scene is there, so the check keeps it from being loaded
    // twice.
    if (!Scenes::IsLoaded(PLAY_SCENE)) Scenes::Load(PLAY_SCENE, LoadMode::Added);
}

}  // namespace

void mptest_lobby::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(self);
    FIELD(_isMatchmaking, {.readOnly = true});
    binder.Method("StartMatchMaker", this, &mptest_lobby::StartMatchMaker);
    binder.Method("StartMultiplayer", this, &mptest_lobby::StartMultiplayer);
    binder.Method("QuitHost", this, &mptest_lobby::QuitHost);
    binder.Method("QuitClient", this, &mptest_lobby::QuitClient);
    binder.Method("ForceStart", this, &mptest_lobby::ForceStart);
    binder.Method("Status", this, &mptest_lobby::Status);
}

void mptest_lobby::OnCreate() {
    Instance = this;
    if (!m_service) m_service = std::make_unique<RoomMatchService>();
}

void mptest_lobby::OnDestroy() {
    if (Instance.Get() == this) Instance = nullptr;
    s_status = "Offline";
}

// --- finding each other

void mptest_lobby::StartMatchMaker() { _isMatchmaking = true; }

void mptest_lobby::ListMatches(IMatchService::Listed done) { m_service->List("", 0, std::move(done)); }

void mptest_lobby::StartMultiplayer() {
    StartMatchMaker();
    ListMatches([this](bool, const std::vector<IMatchService::Match>& matches) {
        // A failed listing is empty too, so it also leads to creating a match.
        if (matches.empty()) return CreateMatch("match_name");
        JoinMatch(matches.front().i_networkID);
    });
}

void mptest_lobby::JoinMatch(uint64_t networkID) {
    m_service->Join(networkID, 0, [this](const auto& error, const auto& relay) { OnMatchJoined(error, relay); });
}

void mptest_lobby::CreateMatch(const std::string& name) {
    m_service->Create(name, 0, [this](const auto& error, const auto& relay) { OnMatchCreate(error, relay); });
}

void mptest_lobby::OnMatchCreate(const std::string& error, const IMatchService::RelayAddress& relay) {
    // Logged before the check, so it appears for success and failure alike. The error level marks
    // no failure here; the other hooks use it as well.
    Log::Error("OnMatchCreate");
    if (!error.empty()) return;
    _currentMatchID = relay.i_networkID;
    b_isHost = true;
    s_status = "Hosting: " + relay.s_address;
    m_service->Open(relay, true);
    // Key 0 stands for the host itself; clients come in under their connection numbers. This and
    // b_isHost must be set before OnClientEnterLobby, which leads to SendReady and marks key 0 as
    // ready; done later, the assignment would undo that.
    d_ready = {{0, false}};
    if (self) self->OnClientEnterLobby(true);
}

void mptest_lobby::OnMatchJoined(const std::string& error, const IMatchService::RelayAddress& relay) {
    Log::Error("OnMatchJoined");
    if (!error.empty()) {
        s_status = "Cient error : " + error;
        return;
    }
    b_isHost = false;
    s_status = "Client" + relay.s_address;
    // A client enters the lobby only when the Connected event queued by Open is polled.
    m_service->Open(relay, false);
}

// --- in the lobby

void mptest_lobby::OnFrame() {
    IMatchService::Event event;
    while (m_service->Poll(event)) HandleEvent(event);
}

void mptest_lobby::HandleEvent(const IMatchService::Event& event) {
    using Kind = IMatchService::Event::Kind;
    if (event.m_kind == Kind::Connected) {
        Log::Error("{} {}", b_isHost ? "OnLobbyServerConnect" : "OnLobbyClientConnect", event.i_connection);
        // A newcomer holds up the start until their "ready" arrives.
        if (b_isHost)
            d_ready[event.i_connection] = false;
        else if (self)
            self->OnClientEnterLobby(true);
    } else if (event.m_kind == Kind::Disconnected) {
        Log::Error("{} {}", b_isHost ? "OnLobbyServerDisconnect" : "OnLobbyClientDisconnect", event.i_connection);
        d_ready.erase(event.i_connection);
        if (!b_isHost) s_status = "Offline";
    } else if (event.m_kind == Kind::Data && event.s_text == READY && b_isHost) {
        d_ready[event.i_connection] = true;
        CheckReady();
    } else if (event.m_kind == Kind::Data && event.s_text == START && !b_isHost) {
        Play();
    }
}

void mptest_lobby::SendReady() {
    if (!b_isHost) {
        m_service->Send(1, READY);
        return;
    }
    d_ready[0] = true;
    CheckReady();
}

void mptest_lobby::CheckReady() {
    // The host alone can be ready too, so the size also decides: {0: true} waits, {0: true, 2:
    // false} waits, {0: true, 2: true} starts.
    const bool areReady = std::ranges::all_of(d_ready, [](const auto& player) { return player.second; });
    if (!areReady || d_ready.size() < 2) return;  // at least two players
    Log::Error("OnAllReady");
    ForceStart();
}

void mptest_lobby::ForceStart() {
    for (const auto& [connection, isReady] : d_ready) {
        // Key 0 is skipped, as the host starts itself through Play below. On a client nothing is
        // sent and only its own scene loads.
        if (b_isHost && connection != 0) m_service->Send(connection, START);
    }
    Play();
}

// --- leaving

void mptest_lobby::QuitHost() {
    _disconnectServer = _isMatchmaking;
    Quit("OnStopHost");
}

void mptest_lobby::QuitClient() { Quit("OnStopClient"); }

void mptest_lobby::Quit(const char* hook) {
    // Outside a match the callback runs at once with an error, which is ignored, so the state is
    // reset either way.
    m_service->LeaveMatch([this, hook](const std::string&) {
        Log::Error("{}", hook);
        // Also discards the events queued on leaving, so HandleEvent doesn't see them after the
        // reset.
        m_service->Close();
        _isMatchmaking = _disconnectServer = b_isHost = false;
        _currentMatchID = 0;
        d_ready.clear();
        s_status = "Offline";
    });
}

// --- players

void mptest_lobbyPlayer::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Method("OnClickReady", this, &mptest_lobbyPlayer::OnClickReady);
}

void mptest_lobbyPlayer::OnClientEnterLobby(bool isLocal) {
    Log::Error("OnClientEnterLobby {}", isLocal ? "True" : "False");
    if (isLocal) SendReadyToBeginMessage();
}

void mptest_lobbyPlayer::OnStartAuthority() {
    Log::Error("OnStartAuthority");
    SendReadyToBeginMessage();
}

void mptest_lobbyPlayer::OnPlayerListChanged(int index) { Log::Error("OnPlayerListChanged {}", index); }

void mptest_lobbyPlayer::SendReadyToBeginMessage() {
    if (mptest_lobby::Instance) mptest_lobby::Instance->SendReady();
}

void mptest::OnCreate() {
    // Counts up from 1 and never goes back, so a destroyed player's key isn't given to a new one.
    static int lastID = 0;
    players[std::to_string(++lastID)] = this;
}

void mptest::OnDestroy() {
    // Entries whose player no longer exists are removed along with this one.
    std::erase_if(players, [this](const auto& player) { return player.second.Get() == this || !player.second; });
}

void NetworkManagerLogger::OnClientConnect(const std::string& address, int connection) {
    Log::Error("OnClientConnect{}, {}", address, connection);
}
