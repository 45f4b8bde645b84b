#include "engine/net/RoomSocket.h"

#include "engine/base/AddressScope.h"
#include "engine/base/AnyStream.h"
#include "engine/net/WebAddress.h"

#include <algorithm>
#include <chrono>
#include <deque>
#include <future>
#include <list>
#include <mutex>
#include <thread>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using boost::system::error_code;

namespace {

constexpr auto HANDSHAKE_TIMEOUT = std::chrono::seconds(5);
constexpr double SILENCE_TIMEOUT = 6, MAX_CHECK_INTERVAL = 2;  // seconds
constexpr auto CLOSE_TIMEOUT = std::chrono::seconds(1);
constexpr auto PING_INTERVAL = std::chrono::seconds(1);
constexpr size_t MAX_MESSAGE_BYTES = 512 << 10;  // per message; large enough for the state sent on joining a room
// Maximum size of the messages that the game hasn't taken yet, and what each adds to its bytes. Another player's server
// may send faster than a game can read.
constexpr size_t MAX_PENDING_BYTES = 1 << 20, MESSAGE_OVERHEAD = 500;
constexpr auto PENDING_CHECK_INTERVAL = std::chrono::milliseconds(5);
constexpr auto CONNECT_CHECK_INTERVAL = std::chrono::milliseconds(2);
constexpr double NEXT_ADDRESS_DELAY = 0.25;  // seconds

using Endpoints = asio::ip::tcp::resolver::results_type;

WebAddress ParseAddress(const std::string& text) {
    WebAddress address(text);
    const bool isSecure = address.s_scheme == "wss";
    if (!address.b_isValid || (!isSecure && address.s_scheme != "ws"))
        throw std::runtime_error("no address of a server");
    if (!isSecure && ScopeOf(address.s_host) == AddressScope::Internet)
        throw std::runtime_error("the address isn't secure");
    return address;
}

template <class Result>
bool IsReady(const std::future<Result>& future) {
    return future.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

}  // namespace

struct RoomSocket::Impl {
    // If the server closes while the farewell is being sent, the web socket's read and close wait for each other. They
    // own the web socket, and it owns them, so only the context can destroy them, and only while the web socket exists.
    struct Context : asio::io_context {
        Context() : io_context(1) {}
        void DestroyOperations() { shutdown(); }
    };
    Context m_context;
    AnyStream m_stream{m_context};
    websocket::stream<AnyStream&, false> m_socket{m_stream};
    asio::ssl::context m_tls{asio::ssl::context::tls_client};
    asio::steady_timer m_closeTimer{m_context}, m_handshakeTimer{m_context}, m_pingTimer{m_context};
    const std::string s_address;

    // Used only by the socket's thread.
    std::deque<std::pair<std::string, bool>> l_sending;
    bool b_isOpen = false, b_isClosing = false, b_isPinging = false;
    double d_silenceCheckedAt = Now();

    std::mutex m_lock;
    std::vector<Message> l_arrived;
    size_t i_pendingBytes = 0;
    std::atomic<bool> b_hasMessages = false, b_isRefused = false;
    std::atomic<double> d_lastReceived = Now();
    std::thread m_thread;

    explicit Impl(std::string address) : s_address(std::move(address)) {
        asio::co_spawn(m_context, Run(), [this](std::exception_ptr failure) {
            std::string reason = "it ended";
            try {
                if (failure) std::rethrow_exception(failure);
            } catch (const boost::system::system_error& error) {
                reason = error.code().message();
                b_isRefused = error.code() == asio::error::connection_refused;
            } catch (const std::exception& error) {
                reason = error.what();
            }
            b_isOpen = false;
            m_closeTimer.cancel();
            m_handshakeTimer.cancel();
            m_pingTimer.cancel();
            PushMessage(Message::Kind::Closed, reason);
            m_context.stop();
        });
        m_thread = std::thread([this] {
            const auto work = asio::make_work_guard(m_context);
            m_context.run();
        });
    }

    void PushMessage(Message::Kind kind, std::string bytes) {
        const std::lock_guard lock(m_lock);
        i_pendingBytes += bytes.size() + MESSAGE_OVERHEAD;
        l_arrived.push_back({kind, std::move(bytes), Now()});
        b_hasMessages = true;
    }

    asio::awaitable<void> WaitForGame() {
        const auto isBehind = [this] {
            const std::lock_guard lock(m_lock);
            return i_pendingBytes > MAX_PENDING_BYTES;
        };
        while (isBehind()) {
            asio::steady_timer pause(m_context, PENDING_CHECK_INTERVAL);
            co_await pause.async_wait(asio::use_awaitable);
        }
    }

    void CloseAfter(asio::steady_timer& timer, std::chrono::nanoseconds time) {
        timer.expires_after(time);
        timer.async_wait([this](error_code cancelled) {
            if (cancelled) return;
            b_isOpen ? m_stream.Close() : Close();  // Close also ends the lookup and all attempts to connect
        });
    }

    // Called between two checks of a future. Throws once the socket is closing.
    asio::awaitable<void> Pause() {
        asio::steady_timer pause(m_context, CONNECT_CHECK_INTERVAL);
        co_await pause.async_wait(asio::use_awaitable);
        if (b_isClosing) throw boost::system::system_error(asio::error::operation_aborted);
    }

    // A lookup can't be cancelled and may take half a minute, and the context would wait for its own resolver. So the
    // lookup gets a thread that shares nothing with this object, which can be destroyed meanwhile.
    asio::awaitable<Endpoints> LookUp(const WebAddress& address) {
        std::packaged_task<Endpoints()> lookup([host = address.s_host, port = std::to_string(address.i_port)] {
            asio::io_context context;
            return asio::ip::tcp::resolver(context).resolve(host, port);
        });
        std::future<Endpoints> found = lookup.get_future();
        std::thread(std::move(lookup)).detach();
        while (!IsReady(found)) co_await Pause();
        co_return found.get();
    }

    // Some addresses may never answer, such as IPv6 where it doesn't work. So the next one is tried after a moment,
    // while the earlier ones can still answer. The first connection is kept.
    asio::awaitable<void> Connect(const Endpoints& endpoints) {
        std::list<std::pair<AnyStream::Socket, std::future<void>>> attempts;
        auto next = endpoints.begin();
        double nextStart = 0;
        while (true) {
            if (next != endpoints.end() && Now() >= nextStart) {
                auto& [socket, connected] = attempts.emplace_back(m_context, std::future<void>());
                connected = socket.async_connect(*next++, asio::use_future);
                nextStart = Now() + NEXT_ADDRESS_DELAY;
            }
            co_await Pause();
            const auto done =
                std::ranges::find_if(attempts, [](const auto& attempt) { return IsReady(attempt.second); });
            if (done == attempts.end()) continue;
            try {
                done->second.get();
                m_stream.Plain() = std::move(done->first);
                co_return;
            } catch (const boost::system::system_error&) {
                attempts.erase(done);
                if (attempts.empty() && next == endpoints.end()) throw;
                nextStart = 0;
            }
        }
    }

    asio::awaitable<void> Run() {
        const WebAddress address = ParseAddress(s_address);
        const Endpoints endpoints = co_await LookUp(address);
        CloseAfter(m_handshakeTimer, HANDSHAKE_TIMEOUT);
        co_await Connect(endpoints);
        m_stream.Plain().set_option(asio::ip::tcp::no_delay(true));
        if (address.IsSecure()) {
            m_tls.set_default_verify_paths();
            AnyStream::Tls& tls = m_stream.MakeSecure(m_tls);
            tls.set_verify_mode(asio::ssl::verify_peer);
            tls.set_verify_callback(asio::ssl::host_name_verification(address.s_host));
            SSL_set_tlsext_host_name(tls.native_handle(), address.s_host.c_str());
            co_await tls.async_handshake(asio::ssl::stream_base::client, asio::use_awaitable);
        }
        m_socket.set_option(websocket::stream_base::timeout{HANDSHAKE_TIMEOUT, websocket::stream_base::none(), false});
        m_socket.read_message_max(MAX_MESSAGE_BYTES);
        m_socket.auto_fragment(false);
        co_await m_socket.async_handshake(address.Authority(), address.s_path, asio::use_awaitable);
        if (!b_isClosing) m_handshakeTimer.cancel();
        b_isOpen = true;
        d_lastReceived = Now();
        m_socket.control_callback([this](websocket::frame_type, beast::string_view) { d_lastReceived = Now(); });
        Ping();
        PushMessage(Message::Kind::Opened, "");
        if (!l_sending.empty()) WriteNext();

        beast::flat_buffer buffer;
        while (true) {
            co_await m_socket.async_read(buffer, asio::use_awaitable);
            const std::string_view frame(static_cast<const char*>(buffer.data().data()), buffer.size());
            d_lastReceived = Now();
            PushMessage(m_socket.got_binary() ? Message::Kind::Binary : Message::Kind::Text, std::string(frame));
            buffer.consume(buffer.size());
            co_await WaitForGame();
        }
    }

    void Ping() {
        m_pingTimer.expires_after(PING_INTERVAL);
        m_pingTimer.async_wait([this](error_code cancelled) {
            if (cancelled || !b_isOpen || b_isClosing) return;
            // If this thread was held up, what the server has sent meanwhile hasn't been read yet.
            const double now = Now(), before = std::exchange(d_silenceCheckedAt, now);
            const bool wasHeldUp = now - before > MAX_CHECK_INTERVAL;
            if (!wasHeldUp && now - d_lastReceived > SILENCE_TIMEOUT) return m_stream.Close();
            if (!std::exchange(b_isPinging, true)) m_socket.async_ping({}, [this](error_code) { b_isPinging = false; });
            Ping();
        });
    }

    void Send(std::string frame, bool isBinary) {
        l_sending.emplace_back(std::move(frame), isBinary);
        if (b_isOpen && l_sending.size() == 1) WriteNext();
    }

    void WriteNext() {
        m_socket.binary(l_sending.front().second);
        m_socket.async_write(asio::buffer(l_sending.front().first), [this](error_code error, size_t) {
            if (error) return m_stream.Close();
            l_sending.pop_front();
            if (!l_sending.empty()) return WriteNext();
            if (b_isClosing) SendClose();
        });
    }

    void Close() {
        if (b_isClosing) return;
        b_isClosing = true;
        m_handshakeTimer.expires_after(CLOSE_TIMEOUT);
        m_handshakeTimer.async_wait([this](error_code cancelled) {
            if (cancelled) return;
            m_stream.Close();
            PushMessage(Message::Kind::Closed, "no answer to the farewell");  // the socket may still wait for itself
        });
        if (!b_isOpen) return m_stream.Close();
        if (l_sending.empty()) SendClose();
    }

    void SendClose() {
        m_socket.async_close(websocket::close_code::normal, [this](error_code) { m_stream.Close(); });
    }
};

RoomSocket::RoomSocket(const std::string& address) : m_impl(std::make_unique<Impl>(address)) {}

RoomSocket::~RoomSocket() {
    m_impl->m_context.stop();
    m_impl->m_thread.join();
    m_impl->m_context.DestroyOperations();
}

void RoomSocket::Send(std::string frame, bool isBinary) {
    asio::post(m_impl->m_context, [impl = m_impl.get(), frame = std::move(frame), isBinary]() mutable {
        impl->Send(std::move(frame), isBinary);
    });
}

void RoomSocket::Close() {
    asio::post(m_impl->m_context, [impl = m_impl.get()] { impl->Close(); });
}

void RoomSocket::CloseAfter(double seconds) {
    asio::post(m_impl->m_context, [impl = m_impl.get(), seconds] {
        impl->m_closeTimer.cancel();
        const std::chrono::duration<double> time(seconds);
        if (seconds >= 0)
            impl->CloseAfter(impl->m_closeTimer, std::chrono::duration_cast<std::chrono::nanoseconds>(time));
    });
}

void RoomSocket::Receive(std::vector<Message>& messages) {
    if (!m_impl->b_hasMessages) return;
    const std::lock_guard lock(m_impl->m_lock);
    m_impl->b_hasMessages = false;
    for (Message& message : m_impl->l_arrived) messages.push_back(std::move(message));
    m_impl->l_arrived.clear();
    m_impl->i_pendingBytes = 0;
}

bool RoomSocket::IsRefused() const { return m_impl->b_isRefused; }

double RoomSocket::LastReceiveTime() const { return m_impl->d_lastReceived; }

double RoomSocket::Now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
