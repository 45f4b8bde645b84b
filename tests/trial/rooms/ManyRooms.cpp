// table of how the others fare. Fails if one of them was refused or disconnected, or if a record got lost:
//   many_rooms --servers 4 --rooms 4000 --rate 1 --seconds 30 --database postgresql
//   ... --accounts PLAYERS: simulates so many players who log in, play and collect rewards at the same time
//   ... --kill-clients PERCENT --slow PERCENT --garbage PERCENT --flood PERCENT --kill-server SECOND
//   ... --reconnect PERCENT: in this share of the rooms, three players with slow connections meet an attacker who
//       enters, sends as much as a connection may, leaves and reconnects. All attackers share one network

#include "engine/base/CommandLine.h"
#include "tests/server/support/PostgresServer.h"
#include "tests/server/support/ServerProcess.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/trial/rooms/AccountLoad.h"
#include "tests/trial/rooms/LoadClient.h"

#include <fmt/format.h>
#include <sys/epoll.h>
#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <memory>
#include <optional>
#include <random>
#include <thread>
#include <utility>

namespace {

constexpr int SEATS = 4;
constexpr rlim_t USUAL_FILES = 1024;
constexpr int PLAYERS_A_SECOND = 4000;                           // new connections
const std::vector<std::string> PROXY{"--proxies", "127.0.0.1"};  // this program acts as a proxy in front of the servers

struct Options {
    int i_servers = 1, i_rooms = 1000, i_seconds = 30;
    double d_rate = 1;  // records per player and second
    int i_killedPercent = 0, i_slowPercent = 0, i_garbagePercent = 0, i_floodPercent = 0, i_killServerSecond = 0,
        i_reconnectPercent = 0;
    int i_accounts = 0;
    std::string s_database = "sqlite3";
};

double Now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

// The rooms of one thread.
class Load {
public:
    Load(const Options& options, const std::vector<std::string>& servers, int first, int step)
        : m_options(options), i_poll(epoll_create1(EPOLL_CLOEXEC)) {
        std::mt19937 chance(static_cast<unsigned>(first));
        for (int room = first; room < options.i_rooms; room += step) {
            const bool isAttacked = room * 100 < options.i_reconnectPercent * options.i_rooms;
            for (int seat = 0; seat < SEATS; ++seat) {
                using Fault = LoadClient::Fault;
                const int draw = static_cast<int>(chance() % 100);
                Fault fault = Fault::None;
                if (draw <
                    options.i_killedPercent + options.i_slowPercent + options.i_garbagePercent + options.i_floodPercent)
                    fault = Fault::Flood;
                if (draw < options.i_killedPercent + options.i_slowPercent + options.i_garbagePercent)
                    fault = Fault::Garbage;
                if (draw < options.i_killedPercent + options.i_slowPercent) fault = Fault::Slow;
                if (draw < options.i_killedPercent) fault = Fault::Killed;
                if (isAttacked) fault = seat == SEATS - 1 ? Fault::Reconnect : Fault::None;
                l_clients.push_back(
                    std::make_unique<LoadClient>(m_metrics, room, seat, fault, isAttacked && seat < SEATS - 1));
            }
            l_servers.push_back(servers[static_cast<size_t>(room) % servers.size()]);
        }
        d_entryInterval = static_cast<double>(step) / PLAYERS_A_SECOND;
        m_thread = std::thread([this] { Run(); });
    }
    ~Load() { End(); }
    Load(const Load&) = delete;
    Load& operator=(const Load&) = delete;

    void BeginFaults() { b_hasFaults = true; }
    void StopSending() { b_isSending = false; }
    // After that, when all records between well-behaved players have arrived.
    bool IsComplete() const { return b_isComplete; }
    void End() {
        b_isEnding = true;
        if (m_thread.joinable()) m_thread.join();
        if (i_poll >= 0) close(i_poll);
        i_poll = -1;
    }
    // After the end: number of records between well-behaved players that never arrived.
    uint64_t CountMissing() const {
        uint64_t missing = 0;
        for (size_t i = 0; i < l_clients.size(); ++i) {
            const size_t table = i / SEATS * SEATS;
            for (size_t other = table; other < table + SEATS; ++other) {
                const LoadClient &receiver = *l_clients[i], &sender = *l_clients[other];
                if (i == other || !receiver.IsPlaying() || !sender.IsPlaying()) continue;
                if (receiver.IsWellBehaved() && sender.IsWellBehaved()) missing += receiver.MissingFrom(sender);
            }
        }
        return missing;
    }

    Metrics m_metrics;

private:
    void Run() {
        std::array<epoll_event, 256> events;
        size_t entered = 0;
        double nextEntry = Now();
        bool isBroken = false;
        std::mt19937 chance(1);
        std::uniform_real_distribution<double> part(0, 1);
        while (!b_isEnding) {
            const int count = epoll_wait(i_poll, events.data(), events.size(), 1);
            for (int i = 0; i < count; ++i)
                static_cast<LoadClient*>(events[static_cast<size_t>(i)].data.ptr)->Receive();
            const double now = Now();
            nextEntry = std::max(nextEntry, now - 0.1);  // no burst after a delay
            // The host of each room enters first, then the others join.
            while (entered < l_clients.size() && now >= nextEntry) {
                const size_t rooms = l_clients.size() / SEATS, room = entered % rooms, seat = entered / rooms;
                LoadClient& client = *l_clients[room * SEATS + seat];
                if (seat > 0 && !l_clients[room * SEATS]->IsPlaying() && !l_clients[room * SEATS]->IsClosed()) break;
                if (!client.IsAttacker() && !client.Connect(l_servers[room], i_poll)) ++m_metrics.i_refused;
                ++entered;
                nextEntry += d_entryInterval;
            }
            if (!isBroken && b_hasFaults) {
                isBroken = true;
                for (const auto& client : l_clients) {
                    if (!client->IsWellBehaved()) client->BeginFault();
                }
            }
            for (const auto& client : l_clients) client->ReceiveThrottled(now);
            if (!b_isSending) {
                b_isComplete = CountMissing() == 0;
                continue;
            }
            for (size_t i = SEATS - 1; i < l_clients.size(); i += SEATS)
                l_clients[i]->Attack(l_servers[i / SEATS], i_poll);
            for (const auto& client : l_clients) {
                client->Flood();
                if (!client->IsPlaying() || client->IsAttacker() || now < client->d_nextSend) continue;
                const bool isFirst = client->d_nextSend == 0;
                client->d_nextSend = now + (isFirst ? part(chance) : 1) / m_options.d_rate;
                // Send only once all players have entered, so that none misses a record.
                if (!isFirst && m_metrics.i_playing + m_metrics.i_refused + m_metrics.i_dropped > 0 &&
                    entered == l_clients.size()) {
                    client->Send(now);
                }
            }
        }
    }

    const Options m_options;
    int i_poll;
    double d_entryInterval;
    std::vector<std::unique_ptr<LoadClient>> l_clients;  // by room, then seat
    std::vector<std::string> l_servers;                  // by room
    std::atomic<bool> b_isEnding = false, b_hasFaults = false, b_isSending = true, b_isComplete = false;
    std::thread m_thread;
};

struct Usage {
    double d_megabytes = 0, d_processorSeconds = 0,
           d_waitingSeconds = 0;  // processor time, and time spent runnable without a core
};
Usage UsageOf(pid_t process) {
    Usage usage;
    std::ifstream status(fmt::format("/proc/{}/status", process));
    for (std::string line; std::getline(status, line);) {
        if (line.starts_with("VmRSS:")) usage.d_megabytes = std::stod(line.substr(6)) / 1024;
    }
    std::ifstream stat(fmt::format("/proc/{}/stat", process));
    std::string word;
    for (int i = 1; i <= 15 && stat >> word; ++i) {
        if (i >= 14) usage.d_processorSeconds += std::stod(word) / static_cast<double>(sysconf(_SC_CLK_TCK));
    }
    double ran = 0, waited = 0;
    if (std::ifstream(fmt::format("/proc/{}/schedstat", process)) >> ran >> waited)
        usage.d_waitingSeconds = waited / 1e9;
    return usage;
}

class Table {
public:
    explicit Table(const std::vector<std::unique_ptr<ServerProcess>>& servers) : l_servers(servers) {}

    void Draw(const std::vector<std::unique_ptr<Load>>& loads, double seconds) {
        uint64_t received = 0, lost = 0, duplicated = 0, reordered = 0, total = 0, longest = 0;
        int playing = 0, refused = 0, dropped = 0, attacks = 0, repelled = 0;
        std::array<uint64_t, Metrics::LATENCY_BUCKETS> latencies{};
        for (const auto& load : loads) {
            const Metrics& one = load->m_metrics;
            received += one.i_received;
            lost += one.i_lost;
            duplicated += one.i_duplicated;
            reordered += one.i_reordered;
            playing += one.i_playing;
            refused += one.i_refused;
            dropped += one.i_dropped;
            attacks += one.i_attacks;
            repelled += one.i_repelled;
            for (size_t i = 0; i < latencies.size(); ++i) {
                latencies[i] += one.l_latencyCounts[i];
                total += one.l_latencyCounts[i];
                if (one.l_latencyCounts[i] > 0) longest = std::max(longest, static_cast<uint64_t>(i));
            }
        }
        const auto share = [&](double part) {
            uint64_t sum = 0;
            for (size_t i = 0; i < latencies.size(); ++i) {
                sum += latencies[i];
                if (total > 0 && static_cast<double>(sum) >= part * static_cast<double>(total)) {
                    return Metrics::ToSeconds(i) * 1000;
                }
            }
            return 0.0;
        };
        double memory = 0, processor = 0, busiest = 0, waiting = 0;
        l_previousUsage.resize(l_servers.size());
        for (size_t i = 0; i < l_servers.size(); ++i) {
            const Usage usage = UsageOf(l_servers[i]->Process());
            busiest = std::max(busiest, usage.d_processorSeconds - std::exchange(l_previousUsage[i].d_processorSeconds,
                                                                                 usage.d_processorSeconds));
            waiting = std::max(waiting, usage.d_waitingSeconds -
                                            std::exchange(l_previousUsage[i].d_waitingSeconds, usage.d_waitingSeconds));
            memory = std::max(memory, usage.d_megabytes);
            processor += usage.d_processorSeconds;
        }
        const double own = UsageOf(getpid()).d_processorSeconds, time = Now();
        if (i_lines > 0 && isatty(STDOUT_FILENO)) fmt::print("\x1b[{}A", i_lines);
        i_lines = 0;
        Line("time", fmt::format("{:.0f} s", seconds));
        Line("players", fmt::format("{} playing, {} refused, {} dropped", playing, refused, dropped));
        Line("deliveries", fmt::format("{:.0f} a second",
                                       static_cast<double>(received - i_previousReceived) / (time - d_previousTime)));
        Line("latency", fmt::format("median {:.2f} ms, 99 of 100 below {:.1f} ms, longest {:.0f} ms", share(0.5),
                                    share(0.99), total ? Metrics::ToSeconds(longest) * 1000 : 0));
        Line("memory", fmt::format("{:.0f} MB in the largest server", memory));
        Line("processor", fmt::format("servers {:.0f} %, this program {:.0f} %",
                                      100 * std::max(0.0, processor - d_serverSeconds) / (time - d_previousTime),
                                      100 * (own - d_ownSeconds) / (time - d_previousTime)));
        // A server has one thread and is at its limit when that is busy. If it had to wait for a core, the machine was
        // the limit.
        const double percent = (time - d_previousTime) / 100;
        Line("limit", fmt::format("the busiest server is busy {:.0f} % of the time and waits {:.0f} % for a core",
                                  busiest / percent, waiting / percent));
        if (attacks > 0) Line("attackers", fmt::format("{} connections, {} refused or closed", attacks, repelled));
        Line("records", fmt::format("{} lost, {} duplicated, {} out of order", lost, duplicated, reordered));
        std::fflush(stdout);
        i_previousReceived = received;
        d_previousTime = time;
        d_serverSeconds = processor;
        d_ownSeconds = own;
    }
    void Line(const char* name, const std::string& text) {
        fmt::print("{:<12}{:<80}\n", name, text);
        ++i_lines;
    }

private:
    const std::vector<std::unique_ptr<ServerProcess>>& l_servers;
    std::vector<Usage> l_previousUsage;  // by server
    int i_lines = 0;
    uint64_t i_previousReceived = 0;
    double d_previousTime = Now(), d_serverSeconds = 0, d_ownSeconds = 0;
};

std::optional<Options> Read(int count, char** words, int& exitCode) {
    Options options;
    CommandLine line([] {
        fmt::print("The first lines of tests/trial/rooms/ManyRooms.cpp explain the options.\n");
        return 0;
    });
    constexpr int MAX_VALUE = 1'000'000, MAX_PERCENT = 100;  // percent
    line.Add("--servers", options.i_servers, 1, 100);
    line.Add("--rooms", options.i_rooms, 1, MAX_VALUE);
    line.Add("--rate", options.d_rate);
    line.Add("--seconds", options.i_seconds, 1, MAX_VALUE);
    line.Add("--database", options.s_database);
    line.Add("--accounts", options.i_accounts, 0, MAX_VALUE);
    line.Add("--kill-clients", options.i_killedPercent, 0, MAX_PERCENT);
    line.Add("--slow", options.i_slowPercent, 0, MAX_PERCENT);
    line.Add("--garbage", options.i_garbagePercent, 0, MAX_PERCENT);
    line.Add("--flood", options.i_floodPercent, 0, MAX_PERCENT);
    line.Add("--reconnect", options.i_reconnectPercent, 0, MAX_PERCENT);
    line.Add("--kill-server", options.i_killServerSecond, 0, MAX_VALUE);
    if (!line.Read(count, words, exitCode)) return {};
    return options;
}

void SetOpenFileLimit(rlim_t count) {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = std::min(count, files.rlim_max);
    setrlimit(RLIMIT_NOFILE, &files);
}

// A busy machine may deliver the last ones late.
void WaitForRecords(const std::vector<std::unique_ptr<Load>>& loads) {
    constexpr double MAX_SECONDS = 60;
    const double end = Now() + MAX_SECONDS;
    while (Now() < end && !std::ranges::all_of(loads, &Load::IsComplete))
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
}

int Run(const Options& options) {
    const TemporaryFolder folder;
    std::string database = options.s_database;
    if (database == "sqlite3") database = "sqlite3://" + (folder / "rooms.db").string();
    if (database == "postgresql") database = PostgresServer::Instance().FreshDatabase();

    std::vector<std::unique_ptr<ServerProcess>> servers;
    std::vector<std::string> addresses;
    SetOpenFileLimit(USUAL_FILES);  // the servers inherit the usual limit of open files
    for (int i = 0; i < options.i_servers; ++i) {
        servers.push_back(std::make_unique<ServerProcess>(database, folder, PROXY));
        addresses.push_back(servers.back()->Address());
    }
    SetOpenFileLimit(RLIM_INFINITY);
    std::vector<std::unique_ptr<Load>> loads;
    const int threads = std::min(3, options.i_rooms);
    for (int i = 0; i < threads; ++i) loads.push_back(std::make_unique<Load>(options, addresses, i, threads));

    AccountLoad accounts(addresses, options.i_accounts);
    const double start = Now();

    Table table(servers);
    for (int second = 1; second <= options.i_seconds; ++second) {
        std::this_thread::sleep_for(std::chrono::seconds(1));
        if (second == options.i_seconds / 3) {
            for (const auto& load : loads) load->BeginFaults();
        }
        if (second == options.i_killServerSecond) servers.front()->Kill();
        if (isatty(STDOUT_FILENO)) table.Draw(loads, second);
    }
    for (const auto& load : loads) load->StopSending();
    WaitForRecords(loads);
    table.Draw(loads, options.i_seconds);
    if (options.i_accounts > 0) table.Line("accounts", accounts.Describe(Now() - start));
    accounts.End();
    uint64_t missing = 0, wrong = 0, received = 0;
    int excluded = accounts.CountRefused();
    for (const auto& load : loads) {
        load->End();
        missing += load->CountMissing();
        wrong += load->m_metrics.i_lost + load->m_metrics.i_duplicated + load->m_metrics.i_reordered;
        received += load->m_metrics.i_received;
        excluded += load->m_metrics.i_refused + load->m_metrics.i_dropped;
    }
    table.Line("at the end", fmt::format("{} records never arrived", missing));
    servers.clear();
    const bool areServed = received > 0 && (excluded == 0 || options.i_killServerSecond > 0);
    return missing + wrong == 0 && areServed ? 0 : 1;
}

}  // namespace

int main(int count, char** words) {
    try {
        int exitCode = 0;
        const std::optional<Options> options = Read(count, words, exitCode);
        return options ? Run(*options) : exitCode;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 2;
    }
}
