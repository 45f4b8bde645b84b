#include "server/rooms/Room.h"

#include "engine/base/Bytes.h"
#include "engine/data/Json.h"
#include "game/records/MatchMessages.h"
#include "game/records/PlayerState.h"
#include "game/rules/MatchCountdown.h"
#include "server/ClientJson.h"
#include "server/Loop.h"
#include "server/rooms/MatchClock.h"

#include <algorithm>

namespace {

// Maximum size of one property and of all, in bytes.
constexpr size_t MAX_PROPERTY_BYTES = 4 << 10, MAX_TOTAL_PROPERTY_BYTES = 64 << 10;
constexpr double AFTERMATH_SECONDS = 10;  // seconds in which games show the end of a match and report their results

size_t SizeOf(const std::string& key, const Room::Json& value) {
    return key.size() + (value.is_string() ? value.get_ref<const std::string&>().size() : sizeof(double));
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
    l_finishedSeats = state.at("finished").get<std::set<char>>();
    for (const auto& [key, value] : state.at("properties").items()) Set(0, key, value);
    d_startTime = state.value("start", Time());
    m_referee.Begin(PlayersBySeat(), static_cast<float>(d_startTime));
    m_referee.Start(MatchClock::Now(), PlayBegins());
    for (const Json& saved : state.value("boards", Json::array())) {
        FollowedBoard& board = m_referee.BoardOf(saved.at("seat").get<int>());
        const auto bytes = saved.at("board").get<std::vector<uint8_t>>();
        GhostSync sync;
        if (sync.Deserialize({reinterpret_cast<const char*>(bytes.data()), bytes.size()})) board.Show(sync);
        board.i_holeCharge = saved.at("charge").get<int>();
    }
}

Room::Json Room::Save() const {
    Json boards = Json::array();
    for (const auto& [seat, user] : d_seats) {
        const FollowedBoard& board = m_referee.BoardOf(seat);
        std::string bytes;
        board.Snapshot().Serialize(bytes);
        const std::vector<uint8_t> numbers(bytes.begin(), bytes.end());
        boards.push_back({{"seat", seat}, {"board", numbers}, {"charge", board.i_holeCharge}});
    }
    return {
        {"visible", b_isVisible}, {"about", s_description},     {"time", Time()},       {"number", i_lastPlayerNumber},
        {"users", l_users},       {"barred", l_barred},         {"playing", l_playing}, {"finished", l_finishedSeats},
        {"start", d_startTime},   {"properties", d_properties}, {"boards", boards}};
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
    l_players.push_back({.i_number = number, .s_user = user, .m_client = &client, .b_isBack = HasBegun()});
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
    if (i_masterNumber == number) MakeMaster(l_players.empty() ? 0 : l_players.front().i_number);
    UpdateRunners();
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
    return {{"room", s_name},
            {"player", player},
            {"time", Time()},
            {"master", i_masterNumber},
            {"players", players},
            {"away", l_away},
            {"properties", d_properties}};
}

bool Room::Set(int by, const std::string& key, const Json& value) {
    const size_t size = SizeOf(key, value);
    if (size > MAX_PROPERTY_BYTES) return false;
    const auto present = d_properties.find(key);
    const size_t before = present == d_properties.end() ? 0 : SizeOf(key, present->second);
    const auto total = [&] { return i_propertyBytes - before + size; };
    if (total() > MAX_TOTAL_PROPERTY_BYTES) EvictProperties(total() - MAX_TOTAL_PROPERTY_BYTES, key);
    if (total() > MAX_TOTAL_PROPERTY_BYTES) return false;
    i_propertyBytes = total();
    d_properties[key] = value;
    if (key == SEATS_KEY) d_seats = ReadSeats(value);
    Broadcast({{"tell", "set"}, {"by", by}, {"key", key}, {"value", value}, {"refused", false}});
    return true;
}

Room::Json Room::Property(const std::string& key) const {
    const auto found = d_properties.find(key);
    return found == d_properties.end() ? Json() : found->second;
}

const std::string& Room::UserAtSeat(int seat) const {
    static const std::string nobody;
    const auto found = d_seats.find(seat);
    return found == d_seats.end() ? nobody : found->second;
}

Room::SeatList Room::ReadSeats(const Json& value) {
    SeatList seats;
    const Json list = value.is_string() ? Json::parse(value.get<std::string>(), nullptr, false) : Json();
    if (!list.is_array()) return seats;
    for (const Json& entry : list) {
        if (!entry.is_object()) continue;
        const auto seat = entry.find("i_ID"), user = entry.find("s_uID");
        if (seat == entry.end() || user == entry.end() || !seat->is_number_integer() || !user->is_string()) continue;
        seats[seat->get<int>()] = user->get<std::string>();
    }
    return seats;
}

// Frees at least `bytes`, if possible, by deleting the properties named after users who left and hold no seat. Keeps
// the one that is being written.
void Room::EvictProperties(size_t bytes, const std::string& written) {
    size_t freed = 0;
    for (const std::string& user : l_users) {
        if (freed >= bytes) return;
        const auto entry = d_properties.find(user);
        const bool isSeated = std::ranges::any_of(d_seats, [&](const auto& seat) { return seat.second == user; });
        if (entry == d_properties.end() || isSeated || PlayerOf(user) || user == written) continue;
        freed += SizeOf(user, entry->second);
        i_propertyBytes -= SizeOf(user, entry->second);
        d_properties.erase(entry);
        Broadcast({{"tell", "set"}, {"by", 0}, {"key", user}, {"value", nullptr}, {"refused", false}});
    }
}

Referee::Verdict Room::Judge(int sender, uint8_t code, std::string_view record) {
    using enum Referee::Verdict;
    const auto type = static_cast<NetMessageType>(code);
    const MatchRule rule = RuleOf(type);
    if (!IsJudged() || (l_players.size() < 2 && !HasBegun())) return Possible;  // nobody else plays
    if (type == NetMessageType::SRV_START && HasBegun() && record != s_start) return Impossible;
    if (rule.m_sender != MatchRule::SEAT) return m_referee.Judge(type, record, MatchClock::Now());

    const int seat = static_cast<uint8_t>(record[MatchRecord::Find(rule.m_kind)->SeatOffset()]);
    const auto player = std::ranges::find(l_players, sender, &Player::i_number);
    const bool isOwn = UserAtSeat(seat) == player->s_user;
    if (isOwn && std::exchange(player->b_isBack, false)) UpdateRunners();
    const Referee::Verdict verdict = m_referee.Judge(type, record, MatchClock::Now(), !isOwn);
    if (verdict == Possible || !HasBegun()) return verdict;
    if (const std::optional<std::string> board = m_referee.TakeCorrection(seat)) {
        const std::string header{0, 0, static_cast<char>(NetMessageType::SYNC), static_cast<char>(MatchRecord::BOARD)};
        player->m_client->Send(std::make_shared<const std::string>(header + *board), true);
    }
    return verdict;
}

double Room::PlayBegins() const {
    const double passed = std::max(Time() - d_startTime, 0.0);  // the clock of the player who began it may be ahead
    return MatchClock::Now() + MATCH_COUNTDOWN_SECONDS - passed;
}

void Room::BeginMatch() {
    l_finishedSeats.clear();
    m_referee.Start(MatchClock::Now(), PlayBegins());
}

Referee::Players Room::PlayersBySeat() const {
    Referee::Players players;
    for (size_t i = 0; i < players.size(); ++i) {
        PlayerState player;
        const Json record = Property(UserAtSeat(static_cast<int>(i) + 1));
        if (record.is_string() && ReadClientRecord(record.get<std::string>(), player))
            players[i] = {player.s_cID, player.i_cLvl};
    }
    return players;
}

int Room::RunnerOf(int seat) const {
    const Player* player = PlayerOf(UserAtSeat(seat));
    return player && !player->b_isBack ? player->i_number : i_masterNumber;
}

// Whoever was here has followed all boards.
void Room::UpdateRunners() {
    for (size_t i = 0; i < l_runners.size(); ++i) {
        const int seat = static_cast<int>(i) + 1;
        const Player* runner = PlayerOf(RunnerOf(seat));
        if (!runner || std::exchange(l_runners[i], runner->i_number) == runner->i_number) continue;
        m_referee.ChangeRunner(seat, MatchClock::Now(), runner->b_isBack);
    }
}

void Room::EndOverdue() {
    if (!IsJudged() || !HasBegun() || IsOver() || l_players.size() < 2) return;
    const double now = MatchClock::Now();
    const std::vector<int> overdue = m_referee.FindOverdue(now), before = std::exchange(l_overdue, overdue);
    for (const int seat : overdue) {
        // If the server was held up, it still has to read what the players have sent meanwhile. So it looks twice.
        const bool wasOverdue = std::ranges::find(before, seat) != before.end();
        if (!wasOverdue || UserAtSeat(seat).empty()) continue;
        const int runner = RunnerOf(seat);
        PlayerOf(runner)->m_client->Report("leaves out what the rules demand: its board ends");
        std::string frame{0, 0, static_cast<char>(NetMessageType::SRV_FINISH), static_cast<char>(MatchRecord::FINISH)};
        ByteWriter writer(frame);
        writer.Byte(seat);
        writer.Float(static_cast<float>(m_referee.Played(now)));
        writer.Byte(0);
        m_referee.Judge(NetMessageType::SRV_FINISH, std::string_view(frame).substr(EVENT_HEADER_SIZE), now);
        PassOn(runner, 0, frame);
    }
}

// The master tells the match to a returning player, who must believe it. So what the server knows replaces it: the
// start, the boards, what flies to them, the characters, and who is out.
std::string Room::CorrectMatch(std::string_view told) {
    const auto find = [](const Json& list, const char* key, const std::string& user) {
        const auto found = std::ranges::find_if(list, [&](const Json& entry) { return entry.at(key) == user; });
        return found == list.end() ? Json::object() : *found;
    };
    Json match = Json::parse(told);
    Json boards = Json::array(), players = Json::array(), flying = Json::array();
    for (const auto& [seat, user] : d_seats) {
        const FollowedBoard& board = m_referee.BoardOf(seat);
        boards.push_back(Json::parse(::Json::Write(GhostIDSync{user, board.Snapshot()}.Serialize())));
        const Json record = Json::parse(Property(user).get<std::string>());
        Json player = find(match.at("l_players"), "s_uID", user);
        for (const char* field : {"s_uID", "s_name", "s_cID", "i_cLvl"}) player[field] = record.at(field);
        player["i_index"] = seat;
        player["b_finished"] = l_finishedSeats.contains(static_cast<char>(seat));
        player["i_mirelle_charge"] = board.i_holeCharge;
        players.push_back(player);
        for (const Json& pass : match.at("room").at("l_pass")) {
            if (pass.at("s_to") == user && board.IsAwaited({pass.at("x_to"), pass.at("y_to")})) flying.push_back(pass);
        }
    }
    match["l_sync"] = boards;
    match["l_players"] = players;
    match["room"]["l_pass"] = flying;
    match["room"]["f_startTime"] = d_startTime;
    return match.dump(-1, ' ', false, Json::error_handler_t::replace);
}

void Room::PassOn(int sender, int target, std::string_view frame) {
    std::string passed(frame);
    if (IsJudged() && static_cast<NetMessageType>(frame[2]) == NetMessageType::SRV_REJOIN)
        passed.replace(EVENT_HEADER_SIZE, std::string::npos, CorrectMatch(frame.substr(EVENT_HEADER_SIZE)));
    passed[0] = static_cast<char>(sender >> 8 & 0xff);
    passed[1] = static_cast<char>(sender & 0xff);
    const auto shared = std::make_shared<const std::string>(std::move(passed));
    const auto type = static_cast<NetMessageType>(frame[2]);
    const bool isStart = type == NetMessageType::SRV_START, isRematch = type == NetMessageType::SRV_RESTART;
    if (isRematch) target = 0;  // it begins for all at once
    if ((isStart && !HasBegun()) || (isRematch && IsOver())) {
        s_start = frame.substr(EVENT_HEADER_SIZE);
        d_startTime = static_cast<double>(ByteReader(s_start).Float());
        const bool isRight = std::abs(Time() - d_startTime) <= MAX_MESSAGE_DELAY;
        if (!isRight) d_startTime = Time();  // games ignore such a start
        m_referee.Begin(PlayersBySeat(), static_cast<float>(d_startTime));
    }
    for (Player& player : l_players) {
        const bool isSender = player.i_number == sender;
        const bool isMeant = target == 0 ? !isSender : player.i_number == target;
        if (isMeant) player.m_client->Send(shared, true);
        if (isMeant && type == NetMessageType::SRV_REJOIN) player.b_isBack = false;
        const bool isFirstStart = isStart && (isMeant || isSender) && l_playing.insert(player.s_user).second;
        if (isFirstStart && !isSender) BeginMatch();
    }
    if (type == NetMessageType::SRV_REJOIN) UpdateRunners();
    if (isRematch && IsOver()) BeginMatch();  // games ignore earlier ones, too
    if (type != NetMessageType::SRV_FINISH || !l_finishedSeats.insert(frame[EVENT_HEADER_SIZE]).second) return;
    d_overSince = Loop::Now();
}

void Room::Broadcast(const Json& told, int except) const {
    if (l_players.empty()) return;
    const auto shared = std::make_shared<const std::string>(told.dump(-1, ' ', false, Json::error_handler_t::replace));
    for (const Player& player : l_players) {
        if (player.i_number != except) player.m_client->Send(shared, false);
    }
}
