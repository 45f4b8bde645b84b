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
constexpr double AFTERMATH_SECONDS = 10;  // seconds in which games show the end of a match and report their results

// Seconds that a master has to hand over the board of a player who returns, who gives up after five.
constexpr double HAND_OVER_SECONDS = 2;

Room::Json ToJson(const Room::Value& value) {
    if (const auto* player = std::get_if<PlayerState>(&value)) return Json::Write(*player);
    if (const auto* seats = std::get_if<MatchPlayers::Seats>(&value)) return MatchPlayers::WriteSeats(*seats);
    if (const auto* text = std::get_if<std::string>(&value)) return *text;
    return std::get<bool>(value);
}

std::string WriteEvent(NetMessageType type, std::string_view record) {
    std::string frame{0, 0, static_cast<char>(type), static_cast<char>(RuleOf(type).m_kind)};
    return frame.append(record);
}

// 0: the server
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
      d_emptySince(Loop::Now()) {}

Room::Room(std::string version, std::string name, const Json& state, double seconds)
    : Room(std::move(version), std::move(name), state.at("visible").get<bool>(), state.at("about").get<std::string>()) {
    d_createdAt -= state.at("time").get<double>() - 1 + seconds;
    i_lastPlayerNumber = state.at("number");
    l_users = state.at("users").get<std::set<std::string>>();
    l_barred = state.at("barred").get<std::set<std::string>>();
    l_away = l_playing = state.at("playing").get<std::set<std::string>>();
    for (const auto& [key, told] : state.at("properties").items()) {
        if (std::optional<Value> value = Read(key, told)) Set(0, key, std::move(*value));
    }
    const NetMessage_SRV_REJOIN match = state.contains("match") ? ReadMatch(state.at("match")) : ReadOlderMatch(state);
    d_startTime = match.room->f_startTime;
    m_referee.Continue(match, MatchClock::Now(), PlayBegins());
}

NetMessage_SRV_REJOIN Room::ReadMatch(const std::string& text) {
    NetMessage_SRV_REJOIN match;
    if (!::Json::Read(text, match) || !match.room) throw std::runtime_error("unknown match");
    return match;
}

// As earlier servers have saved it.
NetMessage_SRV_REJOIN Room::ReadOlderMatch(const Json& state) const {
    NetMessage_SRV_REJOIN match;
    match.room.emplace().f_startTime = state.value("start", 0.0f);
    const std::set<int> finished = state.at("finished");
    Referee::Players players = PlayersBySeat();
    for (const Json& saved : state.value("boards", Json::array())) {
        PlayerState& player = players.at(saved.at("seat").get<size_t>() - 1);
        player.i_mirelle_charge = saved.at("charge");
        const std::vector<uint8_t> numbers = saved.at("board");
        const std::string bytes(numbers.begin(), numbers.end());
        GhostIDSync board{player.s_uID, {}};
        if (!board.sync.Deserialize(bytes)) throw std::runtime_error("unknown board");
        match.l_sync.push_back(board.Serialize());
    }
    for (const auto& [seat, user] : Seats()) {
        PlayerState& player = match.l_players.emplace_back(players.at(static_cast<size_t>(seat - 1)));
        player.i_index = seat;
        player.b_finished = finished.contains(seat);
    }
    return match;
}

Room::Json Room::Save() const {
    return {{"visible", b_isVisible},
            {"about", s_description},
            {"time", Time()},
            {"number", i_lastPlayerNumber},
            {"users", l_users},
            {"barred", l_barred},
            {"playing", l_playing},
            {"properties", DescribeProperties()},
            {"match", ::Json::Write(DescribeMatch())}};
}

double Room::Time() const { return MatchClock::Now() - d_createdAt + 1; }

bool Room::IsOpen() const { return l_playing.empty() && Property("Open") == Json(true); }

bool Room::Accepts(const std::string& user, bool returns) const {
    if (!l_playing.empty()) return returns && l_playing.contains(user);
    return returns ? WasHere(user) : Property("Open") != Json(false);
}

bool Room::HasStarted() const {
    return std::ranges::all_of(l_players, [this](const Player& player) { return l_playing.contains(player.s_user); });
}

bool Room::IsPlaying(int player) const {
    const Player* found = PlayerOf(player);
    return found && l_playing.contains(found->s_user);
}

bool Room::HasMatch() const { return HasBegun() && !(IsOver() && Loop::Now() - d_overSince > AFTERMATH_SECONDS); }

bool Room::IsAwaited() const {
    return std::ranges::any_of(l_away, [this](const std::string& user) { return l_playing.contains(user); });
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
    // If nobody was here, the match has stood still.
    if (HasBegun() && l_players.empty()) m_referee.Start(MatchClock::Now(), PlayBegins());
    l_players.push_back({.i_number = number, .s_user = user, .m_client = &client});
    if (HasBegun()) l_players.back().d_returned = MatchClock::Now(), l_players.back().b_isTold = false;
    l_users.insert(user);
    l_away.erase(user);
    if (i_masterNumber == 0) MakeMaster(number);
    UpdateRunners();
    Broadcast({{"tell", "entered"}, {"player", {{"number", number}, {"user", user}}}}, number);
    return number;
}

void Room::Remove(int number, bool isAway) {
    const auto player = std::ranges::find(l_players, number, &Player::i_number);
    if (player == l_players.end()) return;
    isAway ? void(l_away.insert(player->s_user)) : void(l_away.erase(player->s_user));
    l_players.erase(player);
    if (l_players.empty()) d_emptySince = Loop::Now();
    const bool wasMaster = i_masterNumber == number;
    if (wasMaster) MakeMaster(l_players.empty() ? 0 : l_players.front().i_number);
    UpdateRunners();
    Broadcast({{"tell", "left"}, {"number", number}, {"master", i_masterNumber}, {"away", isAway}});
    if (wasMaster) TellMasterWhoIsBack();
}

// Games hand over a board only if its player enters while they are master. The previous one may have been silent then.
void Room::TellMasterWhoIsBack() const {
    for (const Player& player : l_players) {
        if (!player.d_returned || player.i_number == i_masterNumber) continue;
        const int number = player.i_number;
        for (const Json& told : {Json{{"tell", "left"}, {"number", number}, {"master", i_masterNumber}, {"away", true}},
                                 Json{{"tell", "entered"}, {"player", {{"number", number}, {"user", player.s_user}}}}})
            PlayerOf(i_masterNumber)->m_client->Send(std::make_shared<const std::string>(told.dump()), false);
    }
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
    UpdateRunners();
    Broadcast({{"tell", "master"}, {"player", number}});
}

void Room::MakeMaster(int number) {
    i_masterNumber = number;
    const auto master = std::ranges::find(l_players, number, &Player::i_number);
    if (master != l_players.end() && !master->d_masterSince) master->d_masterSince = MatchClock::Now();
}

double Room::MasterSince() const {
    const Player* master = PlayerOf(i_masterNumber);
    return master ? master->d_masterSince.value_or(MatchClock::Now()) : MatchClock::Now();
}

Room::Json Room::Describe(int player) const {
    Json players = Json::array();
    for (const Player& one : l_players) players.push_back({{"number", one.i_number}, {"user", one.s_user}});
    return {{"room", s_name},     {"player", player}, {"time", Time()},        {"master", i_masterNumber},
            {"players", players}, {"away", l_away},   {"referee", IsJudged()}, {"properties", DescribeProperties()}};
}

Room::Json Room::DescribeProperties() const {
    Json properties = Json::object();
    for (const auto& [key, value] : d_properties) properties[key] = ToJson(value);
    return properties;
}

std::optional<Room::Value> Room::Read(const std::string& key, const Json& told) {
    const auto* text = told.get_ptr<const std::string*>();
    if (key == "Open") return told.is_boolean() ? std::optional<Value>(told.get<bool>()) : std::nullopt;
    if (!text || key == "playerList") return text ? std::optional<Value>(*text) : std::nullopt;
    if (key == SEATS_KEY) return MatchPlayers::ReadSeats(*text);
    return MatchPlayers::Read(*text, key);
}

// Who sits where, and who is here, is known better by the server.
PlayerState Room::Complete(PlayerState player) const {
    const bool isHere = PlayerOf(player.s_uID), isComputer = MatchPlayers::IsComputer(player.s_uID);
    if (const int seat = SeatOf(player.s_uID)) player.i_index = seat;
    player.b_AI = isComputer || (player.b_AI && !isHere);
    player.b_disconnected = !isHere && !player.b_AI;
    return player;
}

// By the records, games decide whose messages about a board they believe.
void Room::TellRecord(const std::string& user, bool begins) {
    const auto* record = Find<PlayerState>(user);
    if (!record) return;
    PlayerState player = *record;
    if (begins) player.b_votedRestart = player.b_votedRestartNo = false;  // about the match before
    Set(0, user, std::move(player));
}

bool Room::Set(int by, const std::string& key, Value value) {
    if (auto* player = std::get_if<PlayerState>(&value)) {
        *player = Complete(std::move(*player));
        player->b_finished = player->b_win = false;  // told by messages
        player->f_finish = 0;
    }
    const Json told = ToJson(value);
    const size_t size = SizeOf(key, told);
    if (size > MAX_PROPERTY_BYTES) return false;
    const size_t before = d_properties.contains(key) ? SizeOf(key, Property(key)) : 0;
    const auto total = [&] { return i_propertyBytes - before + size; };
    if (total() > MAX_TOTAL_PROPERTY_BYTES) EvictProperties(total() - MAX_TOTAL_PROPERTY_BYTES, key);
    if (total() > MAX_TOTAL_PROPERTY_BYTES) return false;
    i_propertyBytes = total();
    d_properties[key] = std::move(value);
    Broadcast({{"tell", "set"}, {"by", by}, {"key", key}, {"value", told}, {"refused", false}});
    return true;
}

Room::Json Room::Property(const std::string& key) const {
    const auto found = d_properties.find(key);
    return found == d_properties.end() ? Json() : ToJson(found->second);
}

const MatchPlayers::Seats& Room::Seats() const {
    static const MatchPlayers::Seats none;
    const auto* seats = Find<MatchPlayers::Seats>(SEATS_KEY);
    return seats ? *seats : none;
}

const std::string& Room::UserAtSeat(int seat) const {
    static const std::string nobody;
    const auto found = Seats().find(seat);
    return found == Seats().end() ? nobody : found->second;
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
        Broadcast({{"tell", "set"}, {"by", 0}, {"key", user}, {"value", nullptr}, {"refused", false}});
    }
}

Referee::Verdict Room::Judge(int sender, uint8_t code, std::string_view record) {
    using enum Referee::Verdict;
    const auto type = static_cast<NetMessageType>(code);
    const MatchRule rule = RuleOf(type);
    if (!IsJudged() || (l_players.size() < 2 && !HasBegun())) return Possible;  // nobody else plays
    if (type == NetMessageType::SRV_START && !AreAllKnown()) return Impossible;
    if (rule.m_sender != MatchRule::SEAT) return m_referee.Judge(type, record, MatchClock::Now());

    const int seat = static_cast<uint8_t>(record[MatchRecord::Find(rule.m_kind)->SeatOffset()]);
    const Player* player = PlayerOf(sender);
    const bool isOwn = UserAtSeat(seat) == player->s_user;
    if (RunnerOf(seat) != sender) return Outdated;  // the board has just been handed over
    if (type == NetMessageType::SRV_FINISH && m_referee.IsOut(seat)) return Outdated;  // the first end counts
    if (type == NetMessageType::SRV_FINISH && !isOwn && !MayEnd(seat)) return Impossible;
    const Referee::Verdict verdict = m_referee.Judge(type, record, MatchClock::Now(), !isOwn);
    if (verdict == Possible || !HasBegun()) return verdict;
    SendCorrection(sender, seat);
    return verdict;
}

void Room::SendCorrection(int player, int seat) {
    const std::optional<std::string> board = m_referee.TakeCorrection(seat);
    if (board) PlayerOf(player)->m_client->Send(Address(WriteEvent(NetMessageType::SYNC, *board), 0), true);
}

void Room::Begin(float time) {
    // Games ignore a wrong one. They receive it later, so some may take what is still too early here.
    const bool isRight = std::abs(Time() - static_cast<double>(time)) <= 2 * MAX_MESSAGE_DELAY;
    d_startTime = isRight ? static_cast<double>(time) : Time();
    m_referee.Begin(PlayersBySeat(), static_cast<float>(d_startTime));
    m_referee.Start(MatchClock::Now(), PlayBegins());
}

double Room::PlayBegins() const {
    const double passed = std::max(Time() - d_startTime, 0.0);  // the clock of the player who began it may be ahead
    return MatchClock::Now() + MATCH_COUNTDOWN_SECONDS - passed;
}

// Games tell their character when they enter, and hosts wait for that.
bool Room::AreAllKnown() const {
    return std::ranges::all_of(Seats(), [this](const auto& seat) { return Find<PlayerState>(seat.second); });
}

bool Room::IsOver() const {
    for (int seat = 1; seat <= MatchPlayers::SEATS; ++seat) {
        if (!m_referee.IsOut(seat)) return false;
    }
    return true;
}

// Whether the master may tell that the board of somebody else has ended. Players who are away may still return to it.
bool Room::MayEnd(int seat) const {
    if (MatchPlayers::IsComputer(UserAtSeat(seat)) || m_referee.BoardOf(seat).IsFull()) return true;
    return std::ranges::all_of(Seats(), [&](const auto& other) {
        const bool isGone = !MatchPlayers::IsComputer(other.second) && !PlayerOf(other.second);
        return other.first == seat || m_referee.IsOut(other.first) || isGone;
    });
}

Referee::Players Room::PlayersBySeat() const {
    Referee::Players players;
    for (const auto& [seat, user] : Seats()) {
        const auto* record = Find<PlayerState>(user);
        if (record) players[static_cast<size_t>(seat - 1)].UpdateByProperty(*record, false);
    }
    return players;
}

int Room::RunnerOf(int seat) const {
    const Player* player = PlayerOf(UserAtSeat(seat));
    return player && player->b_isTold ? player->i_number : i_masterNumber;
}

// Whoever was here has followed all boards.
void Room::UpdateRunners() {
    for (size_t i = 0; i < l_runners.size(); ++i) {
        const int seat = static_cast<int>(i) + 1;
        const Player* runner = PlayerOf(RunnerOf(seat));
        if (!runner || std::exchange(l_runners[i], runner->i_number) == runner->i_number) continue;
        m_referee.ChangeRunner(seat, MatchClock::Now());
    }
}

void Room::LandOverdue() {
    if (!IsJudged() || !HasBegun() || IsOver() || l_players.size() < 2) return;
    const double now = MatchClock::Now();
    const std::vector<int> overdue = m_referee.FindOverdue(now), before = std::exchange(l_overdue, overdue);
    for (const int seat : overdue) {
        // If the server was held up, it still has to read what the players have sent meanwhile. So it looks twice.
        const bool wasOverdue = std::ranges::find(before, seat) != before.end();
        if (!wasOverdue || UserAtSeat(seat).empty()) continue;
        const int runner = RunnerOf(seat);
        PlayerOf(runner)->m_client->Report("leaves out what the rules demand");
        if (m_referee.Land(seat, now)) {
            SendCorrection(runner, seat);
            continue;
        }
        std::string finish;
        ByteWriter writer(finish);
        writer.Byte(seat);
        writer.Float(static_cast<float>(m_referee.Played(now)));
        writer.Byte(0);
        const std::string event = WriteEvent(NetMessageType::SRV_FINISH, finish);
        PassOn(runner, 0, event);
        PlayerOf(runner)->m_client->Send(Address(event, runner), true);
    }
}

// --- Players who return

NetMessage_SRV_REJOIN Room::DescribeMatch() const {
    NetMessage_SRV_REJOIN match = m_referee.Describe(MatchClock::Now());
    for (PlayerState& player : match.l_players) {
        if (const auto* record = Find<PlayerState>(player.s_uID)) {
            player.s_name = record->s_name;  // the host may have named a computer player who replaced them
            player.b_votedRestart = record->b_votedRestart;
            player.b_votedRestartNo = record->b_votedRestartNo;
        }
        player = Complete(std::move(player));
    }
    return match;
}

void Room::TellMatch(Player& player) {
    player.b_isTold = true;
    TellRecord(player.s_user);
    if (const int seat = SeatOf(player.s_user)) m_referee.Return(seat, MatchClock::Now());
    UpdateRunners();
    const std::string event = WriteEvent(NetMessageType::SRV_REJOIN, ::Json::Write(DescribeMatch()));
    player.m_client->Send(Address(event, i_masterNumber), true);
}

void Room::TellReturned() {
    for (Player& player : l_players) {
        const bool isMaster = player.i_number == i_masterNumber;
        const bool isDue = isMaster || MatchClock::Now() - player.d_returned.value_or(0) > HAND_OVER_SECONDS;
        if (IsJudged() && !player.b_isTold && isDue) TellMatch(player);
    }
}

// ---

void Room::PassOn(int sender, int target, std::string_view frame) {
    const auto type = static_cast<NetMessageType>(frame[2]);
    const std::string_view record = frame.substr(EVENT_HEADER_SIZE);
    if (type == NetMessageType::SRV_REJOIN && IsJudged()) {  // the master no longer runs the player's board
        for (Player& player : l_players) {
            if (!player.b_isTold && (target == 0 || player.i_number == target)) TellMatch(player);
        }
        return;
    }
    // Hosts tell the start to each guest. The first message reaches all of them: everybody has the same time.
    const bool isStart = type == NetMessageType::SRV_START, isRematch = type == NetMessageType::SRV_RESTART;
    if (isStart && HasBegun()) return;
    const bool begins = isStart || (isRematch && IsOver());  // games ignore earlier rematches, too
    for (const auto& [seat, user] : Seats()) {
        if (begins) TellRecord(user, true);
    }
    const bool isForAll = target == 0 || isRematch || RuleOf(type).m_sender == MatchRule::SEAT;
    const Connection::Bytes shared = Address(frame, sender);
    for (const Player& player : l_players) {
        const bool isMeant = isForAll || player.i_number == target || (isStart && SeatOf(player.s_user) != 0);
        if (isMeant && player.i_number != sender) player.m_client->Send(shared, true);
        if (isStart && (isMeant || player.i_number == sender)) l_playing.insert(player.s_user);
    }
    if (begins) Begin(ByteReader(record).Float());
    if (type != NetMessageType::SRV_FINISH) return;
    m_referee.Judge(type, record, MatchClock::Now());
    d_overSince = Loop::Now();
}

void Room::Broadcast(const Json& told, int except) const {
    if (l_players.empty()) return;
    const auto shared = std::make_shared<const std::string>(told.dump(-1, ' ', false, Json::error_handler_t::replace));
    for (const Player& player : l_players) {
        if (player.i_number != except) player.m_client->Send(shared, false);
    }
}
