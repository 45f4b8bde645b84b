#include "server/Listener.h"

#include "engine/base/AddressScope.h"
#include "engine/base/Log.h"
#include "server/ConnectionLimiter.h"
#include "server/HttpConnection.h"
#include "server/Loop.h"
#include "server/RateLimiter.h"
#include "server/Timeout.h"
#include "server/TlsAcceptor.h"

#include <netinet/tcp.h>
#include <sys/resource.h>

#include <optional>
#include <sstream>

namespace asio = boost::asio;
using Tcp = asio::ip::tcp;

namespace {

constexpr auto REQUEST_TIMEOUT = std::chrono::seconds(10);
constexpr auto REFUSAL_TIMEOUT = std::chrono::seconds(1);  // for clients that are refused because the server is full
constexpr int MAX_CONNECTIONS = 20000, MAX_REFUSED_CONNECTIONS = 50;
constexpr int RESERVED_FILES = 50;              // files used by the database, the log and others
constexpr unsigned UNREAD_TIMEOUT_MS = 10'000;  // for clients that don't read

// Each connection needs a file descriptor, and the default limit is low.
int RaiseConnectionLimit() {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
    getrlimit(RLIMIT_NOFILE, &files);
    const rlim_t most = MAX_CONNECTIONS + MAX_REFUSED_CONNECTIONS + RESERVED_FILES;
    return std::max(static_cast<int>(std::min(files.rlim_cur, most)) - MAX_REFUSED_CONNECTIONS - RESERVED_FILES, 1);
}

// Explains common errors with what the operator can do about them.
[[noreturn]] void FailToListen(int port, const boost::system::error_code& error) {
    if (error == asio::error::address_in_use) {
        throw std::runtime_error(
            fmt::format("port {} is used by another program: stop that one, or choose another port with --port", port));
    }
    if (error == asio::error::access_denied) {
        throw std::runtime_error(fmt::format("no permission to use port {}: choose one above 1023 with --port", port));
    }
    throw std::runtime_error(fmt::format("can't listen on port {}: {}", port, error.message()));
}

std::unique_ptr<TlsCertificate> ReadCertificate(const Listener::Options& options) {
    return std::make_unique<TlsCertificate>(options.s_certificateFile, options.s_key);
}

// Returns the client's address.
std::string Prepare(AnyStream::Socket& socket) {
    boost::system::error_code ignored;
    socket.set_option(Tcp::no_delay(true), ignored);
    // Closes connections whose client doesn't read, because the system would keep megabytes for each.
    setsockopt(socket.native_handle(), IPPROTO_TCP, TCP_USER_TIMEOUT, &UNREAD_TIMEOUT_MS, sizeof UNREAD_TIMEOUT_MS);
    const auto address = socket.remote_endpoint(ignored).address();
    if (!address.is_v6() || !address.to_v6().is_v4_mapped()) return address.to_string();
    return asio::ip::make_address_v4(asio::ip::v4_mapped, address.to_v6()).to_string();
}

}  // namespace

// Shared with the coroutines of the connections, which may outlive the listener.
struct Listener::State : std::enable_shared_from_this<State> {
    using Acceptor = asio::basic_socket_acceptor<Tcp, asio::io_context::executor_type>;

    asio::io_context& m_context;
    Acceptor m_acceptor;
    const Options m_options;
    HttpConnection::Service m_service;
    const std::shared_ptr<ConnectionLimiter> m_connections =
        std::make_shared<ConnectionLimiter>(RaiseConnectionLimit());
    std::optional<TlsAcceptor> m_tls;  // empty without a certificate
    bool b_isFull = false;

    State(asio::io_context& context, RateLimiter& limiter, const Options& options)
        : m_context(context), m_acceptor(context), m_options(options), m_service{limiter, options.m_proxies, {}, {}} {
        if (!options.s_certificateFile.empty()) m_tls.emplace(context, m_connections, ReadCertificate(options));
    }

    void Open() {
        const auto port = static_cast<uint16_t>(m_options.i_port);
        Tcp::endpoint endpoint(asio::ip::make_address(m_options.s_address), port);
        boost::system::error_code error;
        m_acceptor.open(endpoint.protocol(), error);
        if (error && m_options.s_address == "::") {  // this machine doesn't support IPv6
            endpoint = {Tcp::v4(), port};
            m_acceptor.open(endpoint.protocol(), error);
        }
        if (error) FailToListen(port, error);
        m_acceptor.set_option(Tcp::acceptor::reuse_address(true));
        if (endpoint.address().is_v6()) m_acceptor.set_option(asio::ip::v6_only(false));
        m_acceptor.bind(endpoint, error);
        if (!error) m_acceptor.listen(4096, error);
        if (error) FailToListen(port, error);
    }

    asio::awaitable<void> Accept() {
        const auto self = shared_from_this();
        while (m_acceptor.is_open()) {
            boost::system::error_code error;
            AnyStream::Socket socket(m_context);
            co_await m_acceptor.async_accept(socket, asio::redirect_error(asio::use_awaitable, error));
            if (error == asio::error::operation_aborted) co_return;
            if (!error && m_connections->Count() >= m_connections->Max() + MAX_REFUSED_CONNECTIONS) continue;
            if (error) {  // continues: the next connection may succeed
                asio::steady_timer pause(m_context, std::chrono::milliseconds(100));
                co_await pause.async_wait(asio::redirect_error(asio::use_awaitable, error));
                continue;
            }
            asio::co_spawn(m_context, HandleConnection(std::move(socket)), [](std::exception_ptr failure) {
                try {
                    if (failure) std::rethrow_exception(failure);
                } catch (const std::exception& problem) {
                    Log::Error("server: a connection failed: {}", problem.what());
                }
            });
        }
    }

    asio::awaitable<void> HandleConnection(AnyStream::Socket socket) {
        using Kind = ConnectionLimiter::Kind;
        const auto self = shared_from_this();
        const auto connected = std::make_shared<RateLimiter::Client>(m_service.m_limiter, Prepare(socket));
        if (m_options.b_onlyNear && ScopeOf(connected->Address()) == AddressScope::Internet) co_return;
        const bool isProxy = m_service.m_proxies.Hold(connected->Address());
        const std::string network = isProxy ? "" : Network::PrefixOf(connected->Address());
        ConnectionLimiter::Slot slot(*m_connections);
        const bool hasCapacity = HasCapacity();
        auto stream = std::make_unique<AnyStream>(std::move(socket));
        Timeout timeout(m_context, *stream, slot, hasCapacity ? REQUEST_TIMEOUT : REFUSAL_TIMEOUT);

        bool isAccepted = slot.TrySetKind(m_tls ? Kind::Handshake : Kind::Request, network);
        if (isAccepted && m_tls) {
            const bool isSecure = co_await m_tls->Accept(*stream, timeout, connected, isProxy);
            if (!isSecure) co_return;
            isAccepted = slot.TrySetKind(Kind::Request, network);
        }
        if (!isAccepted) co_return connected->Report("refused: too many connections");

        HttpConnection connection(m_service, std::move(stream), timeout, slot, connected);
        if (hasCapacity)
            co_await connection.Serve();
        else
            co_await connection.Refuse();
    }

    // Logged once, until connections are accepted again.
    bool HasCapacity() {
        const int count = m_connections->Count(), max = m_connections->Max();
        if (count < max * 9 / 10) b_isFull = false;
        if (count <= max) return true;
        if (!std::exchange(b_isFull, true))
            Log::Warning("server: all {} connections are in use: add a server, or allow this one more open files", max);
        return false;
    }
};

Listener::Listener(Loop& loop, RateLimiter& limiter, const Options& options)
    : m_state(std::make_shared<State>(loop.Context(), limiter, options)) {
    m_state->Open();
    asio::co_spawn(loop.Context(), m_state->Accept(), asio::detached);
}

Listener::~Listener() {
    StopAccepting();
    if (m_state->m_tls) m_state->m_tls->FinishSigning();
}

int Listener::Port() const { return m_state->m_acceptor.local_endpoint().port(); }

std::string Listener::Address() const {
    std::ostringstream text;
    text << (m_state->m_tls ? "https://" : "http://") << m_state->m_acceptor.local_endpoint();
    return text.str();
}

void Listener::Serve(std::string path, WebHandler handler) {
    m_state->m_service.m_routes.Add(std::move(path), std::move(handler));
}

void Listener::ServeSockets(std::string path, std::function<void(Connection&)> opened) {
    m_state->m_service.m_socketRoutes.Add(std::move(path), std::move(opened));
}

void Listener::ReadCertificateAgain() {
    if (!m_state->m_tls) return;
    try {
        m_state->m_tls->Replace(ReadCertificate(m_state->m_options));
    } catch (const std::exception& error) {
        Log::Error("server: {}; the previous certificate stays in use", error.what());
    }
}

void Listener::WarnAboutCertificate() const {
    if (m_state->m_tls) m_state->m_tls->Certificate().WarnUnlessValid();
}

const char* Listener::CertificateState() const {
    return m_state->m_tls ? m_state->m_tls->Certificate().State() : "none";
}

int Listener::Count() const { return m_state->m_connections->Count(); }

void Listener::StopAccepting() {
    boost::system::error_code ignored;
    m_state->m_acceptor.close(ignored);
}
