#pragma once

#include "engine/base/AnyStream.h"
#include "server/Connection.h"

#include <deque>

// The Connection for a real socket. Includes Boost, so only HttpConnection.cpp should include it.
class Socket : public Connection {
public:
    using Request = boost::beast::http::request<boost::beast::http::string_body>;

    Socket(std::unique_ptr<AnyStream> stream, std::string from);

    // Answers the WebSocket upgrade, calls `opened`, then reads until the connection ends.
    boost::asio::awaitable<void> Serve(const Request& request, std::function<void(Connection&)> opened);

    void Send(Bytes frame, bool isBinary) override;
    void Close(std::string_view why) override;
    const std::string& ClientAddress() const override { return s_from; }
    void SetIdle(bool isIdle) override {
        if (a_idle) a_idle(isIdle);
    }

    std::function<void(bool isIdle)> a_idle;

private:
    struct QueuedFrame {
        Bytes m_bytes;
        bool b_isBinary;
    };
    void WriteNext();

    const std::unique_ptr<AnyStream> m_stream;
    boost::beast::websocket::stream<AnyStream&, false> m_socket;
    const std::string s_from;
    std::deque<QueuedFrame> l_queue;
    size_t i_queuedBytes = 0;
    bool b_isOpen = false;
    std::string s_closeReason;  // set if the server closed it
};
