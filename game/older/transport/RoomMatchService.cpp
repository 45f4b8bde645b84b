/*
 * Turns requests for matches into calls to a RoomClient, and its callbacks into results and queued
 * events. A request first passes WhenReady, which connects if necessary; Create and Join then keep
 * their callback in a_entered until HandleJoined or a failure answers it. After entering, the
 * caller must call Open and then Poll regularly, because messages and connection changes wait in
 * l_events. When the room is left or the connection ends, Left answers what is pending and queues
 * the final events.
 */
#include "game/older/transport/RoomMatchService.h"

#include "engine/base/Callbacks.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "game/model/services/GameServer.h"
#include "game/model/services/Purposes.h"
#include "game/records/MatchMessages.h"

#include <charconv>
#include <utility>

namespace {

constexpr const char *VERSION = "matches", *IS_OPEN_KEY = "Open";
constexpr int PORT = 25000;  // reported to clients, but unused
constexpr size_t MAX_BYTES = 65535;

uint64_t ToNumber(const std::string& text) {
    // Text without leading digits and numbers beyond 64 bits give 0, as from_chars then leaves
    // number unchanged; "12ab" gives 12.
    uint64_t number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

// "4711/private/"; without a name, any match in the domain.
std::string RoomPrefix(const std::string& name, int domain) {
    // The final slash matters, because rooms are searched by this prefix: without it, domain 47
    // would also find domain 4711.
    return name.empty() ? fmt::format("{}/", domain) : fmt::format("{}/{}/", domain, name);
}

uint64_t RandomID() {
    Random& random = Random::Shared();
    uint64_t id = 0;
    for (int i = 0; i < 4; ++i) id = id << 16 | static_cast<uint64_t>(random.Int(0, 1 << 16));
    return id;
}

}  // namespace

RoomMatchService::RoomMatchService()
    : m_client({
          .a_ready = [this] { a_offline = nullptr, ClearAndCall(a_ready); },
          .a_disconnected =
              [this] {
                  // Dropped first, so that the waiting request isn't carried out on a later
                  // connection after a_offline has reported its failure.
                  a_ready = nullptr;
                  ClearAndCall(a_offline);
                  Left();
              },
          .a_joined = [this] { HandleJoined(); },
          .a_createFailed = [this](auto, const auto& reason) { ReportFailure(reason); },
          .a_joinFailed = [this](auto, const auto& reason) { ReportFailure(reason); },
          .a_randomJoinFailed = {},
          .a_left = [this] { Left(); },
          .a_masterChanged = {},
          .a_playerEntered =
              [this](const RoomPlayer& player) {
                  // Clients don't connect to each other, so only the host notes newcomers. A
                  // client's Connected event comes from Open.
                  if (IsHost()) AddEvent(Event::Kind::Connected, player.i_playerNumber);
              },
          .a_playerLeft =
              [this](const RoomPlayer& player) {
                  AddEvent(Event::Kind::Disconnected, player.i_playerNumber);
                  if (!IsHost() && player.i_playerNumber == HOST_NUMBER)
                      m_client.Leave();  // the match ends with its host
              },
          .a_propertiesChanged = {},
          .a_event =
              [this](uint8_t code, uint8_t kind, std::string_view payload, int sender) {
                  if (code == OLDER_MATCHES_CODE && kind == MatchRecord::TEXT) HandleText(payload, sender);
              },
      }) {}

// --- matches

void RoomMatchService::WhenReady(std::function<void()> go, std::function<void()> fail) {
    // Within a match, other matches can be listed but not joined.
    if (m_client.IsReady() || m_client.IsInRoom()) return go();
    // There is space for one waiting request, so start the next only after this one has been
    // answered.
    a_ready = std::move(go);
    a_offline = std::move(fail);
    m_client.Connect(Purposes::MATCHES, VERSION, &GameServer::FindRoomsAddress);
}

void RoomMatchService::List(const std::string& name, int domain, Listed done) {
    const auto ask = [this, name, domain, done] {
        m_client.List(RoomPrefix(name, domain), [domain, done](const std::vector<RoomInfo>& rooms) {
            std::vector<Match> matches;
            for (const RoomInfo& room : rooms) {
                // For "4711/private/" begin is 5 and end 12, which gives "private". For "4711/", a
                // room without a name, end is npos and the name is empty.
                const size_t begin = room.s_description.find('/') + 1, end = room.s_description.find('/', begin);
                matches.push_back({room.s_description.substr(begin, end - begin), domain, ToNumber(room.s_name)});
            }
            done(true, matches);
        });
    };
    WhenReady(ask, [done] { done(false, {}); });
}

void RoomMatchService::Create(const std::string& name, int domain, Entered done) {
    const auto create = [this, name, domain, done] {
        // Set only once connected: if connecting fails, the other callback answers, and Left must
        // not find a_entered and answer again.
        a_entered = done;
        m_client.Create(std::to_string(RandomID()), true, RoomPrefix(name, domain));
    };
    WhenReady(create, [done] { done("no connection", {}); });
}

void RoomMatchService::Join(uint64_t networkID, int /*domain*/, Entered done) {
    const auto join = [this, networkID, done] {
        a_entered = done;
        m_client.Join(std::to_string(networkID));
    };
    WhenReady(join, [done] { done("no connection", {}); });
}

void RoomMatchService::HandleJoined() {
    // A room can outlive its creator, but the match can't, so a room without player 1 is left at
    // once.
    if (!IsHost() && !m_client.PlayerOf(HOST_NUMBER)) {
        m_client.Leave();
        return ReportFailure("its host has gone");
    }
    if (!IsHost()) return ReportEntered();
    // Others can find the match once the server has answered a later request.
    m_client.Set(IS_OPEN_KEY, true);
    m_client.Count([this](int, int) { ReportEntered(); });
}

void RoomMatchService::ReportEntered() {
    ClearAndCall(a_entered, {},
                 {.i_networkID = ToNumber(m_client.RoomName()),
                  .i_nodeID = m_client.PlayerNumber(),
                  .s_address = "relay",
                  .s_token = {},
                  .i_port = PORT});
}

void RoomMatchService::ReportFailure(const std::string& reason) { ClearAndCall(a_entered, reason, {}); }

void RoomMatchService::LeaveMatch(Done done) {
    if (!m_client.IsInRoom()) return done("in no match");
    a_dropped = std::move(done);
    m_client.Leave();
}

void RoomMatchService::Left() {
    if (a_entered) ReportFailure("the connection is lost");
    // std::exchange lets this run once per Open, though both a_left and a_disconnected lead here.
    // With connections 2 and 3, it queues Disconnected for each and then RelayDown. The copy is
    // needed because AddEvent erases from l_connections.
    if (std::exchange(b_isOpen, false)) {
        for (const int connection : std::vector<int>(l_connections)) AddEvent(Event::Kind::Disconnected, connection);
        AddEvent(Event::Kind::RelayDown, 0);
    }
    ClearAndCall(a_dropped, {});
}

void RoomMatchService::SetListed(Done done) { done(m_client.Set(IS_OPEN_KEY, true) ? "" : "in no match"); }

// --- the relay

std::string RoomMatchService::Open(const RelayAddress& /*relay*/, bool /*asHost*/) {
    if (!m_client.IsInRoom()) return "NotInMatch";
    b_isOpen = true;
    AddEvent(Event::Kind::RelayUp, 0);
    // For a client, the host counts as connected as soon as the relay opens; RelayUp is queued
    // before it.
    if (!IsHost()) AddEvent(Event::Kind::Connected, HOST_NUMBER);
    return {};
}

void RoomMatchService::Close() {
    // Events not yet polled are lost, and Left queues no more, but the room itself isn't left.
    b_isOpen = false;
    l_events.clear();
    l_connections.clear();
}

void RoomMatchService::AddEvent(Event::Kind kind, int connection, std::string text) {
    if (kind == Event::Kind::Connected) l_connections.push_back(connection);
    // Ignore clients that never connected to this one.
    if (kind == Event::Kind::Disconnected && std::erase(l_connections, connection) == 0) return;
    l_events.push_back({kind, connection, std::move(text)});
}

void RoomMatchService::HandleText(std::string_view text, int sender) {
    if (!IsHost() && sender != HOST_NUMBER) return;
    if (text.size() > MAX_BYTES || !Utf8::IsValid(text))
        return Log::Warning("matches: a text of {} bytes from {} makes no sense and is dropped", text.size(), sender);
    AddEvent(Event::Kind::Data, sender, std::string(text));
}

std::string RoomMatchService::Send(int connection, const std::string& text) {
    // HandleText has the same limit, so longer text is refused here instead of being dropped by
    // the receiver.
    if (text.size() > MAX_BYTES) return "MessageToLong";
    return m_client.Send(OLDER_MATCHES_CODE, MatchRecord::TEXT, text, connection) ? "" : "WrongConnection";
}

std::string RoomMatchService::DisconnectClient(int connection) {
    if (!IsHost() || !m_client.PlayerOf(connection)) return "WrongConnection";
    // The Disconnected event isn't added here but follows from a_playerLeft.
    m_client.Kick(connection);
    return {};
}

bool RoomMatchService::Poll(Event& event) {
    if (l_events.empty()) return false;
    event = std::move(l_events.front());
    l_events.pop_front();
    return true;
}
