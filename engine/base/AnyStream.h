#pragma once

#include <boost/asio.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>

#include <memory>
#include <utility>

// A connection with or without TLS. It is a single type, so that code using it is compiled only once. Include it only
// in the few sources that use sockets directly: it adds half a minute of compile time.
class AnyStream {
public:
    using Socket = boost::asio::basic_stream_socket<boost::asio::ip::tcp, boost::asio::io_context::executor_type>;
    using Tls = boost::asio::ssl::stream<Socket&>;
    using executor_type = Socket::executor_type;

    explicit AnyStream(boost::asio::io_context& context) : m_socket(context) {}
    explicit AnyStream(Socket socket) : m_socket(std::move(socket)) {}

    executor_type get_executor() { return m_socket.get_executor(); }
    Socket& Plain() { return m_socket; }
    Tls* Secure() { return m_tls.get(); }
    Tls& MakeSecure(boost::asio::ssl::context& context) {
        m_tls = std::make_unique<Tls>(m_socket, context);
        return *m_tls;
    }
    // Closes immediately, without notifying the peer.
    void Close() {
        boost::system::error_code ignored;
        m_socket.close(ignored);
    }

    template <class Buffers, class Token>
    auto async_read_some(const Buffers& buffers, Token&& token) {
        if (m_tls) return m_tls->async_read_some(buffers, std::forward<Token>(token));
        return m_socket.async_read_some(buffers, std::forward<Token>(token));
    }
    template <class Buffers, class Token>
    auto async_write_some(const Buffers& buffers, Token&& token) {
        if (m_tls) return m_tls->async_write_some(buffers, std::forward<Token>(token));
        return m_socket.async_write_some(buffers, std::forward<Token>(token));
    }

private:
    Socket m_socket;
    std::unique_ptr<Tls> m_tls;
};

inline void beast_close_socket(AnyStream& stream) { stream.Close(); }

template <class Handler>
void async_teardown(boost::beast::role_type role, AnyStream& stream, Handler&& handler) {
    using boost::beast::async_teardown;
    using boost::beast::websocket::async_teardown;
    if (stream.Secure()) return async_teardown(role, *stream.Secure(), std::forward<Handler>(handler));
    async_teardown(role, stream.Plain(), std::forward<Handler>(handler));
}
