#pragma once

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>

// A port of this machine that neither accepts nor refuses connections: the first one fills its queue.
class SilentPort {
public:
    SilentPort() {
        sockaddr_in place{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
        auto* address = reinterpret_cast<sockaddr*>(&place);
        socklen_t size = sizeof place;
        EXPECT_TRUE(bind(i_listener, address, size) == 0 && listen(i_listener, 0) == 0 &&
                    getsockname(i_listener, address, &size) == 0 && connect(i_first, address, size) == 0);
        s_port = std::to_string(ntohs(place.sin_port));
    }
    ~SilentPort() {
        close(i_first);
        close(i_listener);
    }
    SilentPort(const SilentPort&) = delete;
    SilentPort& operator=(const SilentPort&) = delete;

    std::string s_port;

private:
    const int i_listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int i_first = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
};
