#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <unistd.h>

#include <stdexcept>
#include <string>

// A plain TCP connection to a server on this machine, to send what no client would.
class RawSocket {
public:
    // address: ends with the port. Reading fails after the timeout.
    RawSocket(const std::string& address, int timeoutSeconds) {
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_port = htons(static_cast<uint16_t>(std::stoi(address.substr(address.rfind(':') + 1))));
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        const timeval timeout{timeoutSeconds, 0};
        setsockopt(i_socket, SOL_SOCKET, SO_RCVTIMEO, &timeout, sizeof timeout);
        if (connect(i_socket, reinterpret_cast<sockaddr*>(&place), sizeof place) == 0) return;
        close(i_socket);
        throw std::runtime_error("refused");
    }
    ~RawSocket() { close(i_socket); }
    RawSocket(const RawSocket&) = delete;
    RawSocket& operator=(const RawSocket&) = delete;

protected:
    const int i_socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
};
