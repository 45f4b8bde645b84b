#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

// One client's WebSocket: a coroutine that reads, and a queue that is written out. Who doesn't read what waits for
// him, or is silent for too long, is closed, and holds nobody up.
class Connection : public std::enable_shared_from_this<Connection> {
public:
    // What is sent to many is kept once.
    using Bytes = std::shared_ptr<const std::string>;

    virtual ~Connection() = default;

    virtual void Send(Bytes frame, bool isBinary) = 0;
    void SendText(std::string text) { Send(std::make_shared<const std::string>(std::move(text)), false); }
    // At once; a_closed is told the reason from the loop. Every other end has none.
    virtual void Close(std::string_view why) = 0;
    virtual const std::string& From() const = 0;  // the client's numeric address

    std::function<void(std::string_view frame, bool isBinary)> a_received;
    std::function<void(const std::string& why)> a_closed;  // the last that is told
};
