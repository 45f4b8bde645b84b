#include "tests/support/LoopbackServer.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>
#include <stdexcept>

namespace {

// Returns the length of the body once all headers have arrived.
size_t MissingBytes(const std::string& request) {
    const size_t end = request.find("\r\n\r\n");
    if (end == std::string::npos) return 1;
    const size_t header = request.find("Content-Length: ");
    if (header == std::string::npos || header > end) return 0;
    const size_t length = std::strtoul(request.c_str() + header + 16, nullptr, 10);
    const size_t present = request.size() - end - 4;
    return length > present ? length - present : 0;
}

}  // namespace

LoopbackServer::LoopbackServer(Handler handler, std::string host)
    : m_handler(std::move(handler)), s_host(std::move(host)) {
    sockaddr_in6 six{};
    six.sin6_family = AF_INET6;
    sockaddr_in four{};
    four.sin_family = AF_INET;
    const bool isSix = inet_pton(AF_INET6, s_host.c_str(), &six.sin6_addr) == 1;
    if (!isSix) inet_pton(AF_INET, s_host.c_str(), &four.sin_addr);
    socklen_t size = isSix ? sizeof six : sizeof four;
    auto* plain = isSix ? reinterpret_cast<sockaddr*>(&six) : reinterpret_cast<sockaddr*>(&four);
    i_socket = socket(plain->sa_family, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (bind(i_socket, plain, size) != 0 || listen(i_socket, 16) != 0 || getsockname(i_socket, plain, &size) != 0) {
        throw std::runtime_error("can't listen on a local port");
    }
    i_port = ntohs(isSix ? six.sin6_port : four.sin_port);
    if (isSix) s_host = "[" + s_host + "]";
    m_acceptor = std::thread([this] { Accept(); });
}

LoopbackServer::~LoopbackServer() {
    b_isStopping = true;
    shutdown(i_socket, SHUT_RDWR);
    m_acceptor.join();
    {
        std::lock_guard lock(m_lock);
        for (const int connection : l_connections) shutdown(connection, SHUT_RDWR);
    }
    for (std::thread& thread : l_threads) thread.join();
    for (const int connection : l_connections) close(connection);
    close(i_socket);
}

std::string LoopbackServer::Address(const std::string& path) const {
    return "http://" + s_host + ":" + std::to_string(i_port) + path;
}

int LoopbackServer::ConnectionCount() {
    std::lock_guard lock(m_lock);
    return static_cast<int>(l_connections.size());
}

std::string LoopbackServer::Ok(const std::string& body, const std::string& headers) {
    return "HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" + headers +
           "\r\n" + body;
}

void LoopbackServer::Accept() {
    while (!b_isStopping) {
        const int connection = accept4(i_socket, nullptr, nullptr, SOCK_CLOEXEC);
        if (connection < 0) continue;
        std::lock_guard lock(m_lock);
        l_connections.push_back(connection);
        l_threads.emplace_back([this, connection] { Serve(connection); });
    }
}

void LoopbackServer::Serve(int connection) {
    std::string request;
    char buffer[4096];
    while (MissingBytes(request) > 0) {
        const ssize_t count = recv(connection, buffer, sizeof(buffer), 0);
        if (count <= 0) return;
        request.append(buffer, static_cast<size_t>(count));
    }
    const std::string response = m_handler(request);
    if (response == NO_RESPONSE) return;
    for (size_t sent = 0; sent < response.size();) {
        const ssize_t count = send(connection, response.data() + sent, response.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) break;
        sent += static_cast<size_t>(count);
    }
    shutdown(connection, SHUT_RDWR);
}
