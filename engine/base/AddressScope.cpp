#include "engine/base/AddressScope.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include <cstring>
#include <string>

namespace {

AddressScope Of(const in_addr& address) {
    const uint32_t number = ntohl(address.s_addr);
    if (number >> 24 == 127) return AddressScope::ThisMachine;
    const bool isNear = number >> 24 == 10 || number >> 20 == (172 << 4 | 1) || number >> 16 == (192 << 8 | 168) ||
                        number >> 16 == (169 << 8 | 254);
    return isNear ? AddressScope::LocalNetwork : AddressScope::Internet;
}

AddressScope Of(const in6_addr& address) {
    if (IN6_IS_ADDR_LOOPBACK(&address)) return AddressScope::ThisMachine;
    if (IN6_IS_ADDR_V4MAPPED(&address)) {
        in_addr old;
        std::memcpy(&old, address.s6_addr + 12, sizeof old);
        return Of(old);
    }
    const bool isNear = (address.s6_addr[0] & 0xfe) == 0xfc || IN6_IS_ADDR_LINKLOCAL(&address);
    return isNear ? AddressScope::LocalNetwork : AddressScope::Internet;
}

}  // namespace

AddressScope ScopeOf(std::string_view host) {
    if (host == "localhost") return AddressScope::ThisMachine;
    if (host.starts_with('[') && host.ends_with(']')) host = host.substr(1, host.size() - 2);
    const std::string text(host.substr(0, host.find('%')));  // without the interface name of an IPv6 address
    in_addr four;
    if (inet_pton(AF_INET, text.c_str(), &four) == 1) return Of(four);
    in6_addr six;
    return inet_pton(AF_INET6, text.c_str(), &six) == 1 ? Of(six) : AddressScope::Internet;
}

AddressScope ScopeOf(const sockaddr& address) {
    if (address.sa_family == AF_INET) return Of(reinterpret_cast<const sockaddr_in&>(address).sin_addr);
    if (address.sa_family == AF_INET6) return Of(reinterpret_cast<const sockaddr_in6&>(address).sin6_addr);
    return AddressScope::Internet;
}
