#pragma once

#include "engine/data/JsonBinder.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>

// Sends a command and returns the response, or null if there is none. A server started with "--proxies 127.0.0.1" uses
// `client` as the sender's address for its rate limits.
inline JsonValue Ask(const std::string& address, const std::string& command, const JsonValue& fields,
                     const std::string& client = "") {
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_port = htons(static_cast<uint16_t>(std::stoi(address.substr(address.rfind(':') + 1))));
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const std::string body = fields.dump();
    const std::string forwarded = client.empty() ? "" : "Forwarded: for=" + client + "\r\n";
    const std::string request =
        fmt::format("POST /v1/{} HTTP/1.1\r\nHost: x\r\nConnection: close\r\n{}Content-Length: {}\r\n\r\n{}", command,
                    forwarded, body.size(), body);
    std::string answer;
    if (connect(socket, reinterpret_cast<sockaddr*>(&place), sizeof place) == 0 &&
        send(socket, request.data(), request.size(), MSG_NOSIGNAL) > 0) {
        char bytes[4096];
        for (ssize_t count; (count = recv(socket, bytes, sizeof bytes, 0)) > 0;) {
            answer.append(bytes, static_cast<size_t>(count));
        }
    }
    close(socket);
    const size_t begin = answer.find("\r\n\r\n");
    return begin == std::string::npos ? JsonValue{} : ParseJson(answer.substr(begin + 4)).value_or(JsonValue{});
}

inline std::string TokenOf(const std::string& address, const std::string& secret) {
    return Ask(address, "getToken", {{"dID", secret}})["result"]["token"];
}
