#include "server/rooms/Rooms.h"

#include "engine/base/Log.h"
#include "server/Loop.h"
#include "server/rooms/MatchClock.h"
#include "server/rooms/Room.h"

#include <algorithm>

namespace {

constexpr size_t MAX_ROOM_NAME_LENGTH = 64, MAX_DESCRIPTION_LENGTH = 200;
constexpr double MAX_LOBBY_SECONDS = 25;  // seconds; games begin a public match after 15
// Seconds without a sign of life until a player counts as away, and until the connection counts as lost. Games give one
// every second.
constexpr double AWAY_AFTER_SECONDS = 2, DISCONNECT_AFTER_SECONDS = 6;
constexpr double EMPTY_ROOM_SECONDS = 45;  // seconds that the room of a match waits without players

bool IsName(const std::string& name) {
    return name.size() <= MAX_ROOM_NAME_LENGTH &&
           name.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_-") ==
               std::string::npos;
}

Rooms::Found FoundError(const char* text) {
    Rooms::Found found;
    found.s_error = text;
    return found;
}

}  // namespace

Rooms::Rooms(Loop& loop, Database& database, std::string address, bool isAlone)
    : m_loop(loop), m_database(database), m_list(loop, database, std::move(address), isAlone) {}

void Rooms::Start() {
    m_list.Start([this] {
        std::vector<const Room*> rooms;
        for (const auto& [key, room] : d_rooms) rooms.push_back(room.get());
        return rooms;
    });
    m_loop.Every(1, [this] {
        RemoveIdleMasters();
        RemoveAbandoned();
        for (const auto& [key, room] : d_rooms) room->TellReturned(), room->LandOverdue();
    });
    m_loop.Every(0.5, [this] { WatchForSilence(); });
}

Task<Secret> Rooms::GetSecret() {
    if (!m_secret.IsThere()) m_secret = co_await Secret::Load(m_database);
    co_return m_secret;
}

// --- finding rooms

Task<Rooms::Found> Rooms::Create(std::string version, std::string name, bool isVisible, std::string about) {
    if (!IsName(name) || about.size() > MAX_DESCRIPTION_LENGTH) throw std::runtime_error("invalid room name");
    if (const auto elsewhere = Elsewhere()) co_return *elsewhere;
    if (name.empty()) name = Secret::RandomText(20);
    if (d_rooms.contains({version, name})) co_return FoundError("taken");
    const bool isAdded = co_await m_list.Add(version, name, isVisible, about);
    if (!isAdded) co_return FoundError("taken");
    Found found;
    found.m_room = Add(std::make_shared<Room>(version, name, isVisible, about));
    co_return found;
}

std::shared_ptr<Room> Rooms::Add(std::shared_ptr<Room> room) {
    d_rooms[{room->s_version, room->s_name}] = room;
    if (!room->b_isVisible && a_privateRoomOpened) a_privateRoomOpened();
    return room;
}

Task<Rooms::Found> Rooms::Find(std::string version, std::string name) {
    Found found;
    const auto findHere = [&] {
        const auto here = d_rooms.find({version, name});
        if (here != d_rooms.end()) found.m_room = here->second;
        return found.m_room != nullptr;
    };
    if (findHere()) co_return found;
    std::optional<RoomList::RoomInfo> room;
    if (IsName(name)) room = co_await m_list.Find(version, name);
    if (!room) co_return FoundError("none");
    if (!room->b_isHere) {
        found.s_address = room->s_address;
        found.s_name = name;
        co_return found;
    }
    if (!room->s_state.empty())
        found.m_room = Continue(version, *room);
    else
        findHere();  // several players return to a room at the same time
    if (!found.m_room) co_return FoundError("none");
    co_return found;
}

// Returns nullptr if this server doesn't understand the state, which another build may have saved.
std::shared_ptr<Room> Rooms::Continue(const std::string& version, const RoomList::RoomInfo& room) {
    try {
        const Room::Json state = Room::Json::parse(room.s_state);
        return Add(std::make_shared<Room>(version, room.s_name, state, room.d_stateAgeSeconds));
    } catch (const std::exception& error) {
        Log::Error("server: can't continue a room of the previous server: {}", error.what());
        m_list.Remove(version, room.s_name);
        return nullptr;
    }
}

// The list may not contain the latest rooms yet. So this server also looks at its own: two players who ask at the same
// time must meet.
Task<Rooms::Found> Rooms::FindOpen(std::string version, std::string user, std::string networkPrefix) {
    const auto accepts = [&](const Room& room) {
        return room.b_isVisible && room.s_description.empty() && room.IsOpen() && !room.IsFull() &&
               !room.HasLeftTooOften(networkPrefix) && !room.IsBanned(user);
    };
    const std::vector<RoomList::RoomInfo> listed = co_await m_list.FindOpen(version);
    Found found;
    for (const RoomList::RoomInfo& room : listed) {
        if (!room.b_isHere) {
            found.s_address = room.s_address;
            found.s_name = room.s_name;
            co_return found;
        }
        const auto here = d_rooms.find({version, room.s_name});
        if (here == d_rooms.end() || !accepts(*here->second)) continue;
        found.m_room = here->second;
        co_return found;
    }
    for (const auto& [key, room] : d_rooms) {
        if (key.first != version || !accepts(*room)) continue;
        found.m_room = room;
        co_return found;
    }
    co_return Open(version);
}

std::optional<Rooms::Found> Rooms::Elsewhere() const {
    Found found;
    if (b_isClosed) found.s_address = m_list.OtherServer();
    return found.s_address.empty() ? std::nullopt : std::optional(found);
}

Rooms::Found Rooms::Open(const std::string& version) {
    if (const auto elsewhere = Elsewhere()) return *elsewhere;
    Found found;
    found.m_room = Add(std::make_shared<Room>(version, Secret::RandomText(20), true, ""));
    found.m_room->Set(0, "Open", true);
    return found;
}

// --- entering and leaving

int Rooms::Enter(Room& room, const std::string& user, Room::Client& client) {
    // The same user with a new connection: the old one is dead.
    if (const Room::Player* before = room.PlayerOf(user)) {
        Room::Client* const old = before->m_client;
        room.Remove(before->i_number, true);
        old->OnRemoved("replaced");
    }
    if (room.IsFull()) return 0;
    const int number = room.Add(user, client);
    Update(room);
    return number;
}

void Rooms::Remove(Room& room, int player, bool isAway) {
    Room::Client* const client = room.PlayerOf(player)->m_client;
    room.Remove(player, isAway);
    const bool isAbandoned = room.Players().empty() && !(room.IsAwaited() && client->AllowWaiting());
    isAbandoned ? Remove(room) : Update(room);
}

void Rooms::Kick(Room& room, int player, const char* why) {
    const Room::Player* found = room.PlayerOf(player);
    if (!found) return;
    Room::Client* const client = found->m_client;
    room.Ban(found->s_user);
    Leave(room, player);
    client->OnRemoved(why);
}

// The master has to begin the match. In a public room, others would wait for it in vain, and new players would be sent
// there again and again. Rooms with a description are chosen from a list, and begin whenever their players want.
void Rooms::RemoveIdleMasters() {
    std::vector<std::shared_ptr<Room>> idle;
    for (const auto& [key, room] : d_rooms) {
        const bool isForAnybody = room->b_isVisible && room->s_description.empty();
        const bool isLate = MatchClock::Now() - room->MasterSince() > MAX_LOBBY_SECONDS;
        if (isForAnybody && isLate && !room->HasStarted()) idle.push_back(room);
    }
    for (const auto& room : idle) {
        room->PlayerOf(room->Master())->m_client->Report("removed from its room: didn't begin the match in time");
        Kick(*room, room->Master(), "kicked");
    }
}

// Signs of life show sooner than a lost connection whether a player can be reached. Missing moves don't: the player may
// be thinking.
void Rooms::WatchForSilence() {
    // If this server was held up, it still has to read what the players have sent meanwhile.
    const double now = Loop::Now(), before = std::exchange(d_silenceCheckedAt, now);
    if (now - before > AWAY_AFTER_SECONDS) return;
    for (const auto& [key, room] : d_rooms) {
        for (const Room::Player& player : room->Players()) {
            const double silence = Loop::Now() - player.m_client->HeardAt();
            room->SetAway(player.i_number, silence > AWAY_AFTER_SECONDS);
            if (silence > DISCONNECT_AFTER_SECONDS) player.m_client->Disconnect();
        }
    }
}

void Rooms::RemoveAbandoned() {
    std::vector<std::shared_ptr<Room>> abandoned;
    for (const auto& [key, room] : d_rooms) {
        if (room->Players().empty() && Loop::Now() - room->EmptySince() > EMPTY_ROOM_SECONDS) abandoned.push_back(room);
    }
    for (const auto& room : abandoned) Remove(*room);
}

void Rooms::RemoveEmpty(const Room& room) {
    if (room.Players().empty() && !room.IsAwaited()) Remove(room);
}

void Rooms::Remove(const Room& room) {
    const auto found = d_rooms.find({room.s_version, room.s_name});
    if (found == d_rooms.end() || found->second.get() != &room) return;
    m_list.Remove(room.s_version, room.s_name);
    d_rooms.erase(found);
}

std::vector<const Room*> Rooms::PrivateRooms() const {
    std::vector<const Room*> rooms;
    for (const auto& [key, room] : d_rooms) {
        if (!room->b_isVisible) rooms.push_back(room.get());
    }
    return rooms;
}

bool Rooms::HasMatches() const {
    return std::ranges::any_of(d_rooms, [](const auto& entry) { return entry.second->HasMatch(); });
}

// --- the end of this server

void Rooms::Close() {
    b_isClosed = true;
    m_list.Close();
    const auto clear = [this] {
        if (!b_isHandingOver && Elsewhere()) HandOver(false);
    };
    clear();
    m_loop.Every(1, clear);
}

// The next server must know the rooms before their players arrive there. Each room is handed over once, because that
// server may have continued it before a second state arrives.
Task<> Rooms::HandOver(bool withMatches) {
    while (b_isHandingOver) co_await m_loop.Sleep(0.05);
    b_isHandingOver = true;
    const std::unique_ptr<bool, void (*)(bool*)> end(&b_isHandingOver, [](bool* busy) { *busy = false; });
    std::vector<std::shared_ptr<Room>> rooms;
    std::vector<RoomList::HandedOver> listed;
    for (const auto& [key, room] : d_rooms) {
        if (room->HasMatch() && !withMatches) continue;
        rooms.push_back(room);
        listed.push_back({key.first, key.second, room->HasBegun() ? room->Save().dump() : ""});
    }
    if (rooms.empty()) co_return;
    try {
        co_await m_list.HandOver(listed);
    } catch (const Database::Unavailable&) {  // players who wait for a match don't need it
    }
    for (size_t i = 0; i < rooms.size(); ++i) {
        const Room& room = *rooms[i];
        const bool isContinued = !listed[i].s_state.empty();
        const auto here = d_rooms.find({room.s_version, room.s_name});
        if (here == d_rooms.end() || here->second != rooms[i]) continue;
        if (room.HasBegun() && !isContinued) {  // just now
            Update(room);
            continue;
        }
        for (const Room::Player& player : room.Players())
            player.m_client->OnRemoved(isContinued ? "continued" : "moved");
        Remove(room);
    }
}

int Rooms::CountPlayers() const {
    size_t count = 0;
    for (const auto& [key, room] : d_rooms) count += room->Players().size();
    return static_cast<int>(count);
}
