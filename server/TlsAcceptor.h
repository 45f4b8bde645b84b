#pragma once

#include "engine/base/AnyStream.h"
#include "server/RateLimiter.h"
#include "server/TlsCertificate.h"

#include <random>

class ConnectionLimiter;
class Handshake;
class Timeout;

// Performs the TLS handshakes of new connections. Networks that begin too many share a thread, so that they delay
// nobody else.
class TlsAcceptor {
public:
    TlsAcceptor(boost::asio::io_context& context, std::shared_ptr<ConnectionLimiter> connections,
                std::unique_ptr<TlsCertificate> certificate);

    // Returns false if the connection has ended. Those of a load balancer aren't limited.
    boost::asio::awaitable<bool> Accept(AnyStream& stream, Timeout& timeout,
                                        std::shared_ptr<RateLimiter::Client> client, bool isProxy);

    const TlsCertificate& Certificate() const { return *m_certificate; }
    // Open connections keep the previous certificate.
    void Replace(std::unique_ptr<TlsCertificate> certificate) { m_certificate = std::move(certificate); }

    void FinishSigning() { m_signer.join(); }  // must be called before the loop is destroyed

private:
    boost::asio::awaitable<std::string> Sign(Handshake& handshake);
    void CloseLater(AnyStream& stream);
    std::chrono::milliseconds RandomDelay();

    boost::asio::io_context& m_context;
    const std::shared_ptr<ConnectionLimiter> m_connections;
    std::unique_ptr<TlsCertificate> m_certificate;
    boost::asio::thread_pool m_signer{1};  // for the handshakes of busy networks
    std::minstd_rand m_random;
};
