#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// A range of addresses: "10.0.0.0/8", "2001:db8::/32", or a single address.
class Network {
public:
    static std::optional<Network> Parse(std::string_view text);
    bool Holds(std::string_view address) const;

    // The network of a client's address: for IPv6 the first 56 bits, because a home has the rest to itself. An IPv4
    // address counts as itself, also if a load balancer has mapped it to IPv6.
    static std::string PrefixOf(const std::string& address);

private:
    using Bytes = std::array<uint8_t, 16>;  // IPv4 addresses are mapped to IPv6

    static std::optional<Bytes> Read(std::string_view address);

    Bytes m_prefix{};
    size_t i_prefixBits = 0;
};

// Proxies and load balancers that tell the client's address in a header.
class Proxies {
public:
    static constexpr const char *FORWARDED = "Forwarded", *X_FORWARDED_FOR = "X-Forwarded-For";

    void Add(std::string_view networks);    // comma-separated; throws when one is invalid
    void SetHeader(std::string_view name);  // one of both; throws for others

    // The header that the proxies write. They may pass on the other one as a client sent it.
    const char* Header() const { return s_header; }
    const char* OtherHeader() const { return s_header == FORWARDED ? X_FORWARDED_FOR : FORWARDED; }

    // The client's address: that of the connection, or the one that a trusted proxy forwarded. `forwarded` is the value
    // of the header.
    std::string ClientAddress(std::string connected, std::string_view forwarded) const;
    bool Hold(std::string_view address) const;
    bool IsEmpty() const { return l_networks.empty(); }

private:
    std::vector<Network> l_networks;
    const char* s_header = FORWARDED;
};
