#include "tests/trial/rooms/LoadClient.h"

#include "game/records/MatchMessages.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <fmt/format.h>
#include <netinet/tcp.h>
#include <sys/epoll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <cmath>
#include <cstring>

namespace {

constexpr size_t RECORD_SIZE = 100, MAX_EVENT_SIZE = 66000;
constexpr char TEXT = '\x81', BINARY = '\x82', PONG = '\x8a';
constexpr char CODE = OLDER_MATCHES_CODE;  // any player may send it
constexpr size_t INPUT_BUFFER_SIZE = 16384, SLOW_BYTES_PER_SECOND = 500'000;
constexpr size_t ATTACK_EVENT_SIZE = 50'000;  // bytes of an event

struct Record {
    int32_t i_seat;
    uint32_t i_sequenceNumber;
    double d_time;
};

double Now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

}  // namespace

void Metrics::AddLatency(double seconds) {
    const double kind = std::log(std::max(seconds, 1e-6) / 1e-6) / std::log(1.1);
    ++l_latencyCounts[std::min(static_cast<size_t>(kind), LATENCY_BUCKETS - 1)];
}

double Metrics::ToSeconds(size_t kind) { return 1e-6 * std::pow(1.1, static_cast<double>(kind) + 1); }

LoadClient::LoadClient(Metrics& metrics, int room, int seat, Fault fault, bool hasSlowLine)
    : m_metrics(metrics), i_room(room), i_seat(seat), m_fault(fault), b_hasSlowLine(hasSlowLine) {}

bool LoadClient::Connect(const std::string& address, int poll) {
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_port = htons(static_cast<uint16_t>(std::stoi(address.substr(address.rfind(':') + 1))));
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    i_socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (b_hasSlowLine) {  // a large buffer would hide the slow connection
        const int buffer = INPUT_BUFFER_SIZE;
        setsockopt(i_socket, SOL_SOCKET, SO_RCVBUF, &buffer, sizeof buffer);
    }
    if (i_socket < 0 || connect(i_socket, reinterpret_cast<sockaddr*>(&place), sizeof place) != 0) {
        Close();
        return false;
    }
    fcntl(i_socket, F_SETFL, O_NONBLOCK);
    const int yes = 1;
    setsockopt(i_socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    epoll_event event{};
    event.events = EPOLLIN;
    event.data.ptr = this;
    if (!b_hasSlowLine) epoll_ctl(poll, EPOLL_CTL_ADD, i_socket, &event);
    m_state = State::Upgrading;
    WriteBytes(
        "GET /rooms HTTP/1.1\r\nHost: localhost\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n"
        "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n" +
        // The players of a room share a network of their own; all attackers share another one.
        (IsAttacker()
             ? std::string("Forwarded: for=203.0.113.1\r\n\r\n")
             : fmt::format("Forwarded: for=10.{}.{}.{}\r\n\r\n", i_room >> 16 & 255, i_room >> 8 & 255, i_room & 255)));
    return true;
}

void LoadClient::Close() {
    if (i_socket >= 0) close(i_socket);
    i_socket = -1;
    if (m_state == State::Playing && !IsAttacker()) --m_metrics.i_playing;
    m_state = State::Disconnected;
}

void LoadClient::WriteBytes(const std::string& bytes) {
    s_unsent += bytes;
    SendPending();
}

void LoadClient::SendPending() {
    const ssize_t count = send(i_socket, s_unsent.data(), s_unsent.size(), MSG_NOSIGNAL);
    if (count > 0) s_unsent.erase(0, static_cast<size_t>(count));
}

void LoadClient::Write(std::string_view payload, char kind) {
    std::string frame{kind};
    if (payload.size() < 126) {
        frame += static_cast<char>(0x80 | payload.size());
    } else {
        const bool isLong = payload.size() > 0xffff;
        frame += isLong ? '\xff' : '\xfe';
        for (int shift = isLong ? 56 : 8; shift >= 0; shift -= 8)
            frame += static_cast<char>(payload.size() >> shift & 0xff);
    }
    frame.append(4, '\0');  // the mask
    frame += payload;
    WriteBytes(frame);
}

void LoadClient::Send(double now) {
    if (b_isFaulty && m_fault == Fault::Garbage) {
        static constexpr std::array<std::string_view, 4> nonsense{"{\"ask\":", "\xff\xfe\x01", "{}", "[[[[["};
        return Write(nonsense[static_cast<size_t>(i_room) % nonsense.size()], TEXT);
    }
    std::string event(4 + RECORD_SIZE, '\0');
    event[2] = CODE;
    const Record record{i_seat, ++i_sent, now};
    std::memcpy(event.data() + 4, &record, sizeof record);
    Write(event, BINARY);
    ++m_metrics.i_sent;
}

void LoadClient::Flood() {
    if (!b_isFaulty || m_fault != Fault::Flood || !IsPlaying()) return;
    if (!s_unsent.empty()) return SendPending();
    std::string event(MAX_EVENT_SIZE, '\0');
    event[2] = CODE;
    Write(event, BINARY);
}

void LoadClient::Attack(const std::string& address, int poll) {
    if (!b_isFaulty || !IsAttacker()) return;
    if (IsClosed()) {
        s_readBuffer.clear();
        s_unsent.clear();
        b_isLeaving = false;
        ++m_metrics.i_attacks;
        Connect(address, poll);
    } else if (!s_unsent.empty()) {
        SendPending();
    } else if (IsPlaying() && !b_isLeaving) {
        b_isLeaving = true;
        std::string event(ATTACK_EVENT_SIZE, '\0');
        event[2] = CODE;
        Write(event, BINARY);
        Write(event, BINARY);
    } else if (b_isLeaving) {
        shutdown(i_socket, SHUT_WR);  // closing at once could discard data in transit
    }
}

void LoadClient::BeginFault() {
    if (m_fault == Fault::Killed) Close();
    b_isFaulty = true;
}

void LoadClient::ReceiveThrottled(double now) {
    if (!b_hasSlowLine || now < d_nextInput) return;
    d_nextInput = now + static_cast<double>(INPUT_BUFFER_SIZE) / SLOW_BYTES_PER_SECOND;
    Receive();
}

void LoadClient::Receive() {
    if (i_socket < 0 || (b_isFaulty && m_fault == Fault::Slow)) return;
    char part[INPUT_BUFFER_SIZE];
    const ssize_t count = recv(i_socket, part, sizeof part, 0);
    if (count < 0 && errno == EAGAIN) return;
    if (count <= 0) {
        if (m_fault == Fault::None) ++m_metrics.i_dropped;
        if (IsAttacker() && (!b_isLeaving || !s_unsent.empty())) ++m_metrics.i_repelled;
        return Close();
    }
    s_readBuffer.append(part, static_cast<size_t>(count));
    if (m_state == State::Upgrading) {
        const size_t end = s_readBuffer.find("\r\n\r\n");
        if (end == std::string::npos) return;
        s_readBuffer.erase(0, end + 4);
        m_state = State::Greeting;
        Write(R"({"ask":"hello","id":1,"protocol":1,"version":"load"})", TEXT);
    }
    ParseFrames();
}

void LoadClient::ParseFrames() {
    size_t start = 0;
    while (s_readBuffer.size() - start >= 2) {
        const auto byte = [&](size_t i) { return static_cast<uint8_t>(s_readBuffer[start + i]); };
        size_t length = byte(1) & 0x7f, header = 2;
        if (length >= 126) {
            const size_t bytes = length == 126 ? 2 : 8;
            header += bytes;
            if (s_readBuffer.size() - start < header) break;
            length = 0;
            for (size_t i = 0; i < bytes; ++i) length = length << 8 | byte(2 + i);
        }
        if (s_readBuffer.size() - start < header + length) break;
        const std::string payload = s_readBuffer.substr(start + header, length);
        const int kind = byte(0) & 0xf;
        start += header + length;
        if (kind == 1) HandleText(payload);
        if (kind == 2) HandleRecord(payload);
        if (kind == 9) Write(payload, PONG);
        if (i_socket < 0) return;
    }
    s_readBuffer.erase(0, start);
}

void LoadClient::HandleText(std::string_view text) {
    if (text.find("\"error\"") != std::string_view::npos) {
        ++(IsAttacker() ? m_metrics.i_repelled : m_metrics.i_refused);
        return Close();
    }
    if (m_state == State::Greeting) {
        m_state = State::Entering;
        const char* ask = i_seat == 0 ? "create" : "join";
        Write(fmt::format(R"({{"ask":"{}","id":2,"name":"room{}","visible":false}})", ask, i_room), TEXT);
    } else if (m_state == State::Entering) {
        m_state = State::Playing;
        if (!IsAttacker()) ++m_metrics.i_playing;
    }
}

void LoadClient::HandleRecord(std::string_view event) {
    Record record;
    if (event.size() != 4 + RECORD_SIZE || IsAttacker()) return;  // attackers reconnect and miss some records
    std::memcpy(&record, event.data() + 4, sizeof record);
    ++m_metrics.i_received;
    m_metrics.AddLatency(Now() - record.d_time);
    uint32_t& last = l_lastSequenceNumbers[static_cast<size_t>(record.i_seat)];
    if (last != 0 && record.i_sequenceNumber == last) {
        ++m_metrics.i_duplicated;
    } else if (record.i_sequenceNumber < last) {
        ++m_metrics.i_reordered;
        return;
    } else if (last != 0) {
        m_metrics.i_lost += record.i_sequenceNumber - last - 1;
    }
    last = record.i_sequenceNumber;
}

uint64_t LoadClient::MissingFrom(const LoadClient& sender) const {
    const uint32_t last = l_lastSequenceNumbers[static_cast<size_t>(sender.i_seat)];
    return sender.i_sent > last ? sender.i_sent - last : 0;
}
