#pragma once

#include <string_view>

struct sockaddr;

// How far away a host is. Unencrypted connections are allowed to this machine, and on request to the local network.
enum class AddressScope { ThisMachine, LocalNetwork, Internet };

// The local network means private IP addresses. Any name other than "localhost" counts as remote.
AddressScope ScopeOf(std::string_view host);
AddressScope ScopeOf(const sockaddr& address);
