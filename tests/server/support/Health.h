#pragma once

#include "tests/server/support/RawSocket.h"
#include "tests/server/support/ServerProcess.h"

#include <fmt/format.h>

#include <string>

// Returns what the server tells about itself.
inline std::string Health(const std::string& address) {
    struct Client : RawSocket {
        using RawSocket::RawSocket;
        std::string Ask() const {
            constexpr std::string_view REQUEST = "GET /health HTTP/1.1\r\nHost: x\r\nConnection: close\r\n\r\n";
            send(i_socket, REQUEST.data(), REQUEST.size(), MSG_NOSIGNAL);
            std::string answer;
            char part[4096];
            for (ssize_t count; (count = recv(i_socket, part, sizeof part, 0)) > 0;)
                answer.append(part, static_cast<size_t>(count));
            return answer;
        }
    };
    return Client(address, 20).Ask();
}
inline std::string Health(const ServerProcess& server) { return Health(server.Address()); }

inline bool IsHealthy(const ServerProcess& server) { return Health(server).find(" 200 OK") != std::string::npos; }

inline bool HasPlayers(const ServerProcess& server, int count) {
    return Health(server).find(fmt::format(R"("players":{},)", count)) != std::string::npos;
}
