#include "engine/net/RoomClient.h"

#include "engine/base/Callbacks.h"
#include "engine/base/Enums.h"
#include "engine/base/Log.h"
#include "engine/net/RoomClock.h"
#include "engine/net/RoomLink.h"

#include <algorithm>

using Json = RoomLink::Json;

namespace {

constexpr int OLDEST_PROTOCOL = 1, NEWEST_PROTOCOL = 2;
constexpr const char *JOIN_REQUEST = "join", *RETURN_REQUEST = "return", *CREATE_REQUEST = "create";
constexpr const char *BUSY_ERROR = "busy", *UNAVAILABLE_ERROR = "unavailable";  // errors of the server that pass
constexpr int MAX_ROOM_REDIRECTS = 3;  // redirects from server to server until the room is found
constexpr double SILENT_AFTER_SECONDS = 2;
// A server that is replaced doesn't answer for a moment. Seconds until the search ends, for new players and for those
// who have been there, and between two attempts.
constexpr double SEARCH_TIMEOUT = 5, RETURNING_SEARCH_TIMEOUT = 20, MIN_RETRY_DELAY = 0.25, MAX_RETRY_DELAY = 1;
constexpr int MAX_HELLOS = 3;  // a server that accepts connections and closes them again is full, not restarting
// Players who wait for a match open their rooms again: masters at once, the others later, so that they find them. The
// master may reach the next server one attempt after them.
constexpr double MASTER_HEAD_START = MAX_RETRY_DELAY + 1;
// More than any server allows in a room. Another player's could send so many that the game stands still.
constexpr size_t MAX_PLAYERS = 100, MAX_PROPERTIES = 1000;
// Servers delay clients that send too much, and others can make a master write: each time somebody enters or leaves.
// Further writes wait for the server's confirmation, and then only the latest value of each property is sent.
constexpr int MAX_UNCONFIRMED_WRITES = 16;
constexpr size_t HEADER_BYTES = 4;  // header of an event: player (2 bytes), code, type

std::vector<RoomClient*> l_clients;

Json ToJson(const RoomValue& value) {
    return std::visit(
        [](const auto& held) -> Json {
            if constexpr (std::is_same_v<std::decay_t<decltype(held)>, std::monostate>) {
                return nullptr;
            } else {
                return held;
            }
        },
        value);
}

RoomValue ToValue(const Json& json) {
    if (json.is_boolean()) return json.get<bool>();
    if (json.is_number()) return json.get<double>();
    if (json.is_string()) return json.get<std::string>();
    return {};
}

void CheckSize(size_t players, size_t properties) {
    if (players > MAX_PLAYERS || properties > MAX_PROPERTIES) throw std::runtime_error("the room is too large");
}

RoomPlayer ToPlayer(const Json& json) { return {json.at("number").get<int>(), json.at("user").get<std::string>()}; }

}  // namespace

struct RoomClient::Impl {
    RoomClient& m_client;
    Listeners m_listeners;
    std::shared_ptr<bool> m_life = std::make_shared<bool>(true);

    struct Identity {
        std::string s_user, s_key;
    };

    const Purpose* m_purpose = nullptr;
    std::string s_version;
    // Other players' servers learn only the second. It is new for each room, so that they can't pose as this player.
    Identity m_own, m_guest;
    std::string s_visited;   // the other player's server that has or had the latest room; empty: none
    bool b_isGuest = false;  // there, until the room is left
    Identity& Self() { return b_isGuest ? m_guest : m_own; }
    Find a_findServer;
    int i_search = 0;  // generation counter, to ignore what belongs to an earlier search
    double d_searchEnd = 0, d_retryDelay = 0;
    int i_hellos = 0;  // sent during this search

    std::unique_ptr<RoomLink> m_link, m_nextLink;  // the second is used while joining a room that needs another one
    // The newest protocol that the server may understand, and that of the latest room. A room keeps its protocol while
    // the server is updated, and is only found with it.
    int i_serverProtocol = NEWEST_PROTOCOL, i_roomProtocol = NEWEST_PROTOCOL;
    struct Later {
        double d_time = 0;
        std::function<void()> a_call;
    };
    std::vector<Later> l_delayedCalls;
    bool b_isJoinCancelled = false;
    std::function<void(Failure, const std::string&)> Listeners::* m_failed = nullptr;
    int i_redirects = 0;
    const char* s_joinRequest = JOIN_REQUEST;  // the request to repeat on another server
    Json m_joinArguments;

    std::map<std::string, int> d_ownWrites;    // number of writes not yet confirmed, by key
    RoomProperties d_ownChanges;               // callbacks are still pending
    std::vector<std::string> l_waitingWrites;  // keys, in the order of their latest values
    int i_unconfirmedWrites = 0;               // sent

    RoomClock m_clock;

    Impl(RoomClient& client, Listeners listeners) : m_client(client), m_listeners(std::move(listeners)) {}

    void CallNextFrame(std::function<void()> call) { l_delayedCalls.push_back({0, std::move(call)}); }
    // Not if the search for a server has ended or begun again by then.
    void ContinueSearch(double seconds, void (Impl::*step)()) {
        l_delayedCalls.push_back({RoomSocket::Now() + seconds, [this, step, search = i_search] {
                                      if (search == i_search && m_client.m_state == State::Connecting) (this->*step)();
                                  }});
    }
    void RunDueCalls() {
        const double now = RoomSocket::Now();
        for (Later& later : std::exchange(l_delayedCalls, {})) {
            later.d_time <= now ? later.a_call() : l_delayedCalls.push_back(std::move(later));
        }
    }

    // --- Connection

    void FindServer() {
        const int search = ++i_search;
        i_serverProtocol = NEWEST_PROTOCOL;
        b_isGuest = false;
        a_findServer([this, search, life = std::weak_ptr<bool>(m_life)](const std::string& address) {
            if (life.expired() || search != i_search) return;
            if (address.empty()) return CallNextFrame([this] { End(); });
            m_link = std::make_unique<RoomLink>(address);
        });
    }

    // An older server refuses the newest protocol.
    void SendHello(RoomLink& link, int protocol, std::function<void()> done) {
        Identity& self = Self();
        const Json hello = {{"protocol", protocol},
                            {"version", s_version},
                            {"user", self.s_user},
                            {"key", self.s_key},
                            {"visits", true}};
        const double sent = RoomSocket::Now();
        link.SendRequest("hello", hello, [=, this, &link, &self](const Json& response) {
            if (response.contains("error")) {
                if (response.at("error") == "key") {  // the key was issued by other servers
                    self = {};
                } else if (response.at("error") == "protocol") {
                    Log::Info("rooms: the server refuses protocol {}", protocol);
                    if (protocol > OLDEST_PROTOCOL) return SendHello(link, i_serverProtocol = protocol - 1, done);
                    d_searchEnd = 0;  // trying again wouldn't help
                }
                return link.Close();
            }
            self = {response.at("user").get<std::string>(), response.at("key").get<std::string>()};
            m_clock.SetRoundTrip(link.MessageTime() - sent);
            link.i_protocol = protocol;
            done();
        });
    }

    void BeginSearch(double seconds) {
        m_client.m_state = State::Connecting;
        d_searchEnd = RoomSocket::Now() + seconds;
        d_retryDelay = MIN_RETRY_DELAY;
        i_hellos = 0;
    }

    // Returns false if there is nothing more to try.
    bool SearchAgain() {
        if (m_client.m_state != State::Connecting || RoomSocket::Now() >= d_searchEnd) return false;
        if (m_client.m_following == Following::No && i_hellos >= MAX_HELLOS) return false;
        m_link.reset();
        ++i_search;
        ContinueSearch(d_retryDelay, &Impl::FindServer);
        d_retryDelay = std::min(2 * d_retryDelay, MAX_RETRY_DELAY);
        return true;
    }

    // This server will end. If it has told the next one about the room, its players only have to return.
    void FollowServer(bool isContinued) {
        m_client.m_following = isContinued           ? Following::Continued
                               : m_client.IsMaster() ? Following::AsMaster
                                                     : Following::AsGuest;
        m_client.s_replacedRoom = isContinued ? "" : m_client.s_room;
        BeginSearch(RETURNING_SEARCH_TIMEOUT);
        ForgetRoom();
        CallIfSet(m_listeners.a_left);
        SearchAgain();
    }

    void GetReady() {
        const bool isGuest = m_client.m_following == Following::AsGuest;
        isGuest ? ContinueSearch(MASTER_HEAD_START, &Impl::BecomeReady) : BecomeReady();
    }

    void BecomeReady() {
        m_client.m_state = State::Ready;
        m_client.m_following = Following::No;
        CallIfSet(m_listeners.a_ready);
    }

    void End() {
        const State before = std::exchange(m_client.m_state, State::Offline);
        m_link.reset();
        m_nextLink.reset();
        ++i_search;
        l_delayedCalls.clear();
        m_client.m_following = Following::No;
        m_client.s_replacedRoom.clear();
        if (before == State::Joining && m_failed) {
            CallIfSet(m_listeners.*std::exchange(m_failed, nullptr), Failure::Lost,
                      std::string("the connection is lost"));
        } else {
            CallIfSet(m_listeners.a_disconnected);
        }
        ForgetRoom();  // only now, because listeners may ask about the room that was lost
    }

    void ForgetRoom() {
        m_client.i_playerNumber = m_client.i_masterNumber = 0;
        m_client.l_players.clear();
        m_client.d_properties.clear();
        d_ownWrites.clear();
        d_ownChanges.clear();
        l_waitingWrites.clear();
        i_unconfirmedWrites = 0;
    }

    // --- Rooms

    void Enter(const char* ask, const Json& arguments,
               std::function<void(Failure, const std::string&)> Listeners::* failed) {
        if (!m_client.IsReady()) {
            CallNextFrame(
                [this, failed] { CallIfSet(m_listeners.*failed, Failure::Refused, std::string("not connected")); });
            return;
        }
        m_client.m_state = State::Joining;
        m_failed = failed;
        b_isJoinCancelled = false;
        i_redirects = 0;
        if (ask != RETURN_REQUEST) {
            m_guest = {};
            s_visited.clear();
        }
        s_joinRequest = ask;
        m_joinArguments = arguments;
        // The connection may have led back to a room that was opened before an update.
        m_link->i_protocol < i_serverProtocol ? AskAgain(m_link->s_address, i_serverProtocol) : Ask(*m_link);
    }

    void Ask(RoomLink& link) {
        link.SendRequest(s_joinRequest, m_joinArguments,
                         [this, &link](const Json& response) { HandleJoined(link, response); });
    }

    // Asks on another connection. The present one is kept until the join has succeeded.
    void AskAgain(const std::string& address, int protocol) {
        m_nextLink = std::make_unique<RoomLink>(address);
        m_nextLink->a_opened = [this, protocol] { SendHello(*m_nextLink, protocol, [this] { Ask(*m_nextLink); }); };
    }

    void HandleJoined(RoomLink& link, const Json& response) {
        if (m_client.m_state != State::Joining) return;
        if (response.contains("go")) return FollowRedirect(link, response);
        const std::string error = response.value("error", "");
        if ((error == "none" || error == "taken") && OpenAgain(link, error)) return;
        const bool isLatestRoom = m_joinArguments.value("name", "") == m_client.s_room;
        if (error == "none" && isLatestRoom && i_roomProtocol < link.i_protocol)
            return AskAgain(link.s_address, i_roomProtocol);
        // The other player's server doesn't answer: this player may have no line, or the room has ended.
        if (error == "none" && !s_visited.empty() && !b_isGuest) return Visit(s_visited, i_roomProtocol);
        if (!error.empty()) return FailJoin(error);
        if (m_nextLink) m_link = std::move(m_nextLink);
        i_roomProtocol = m_link->i_protocol;
        if (b_isJoinCancelled) {
            m_client.m_state = State::Joined;
            return Leave();
        }
        CheckSize(response.at("players").size(), response.at("properties").size());
        RoomProperties properties;
        for (const auto& [key, value] : response.at("properties").items()) properties[key] = ToValue(value);
        std::vector<RoomPlayer> players;
        for (const Json& player : response.at("players")) players.push_back(ToPlayer(player));
        ForgetRoom();
        m_client.s_room = response.at("room").get<std::string>();
        m_client.s_replacedRoom.clear();
        m_client.i_playerNumber = response.at("player").get<int>();
        m_client.i_masterNumber = response.at("master").get<int>();
        m_client.b_hasReferee = response.value("referee", false);
        m_client.l_players = std::move(players);
        m_client.l_unreachableUsers = response.value("away", std::set<std::string>());
        m_client.d_properties = properties;
        m_clock.Start(m_client.s_room, response.at("time").get<double>(), m_link->MessageTime());
        m_client.m_state = State::Joined;
        m_failed = nullptr;
        CallIfSet(m_listeners.a_joined);
        if (!properties.empty() && m_client.IsInRoom()) CallIfSet(m_listeners.a_propertiesChanged, properties);
    }

    // After the server was replaced, the master may be slower than this guest, or another guest faster than both.
    bool OpenAgain(RoomLink& link, const std::string& error) {
        const std::string& room = m_client.s_replacedRoom;
        if (room.empty() || m_joinArguments.value("name", "") != room || ++i_redirects > MAX_ROOM_REDIRECTS)
            return false;
        s_joinRequest = error == "none" ? CREATE_REQUEST : JOIN_REQUEST;
        Ask(link);
        return true;
    }

    void FailJoin(const std::string& error) {
        const bool isForNow = error == BUSY_ERROR || error == UNAVAILABLE_ERROR;
        m_nextLink.reset();
        b_isGuest = false;
        m_client.m_state = State::Ready;
        const auto failed = std::exchange(m_failed, nullptr);
        if (b_isJoinCancelled) return CallIfSet(m_listeners.a_ready);
        CallIfSet(m_listeners.*failed, isForNow ? Failure::Unavailable : Failure::Refused, error);
    }

    // Another server has the room, or opens it if there is no name.
    void FollowRedirect(const RoomLink& link, const Json& response) {
        const std::string name = response.at("name").get<std::string>();
        if (++i_redirects > MAX_ROOM_REDIRECTS || b_isGuest) return FailJoin("none");
        if (!name.empty()) {
            if (s_joinRequest != RETURN_REQUEST) s_joinRequest = JOIN_REQUEST;
            m_joinArguments = {{"name", name}};
        }
        i_serverProtocol = NEWEST_PROTOCOL;
        const std::string address = response.at("go").get<std::string>();
        const int protocol = name.empty() ? NEWEST_PROTOCOL : link.i_protocol;
        response.value("visit", false) ? Visit(address, protocol) : AskAgain(address, protocol);
    }

    void Visit(const std::string& address, int protocol) {
        s_visited = address;
        b_isGuest = true;
        AskAgain(address, protocol);
    }

    // The server that was asked has closed the connection, or there is none.
    void FailToAsk() {
        const bool hasRoomEnded = b_isGuest && s_joinRequest == RETURN_REQUEST && m_nextLink->IsRefused();
        FailJoin(hasRoomEnded ? "none" : UNAVAILABLE_ERROR);
    }

    void Leave() {
        if (m_client.m_state == State::Joining) {
            b_isJoinCancelled = true;
            m_failed = nullptr;  // if the connection is lost, a_disconnected is called instead
            return;
        }
        if (m_client.m_state != State::Joined) return;
        SendWaitingWrites();
        m_client.m_state = State::Leaving;
        ForgetRoom();
        m_link->SendRequest("leave", Json::object(), [this](const Json&) { OnLeft(); });
    }

    void OnLeft() {
        m_client.m_state = State::Leaving;
        ForgetRoom();
        if (!std::exchange(b_isJoinCancelled, false)) CallIfSet(m_listeners.a_left);
        if (m_client.m_state != State::Leaving) return;
        if (!b_isGuest) return BecomeReady();
        // Back to the own server.
        BeginSearch(SEARCH_TIMEOUT);
        m_link.reset();
        FindServer();
    }

    void Command(const char* what, int player) {
        if (!m_client.IsInRoom()) return;
        SendWaitingWrites();
        m_link->Notify(what, {{"player", player}});
    }

    // --- Messages from the server

    void HandleNotification(const std::string& what, const Json& told) {
        if (!m_client.IsInRoom()) return;
        std::vector<RoomPlayer>& players = m_client.l_players;
        CheckSize(players.size(), m_client.d_properties.size());
        if (what == "entered") {
            const RoomPlayer player = ToPlayer(told.at("player"));
            players.push_back(player);
            m_client.l_unreachableUsers.erase(player.s_user);
            CallIfSet(m_listeners.a_playerEntered, player);
        } else if (what == "left") {
            const auto found = std::ranges::find(players, told.at("number").get<int>(), &RoomPlayer::i_playerNumber);
            if (found == players.end()) return;
            const RoomPlayer player = *found;
            players.erase(found);
            SetAway(player.s_user, told.value("away", false));
            SetMaster(told.at("master").get<int>());
            CallIfSet(m_listeners.a_playerLeft, player);
        } else if (what == "away") {
            SetAway(told.at("user").get<std::string>(), told.at("away").get<bool>());
        } else if (what == "master") {
            SetMaster(told.at("player").get<int>());
        } else if (what == "set") {
            HandleProperty(told);
        } else if (what == "kicked" || what == "replaced") {
            OnLeft();
        } else if (what == "moved" || what == "continued") {
            FollowServer(what == "continued");
        }
    }

    void SetAway(const std::string& user, bool isAway) {
        isAway ? void(m_client.l_unreachableUsers.insert(user)) : void(m_client.l_unreachableUsers.erase(user));
    }

    void SetMaster(int number) {
        if (std::exchange(m_client.i_masterNumber, number) != number) CallIfSet(m_listeners.a_masterChanged);
    }

    void Write(const std::string& key) {
        const bool isWaiting = std::erase(l_waitingWrites, key) > 0;
        if (!isWaiting) ++d_ownWrites[key];
        l_waitingWrites.push_back(key);
        if (i_unconfirmedWrites < MAX_UNCONFIRMED_WRITES) SendWaitingWrites();
    }

    // Also called before anything else is sent, so that the server receives all in their order.
    void SendWaitingWrites() {
        for (const std::string& key : std::exchange(l_waitingWrites, {})) {
            m_link->Notify("set", {{"key", key}, {"value", ToJson(m_client.d_properties[key])}});
            ++i_unconfirmedWrites;
        }
    }

    // The server sends own writes back, too. Until it has confirmed the latest one, ignore its values for that key.
    void HandleProperty(const Json& told) {
        const std::string key = told.at("key").get<std::string>();
        const auto own = d_ownWrites.find(key);
        const bool hasOwnWrite = own != d_ownWrites.end();
        if (hasOwnWrite) {
            if (told.at("by").get<int>() != m_client.i_playerNumber) return;
            if (--i_unconfirmedWrites < MAX_UNCONFIRMED_WRITES) SendWaitingWrites();
            if (--own->second > 0) return;
            d_ownWrites.erase(own);
        }
        RoomValue value = ToValue(told.at("value"));
        const auto present = m_client.d_properties.find(key);
        const RoomValue before = present == m_client.d_properties.end() ? RoomValue() : present->second;
        if (hasOwnWrite && value == before) return;  // already reported when it was written
        if (value.index() == 0) {
            m_client.d_properties.erase(key);
        } else {
            m_client.d_properties[key] = value;
        }
        CallIfSet(m_listeners.a_propertiesChanged, RoomProperties{{key, value}});
    }

    void HandleEvent(std::string_view frame) {
        if (!m_client.IsInRoom() || frame.size() < HEADER_BYTES) return;
        const auto byte = [&](size_t i) { return static_cast<uint8_t>(frame[i]); };
        CallIfSet(m_listeners.a_event, byte(2), byte(3), frame.substr(HEADER_BYTES), byte(0) << 8 | byte(1));
    }

    // --- Once per frame

    void Update() {
        if (m_purpose && !m_purpose->a_isAllowed()) m_client.Disconnect();
        RunDueCalls();
        if (!d_ownChanges.empty() && m_client.IsInRoom()) {
            CallIfSet(m_listeners.a_propertiesChanged, std::exchange(d_ownChanges, {}));
        }
        SyncClock();
        ReceiveFrom(m_nextLink.get());
        ReceiveFrom(m_link.get());
    }

    void SyncClock() {
        m_clock.Update();
        if (!m_client.IsInRoom() || !m_clock.TakeDueRequest()) return;
        m_link->SendRequest("time", Json::object(), [this, sent = RoomSocket::Now()](const Json& response) {
            if (!m_client.IsInRoom() || !response.contains("time")) return;
            m_clock.HandleResponse(response.at("time").get<double>(), sent, m_link->MessageTime());
        });
    }

    void ReceiveFrom(RoomLink* link) {
        if (!link) return;
        std::vector<RoomSocket::Message> messages;
        link->Receive(messages);
        for (const RoomSocket::Message& message : messages) {
            if (link->b_isInvalid && message.m_kind != RoomSocket::Message::Kind::Closed) continue;
            try {
                HandleMessage(*link, message);
            } catch (const std::exception& error) {
                Log::Error("rooms: invalid message from the server: {}", error.what());
                if (!IsOurs(link)) return;
                link->b_isInvalid = true;
                link->Close();
            }
            if (!IsOurs(link)) return;
        }
    }
    // A callback may have replaced or closed either connection.
    bool IsOurs(const RoomLink* link) const { return link == m_link.get() || link == m_nextLink.get(); }

    void HandleMessage(RoomLink& link, const RoomSocket::Message& message) {
        using Kind = RoomSocket::Message::Kind;
        link.SetMessageTime(message.d_arrived);
        const bool isNext = &link == m_nextLink.get();
        if (message.m_kind == Kind::Closed) {
            if (m_client.m_state != State::Disconnecting) Log::Info("rooms: connection closed: {}", message.s_bytes);
            if (isNext) return FailToAsk();
            if (!SearchAgain()) End();
            return;
        }
        if (m_client.m_state == State::Disconnecting) return;
        if (message.m_kind == Kind::Opened) {
            if (link.a_opened) return link.a_opened();
            ++i_hellos;
            return SendHello(link, NEWEST_PROTOCOL, [this] { GetReady(); });
        }
        if (message.m_kind == Kind::Binary) return HandleEvent(message.s_bytes);
        const Json json = Json::parse(message.s_bytes);
        if (json.contains("id")) return link.HandleResponse(json);
        if (!isNext) HandleNotification(json.at("tell").get<std::string>(), json);
    }
};

RoomClient::RoomClient(Listeners listeners) : m_impl(std::make_unique<Impl>(*this, std::move(listeners))) {
    l_clients.push_back(this);
}

RoomClient::~RoomClient() { std::erase(l_clients, this); }

void RoomClient::RunCallbacks() {
    for (size_t i = 0; i < l_clients.size(); ++i) l_clients[i]->m_impl->Update();
}

const char* RoomClient::StateName() const {
    static constexpr EnumTable<State, const char*> NAMES{"Offline", "Connecting", "Ready",        "Joining",
                                                         "Joined",  "Leaving",    "Disconnecting"};
    return NAMES[m_state];
}

void RoomClient::Connect(const Purpose& purpose, std::string version, Find find) {
    if (IsReady()) {
        m_impl->CallNextFrame([this] {
            if (IsReady()) m_impl->BecomeReady();
        });
    }
    if (m_state != State::Offline) return;
    m_impl->BeginSearch(SEARCH_TIMEOUT);
    m_impl->m_purpose = &purpose;
    if (!purpose.a_isAllowed()) return m_impl->CallNextFrame([this] { m_impl->End(); });
    m_impl->s_version = std::move(version);
    m_impl->a_findServer = std::move(find);
    m_impl->FindServer();
}

void RoomClient::Disconnect() {
    if (m_state == State::Offline || m_state == State::Disconnecting) return;
    if (IsInRoom()) m_impl->SendWaitingWrites();
    m_state = State::Disconnecting;
    m_impl->m_failed = nullptr;
    m_impl->m_nextLink.reset();
    ++m_impl->i_search;
    if (m_impl->m_link) return m_impl->m_link->Close();
    m_impl->CallNextFrame([impl = m_impl.get()] { impl->End(); });
}

void RoomClient::Create(const std::string& name, bool isVisible, const std::string& about) {
    m_impl->Enter(CREATE_REQUEST, {{"name", name}, {"visible", isVisible}, {"about", about}},
                  &Listeners::a_createFailed);
}

void RoomClient::Join(const std::string& name) {
    m_impl->Enter(JOIN_REQUEST, {{"name", name}}, &Listeners::a_joinFailed);
}

void RoomClient::Return(const std::string& name) {
    m_impl->Enter(RETURN_REQUEST, {{"name", name}}, &Listeners::a_joinFailed);
}

void RoomClient::JoinRandom() { m_impl->Enter("random", Json::object(), &Listeners::a_randomJoinFailed); }

void RoomClient::Leave() { m_impl->Leave(); }

void RoomClient::List(const std::string& about, std::function<void(std::vector<RoomInfo>)> done) {
    if (!m_impl->m_link) return m_impl->CallNextFrame([done] { done({}); });
    m_impl->m_link->SendRequest("list", {{"about", about}}, [done](const Json& response) {
        std::vector<RoomInfo> rooms;
        for (const Json& room : response.value("rooms", Json::array())) {
            rooms.push_back({room.at("name"), room.at("about"), room.at("players")});
        }
        done(std::move(rooms));
    });
}

void RoomClient::Count(std::function<void(int, int)> done) {
    if (!m_impl->m_link) return m_impl->CallNextFrame([done] { done(0, 0); });
    m_impl->m_link->SendRequest("count", Json::object(), [done](const Json& response) {
        done(response.value("rooms", 0), response.value("players", 0));
    });
}

bool RoomClient::Send(uint8_t code, uint8_t kind, std::string_view payload, int player) {
    if (!IsInRoom()) return false;
    m_impl->SendWaitingWrites();
    std::string frame;
    frame.reserve(HEADER_BYTES + payload.size());
    frame += static_cast<char>(player >> 8 & 0xff);
    frame += static_cast<char>(player & 0xff);
    frame += static_cast<char>(code);
    frame += static_cast<char>(kind);
    frame += payload;
    m_impl->m_link->Send(std::move(frame), true);
    return true;
}

bool RoomClient::Set(const std::string& key, RoomValue value) {
    if (!IsInRoom() || std::holds_alternative<std::monostate>(value)) return false;
    m_impl->d_ownChanges[key] = value;
    d_properties[key] = std::move(value);
    m_impl->Write(key);
    return true;
}

void RoomClient::MakeMaster(int player) { m_impl->Command("master", player); }

void RoomClient::Kick(int player) { m_impl->Command("kick", player); }

const RoomPlayer* RoomClient::PlayerOf(int number) const {
    const auto found = std::ranges::find(l_players, number, &RoomPlayer::i_playerNumber);
    return found == l_players.end() ? nullptr : &*found;
}

const std::string& RoomClient::UserID() const { return m_impl->Self().s_user; }

bool RoomClient::IsServerSilent() const {
    return IsInRoom() && m_impl->m_link && RoomSocket::Now() - m_impl->m_link->LastReceiveTime() > SILENT_AFTER_SECONDS;
}

double RoomClient::Clock() const { return m_impl->m_clock.Now(); }

void RoomClient::SetPaused(bool paused, double secondsToLive) {
    if (m_impl->m_link) m_impl->m_link->CloseAfter(paused ? secondsToLive : -1);
}
