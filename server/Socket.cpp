#include "server/Socket.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;

namespace {

constexpr size_t MAX_QUEUED_BYTES = 512 << 10;  // bytes; more than one network may send at once (RateLimiter.cpp)
constexpr size_t MAX_FRAME_BYTES = 66000;       // bytes; the largest event fits
constexpr auto HANDSHAKE_TIMEOUT = std::chrono::seconds(10);
// Timeout. A ping after half of it asks silent clients for a sign of life, before their room gives them up (Rooms.cpp).
constexpr auto SILENCE_TIMEOUT = std::chrono::seconds(11);
constexpr auto PAUSE = std::chrono::milliseconds(50);  // until a frame is offered again

}  // namespace

Socket::Socket(std::unique_ptr<AnyStream> stream, std::string from)
    : m_stream(std::move(stream)), m_socket(*m_stream), s_from(std::move(from)) {}

asio::awaitable<void> Socket::Serve(const Request& request, std::function<void(Connection&)> opened) {
    const auto self = shared_from_this();  // keeps this object alive while it reads
    m_socket.set_option(websocket::stream_base::timeout{HANDSHAKE_TIMEOUT, SILENCE_TIMEOUT, true});
    m_socket.read_message_max(MAX_FRAME_BYTES);
    m_socket.write_buffer_bytes(1024);
    m_socket.auto_fragment(false);
    boost::system::error_code error;
    co_await m_socket.async_accept(request, asio::redirect_error(asio::use_awaitable, error));
    if (error) co_return;

    // HttpConnection also holds a reference, because at shutdown this coroutine is destroyed before it ends.
    struct Forget {
        Socket& m_socket;
        ~Forget() {
            m_socket.a_received = nullptr, m_socket.a_pinged = nullptr, m_socket.a_closed = nullptr;
            m_socket.a_idle = nullptr;
        }
    } forget{*this};
    b_isOpen = true;
    SetIdle(true);
    opened(*this);
    m_socket.control_callback([this](websocket::frame_type, beast::string_view) {
        if (b_isOpen && a_pinged) a_pinged();
    });
    beast::flat_buffer buffer;
    asio::steady_timer pause(co_await asio::this_coro::executor);
    while (b_isOpen) {
        co_await m_socket.async_read(buffer, asio::redirect_error(asio::use_awaitable, error));
        if (error) break;
        const std::string_view frame(static_cast<const char*>(buffer.data().data()), buffer.size());
        while (b_isOpen && a_received && !a_received(frame, m_socket.got_binary())) {
            pause.expires_after(PAUSE);
            co_await pause.async_wait(asio::use_awaitable);
        }
        buffer.consume(buffer.size());
    }
    b_isOpen = false;
    m_stream->Close();
    if (a_closed) a_closed(s_closeReason);
}

void Socket::Send(Bytes frame, bool isBinary) {
    if (!b_isOpen) return;
    i_queuedBytes += frame->size();
    if (i_queuedBytes > MAX_QUEUED_BYTES) return Close("reads too slowly");
    l_queue.push_back({std::move(frame), isBinary});
    if (l_queue.size() == 1) WriteNext();
}

void Socket::WriteNext() {
    m_socket.binary(l_queue.front().b_isBinary);
    m_socket.async_write(asio::buffer(*l_queue.front().m_bytes),
                         [this, self = shared_from_this()](boost::system::error_code error, size_t) {
                             if (error || !b_isOpen) return m_stream->Close();
                             i_queuedBytes -= l_queue.front().m_bytes->size();
                             l_queue.pop_front();
                             if (!l_queue.empty()) WriteNext();
                         });
}

void Socket::Close(std::string_view why) {
    if (!b_isOpen) return;
    b_isOpen = false;
    s_closeReason = why;
    // Sends queued frames first if possible, for example an answer with the reason.
    m_stream->Close();
}
