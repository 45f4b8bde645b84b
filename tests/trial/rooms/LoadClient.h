#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Measurements of all clients of one thread. Latencies are counted in buckets, each 10 % wider than the previous one.
struct Metrics {
    static constexpr size_t LATENCY_BUCKETS = 200;
    std::array<std::atomic<uint64_t>, LATENCY_BUCKETS> l_latencyCounts{};
    std::atomic<uint64_t> i_received = 0, i_sent = 0, i_lost = 0, i_duplicated = 0, i_reordered = 0;
    // i_dropped counts well-behaved clients that were disconnected.
    std::atomic<int> i_playing = 0, i_refused = 0, i_dropped = 0;
    std::atomic<int> i_attacks = 0, i_repelled = 0;  // attackers' connections, and how many were refused or closed

    void AddLatency(double seconds);
    static double ToSeconds(size_t kind);
};

// A simulated player, as cheap as possible: reads and writes the protocol's bytes directly. Sends records of 100 bytes
// with a sequence number and a time stamp, and checks that those of the others arrive complete and in order.
class LoadClient {
public:
    enum class Fault { None, Killed, Slow, Garbage, Flood, Reconnect };

    // With `hasSlowLine` it receives at most 4 Mbit/s.
    LoadClient(Metrics& metrics, int room, int seat, Fault fault, bool hasSlowLine);
    ~LoadClient() { Close(); }
    LoadClient(const LoadClient&) = delete;
    LoadClient& operator=(const LoadClient&) = delete;

    bool Connect(const std::string& address, int poll);
    void Receive();
    void ReceiveThrottled(double now);
    // True once it has entered the room. Only then can others join.
    bool IsPlaying() const { return m_state == State::Playing; }
    bool IsClosed() const { return i_socket < 0; }
    bool IsWellBehaved() const { return m_fault == Fault::None; }
    bool IsAttacker() const { return m_fault == Fault::Reconnect; }
    void Send(double now);
    void BeginFault();
    void Flood();  // sends as much as the connection takes
    // Attackers enter the room, send two large events, leave, and repeat with a new connection.
    void Attack(const std::string& address, int poll);
    void Close();

    // Number of records of `sender` that never arrived.
    uint64_t MissingFrom(const LoadClient& sender) const;

    double d_nextSend = 0;  // time of the next record

private:
    enum class State { Disconnected, Upgrading, Greeting, Entering, Playing };

    void Write(std::string_view payload, char kind);
    void WriteBytes(const std::string& bytes);
    void SendPending();
    void ParseFrames();
    void HandleText(std::string_view text);
    void HandleRecord(std::string_view event);

    Metrics& m_metrics;
    const int i_room, i_seat;
    const Fault m_fault;
    const bool b_hasSlowLine;
    double d_nextInput = 0;
    bool b_isFaulty = false;
    bool b_isLeaving = false;  // an attacker has sent its events and leaves
    State m_state = State::Disconnected;
    int i_socket = -1;
    std::string s_readBuffer, s_unsent;
    uint32_t i_sent = 0;
    std::array<uint32_t, 4> l_lastSequenceNumbers{};  // last sequence number by seat; 0: none yet
};
