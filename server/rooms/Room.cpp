#include "server/rooms/Room.h"

#include "engine/base/Bytes.h"
#include "engine/data/Json.h"
#include "game/records/MatchMessages.h"
#include "game/rules/MatchCountdown.h"
#include "server/Loop.h"
#include "server/rooms/MatchClock.h"

#include <algorithm>

namespace {

// Maximum size of one property and of all, in bytes.
constexpr size_t MAX_PROPERTY_BYTES = 4 << 10, MAX_TOTAL_PROPERTY_BYTES = 64 << 10;
// Three friends who share a network may lose their lines at once and return. The master of a public room adds a
// computer player within 3 s, so that one newcomer in 5 s doesn't keep the match from beginning.
constexpr RateLimiter::Count::Limit DEPARTURES{4, 0.2};

Room::Json ToJson(const Room::Value& value) {
    if (const auto* player = std::get_if<PlayerState>(&value)) return Json::Write(*player);
    if (const auto* seats = std::get_if<MatchPlayers::Seats>(&value)) return MatchPlayers::WriteSeats(*seats);
    if (const auto* text = std::get_if<std::string>(&value)) return *text;
    return std::get<bool>(value);
}

// The first two bytes of an event tell the sender. 0: the server
Connection::Bytes Address(std::string_view frame, int sender) {
    std::string addressed(frame);
    addressed[0] = static_cast<char>(sender >> 8 & 0xff);
    addressed[1] = static_cast<char>(sender & 0xff);
    return std::make_shared<const std::string>(std::move(addressed));
}

size_t SizeOf(const std::string& key, const Room::Json& value) {
    return key.size() + (value.is_string() ? value.get_ref<const std::string&>().size() : sizeof(bool));
}

}  // namespace

Room::Room(std::string version, std::string name, bool isVisible, std::string about)
    : s_version(std::move(version)),
      s_name(std::move(name)),
      s_description(std::move(about)),
      b_isVisible(isVisible),
      d_createdAt(MatchClock::Now()),
      d_emptySince(Loop::Now()),
      m_match(s_version.ends_with(JUDGED), std::bind_front(&Room::Send, this)) {}

Room::Room(std::string version, std::string name, const Json& state, double seconds)
    : Room(std::move(version), std::move(name), state.at("visible").get<bool>(), state.at("about").get<std::string>()) {
    d_createdAt -= state.at("time").get<double>() - 1 + seconds;
    i_lastPlayerNumber = state.at("number");
    l_users = state.at("users").get<std::set<std::string>>();
    l_barred = state.at("barred").get<std::set<std::string>>();
    l_away = state.at("playing").get<std::set<std::string>>();
    for (const auto& [key, told] : state.at("properties").items()) {
        if (std::optional<Value> value = Read(key, told)) Set(0, key, std::move(*value));
    }
    const NetMessage_SRV_REJOIN match = ReadMatch(state);
    m_match.Continue(match, l_away, PlayBegins(match.room->f_startTime));
}

NetMessage_SRV_REJOIN Room::ReadMatch(const Json& state) const {
    NetMessage_SRV_REJOIN match;
    if (state.contains("match")) {
        const bool isKnown = ::Json::Read(state.at("match").get<std::string>(), match) && match.room;
        return isKnown ? match : throw std::runtime_error("unknown match");
    }
    // Earlier servers have saved it in parts, and the first ones no boards: only the games know them.
    match.room.emplace().f_startTime = state.value("start", 0.0f);
    const std::set<int> finished = state.at("finished");
    for (const auto& [seat, user] : Seats()) {
        const auto* record = Find<PlayerState>(user);
        PlayerState& player = match.l_players.emplace_back(record ? *record : PlayerState());
        player.i_index = seat;
        player.b_finished = finished.contains(seat);
    }
    for (const Json& saved : state.value("boards", Json::array())) {
        const auto player = std::ranges::find(match.l_players, saved.at("seat").get<int>(), &PlayerState::i_index);
        const std::vector<uint8_t> numbers = saved.at("board");
        GhostIDSync board;
        if (player == match.l_players.end() || !board.sync.Deserialize(std::string(numbers.begin(), numbers.end())))
            throw std::runtime_error("unknown board");
        player->i_mirelle_charge = saved.at("charge");
        board.ID = player->s_uID;
        match.l_sync.push_back(board.Serialize());
    }
    return match;
}

Room::Json Room::Save() const {
    Json properties = Json::object();
    for (const auto& [key, value] : d_properties) properties[key] = ToJson(value);
    return {{"visible", b_isVisible},       {"about", s_description},   {"time", Time()},
            {"number", i_lastPlayerNumber}, {"users", l_users},         {"barred", l_barred},
            {"playing", m_match.Users()},   {"properties", properties}, {"match", ::Json::Write(m_match.Describe())}};
}

double Room::Time() const { return MatchClock::Now() - d_createdAt + 1; }

bool Room::IsOpen() const { return !HasBegun() && Property("Open") == Json(true); }

bool Room::Accepts(const std::string& user, bool returns) const {
    if (HasBegun()) return returns && m_match.Users().contains(user);
    return returns ? WasHere(user) : Property("Open") != Json(false);
}

bool Room::HasLeftTooOften(const std::string& networkPrefix) const {
    const auto departures = d_departures.find(networkPrefix);
    if (HasBegun() || departures == d_departures.end()) return false;
    const bool isComplete = b_isVisible && Seats().size() == MAX_PLAYERS;
    return !departures->second.Fits(DEPARTURES, isComplete ? DEPARTURES.d_burst : 1);
}

void Room::CountDeparture(const std::string& networkPrefix) {
    std::erase_if(d_departures, [](const auto& entry) { return entry.second.Level(DEPARTURES) == 0; });
    if (HasBegun()) return;
    RateLimiter::Count& count = d_departures[networkPrefix];
    if (count.Fits(DEPARTURES, 1)) count.Add(DEPARTURES, 1);
}

bool Room::HasStarted() const {
    return std::ranges::all_of(l_players,
                               [this](const Player& player) { return m_match.Users().contains(player.s_user); });
}

bool Room::IsPlaying(int player) const {
    const Player* found = PlayerOf(player);
    return found && m_match.Users().contains(found->s_user);
}

bool Room::IsAwaited() const {
    return std::ranges::any_of(l_away, [this](const std::string& user) { return m_match.Users().contains(user); });
}

const Room::Player* Room::PlayerOf(const std::string& user) const {
    const auto found = std::ranges::find(l_players, user, &Player::s_user);
    return found == l_players.end() ? nullptr : &*found;
}

const Room::Player* Room::PlayerOf(int number) const {
    const auto found = std::ranges::find(l_players, number, &Player::i_number);
    return found == l_players.end() ? nullptr : &*found;
}

int Room::Add(const std::string& user, Client& client) {
    const int number = ++i_lastPlayerNumber;
    l_players.push_back({.i_number = number, .s_user = user, .m_client = &client});
    l_users.insert(user);
    l_away.erase(user);
    if (i_masterNumber == 0) MakeMaster(number);
    m_match.Enter(user, number);
    Broadcast({{"tell", "entered"}, {"player", {{"number", number}, {"user", user}}}}, number);
    return number;
}

void Room::Remove(int number, bool isAway) {
    const auto player = std::ranges::find(l_players, number, &Player::i_number);
    if (player == l_players.end()) return;
    isAway ? void(l_away.insert(player->s_user)) : void(l_away.erase(player->s_user));
    m_match.Leave(player->s_user);
    CountDeparture(player->m_client->NetworkPrefix());
    l_players.erase(player);
    if (l_players.empty()) d_emptySince = Loop::Now();
    if (i_masterNumber == number) MakeMaster(l_players.empty() ? 0 : l_players.front().i_number);
    Broadcast({{"tell", "left"}, {"number", number}, {"master", i_masterNumber}, {"away", isAway}});
}

void Room::SetAway(int number, bool isAway) {
    const Player* player = PlayerOf(number);
    if (!player || IsAway(player->s_user) == isAway) return;
    isAway ? void(l_away.insert(player->s_user)) : void(l_away.erase(player->s_user));
    Broadcast({{"tell", "away"}, {"user", player->s_user}, {"away", isAway}}, number);
}

void Room::SetMaster(int number) {
    if (i_masterNumber == number || !PlayerOf(number)) return;
    MakeMaster(number);
    Broadcast({{"tell", "master"}, {"player", number}});
}

void Room::MakeMaster(int number) {
    TellReturned(0);  // the new master wouldn't hand over the boards of those who have entered before
    i_masterNumber = number;
    m_match.SetMaster(number);
    const auto master = std::ranges::find(l_players, number, &Player::i_number);
    if (master != l_players.end() && !master->d_masterSince) master->d_masterSince = MatchClock::Now();
}

double Room::MasterSince() const {
    const Player* master = PlayerOf(i_masterNumber);
    return master ? master->d_masterSince.value_or(MatchClock::Now()) : MatchClock::Now();
}

Room::Json Room::Describe(int player) const {
    Json players = Json::array(), properties = Json::object();
    for (const auto& [key, value] : d_properties) properties[key] = Property(key);
    for (const Player& one : l_players) players.push_back({{"number", one.i_number}, {"user", one.s_user}});
    const bool isFollowed = m_match.IsFollowed();
    return {{"room", s_name},     {"player", player}, {"time", Time()},        {"master", i_masterNumber},
            {"players", players}, {"away", l_away},   {"referee", isFollowed}, {"properties", properties}};
}

// --- Properties

std::optional<Room::Value> Room::Read(const std::string& key, const Json& told) {
    const auto* text = told.get_ptr<const std::string*>();
    if (key == "Open") return told.is_boolean() ? std::optional<Value>(told.get<bool>()) : std::nullopt;
    if (!text || key == "playerList") return text ? std::optional<Value>(*text) : std::nullopt;
    if (key == SEATS_KEY) return MatchPlayers::ReadSeats(*text);
    return MatchPlayers::Read(*text, key);
}

// What the others are told. Who sits where, who is here, and whom a computer replaces, is known better by the server.
PlayerState Room::Complete(const PlayerState& record) const {
    const PlayerState* playing = m_match.Find(record.s_uID);
    const bool isHere = PlayerOf(record.s_uID), isReplaced = playing && playing->b_AI && !isHere;
    PlayerState player = playing ? *playing : record;
    if (const int seat = SeatOf(record.s_uID)) player.i_index = seat;
    player.b_AI = MatchPlayers::IsComputerID(record.s_uID) || isReplaced;
    player.b_disconnected = !isHere && !player.b_AI;
    if (!isReplaced) player.s_name = record.s_name;
    return player;
}

bool Room::Set(int by, const std::string& key, Value value) {
    if (auto* record = std::get_if<PlayerState>(&value)) {
        record->b_finished = record->b_win = false;  // told by messages
        record->f_finish = 0;
    }
    const size_t size = SizeOf(key, ToJson(value));
    if (size > MAX_PROPERTY_BYTES) return false;
    const auto present = d_properties.find(key);
    const size_t before = present == d_properties.end() ? 0 : SizeOf(key, ToJson(present->second));
    const auto total = [&] { return i_propertyBytes - before + size; };
    if (total() > MAX_TOTAL_PROPERTY_BYTES) EvictProperties(total() - MAX_TOTAL_PROPERTY_BYTES, key);
    if (total() > MAX_TOTAL_PROPERTY_BYTES) return false;
    i_propertyBytes = total();
    d_properties[key] = std::move(value);
    TellProperty(key, by);
    return true;
}

void Room::TellProperty(const std::string& key, int by) const {
    Broadcast({{"tell", "set"}, {"by", by}, {"key", key}, {"value", Property(key)}, {"refused", false}});
}

Room::Json Room::Property(const std::string& key) const {
    const auto found = d_properties.find(key);
    if (found == d_properties.end()) return {};
    const auto* record = std::get_if<PlayerState>(&found->second);
    return ToJson(record ? Complete(*record) : found->second);
}

const MatchPlayers::Seats& Room::Seats() const {
    static const MatchPlayers::Seats none;
    const auto* seats = Find<MatchPlayers::Seats>(SEATS_KEY);
    return seats ? *seats : none;
}

int Room::SeatOf(const std::string& user) const {
    const auto found = std::ranges::find_if(Seats(), [&user](const auto& seat) { return seat.second == user; });
    return found == Seats().end() ? 0 : found->first;
}

// Frees at least `bytes`, if possible, by deleting the properties named after users who left and hold no seat. Keeps
// the one that is being written.
void Room::EvictProperties(size_t bytes, const std::string& written) {
    size_t freed = 0;
    for (const std::string& user : l_users) {
        if (freed >= bytes) return;
        const auto entry = d_properties.find(user);
        if (entry == d_properties.end() || SeatOf(user) != 0 || PlayerOf(user) || user == written) continue;
        const size_t size = SizeOf(user, ToJson(entry->second));
        freed += size;
        i_propertyBytes -= size;
        d_properties.erase(entry);
        TellProperty(user);
    }
}

// --- The match

double Room::PlayBegins(float start) const {
    const double passed = std::max(Time() - static_cast<double>(start), 0.0);  // the sender's clock may be ahead
    return MatchClock::Now() + MATCH_COUNTDOWN_SECONDS - passed;
}

void Room::Begin(float time) {
    // Games ignore a wrong one. They receive it later, so some may take what is still too early here.
    const bool isRight = std::abs(Time() - static_cast<double>(time)) <= 2 * MAX_MESSAGE_DELAY;
    const float start = isRight ? time : static_cast<float>(Time());
    Referee::Players players;
    for (const auto& [seat, user] : Seats()) {
        const auto* record = Find<PlayerState>(user);
        if (record) players[static_cast<size_t>(seat - 1)].UpdateByProperty(*record, false);
    }
    m_match.Begin(players, start, PlayBegins(start));
    for (const auto& [seat, user] : Seats()) TellProperty(user);
}

Referee::Verdict Room::Receive(int sender, int target, std::string_view frame) {
    const auto type = static_cast<NetMessageType>(frame[2]);
    // Games tell their character when they enter, and hosts wait for that.
    const auto isKnown = [this](const auto& seat) { return Find<PlayerState>(seat.second) != nullptr; };
    if (type == NetMessageType::SRV_START && !std::ranges::all_of(Seats(), isKnown))
        return Referee::Verdict::Impossible;
    const Referee::Verdict verdict = m_match.Judge(sender, type, frame.substr(EVENT_HEADER_SIZE));
    if (verdict == Referee::Verdict::Possible) PassOn(sender, target, frame);
    return verdict;
}

void Room::PassOn(int sender, int target, std::string_view frame) {
    const auto type = static_cast<NetMessageType>(frame[2]);
    const bool isStart = type == NetMessageType::SRV_START, isRematch = type == NetMessageType::SRV_RESTART;
    const bool isForAll = target == 0 || isRematch || RuleOf(type).m_sender == MatchRule::SEAT;
    // Hosts tell the start to each guest. The first message reaches all of them: everybody has the same time.
    const auto isMeant = [&](const Player& player) {
        return isForAll || player.i_number == target || (isStart && SeatOf(player.s_user) != 0);
    };
    if (type == NetMessageType::SRV_REJOIN) {  // the master no longer runs the player's board
        for (const Player& player : l_players) {
            if (isMeant(player) && m_match.IsReturning(player.s_user)) TellMatch(player);
        }
        if (m_match.IsFollowed()) return;
    }
    if (isStart && HasBegun()) return;
    const bool begins = isStart || (isRematch && m_match.IsOver());  // games ignore earlier rematches, too
    if (begins) Begin(ByteReader(frame.substr(EVENT_HEADER_SIZE)).Float());
    const Connection::Bytes shared = Address(frame, sender);
    for (const Player& player : l_players) {
        const bool isSender = player.i_number == sender;
        if (isMeant(player) && !isSender) player.m_client->Send(shared, true);
        if (isStart && (isMeant(player) || isSender)) m_match.Add(player.s_user);
    }
}

void Room::Send(int player, int sender, NetMessageType type, std::string_view record) const {
    std::string frame{0, 0, static_cast<char>(type), static_cast<char>(RuleOf(type).m_kind)};
    const Connection::Bytes event = Address(frame.append(record), sender);
    for (const Player& one : l_players) {
        if (player == 0 || one.i_number == player) one.m_client->Send(event, true);
    }
}

void Room::LandOverdue() {
    for (const int player : m_match.LandOverdue())
        PlayerOf(player)->m_client->Report("leaves out what the rules demand");
}

void Room::TellReturned(double patience) {
    for (const Player& player : l_players) {
        const bool isMaster = player.i_number == i_masterNumber;
        const bool isDue = m_match.IsReturning(player.s_user, isMaster ? 0 : patience);
        if (isDue && (isMaster || m_match.IsFollowed())) TellMatch(player);
    }
}

void Room::TellMatch(const Player& player) {
    m_match.Return(player.s_user);
    TellProperty(player.s_user);        // by the record, the others know whose messages about the board count
    if (!m_match.IsFollowed()) return;  // the master tells it, and leads on from memory
    NetMessage_SRV_REJOIN match = m_match.Describe();
    for (PlayerState& one : match.l_players) {
        if (const auto* record = Find<PlayerState>(one.s_uID)) one = Complete(*record);
    }
    Send(player.i_number, i_masterNumber, NetMessageType::SRV_REJOIN, ::Json::Write(match));
}

void Room::Broadcast(const Json& told, int except) const {
    if (l_players.empty()) return;
    const auto shared = std::make_shared<const std::string>(told.dump(-1, ' ', false, Json::error_handler_t::replace));
    for (const Player& player : l_players) {
        if (player.i_number != except) player.m_client->Send(shared, false);
    }
}
