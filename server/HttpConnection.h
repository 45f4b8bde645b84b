#pragma once

#include "engine/base/AnyStream.h"
#include "server/ConnectionLimiter.h"
#include "server/Network.h"
#include "server/Routes.h"
#include "server/Web.h"

class Connection;
class Timeout;

// Reads and answers the HTTP requests of one connection, until it ends or becomes a WebSocket.
class HttpConnection {
public:
    using SocketHandler = std::function<void(Connection&)>;

    // Shared by all connections of the listener.
    struct Service {
        RateLimiter& m_limiter;
        const Proxies m_proxies;
        Routes<WebHandler> m_routes;
        Routes<SocketHandler> m_socketRoutes;
    };

    // `connected` is the other end of the connection: a client, or the load balancer of many clients.
    HttpConnection(const Service& service, std::unique_ptr<AnyStream> stream, Timeout& timeout,
                   ConnectionLimiter::Slot& slot, std::shared_ptr<RateLimiter::Client> connected);

    boost::asio::awaitable<void> Serve();
    boost::asio::awaitable<void> Refuse();  // answers one request with status 503

private:
    using Request = boost::beast::http::request<boost::beast::http::string_body>;
    using Parser = boost::beast::http::request_parser<boost::beast::http::string_body>;

    boost::asio::awaitable<bool> Read(Parser& parser);
    void BeginTimeout();

    std::shared_ptr<RateLimiter::Client> ClientOf(const Request& request) const;
    std::string ClientAddress(const Request& request) const;

    const SocketHandler* FindSocketHandler(const Request& request) const;
    boost::asio::awaitable<void> ServeSocket(const Request& request, std::string address, const SocketHandler& opened);

    boost::asio::awaitable<WebAnswer> AnswerTo(const Request& request,
                                               const std::shared_ptr<RateLimiter::Client>& client) const;
    boost::asio::awaitable<bool> Write(const Request& request, const WebAnswer& answer, bool mayContinue);

    const Service& m_service;
    std::unique_ptr<AnyStream> m_stream;
    Timeout& m_timeout;
    ConnectionLimiter::Slot& m_slot;
    const std::shared_ptr<RateLimiter::Client> m_connectedClient;
    boost::beast::flat_buffer m_buffer;
};
