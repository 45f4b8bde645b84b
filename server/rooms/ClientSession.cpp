#include "server/rooms/ClientSession.h"

#include "server/ClientJson.h"
#include "server/Loop.h"
#include "server/rooms/HomeNetwork.h"
#include "server/rooms/OlderServer.h"
#include "server/rooms/Rights.h"
#include "server/rooms/Room.h"

namespace {

// Since the second one, games tell every change of a board, and the referee judges them. They don't meet older ones.
// A changed rule of matches needs a new protocol, because the referee corrects the boards of games with other rules:
// raise the last two numbers here, and set both in engine/net/RoomClient.cpp and all in FaultsTest.cpp to the new one.
// New games then refuse older servers: remove OlderServer.h and its two tests, and correct "Versions" in
// server/README.md. Matches of older games end if their server is replaced before they are over.
constexpr int OLDEST_PROTOCOL = 1, FIRST_JUDGED_PROTOCOL = 2, NEWEST_PROTOCOL = 2;
constexpr size_t MAX_TEXT_BYTES = 16 << 10;
// The database refuses longer ones, and then no room of this server would be listed.
constexpr size_t MAX_VERSION_BYTES = 64;
constexpr double HELLO_TIMEOUT = 10;  // seconds

const ClientSession::Json EMPTY_ANSWER = ClientSession::Json::object();

ClientSession::Json Error(const char* text) { return {{"error", text}}; }

}  // namespace

void ClientSession::Accept(Rooms& rooms, RateLimiter& limiter, Connection& connection, Owner owner) {
    const auto session = std::make_shared<ClientSession>(rooms, limiter, connection, owner);
    connection.a_received = [session](std::string_view frame, bool isBinary) {
        return session->HandleFrame(frame, isBinary);
    };
    connection.a_pinged = [session] { session->AllowFrame(); };
    connection.a_closed = [session](const std::string& why) { session->HandleClosed(why); };
    rooms.GetLoop().After(HELLO_TIMEOUT, [known = std::weak_ptr<ClientSession>(session)] {
        const auto still = known.lock();
        if (still && !still->b_isGone && still->s_user.empty()) still->m_connection->Close("no hello in time");
    });
}

ClientSession::ClientSession(Rooms& rooms, RateLimiter& limiter, Connection& connection, Owner owner)
    : m_rooms(rooms),
      m_owner(owner),
      m_connection(connection.shared_from_this()),
      m_limiter(limiter),
      m_client(limiter, connection.ClientAddress()) {}

void ClientSession::SendJson(const Json& told) {
    m_connection->SendText(told.dump(-1, ' ', false, Json::error_handler_t::replace));
}

void ClientSession::OnRemoved(const char* why) {
    m_room = nullptr;
    i_playerNumber = 0;
    m_connection->SetIdle(true);
    SendJson({{"tell", why}});
}

// The parser's own messages would quote the client's text.
void ClientSession::Close(const std::exception& error) {
    m_connection->Close(dynamic_cast<const Json::exception*>(&error) ? "malformed message" : error.what());
}

void ClientSession::HandleClosed(const std::string& why) {
    b_isGone = true;
    if (!why.empty()) m_client.Report("closed: " + why);
    if (m_room) m_rooms.RemoveLost(*std::exchange(m_room, nullptr), i_playerNumber);
}

bool ClientSession::AllowWaiting() {
    const bool isAllowed = m_client.Allow(Action::Wait);
    if (!isAllowed) m_client.Report("refused: too many rooms wait for their players");
    return isAllowed;
}

bool ClientSession::AllowFrame() {
    d_lastReceived = Loop::Now();
    if (m_client.Allow(Action::Frame)) return true;
    m_connection->Close("too many frames");
    return false;
}

// Players who send too much have to wait, but stay connected: others can make a game send much.
bool ClientSession::HandleFrame(std::string_view frame, bool isBinary) {
    constexpr size_t RECORD_BYTES = 512;  // the others receive all fields of a record, however few were written
    d_lastReceived = Loop::Now();
    if (!m_client.Allow(Action::Byte, static_cast<double>(frame.size() + (isBinary ? 0 : RECORD_BYTES)))) {
        m_client.Report("delayed: too many bytes");
        return false;
    }
    if (!AllowFrame()) return true;
    try {
        isBinary ? HandleEvent(frame) : HandleText(frame);
    } catch (const std::exception& error) {
        Close(error);
    }
    return true;
}

void ClientSession::HandleText(std::string_view frame) {
    if (frame.size() > MAX_TEXT_BYTES) return m_connection->Close("text too long");
    Json asked = ParseClientJson(frame);
    std::string what = asked.at("ask").get<std::string>();
    if (s_user.empty() && what != "hello") return m_connection->Close("message before hello");
    if (!asked.contains("id")) return HandleCommand(what, asked);
    HandleRequest(std::move(what), std::move(asked));
}

void ClientSession::HandleEvent(std::string_view frame) {
    if (frame.size() < Room::EVENT_HEADER_SIZE || s_user.empty())
        return m_connection->Close("event too short, or before hello");
    if (!m_room) return;  // sent before the client knew that it was removed
    const auto byte = [&](size_t i) { return static_cast<uint8_t>(frame[i]); };
    const int target = byte(0) << 8 | byte(1), code = byte(2), kind = byte(3);
    const std::string_view record = frame.substr(Room::EVENT_HEADER_SIZE);
    if (!Rights::MaySend(*m_room, i_playerNumber, code, kind, record))
        return RefuseMessage(fmt::format("event {}", code));
    if (m_room->Receive(i_playerNumber, target, frame) == Referee::Verdict::Impossible)
        m_client.Report(fmt::format("impossible by now: event {}", code));
}

void ClientSession::RefuseMessage(const std::string& what) { m_client.Report("not allowed: " + what); }

// Messages without an answer.
void ClientSession::HandleCommand(const std::string& what, const Json& json) {
    if (!m_room) return;
    if (what == "set") {
        const std::string key = json.at("key").get<std::string>();
        const std::optional<Room::Value> value = Room::Read(key, json.at("value"));
        const bool isAllowed = value && Rights::MaySet(*m_room, i_playerNumber, *value);
        if (isAllowed && m_room->Set(i_playerNumber, key, *value)) {
            if (key == "Open") m_rooms.Update(*m_room);
            return;
        }
        const Json present = m_room->Property(key);
        SendJson({{"tell", "set"}, {"by", i_playerNumber}, {"key", key}, {"value", present}, {"refused", true}});
        // Hosts also write who is away, for earlier servers. This one knows it better.
        const bool isAboutOthers = m_room->Master() == i_playerNumber && key != s_user && m_room->SeatOf(key) != 0;
        return isAboutOthers ? void() : RefuseMessage("set a property");
    }
    if (what != "master" && what != "kick") throw std::runtime_error("unknown command");
    const int player = json.at("player").get<int>();
    const bool isKick = what == "kick";
    if (isKick ? !Rights::MayKick(*m_room, i_playerNumber, player) : m_room->Master() != i_playerNumber)
        return RefuseMessage(what);
    isKick ? m_rooms.Kick(*m_room, player, "kicked") : m_room->SetMaster(player);
}

Task<> ClientSession::HandleRequest(std::string what, Json asked) {
    const auto self = shared_from_this();
    const Json id = asked["id"];
    Json answer;
    try {
        answer = co_await RunRequest(std::move(what), std::move(asked));
    } catch (const Database::Unavailable&) {
        answer = Error("unavailable");
    } catch (const std::exception& error) {
        Close(error);
        co_return;
    }
    answer["id"] = id;
    SendJson(answer);
    // Not earlier, because clients ignore it until they know that they are in the room; nor later, because older ones
    // that return as master would lead on from memory.
    if (m_room) m_room->TellReturned();
    if (answer.value("error", "") == "key") m_connection->Close("forged key");
}

Task<ClientSession::Json> ClientSession::RunRequest(std::string what, Json asked) {
    if (what == "hello") co_return co_await HandleHello(std::move(asked));
    const bool isForFriends = what == "join" || what == "return" || what == "leave" || what == "time";
    if (m_owner == Owner::Friend && !isForFriends) throw std::runtime_error("not for friends: " + what);
    if (what == "create" || what == "join" || what == "return" || what == "random") {
        if (m_room || b_isEntering) co_return Error("busy");
        b_isEntering = true;
        try {
            Json answer = co_await FindAndEnter(std::move(what), std::move(asked));
            b_isEntering = false;
            co_return answer;
        } catch (...) {
            b_isEntering = false;
            throw;
        }
    }
    if (what == "leave") {
        if (m_room) m_rooms.Leave(*std::exchange(m_room, nullptr), std::exchange(i_playerNumber, 0));
        m_connection->SetIdle(true);
        co_return EMPTY_ANSWER;
    }
    if (what == "time") {
        if (!m_room) co_return EMPTY_ANSWER;
        co_return Json{{"time", m_room->Time()}};
    }
    if (what == "list") {
        if (!AllowQuery()) co_return Error("busy");
        const std::string about = asked.value("about", "");
        const auto found = co_await m_rooms.List().List(s_version, about);
        Json rooms = Json::array();
        for (const auto& room : found) {
            rooms.push_back({{"name", room.s_name}, {"about", room.s_description}, {"players", room.i_players}});
        }
        co_return Json{{"rooms", rooms}};
    }
    if (what == "count") {
        if (!AllowQuery()) co_return Error("busy");
        const RoomList::Counts counts = co_await m_rooms.List().Count();
        co_return Json{{"rooms", counts.i_rooms}, {"players", counts.i_players}};
    }
    throw std::runtime_error("unknown request");
}

Task<ClientSession::Json> ClientSession::HandleHello(Json asked) {
    if (!s_user.empty()) throw std::runtime_error("second hello");
    const int protocol = asked.at("protocol").get<int>();
    const int newest = OlderServer::IsSimulated() ? NEWEST_PROTOCOL - 1 : NEWEST_PROTOCOL;
    if (protocol < OLDEST_PROTOCOL || protocol > newest) co_return Error("protocol");
    std::string version = asked.at("version").get<std::string>();
    if (protocol >= FIRST_JUDGED_PROTOCOL) version += Room::JUDGED;
    if (version.size() > MAX_VERSION_BYTES) throw std::runtime_error("version too long");
    std::string user = asked.value("user", ""), key = asked.value("key", "");
    const Secret secret = co_await m_rooms.GetSecret();
    if (!s_user.empty()) throw std::runtime_error("second hello");  // sent while the secret was loading
    if (user.empty()) {
        user = "u" + Secret::RandomText(20);
        key = secret.Sign("user", user);
    } else if (!secret.Verify("user", user, key)) {
        co_return Error("key");
    }
    s_version = version;
    s_user = user;
    b_visits = m_owner == Owner::Player && asked.value("visits", false);
    co_return Json{{"user", user}, {"key", key}};
}

Task<ClientSession::Json> ClientSession::FindAndEnter(std::string what, Json asked) {
    if (!AllowQuery()) co_return Error("busy");
    Rooms::Found found;
    if (what == "create") {
        const std::string name = asked.value("name", ""), about = asked.value("about", "");
        const bool isVisible = asked.value("visible", false);
        if (!name.empty() && !m_client.Allow(Action::NewName)) co_return Error("busy");
        found = co_await m_rooms.Create(s_version, name, isVisible, about);
    } else if (what == "join" || what == "return") {
        const std::string name = asked.at("name").get<std::string>();
        found = co_await Find(name, what == "return");
    } else {
        found = co_await m_rooms.FindOpen(s_version, s_user, NetworkPrefix());
    }
    if (!found.s_error.empty()) co_return Error(found.s_error.c_str());
    if (!found.m_room) co_return Json{{"go", found.s_address}, {"name", found.s_name}, {"visit", b_visits}};
    if (b_isGone) {
        m_rooms.RemoveEmpty(*found.m_room);
        co_return EMPTY_ANSWER;
    }
    if (what != "create" && (found.m_room->HasLeftTooOften(NetworkPrefix()) || !AllowEntering(what == "return"))) {
        m_rooms.RemoveEmpty(*found.m_room);
        co_return Error("busy");
    }
    const int number = m_rooms.Enter(*found.m_room, s_user, *this);
    if (number == 0) co_return Error("full");
    m_room = found.m_room;
    i_playerNumber = number;
    m_connection->SetIdle(false);
    co_return m_room->Describe(number);
}

bool ClientSession::AllowQuery() {
    if (m_client.Allow(Action::Query)) return true;
    m_client.Report("refused: too many requests");
    return false;
}

// Returning is limited for the user: the limit of a connection would start again with each new one.
bool ClientSession::AllowEntering(bool returns) {
    const bool isAllowed =
        returns ? RateLimiter::Client(m_limiter, m_connection->ClientAddress(), s_user).Allow(Action::Return)
                : m_client.Allow(Action::Enter);
    if (!isAllowed) m_client.Report("refused: enters rooms too often");
    return isAllowed;
}

bool ClientSession::MayEnter(const Room& room, bool returns) const {
    return room.Accepts(s_user, returns) && !(m_owner == Owner::Friend && room.b_isVisible);
}

// Counted before the search and refunded if the name is correct, because a client may have many searches running.
Task<Rooms::Found> ClientSession::Find(std::string name, bool returns) {
    Rooms::Found found;
    if (!m_client.Allow(Action::WrongName)) {
        m_client.Report("refused: too many wrong room names");
        found.s_error = "busy";
        co_return found;
    }
    try {
        found = co_await m_rooms.Find(s_version, name);
        if (!found.s_error.empty() && b_visits) {
            const std::string address = co_await HomeNetwork::Find(m_rooms.GetLoop(), s_version, name);
            if (!address.empty()) found = {nullptr, address, name, ""};
        }
    } catch (...) {
        m_client.Refund(Action::WrongName);
        throw;
    }
    if (found.m_room && !MayEnter(*found.m_room, returns)) {
        found = {};
        found.s_error = "none";
    }
    if (found.s_error.empty()) m_client.Refund(Action::WrongName);
    co_return found;
}
