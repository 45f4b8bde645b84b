#pragma once

#include <memory>
#include <string>
#include <vector>

// One WebSocket with a thread of its own. Closed by itself after 6 s without a sign of life.
class RoomSocket {
public:
    struct Message {
        enum class Kind { Opened, Text, Binary, Closed } m_kind = Kind::Closed;
        std::string s_bytes;   // or why it is closed
        double d_arrived = 0;  // steady seconds
    };

    // "wss://", or "ws://" to this machine and near ones. The first message is Opened or Closed.
    explicit RoomSocket(const std::string& address);
    ~RoomSocket();  // at once, without a farewell

    void Send(std::string frame, bool isBinary);
    // What waits to be sent goes first, for 1 s at most.
    void Close();
    // A later call counts; below 0: it stays open.
    void CloseAfter(double seconds);

    // Adds what has come; without a lock when there is nothing.
    void Take(std::vector<Message>& messages);

    static double Now();  // steady seconds

private:
    struct Inside;
    std::unique_ptr<Inside> m_inside;
};
