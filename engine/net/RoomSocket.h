#pragma once

#include <memory>
#include <string>
#include <vector>

// A WebSocket with its own thread. Exchanges a sign of life with the server every second, and closes after 6 s without
// any.
class RoomSocket {
public:
    struct Message {
        enum class Kind { Opened, Text, Binary, Closed } m_kind = Kind::Closed;
        std::string s_bytes;   // or the reason for closing
        double d_arrived = 0;  // seconds on the steady clock
    };

    // Connects to "wss://", or "ws://" on this machine and the local network. The first message is Opened or Closed.
    explicit RoomSocket(const std::string& address);
    ~RoomSocket();  // closes immediately, without a close handshake

    void Send(std::string frame, bool isBinary);
    // Sends pending messages first, for at most 1 s.
    void Close();
    // Closes after that many seconds. A later call replaces this one; a negative value cancels it.
    void CloseAfter(double seconds);

    // Appends received messages. Doesn't lock if there are none.
    void Receive(std::vector<Message>& messages);

    bool IsRefused() const;          // nothing listens at the address, though its computer answers
    double LastReceiveTime() const;  // time of the server's last sign of life
    static double Now();             // seconds on the steady clock

private:
    struct Impl;
    std::unique_ptr<Impl> m_impl;
};
