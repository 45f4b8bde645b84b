#include "server/Network.h"

#include <arpa/inet.h>

#include <algorithm>
#include <charconv>
#include <cstring>
#include <stdexcept>

namespace {

constexpr std::array<uint8_t, 12> IPV4_MAPPED_PREFIX{0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0xff, 0xff};  // "::ffff:192.0.2.1"
constexpr size_t HOME_PREFIX_BYTES = 7;  // bytes of the prefix that a home network shares

// Splits a list; separators within quotes are ignored.
std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    bool isQuoted = false;
    size_t start = 0;
    for (size_t i = 0; i <= text.size(); ++i) {
        if (i < text.size() && text[i] == '"') isQuoted = !isQuoted;
        if (i < text.size() && (text[i] != separator || isQuoted)) continue;
        parts.push_back(text.substr(start, i - start));
        start = i + 1;
    }
    return parts;
}

std::string_view Trim(std::string_view text, std::string_view letters) {
    const size_t first = text.find_first_not_of(letters);
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(letters) - first + 1);
}

// Removes the port: "[2001:db8::1]:4711", "192.0.2.1:4711". IPv6 addresses may also come without brackets.
std::string_view AddressIn(std::string_view sender) {
    if (sender.starts_with('[')) return sender.substr(1, std::min(sender.find(']'), sender.size()) - 1);
    const size_t colon = sender.find(':');
    return colon == sender.rfind(':') ? sender.substr(0, colon) : sender;
}

// One proxy's entry in "Forwarded": for="[2001:db8::1]:4711";proto=https
std::string_view SenderIn(std::string_view station) {
    for (std::string_view part : Split(station, ';')) {
        part = Trim(part, " \t");
        if (part.size() < 4 || strncasecmp(part.data(), "for=", 4) != 0) continue;
        return AddressIn(Trim(part.substr(4), "\""));
    }
    return {};
}

}  // namespace

std::optional<Network::Bytes> Network::Read(std::string_view address) {
    const std::string text(address);
    Bytes bytes{};
    if (inet_pton(AF_INET6, text.c_str(), bytes.data()) == 1) return bytes;
    std::ranges::copy(IPV4_MAPPED_PREFIX, bytes.begin());
    if (inet_pton(AF_INET, text.c_str(), &bytes[IPV4_MAPPED_PREFIX.size()]) == 1) return bytes;
    return {};
}

std::optional<Network> Network::Parse(std::string_view text) {
    const size_t slash = text.find('/');
    const std::optional<Bytes> first = Read(text.substr(0, slash));
    if (!first) return {};
    const bool isOlder = text.substr(0, slash).find(':') == std::string_view::npos;
    const size_t most = isOlder ? 32 : 128;
    size_t bits = most;
    if (slash != std::string_view::npos) {
        const char* const end = text.data() + text.size();
        const auto [read, code] = std::from_chars(text.data() + slash + 1, end, bits);
        if (code != std::errc() || read != end || bits > most) return {};
    }
    Network network;
    network.m_prefix = *first;
    network.i_prefixBits = bits + (isOlder ? IPV4_MAPPED_PREFIX.size() * 8 : 0);
    return network;
}

bool Network::Holds(std::string_view address) const {
    const std::optional<Bytes> bytes = Read(address);
    if (!bytes) return false;
    const size_t whole = i_prefixBits / 8, rest = i_prefixBits % 8;
    if (!std::equal(m_prefix.begin(), m_prefix.begin() + static_cast<std::ptrdiff_t>(whole), bytes->begin()))
        return false;
    return rest == 0 || (m_prefix[whole] ^ (*bytes)[whole]) >> (8 - rest) == 0;
}

std::string Network::PrefixOf(const std::string& address) {
    std::optional<Bytes> bytes = Read(address);
    if (!bytes) return address;
    char text[INET6_ADDRSTRLEN];
    if (std::equal(IPV4_MAPPED_PREFIX.begin(), IPV4_MAPPED_PREFIX.end(), bytes->begin()))
        return inet_ntop(AF_INET, &(*bytes)[IPV4_MAPPED_PREFIX.size()], text, sizeof text);
    std::fill(bytes->begin() + HOME_PREFIX_BYTES, bytes->end(), uint8_t{0});
    return std::string(inet_ntop(AF_INET6, bytes->data(), text, sizeof text)) + "/56";
}

void Proxies::Add(std::string_view networks) {
    for (const std::string_view part : Split(networks, ',')) {
        const std::optional<Network> network = Network::Parse(Trim(part, " "));
        if (!network)
            throw std::runtime_error("'" + std::string(part) +
                                     "' isn't an IP address or network: --proxies takes a list such as 10.0.0.0/8,::1");
        l_networks.push_back(*network);
    }
}

void Proxies::SetHeader(std::string_view name) {
    for (const char* known : {FORWARDED, X_FORWARDED_FOR}) {
        if (strcasecmp(std::string(name).c_str(), known) == 0) return void(s_header = known);
    }
    throw std::runtime_error("--proxy-header must be Forwarded or X-Forwarded-For, not '" + std::string(name) + "'");
}

bool Proxies::Hold(std::string_view address) const {
    return std::ranges::any_of(l_networks, [&](const Network& network) { return network.Holds(address); });
}

// Each proxy appends the address that it was called from. Entries before the first untrusted one may be forged.
std::string Proxies::ClientAddress(std::string connected, std::string_view forwarded) const {
    if (!Hold(connected) || forwarded.empty()) return connected;
    const std::vector<std::string_view> stations = Split(forwarded, ',');
    for (size_t i = stations.size(); i-- > 0 && Hold(connected);) {
        const bool isPlain = s_header == X_FORWARDED_FOR;
        const std::string_view sender = isPlain ? AddressIn(Trim(stations[i], " \t")) : SenderIn(stations[i]);
        const bool isAddress = sender.find('/') == std::string_view::npos && Network::Parse(sender);
        if (!isAddress) break;  // an obfuscated identifier
        connected = sender;
    }
    return connected;
}
