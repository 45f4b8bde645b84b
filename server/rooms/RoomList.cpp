#include "server/rooms/RoomList.h"

#include "engine/base/Log.h"
#include "server/Loop.h"
#include "server/Secret.h"
#include "server/rooms/Room.h"

#include <soci/soci.h>
#include <sodium.h>

#include <set>

namespace {

constexpr int HEARTBEAT_SECONDS = 5;         // between two signs of life
constexpr double SUSPECT_AFTER_SECONDS = 7;  // without a sign of life: no random players are sent there
constexpr double ENDED_AFTER_SECONDS = 15;   // without one: the server counts as ended
// Seconds in which a room that was handed over can be continued: enough for a machine that restarts.
constexpr long long HANDOVER_TIMEOUT = 300;
// The list of rooms may be lost in a power failure.
constexpr auto ROOM_LIST_DURABILITY = Database::Durability::Relaxed;

}  // namespace

RoomList::Row::Row(const Room& room)
    : s_version(room.s_version),
      s_name(room.s_name),
      s_description(room.s_description),
      i_isVisible(room.b_isVisible),
      i_isOpen(room.IsOpen()),
      i_players(static_cast<int>(room.Players().size())) {}

RoomList::RoomList(Loop& loop, Database& database, std::string address, bool isAlone)
    : m_loop(loop),
      m_database(database),
      s_id(Secret::RandomText(16)),
      s_address(std::move(address)),
      b_isAlone(isAlone) {}

std::vector<std::string> RoomList::CreateStatements() {
    return {
        "create table if not exists servers (id varchar(16) primary key, address text not null, beat bigint not null)",
        "create table if not exists rooms (version varchar(64), name varchar(64), server varchar(16) not null, "
        "open integer not null, visible integer not null, players integer not null, about text not null, "
        "primary key (version, name))",
        "create table if not exists rooms_handed_over (version varchar(64), name varchar(64), state text not null, "
        "since bigint not null, primary key (version, name))",
        "create index if not exists rooms_of_server on rooms (server)",
        "create index if not exists rooms_to_join on rooms (version, open, visible, players)"};
}

// --- queries

Task<bool> RoomList::Add(std::string version, std::string name, bool isVisible, std::string about) {
    Write();
    const int visible = isVisible;
    const auto add = [&](soci::session& sql) {
        soci::statement insert =
            (sql.prepare << "insert into rooms (version, name, server, open, visible, players, about) "
                            "values (:version, :name, :server, 0, :visible, 0, :about) on conflict do nothing",
             soci::use(version), soci::use(name), soci::use(s_id), soci::use(visible), soci::use(about));
        insert.execute(true);
        return insert.get_affected_rows() == 1;
    };
    co_return co_await m_database.Run(add, ROOM_LIST_DURABILITY);
}

Task<std::optional<RoomList::RoomInfo>> RoomList::Find(std::string version, std::string name) {
    Write();
    const auto findListed = [&](soci::session& sql) {
        std::optional<RoomInfo> room;
        std::string server, address;
        sql << "select servers.id, servers.address from rooms join servers on servers.id = rooms.server "
               "where version = :version and name = :name",
            soci::use(version), soci::use(name), soci::into(server), soci::into(address);
        if (sql.got_data()) room = RoomInfo{name, address, "", 0, server == s_id};
        return room;
    };
    const auto find = [&](soci::session& sql) {
        std::optional<RoomInfo> room = findListed(sql);
        if (!room) room = TakeOver(sql, version, name);
        return room ? room : findListed(sql);  // another server may have been faster
    };
    co_return co_await m_database.Run(find, ROOM_LIST_DURABILITY);
}

std::optional<RoomList::RoomInfo> RoomList::TakeOver(soci::session& sql, const std::string& version,
                                                     const std::string& name) const {
    RoomInfo room{name, s_address, "", 0, true};
    long long since = 0;
    const long long now = m_database.Now(sql), oldest = now - HANDOVER_TIMEOUT;
    sql << "select state, since from rooms_handed_over where version = :version and name = :name and since >= :oldest",
        soci::use(version), soci::use(name), soci::use(oldest), soci::into(room.s_state), soci::into(since);
    if (!sql.got_data()) return {};
    soci::statement insert = (sql.prepare << "insert into rooms (version, name, server, open, visible, players, about) "
                                             "values (:version, :name, :server, 0, 0, 0, '') on conflict do nothing",
                              soci::use(version), soci::use(name), soci::use(s_id));
    insert.execute(true);
    if (insert.get_affected_rows() != 1) return {};
    sql << "delete from rooms_handed_over where version = :version and name = :name", soci::use(version),
        soci::use(name);
    room.d_stateAgeSeconds = static_cast<double>(std::max(0LL, now - since));
    return room;
}

Task<std::vector<RoomList::RoomInfo>> RoomList::FindOpen(std::string version) {
    Write();
    const int most = Room::MAX_PLAYERS;
    std::set<std::string> doubtful;
    for (const auto& [id, seen] : d_servers) {
        if (id != s_id && !seen.IsAccepting()) doubtful.insert(id);
    }
    const auto find = [&](soci::session& sql) {
        std::vector<RoomInfo> rooms;
        const soci::rowset<soci::row> rows =
            (sql.prepare << "select name, servers.address, servers.id from rooms "
                            "join servers on servers.id = rooms.server "
                            "where version = :version and open = 1 and visible = 1 and about = '' and players < :most "
                            "order by players desc, name limit 50",
             soci::use(version), soci::use(most));
        for (const soci::row& row : rows) {
            if (doubtful.contains(row.get<std::string>(2))) continue;
            rooms.push_back({row.get<std::string>(0), row.get<std::string>(1), "", 0, row.get<std::string>(2) == s_id});
        }
        return rooms;
    };
    co_return co_await m_database.Run(find, ROOM_LIST_DURABILITY);
}

Task<std::vector<RoomList::RoomInfo>> RoomList::List(std::string version, std::string about) {
    Write();
    const auto find = [&](soci::session& sql) {
        std::vector<RoomInfo> rooms;
        const soci::rowset<soci::row> rows =
            (sql.prepare << "select name, about, players from rooms where version = :version and open = 1 "
                            "and visible = 1 and substr(about, 1, length(:about)) = :same order by name limit 6",
             soci::use(version), soci::use(about), soci::use(about));
        for (const soci::row& row : rows) {
            rooms.push_back({row.get<std::string>(0), "", row.get<std::string>(1), row.get<int>(2), false});
        }
        return rooms;
    };
    co_return co_await m_database.Run(find, ROOM_LIST_DURABILITY);
}

Task<RoomList::Counts> RoomList::Count() {
    Write();
    const auto count = [](soci::session& sql) {
        long long rooms = 0, players = 0;
        sql << "select count(*) from rooms", soci::into(rooms);
        if (rooms > 0) sql << "select sum(players) from rooms", soci::into(players);
        return Counts{static_cast<int>(rooms), static_cast<int>(players)};
    };
    co_return co_await m_database.Run(count, ROOM_LIST_DURABILITY);
}

// --- changes

Task<> RoomList::HandOver(const std::vector<HandedOver>& rooms) {
    Write();
    const auto handOver = [&](soci::session& sql) {
        const long long now = m_database.Now(sql), oldest = now - HANDOVER_TIMEOUT;
        sql << "delete from rooms_handed_over where since < :oldest", soci::use(oldest);
        for (const HandedOver& room : rooms) {
            sql << "delete from rooms where version = :version and name = :name and server = :server",
                soci::use(room.s_version), soci::use(room.s_name), soci::use(s_id);
            if (room.s_state.empty()) continue;
            sql << "insert into rooms_handed_over (version, name, state, since) values (:version, :name, :state, :now) "
                   "on conflict (version, name) do update set state = excluded.state, since = excluded.since",
                soci::use(room.s_version), soci::use(room.s_name), soci::use(room.s_state), soci::use(now);
        }
    };
    co_await m_database.Run(handOver, ROOM_LIST_DURABILITY);
}

void RoomList::Update(const Room& room) {
    d_changes[{room.s_version, room.s_name}] = Row(room);
    if (i_pendingWrites == 0) Write();
}

void RoomList::Remove(const std::string& version, const std::string& name) {
    d_changes[{version, name}] = {};
    if (i_pendingWrites == 0) Write();
}

// Changes made during a write are collected and written together afterwards. Queries write pending changes first; tasks
// run in order, so a query sees everything that this server knows.
Task<> RoomList::Write() {
    if (d_changes.empty()) co_return;
    const Changes changes = std::exchange(d_changes, {});
    const auto write = [&](soci::session& sql) {
        for (const auto& [key, row] : changes) {
            if (row) {
                sql << "insert into rooms (version, name, server, open, visible, players, about) "
                       "values (:version, :name, :server, :open, :visible, :players, :about) "
                       "on conflict (version, name) do update set open = excluded.open, players = excluded.players "
                       "where rooms.server = excluded.server",
                    soci::use(key.first), soci::use(key.second), soci::use(s_id), soci::use(row->i_isOpen),
                    soci::use(row->i_isVisible), soci::use(row->i_players), soci::use(row->s_description);
            } else {
                sql << "delete from rooms where version = :version and name = :name and server = :server",
                    soci::use(key.first), soci::use(key.second), soci::use(s_id);
            }
        }
    };
    ++i_pendingWrites;
    try {
        co_await m_database.Run(write, ROOM_LIST_DURABILITY);
    } catch (const std::exception&) {
        b_isTableCurrent = false;
    }
    if (--i_pendingWrites == 0) Write();
}

// --- sign of life

void RoomList::Start(std::function<std::vector<const Room*>()> rooms) {
    a_rooms = std::move(rooms);
    Heartbeat();
    m_loop.Every(1, [this] { Heartbeat(); });
}

void RoomList::Close() {
    i_heartbeat = -i_heartbeat - 1;
    Heartbeat();
}

bool RoomList::Seen::IsAccepting() const {
    return i_heartbeat >= 0 && Loop::Now() - d_lastChange <= SUSPECT_AFTER_SECONDS;
}

std::string RoomList::OtherServer() const {
    std::vector<std::string> others;
    for (const auto& [id, seen] : d_servers) {
        if (id != s_id && seen.IsAccepting()) others.push_back(seen.s_address);
    }
    return others.empty() ? "" : others[randombytes_uniform(static_cast<uint32_t>(others.size()))];
}

// Reads every second, writes every five seconds.
Task<> RoomList::Heartbeat() {
    if (std::exchange(b_isBusy, true)) co_return;
    try {
        if (!b_isTableCurrent) co_await Resync();
        if (++i_seconds % HEARTBEAT_SECONDS == 0) i_heartbeat += i_heartbeat < 0 ? -1 : 1;
        co_await CheckServers();
    } catch (const std::exception&) {
        b_isTableCurrent = false;
        d_servers.clear();  // while the database was unavailable, the others' signs of life were missing too
    }
    b_isBusy = false;
}

// Runs after the start, after the database was unavailable, and if other servers took this one for ended.
Task<> RoomList::Resync() {
    b_isTableCurrent = true;  // reset if a later write fails
    std::vector<Row> rows;
    for (const Room* room : a_rooms()) rows.emplace_back(*room);
    const long long beat = i_heartbeat;  // may change meanwhile
    const auto write = [&](soci::session& sql) {
        if (b_isAlone) {
            sql << "delete from rooms";
            sql << "delete from servers";
        }
        // A previous server with this address must have ended.
        sql << "delete from rooms where server in (select id from servers where address = :address)",
            soci::use(s_address);
        sql << "delete from servers where address = :address", soci::use(s_address);
        sql << "insert into servers (id, address, beat) values (:id, :address, :beat)", soci::use(s_id),
            soci::use(s_address), soci::use(beat);
        for (const Row& row : rows) {
            sql << "insert into rooms (version, name, server, open, visible, players, about) values (:version, :name, "
                   ":server, :open, :visible, :players, :about) on conflict do nothing",
                soci::use(row.s_version), soci::use(row.s_name), soci::use(s_id), soci::use(row.i_isOpen),
                soci::use(row.i_isVisible), soci::use(row.i_players), soci::use(row.s_description);
        }
    };
    co_await m_database.Run(write, ROOM_LIST_DURABILITY);
}

Task<> RoomList::CheckServers() {
    std::vector<std::pair<std::string, long long>> gone;
    const double now = Loop::Now();
    for (const auto& [id, seen] : d_servers) {
        if (id != s_id && now - seen.d_lastChange > ENDED_AFTER_SECONDS) gone.emplace_back(id, seen.i_heartbeat);
    }
    bool isThere = false;
    const long long ownBeat = i_heartbeat;
    std::map<std::string, Seen> present;
    const auto watch = [&](soci::session& sql) {
        isThere = false;
        present.clear();
        for (const auto& [id, beat] : gone) {
            soci::statement erase =
                (sql.prepare << "delete from servers where id = :id and beat = :beat", soci::use(id), soci::use(beat));
            erase.execute(true);
            if (erase.get_affected_rows() == 1) sql << "delete from rooms where server = :id", soci::use(id);
        }
        sql << "update servers set beat = :beat where id = :id", soci::use(ownBeat), soci::use(s_id);
        const soci::rowset<soci::row> rows = (sql.prepare << "select id, beat, address from servers");
        for (const soci::row& row : rows) {
            present[row.get<std::string>(0)] = {row.get<long long>(1), row.get<std::string>(2), 0};
        }
        isThere = present.contains(s_id);
    };
    co_await m_database.Run(watch, ROOM_LIST_DURABILITY);
    if (!isThere) b_isTableCurrent = false;
    for (auto& [id, seen] : present) {
        const auto before = d_servers.find(id);
        const bool isSilent = before != d_servers.end() && before->second.i_heartbeat == seen.i_heartbeat;
        seen.d_lastChange = isSilent ? before->second.d_lastChange : Loop::Now();
    }
    d_servers = std::move(present);
}

Task<> RoomList::Leave() {
    const auto leave = [&](soci::session& sql) {
        sql << "delete from rooms where server = :id", soci::use(s_id);
        sql << "delete from servers where id = :id", soci::use(s_id);
    };
    try {
        co_await m_database.Run(leave, ROOM_LIST_DURABILITY);
    } catch (const std::exception&) {  // other servers detect the end by the missing signs of life
    }
}
