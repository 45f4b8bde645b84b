#include "server/HttpConnection.h"

#include "engine/base/Log.h"
#include "server/Socket.h"
#include "server/Timeout.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using Request = http::request<http::string_body>;

namespace {

constexpr size_t MAX_BODY_BYTES = 64 << 10;
constexpr auto REJECTED_ANSWER_DELAY = std::chrono::seconds(1);  // for clients that exceed a limit
const WebAnswer UNAVAILABLE{503, R"({"error":"unavailable"})"};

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

}  // namespace

HttpConnection::HttpConnection(const Service& service, std::unique_ptr<AnyStream> stream, Timeout& timeout,
                               ConnectionLimiter::Slot& slot, std::shared_ptr<RateLimiter::Client> connected)
    : m_service(service),
      m_stream(std::move(stream)),
      m_timeout(timeout),
      m_slot(slot),
      m_connectedClient(std::move(connected)) {}

asio::awaitable<void> HttpConnection::Serve() {
    for (bool goesOn = true; goesOn;) {
        Parser parser;
        const bool isComplete = co_await Read(parser);
        if (!isComplete) co_return;

        const Request& request = parser.get();
        const auto client = ClientOf(request);
        WebAnswer answer = UNAVAILABLE;
        const SocketHandler* opened = FindSocketHandler(request);
        if (opened && m_slot.TrySetKind(ConnectionLimiter::Kind::WebSocket, Network::PrefixOf(client->Address()))) {
            co_await ServeSocket(request, client->Address(), *opened);
            co_return;
        }
        if (opened) client->Report("refused: too many WebSockets");
        m_timeout.Pause();
        if (!opened) answer = co_await AnswerTo(request, client);
        BeginTimeout();
        if (answer.b_isDelayed) {
            asio::steady_timer delay(m_stream->get_executor(), REJECTED_ANSWER_DELAY);
            co_await delay.async_wait(asio::use_awaitable);
        }
        goesOn = co_await Write(request, answer, !opened);
    }
}

asio::awaitable<void> HttpConnection::Refuse() {
    Parser parser;
    const bool isComplete = co_await Read(parser);
    if (!isComplete) co_return;
    BeginTimeout();
    co_await Write(parser.get(), UNAVAILABLE, false);
}

// Returns false if the connection has ended.
asio::awaitable<bool> HttpConnection::Read(Parser& parser) {
    BeginTimeout();
    parser.body_limit(MAX_BODY_BYTES);
    boost::system::error_code error;
    co_await http::async_read(*m_stream, m_buffer, parser, asio::redirect_error(asio::use_awaitable, error));
    co_return !error;
}

void HttpConnection::BeginTimeout() {
    m_timeout.Begin([connected = m_connectedClient](AnyStream& unfinished) {
        connected->Report("closed: too many unfinished requests");
        unfinished.Close();
    });
}

// A load balancer's connection carries the requests of many clients, so each counts as a connection.
std::shared_ptr<RateLimiter::Client> HttpConnection::ClientOf(const Request& request) const {
    if (!m_service.m_proxies.Hold(m_connectedClient->Address())) return m_connectedClient;
    return std::make_shared<RateLimiter::Client>(m_service.m_limiter, ClientAddress(request));
}

std::string HttpConnection::ClientAddress(const Request& request) const {
    const Proxies& proxies = m_service.m_proxies;
    std::string stations;
    const auto [first, last] = request.equal_range(proxies.Header());
    for (auto header = first; header != last; ++header) {
        stations += (stations.empty() ? "" : ",") + std::string(header->value());
    }
    // All players would share the limits of one.
    const char* const other = proxies.OtherHeader();
    if (stations.empty() && request.count(other) > 0) {
        m_connectedClient->Report(fmt::format("is a load balancer that writes {}: see --proxy-header", other));
    }
    return proxies.ClientAddress(m_connectedClient->Address(), stations);
}

const HttpConnection::SocketHandler* HttpConnection::FindSocketHandler(const Request& request) const {
    const bool isWanted = beast::websocket::is_upgrade(request) && !IsFromPage(request);
    return isWanted ? m_service.m_socketRoutes.Find(PathOf(request)) : nullptr;
}

asio::awaitable<void> HttpConnection::ServeSocket(const Request& request, std::string address,
                                                  const SocketHandler& opened) {
    m_timeout.End();
    const auto socket = std::make_shared<Socket>(std::move(m_stream), std::move(address));
    socket->a_idle = [&slot = m_slot, socket = socket.get()](bool isIdle) {
        if (!isIdle) return slot.EndWaiting();
        slot.BeginWaiting([socket] { socket->Close("too many idle WebSockets"); });
    };
    co_await socket->Serve(request, opened);
}

asio::awaitable<WebAnswer> HttpConnection::AnswerTo(const Request& request,
                                                    const std::shared_ptr<RateLimiter::Client>& client) const {
    const WebHandler* serve = m_service.m_routes.Find(PathOf(request));
    if (!serve || IsFromPage(request)) {
        WebAnswer answer{404, R"({"error":"not found"})"};
        if (IsFromPage(request)) answer = {403, R"({"error":"not for web pages"})"};
        answer.b_isDelayed = !client->Allow(Action::Anonymous);
        co_return answer;
    }
    const WebRequest asked{PathOf(request), request.body(), request.method() == http::verb::post, client};
    co_return co_await AwaitAnswer(*serve, asked);
}

// Returns false if this was the last request of the connection.
asio::awaitable<bool> HttpConnection::Write(const Request& request, const WebAnswer& answer, bool mayContinue) {
    http::response<http::string_body> response(static_cast<http::status>(answer.i_status), request.version());
    response.set(http::field::content_type, "application/json");
    response.set(http::field::cache_control, "no-store");
    response.keep_alive(request.keep_alive() && !IsFromPage(request) && mayContinue);
    response.body() = answer.s_body;
    response.prepare_payload();
    if (request.method() == http::verb::head) response.body().clear();
    boost::system::error_code error;
    co_await http::async_write(*m_stream, response, asio::redirect_error(asio::use_awaitable, error));
    co_return !error && response.keep_alive();
}
