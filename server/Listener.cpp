#include "server/Listener.h"

#include "engine/base/Log.h"
#include "server/ConnectionLimiter.h"
#include "server/Handshake.h"
#include "server/Loop.h"
#include "server/RateLimiter.h"
#include "server/Socket.h"

#include <netinet/tcp.h>
#include <sys/resource.h>
#include <unistd.h>

#include <optional>
#include <random>
#include <sstream>
#include <vector>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using Tcp = asio::ip::tcp;
using Request = http::request<http::string_body>;

namespace {

constexpr size_t MAX_BODY = 64 << 10;
constexpr auto REQUEST_TIMEOUT = std::chrono::seconds(10);
constexpr auto REFUSAL_TIMEOUT = std::chrono::seconds(1);  // for clients that are refused because the server is full
constexpr int MAX_CONNECTIONS = 20000, MAX_REFUSED = 50;
const WebAnswer UNAVAILABLE{503, R"({"error":"unavailable"})"};
constexpr int OTHER_FILES = 50;                          // files used by the database, the log and others
constexpr unsigned MAX_UNREAD = 10'000;                  // milliseconds: timeout of clients that don't read
constexpr auto LATE = std::chrono::seconds(1);           // delay of answers to clients that exceed a limit
constexpr auto MOMENT = std::chrono::milliseconds(100);  // delay of handshakes in busy networks
// Delay until clients notice that their handshake was given up. It varies, so that they don't return all at once.
constexpr int MIN_REJECTION = 2000, MAX_REJECTION = 4000;  // milliseconds

// Each connection needs a file descriptor, and the default limit is low.
int RaiseConnectionLimit() {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
    getrlimit(RLIMIT_NOFILE, &files);
    const rlim_t most = MAX_CONNECTIONS + MAX_REFUSED + OTHER_FILES;
    return std::max(static_cast<int>(std::min(files.rlim_cur, most)) - MAX_REFUSED - OTHER_FILES, 1);
}

template <class Handler>
Task<> AnswerLater(WebHandler serve, WebRequest request, Handler handler) {
    WebAnswer answer;
    try {
        answer = co_await serve(std::move(request));
    } catch (const std::exception& error) {
        Log::Error("server: a request failed: {}", error.what());
        answer = {500, R"({"error":"failed"})"};
    }
    handler(std::move(answer));
}

// Lets a coroutine of the socket library await a Task.
asio::awaitable<WebAnswer> AwaitAnswer(WebHandler serve, WebRequest request) {
    return asio::async_initiate<const asio::use_awaitable_t<>, void(WebAnswer)>(
        [serve, request](auto handler) mutable {
            const auto executor = asio::get_associated_executor(handler);
            auto shared = std::make_shared<decltype(handler)>(std::move(handler));
            // Always posted: the coroutine hasn't suspended yet during this call.
            AnswerLater(std::move(serve), std::move(request), [shared, executor](WebAnswer answer) {
                asio::post(executor, [shared, answer = std::move(answer)]() mutable { (*shared)(std::move(answer)); });
            });
        },
        asio::use_awaitable);
}

std::string PathOf(const Request& request) {
    return std::string(request.target().substr(0, request.target().find('?')));
}
bool IsFromPage(const Request& request) { return request.find(http::field::origin) != request.end(); }

// Closes a stream after a timeout, or earlier if newer connections of its network need the slot.
class Timeout {
public:
    Timeout(asio::io_context& context, AnyStream& stream, ConnectionLimiter::Slot& slot, std::chrono::seconds time)
        : m_timer(context), m_stream(std::make_shared<AnyStream*>(&stream)), m_slot(slot), m_time(time) {}
    Timeout(const Timeout&) = delete;
    Timeout& operator=(const Timeout&) = delete;
    ~Timeout() { End(); }

    // `giveWay` closes the stream for a newer connection.
    void Begin(std::function<void(AnyStream&)> giveWay) {
        m_slot.BeginWaiting([stream = m_stream, giveWay = std::move(giveWay)] { giveWay(**stream); });
        m_timer.expires_after(m_time);
        m_timer.async_wait([stream = m_stream](boost::system::error_code cancelled) {
            if (!cancelled && *stream) (*stream)->Close();
        });
    }
    void Pause() {
        m_timer.cancel();
        m_slot.EndWaiting();
    }
    // The stream is handed over, although the timeout may just have expired.
    void End() {
        *m_stream = nullptr;
        Pause();
    }

private:
    asio::steady_timer m_timer;
    const std::shared_ptr<AnyStream*> m_stream;
    ConnectionLimiter::Slot& m_slot;
    const std::chrono::seconds m_time;
};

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

void LoadCertificate(asio::ssl::context& tls, const std::string& certificate, const std::string& key) {
    boost::system::error_code error;
    tls.use_certificate_chain_file(certificate, error);
    if (error) throw std::runtime_error(fmt::format("can't read the certificate {}: {}", certificate, error.message()));
    tls.use_private_key_file(key, asio::ssl::context::pem, error);
    if (error) throw std::runtime_error(fmt::format("can't use the private key {}: {}", key, error.message()));
}

// A null pointer means now.
double SecondsBetween(const ASN1_TIME* from, const ASN1_TIME* to) {
    int days = 0, seconds = 0;
    ASN1_TIME_diff(&days, &seconds, from, to);
    return days * 86400.0 + seconds;
}

enum class Validity { Valid, Ending, Expired };

// Certificates are usually renewed when a third of their time is left.
Validity ValidityOf(const X509* certificate) {
    const ASN1_TIME* end = X509_get0_notAfter(certificate);
    const double left = SecondsBetween(nullptr, end);
    if (left <= 0) return Validity::Expired;
    return left < SecondsBetween(X509_get0_notBefore(certificate), end) / 6 ? Validity::Ending : Validity::Valid;
}

void ReportCertificate(const X509* certificate, const std::string& file) {
    tm end{};
    ASN1_TIME_to_tm(X509_get0_notAfter(certificate), &end);
    const std::string day = fmt::format("{}-{:02}-{:02}", 1900 + end.tm_year, 1 + end.tm_mon, end.tm_mday);
    switch (ValidityOf(certificate)) {
        case Validity::Valid: return Log::Info("server: the certificate {} is valid until {}", file, day);
        case Validity::Ending:
            return Log::Warning("server: the certificate {} expires soon, on {}: renew and reload it", file, day);
        case Validity::Expired:
            return Log::Warning("server: the certificate {} expired on {}, and games refuse it: renew and reload it",
                                file, day);
    }
}

std::unique_ptr<asio::ssl::context> MakeTls(const Listener::Options& options) {
    auto tls = std::make_unique<asio::ssl::context>(asio::ssl::context::tls_server);
    tls->set_options(asio::ssl::context::default_workarounds | asio::ssl::context::no_tlsv1 |
                     asio::ssl::context::no_tlsv1_1);
    LoadCertificate(*tls, options.s_certificate, options.s_key);
    Handshake::Prepare(tls->native_handle());
    ReportCertificate(SSL_CTX_get0_certificate(tls->native_handle()), options.s_certificate);
    return tls;
}

}  // namespace

struct Listener::State : std::enable_shared_from_this<State> {
    using Acceptor = asio::basic_socket_acceptor<Tcp, asio::io_context::executor_type>;

    template <class T>
    struct Route {
        std::string s_path;
        T m_handler;
    };

    asio::io_context& m_context;
    Acceptor m_acceptor;
    std::unique_ptr<asio::ssl::context> m_tls;
    std::vector<Route<WebHandler>> l_routes;
    std::vector<Route<std::function<void(Connection&)>>> l_socketRoutes;
    const Options m_options;
    const Proxies& m_proxies = m_options.m_proxies;
    RateLimiter& m_limiter;
    ConnectionLimiter m_connections{RaiseConnectionLimit()};
    std::optional<asio::thread_pool> m_signer;  // for the handshakes of busy networks
    std::minstd_rand m_random;
    bool b_isFull = false;

    State(asio::io_context& context, RateLimiter& limiter, const Options& options)
        : m_context(context), m_acceptor(context), m_options(options), m_limiter(limiter) {}

    template <class T>
    static const T* Find(const std::vector<Route<T>>& routes, std::string_view path) {
        const Route<T>* best = nullptr;
        for (const Route<T>& route : routes) {
            if (path.starts_with(route.s_path) && (!best || route.s_path.size() > best->s_path.size())) best = &route;
        }
        return best ? &best->m_handler : nullptr;
    }

    asio::awaitable<void> Accept() {
        const auto self = shared_from_this();
        while (m_acceptor.is_open()) {
            boost::system::error_code error;
            AnyStream::Socket socket(m_context);
            co_await m_acceptor.async_accept(socket, asio::redirect_error(asio::use_awaitable, error));
            if (error == asio::error::operation_aborted) co_return;
            if (!error && m_connections.Count() >= m_connections.Max() + MAX_REFUSED) continue;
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

    // Logged once, until connections are accepted again.
    bool HasCapacity() {
        const int count = m_connections.Count(), max = m_connections.Max();
        if (count < max * 9 / 10) b_isFull = false;
        if (count <= max) return true;
        if (!std::exchange(b_isFull, true))
            Log::Warning("server: all {} connections are in use, and new clients are refused", max);
        return false;
    }

    // A load balancer's connection carries the requests of many clients, so each counts as a connection.
    std::shared_ptr<RateLimiter::Client> ClientOf(const std::shared_ptr<RateLimiter::Client>& connected,
                                                  const Request& request) const {
        if (!m_proxies.Hold(connected->Address())) return connected;
        return std::make_shared<RateLimiter::Client>(m_limiter, ClientAddress(*connected, request));
    }

    std::string ClientAddress(RateLimiter::Client& proxy, const Request& request) const {
        std::string stations;
        const auto [first, last] = request.equal_range(m_proxies.Header());
        for (auto header = first; header != last; ++header) {
            stations += (stations.empty() ? "" : ",") + std::string(header->value());
        }
        // All players would share the limits of one.
        const char* const other = m_proxies.OtherHeader();
        if (stations.empty() && request.count(other) > 0) {
            proxy.Report(fmt::format("is a load balancer that writes {}: see --proxy-header", other));
        }
        return m_proxies.ClientAddress(proxy.Address(), stations);
    }

    asio::awaitable<void> HandleConnection(AnyStream::Socket socket) {
        using Kind = ConnectionLimiter::Kind;
        const auto self = shared_from_this();
        const auto connected = std::make_shared<RateLimiter::Client>(m_limiter, Prepare(socket));
        const std::string network = m_proxies.Hold(connected->Address()) ? "" : Network::PrefixOf(connected->Address());
        ConnectionLimiter::Slot slot(m_connections);
        const bool hasCapacity = HasCapacity();
        auto stream = std::make_unique<AnyStream>(std::move(socket));
        Timeout timeout(m_context, *stream, slot, hasCapacity ? REQUEST_TIMEOUT : REFUSAL_TIMEOUT);
        bool isAccepted = slot.TrySetKind(m_tls ? Kind::Handshake : Kind::Request, network);
        if (isAccepted && m_tls) {
            const bool isSecure = co_await PerformHandshake(*stream, timeout, connected, network.empty());
            if (!isSecure) co_return;
            isAccepted = slot.TrySetKind(Kind::Request, network);
        }
        if (!isAccepted) co_return connected->Report("refused: too many connections");
        const auto giveWay = [connected](AnyStream& unfinished) {
            connected->Report("closed: too many unfinished requests");
            unfinished.Close();
        };
        beast::flat_buffer buffer;
        for (bool goesOn = true; goesOn;) {
            timeout.Begin(giveWay);
            http::request_parser<http::string_body> parser;
            parser.body_limit(MAX_BODY);
            boost::system::error_code error;
            co_await http::async_read(*stream, buffer, parser, asio::redirect_error(asio::use_awaitable, error));
            if (error) co_return;

            const Request& request = parser.get();
            const auto client = ClientOf(connected, request);
            WebAnswer answer = UNAVAILABLE;
            const auto* opened = hasCapacity ? FindSocketHandler(request) : nullptr;
            if (opened && slot.TrySetKind(Kind::WebSocket, Network::PrefixOf(client->Address()))) {
                timeout.End();
                const auto connection = std::make_shared<Socket>(std::move(stream), client->Address());
                connection->a_idle = [&slot, socket = connection.get()](bool isIdle) {
                    if (!isIdle) return slot.EndWaiting();
                    slot.BeginWaiting([socket] { socket->Close("too many idle WebSockets"); });
                };
                co_await connection->Serve(request, *opened);
                co_return;
            }
            if (opened) client->Report("refused: too many WebSockets");
            timeout.Pause();
            if (hasCapacity && !opened) answer = co_await AnswerTo(request, client);
            timeout.Begin(giveWay);
            if (answer.b_isLate) co_await Sleep(LATE);
            goesOn = co_await Write(*stream, request, answer, hasCapacity && !opened);
        }
    }

    asio::awaitable<void> Sleep(std::chrono::milliseconds time) const {
        asio::steady_timer timer(m_context, time);
        co_await timer.async_wait(asio::use_awaitable);
    }

    // The client's address.
    static std::string Prepare(AnyStream::Socket& socket) {
        boost::system::error_code ignored;
        socket.set_option(Tcp::no_delay(true), ignored);
        // Closes connections whose client doesn't read, because the system would keep megabytes for each.
        setsockopt(socket.native_handle(), IPPROTO_TCP, TCP_USER_TIMEOUT, &MAX_UNREAD, sizeof MAX_UNREAD);
        const auto address = socket.remote_endpoint(ignored).address();
        if (!address.is_v6() || !address.to_v6().is_v4_mapped()) return address.to_string();
        return asio::ip::make_address_v4(asio::ip::v4_mapped, address.to_v6()).to_string();
    }

    // Returns false if the connection has ended. Networks that begin too many handshakes share a thread, so that they
    // delay nobody else.
    asio::awaitable<bool> PerformHandshake(AnyStream& stream, Timeout& timeout,
                                           std::shared_ptr<RateLimiter::Client> client, bool isProxy) {
        const auto giveWay = [this, client](AnyStream& unfinished) {
            client->Report("closed: too many unfinished TLS handshakes");
            CloseLater(unfinished);
        };
        const bool isTooMuch = !isProxy && !client->Allow(Action::Handshake);
        if (isTooMuch) {
            client->Report("delayed: too many TLS handshakes");
            timeout.Begin(giveWay);
            co_await Sleep(MOMENT);  // in a flood, most connections have to give way before they cost anything
            if (!stream.Plain().is_open()) co_return false;
        }
        Handshake handshake(stream.MakeSecure(*m_tls).native_handle(), isTooMuch);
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

    asio::awaitable<std::string> Sign(Handshake& handshake) {
        return asio::async_initiate<const asio::use_awaitable_t<>, void(std::string)>(
            [this, &handshake](auto handler) {
                auto shared = std::make_shared<decltype(handler)>(std::move(handler));
                asio::post(*m_signer, [this, &handshake, shared] {
                    asio::post(m_context,
                               [shared, answer = handshake.Sign()]() mutable { (*shared)(std::move(answer)); });
                });
            },
            asio::use_awaitable);
    }

    std::chrono::milliseconds RandomDelay() {
        return std::chrono::milliseconds(std::uniform_int_distribution(MIN_REJECTION, MAX_REJECTION)(m_random));
    }

    // Clients that reconnect immediately would keep the server busy, so they notice the end of the connection late.
    void CloseLater(AnyStream& stream) {
        struct Rejected {
            const std::shared_ptr<State> m_state;
            const int i_file;
            asio::steady_timer m_timer{m_state->m_context, m_state->RandomDelay()};
            ConnectionLimiter::Slot m_slot{m_state->m_connections};
            ~Rejected() { close(i_file); }
        };
        boost::system::error_code ignored;
        const int file = stream.Plain().release(ignored);
        const auto rejected = std::make_shared<Rejected>(shared_from_this(), file);
        if (!rejected->m_slot.TrySetKind(ConnectionLimiter::Kind::Rejected, "all networks")) return;
        rejected->m_slot.BeginWaiting([timer = &rejected->m_timer] { timer->cancel(); });
        rejected->m_timer.async_wait([rejected](boost::system::error_code) {});
    }

    const std::function<void(Connection&)>* FindSocketHandler(const Request& request) const {
        const bool isWanted = beast::websocket::is_upgrade(request) && !IsFromPage(request);
        return isWanted ? Find(l_socketRoutes, PathOf(request)) : nullptr;
    }

    asio::awaitable<WebAnswer> AnswerTo(const Request& request,
                                        const std::shared_ptr<RateLimiter::Client>& client) const {
        const WebHandler* serve = Find(l_routes, PathOf(request));
        if (!serve || IsFromPage(request)) {
            WebAnswer answer{404, R"({"error":"not found"})"};
            if (IsFromPage(request)) answer = {403, R"({"error":"not for web pages"})"};
            answer.b_isLate = !client->Allow(Action::Anonymous);
            co_return answer;
        }
        const WebRequest asked{PathOf(request), request.body(), request.method() == http::verb::post, client};
        co_return co_await AwaitAnswer(*serve, asked);
    }

    // Returns false if this was the last request of the connection.
    static asio::awaitable<bool> Write(AnyStream& stream, const Request& request, const WebAnswer& answer,
                                       bool mayContinue) {
        http::response<http::string_body> response(static_cast<http::status>(answer.i_status), request.version());
        response.set(http::field::content_type, "application/json");
        response.set(http::field::cache_control, "no-store");
        response.keep_alive(request.keep_alive() && !IsFromPage(request) && mayContinue);
        response.body() = answer.s_body;
        response.prepare_payload();
        boost::system::error_code error;
        co_await http::async_write(stream, response, asio::redirect_error(asio::use_awaitable, error));
        co_return !error && response.keep_alive();
    }
};

Listener::Listener(Loop& loop, RateLimiter& limiter, const Options& options)
    : m_state(std::make_shared<State>(loop.Context(), limiter, options)) {
    if (!options.s_certificate.empty()) {
        m_state->m_tls = MakeTls(options);
        m_state->m_signer.emplace(1);
    }
    const auto port = static_cast<uint16_t>(options.i_port);
    Tcp::endpoint endpoint(asio::ip::make_address(options.s_address), port);
    auto& acceptor = m_state->m_acceptor;
    boost::system::error_code error;
    acceptor.open(endpoint.protocol(), error);
    if (error && options.s_address == "::") {  // this machine doesn't support IPv6
        endpoint = {Tcp::v4(), port};
        acceptor.open(endpoint.protocol(), error);
    }
    if (error) FailToListen(port, error);
    acceptor.set_option(Tcp::acceptor::reuse_address(true));
    if (endpoint.address().is_v6()) acceptor.set_option(asio::ip::v6_only(false));
    acceptor.bind(endpoint, error);
    if (!error) acceptor.listen(4096, error);
    if (error) FailToListen(port, error);
    asio::co_spawn(loop.Context(), m_state->Accept(), asio::detached);
}

Listener::~Listener() {
    StopAccepting();
    if (m_state->m_signer) m_state->m_signer->join();
}

// Open connections keep the previous certificate.
void Listener::ReadCertificateAgain() {
    try {
        m_state->m_tls = MakeTls(m_state->m_options);
    } catch (const std::exception& error) {
        Log::Error("server: {}; the previous certificate stays in use", error.what());
    }
}

void Listener::WarnAboutCertificate() const {
    if (!m_state->m_tls) return;
    const X509* certificate = SSL_CTX_get0_certificate(m_state->m_tls->native_handle());
    if (ValidityOf(certificate) != Validity::Valid) ReportCertificate(certificate, m_state->m_options.s_certificate);
}

const char* Listener::CertificateState() const {
    if (!m_state->m_tls) return "none";
    switch (ValidityOf(SSL_CTX_get0_certificate(m_state->m_tls->native_handle()))) {
        case Validity::Ending: return "expires soon";
        case Validity::Expired: return "expired";
        default: return "valid";
    }
}

int Listener::Port() const { return m_state->m_acceptor.local_endpoint().port(); }

std::string Listener::Address() const {
    std::ostringstream text;
    text << (m_state->m_tls ? "https://" : "http://") << m_state->m_acceptor.local_endpoint();
    return text.str();
}

void Listener::Serve(std::string path, WebHandler handler) {
    m_state->l_routes.push_back({std::move(path), std::move(handler)});
}

void Listener::ServeSockets(std::string path, std::function<void(Connection&)> opened) {
    m_state->l_socketRoutes.push_back({std::move(path), std::move(opened)});
}

int Listener::Count() const { return m_state->m_connections.Count(); }

void Listener::StopAccepting() {
    boost::system::error_code ignored;
    m_state->m_acceptor.close(ignored);
}
