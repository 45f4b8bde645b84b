#include "server/TlsAcceptor.h"

#include "server/ConnectionLimiter.h"
#include "server/Handshake.h"
#include "server/Timeout.h"

#include <unistd.h>

namespace asio = boost::asio;

namespace {

constexpr auto HANDSHAKE_DELAY = std::chrono::milliseconds(100);  // in busy networks
// Delay until clients notice that their handshake was given up. It varies, so that they don't return all at once.
constexpr int MIN_REJECTION_DELAY_MS = 2000, MAX_REJECTION_DELAY_MS = 4000;

}  // namespace

TlsAcceptor::TlsAcceptor(asio::io_context& context, std::shared_ptr<ConnectionLimiter> connections,
                         std::unique_ptr<TlsCertificate> certificate)
    : m_context(context), m_connections(std::move(connections)), m_certificate(std::move(certificate)) {}

asio::awaitable<bool> TlsAcceptor::Accept(AnyStream& stream, Timeout& timeout,
                                          std::shared_ptr<RateLimiter::Client> client, bool isProxy) {
    const auto giveWay = [this, client](AnyStream& unfinished) {
        client->Report("closed: too many unfinished TLS handshakes");
        CloseLater(unfinished);
    };
    const bool isTooMuch = !isProxy && !client->Allow(Action::Handshake);
    if (isTooMuch) {
        client->Report("delayed: too many TLS handshakes");
        timeout.Begin(giveWay);
        // In a flood, most connections have to give way before they cost anything.
        asio::steady_timer delay(m_context, HANDSHAKE_DELAY);
        co_await delay.async_wait(asio::use_awaitable);
        if (!stream.Plain().is_open()) co_return false;
    }
    Handshake handshake(stream.MakeSecure(m_certificate->Context()).native_handle(), isTooMuch);
    timeout.Begin([&handshake, giveWay](AnyStream& unfinished) {
        handshake.Cancel();
        giveWay(unfinished);
    });
    while (true) {
        boost::system::error_code error;
        co_await stream.Secure()->async_handshake(asio::ssl::stream_base::server,
                                                  asio::redirect_error(asio::use_awaitable, error));
        if (!handshake.IsPaused()) co_return !error;
        const std::string answer = co_await Sign(handshake);
        co_await asio::async_write(stream.Plain(), asio::buffer(answer),
                                   asio::redirect_error(asio::use_awaitable, error));
        if (error) co_return false;
    }
}

// In the shared thread.
asio::awaitable<std::string> TlsAcceptor::Sign(Handshake& handshake) {
    return asio::async_initiate<const asio::use_awaitable_t<>, void(std::string)>(
        [this, &handshake](auto handler) {
            auto shared = std::make_shared<decltype(handler)>(std::move(handler));
            asio::post(m_signer, [this, &handshake, shared] {
                asio::post(m_context, [shared, answer = handshake.Sign()]() mutable { (*shared)(std::move(answer)); });
            });
        },
        asio::use_awaitable);
}

// Clients that reconnect immediately would keep the server busy, so they notice the end of the connection late.
void TlsAcceptor::CloseLater(AnyStream& stream) {
    struct Rejected {
        const std::shared_ptr<ConnectionLimiter> m_connections;
        const int i_file;
        asio::steady_timer m_timer;
        ConnectionLimiter::Slot m_slot{*m_connections};
        ~Rejected() { close(i_file); }
    };
    boost::system::error_code ignored;
    const int file = stream.Plain().release(ignored);
    const auto rejected = std::make_shared<Rejected>(m_connections, file, asio::steady_timer(m_context, RandomDelay()));
    if (!rejected->m_slot.TrySetKind(ConnectionLimiter::Kind::Rejected, "all networks")) return;
    rejected->m_slot.BeginWaiting([timer = &rejected->m_timer] { timer->cancel(); });
    rejected->m_timer.async_wait([rejected](boost::system::error_code) {});
}

std::chrono::milliseconds TlsAcceptor::RandomDelay() {
    return std::chrono::milliseconds(
        std::uniform_int_distribution(MIN_REJECTION_DELAY_MS, MAX_REJECTION_DELAY_MS)(m_random));
}
