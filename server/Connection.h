#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

// A client's WebSocket: a coroutine that reads, and a queue of outgoing frames. Clients that read too slowly or stay
// silent too long are disconnected, so that they don't delay others.
class Connection : public std::enable_shared_from_this<Connection> {
public:
    // Shared by all receivers of a frame.
    using Bytes = std::shared_ptr<const std::string>;

    virtual ~Connection() = default;

    virtual void Send(Bytes frame, bool isBinary) = 0;
    void SendText(std::string text) { Send(std::make_shared<const std::string>(std::move(text)), false); }
    // Closes the connection; a_closed is called later from the loop with this reason. The reason is empty if the client
    // closed it.
    virtual void Close(std::string_view why) = 0;
    virtual const std::string& ClientAddress() const = 0;  // the client's numeric address
    // While a connection is idle, it may be closed because its network needs it for another client. Initially true.
    virtual void SetIdle(bool isIdle) = 0;

    // Returns false if the client has to wait: the frame is offered again, and nothing more is read until then.
    std::function<bool(std::string_view frame, bool isBinary)> a_received;
    std::function<void()> a_pinged;                        // a ping or pong was received
    std::function<void(const std::string& why)> a_closed;  // called once, after the last frame
};
