#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Neighbouring addresses: "10.0.0.0/8", "2001:db8::/32", or a single one.
class Network {
public:
    static std::optional<Network> Parse(std::string_view text);
    bool Holds(std::string_view address) const;

    // Whose address it is, as far as one can tell: a home has 64 bits of the newer ones to itself.
    static std::string OwnerOf(const std::string& address);

private:
    using Bytes = std::array<uint8_t, 16>;  // the older addresses as the newer ones write them

    static std::optional<Bytes> Read(std::string_view address);

    Bytes m_first{};
    size_t i_bits = 0;
};

// Machines that stand between clients and this server, and whose header "Forwarded" is believed.
class Proxies {
public:
    void Add(std::string_view networks);  // with commas between them; throws when one is none

    // Who called, when the one who connected may have done so for somebody else.
    std::string CallerOf(std::string connected, std::string_view forwarded) const;

private:
    bool Hold(std::string_view address) const;

    std::vector<Network> l_networks;
};
