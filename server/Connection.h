#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

// One client's WebSocket: a coroutine that reads, and a queue that is written out. A client that reads too
// slowly, or is silent for too long, is disconnected, so that it holds up nobody else.
class Connection : public std::enable_shared_from_this<Connection> {
public:
    // Shared between all receivers of a frame.
    using Bytes = std::shared_ptr<const std::string>;

    virtual ~Connection() = default;

    virtual void Send(Bytes frame, bool isBinary) = 0;
    void SendText(std::string text) { Send(std::make_shared<const std::string>(std::move(text)), false); }
    // Closes at once; a_closed gets the reason later, from the loop. It is empty when the client closed.
    virtual void Close(std::string_view why) = 0;
    virtual const std::string& From() const = 0;  // the client's numeric address

    std::function<void(std::string_view frame, bool isBinary)> a_received;
    std::function<void(const std::string& why)> a_closed;  // called once, after the last frame
};
