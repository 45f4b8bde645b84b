#pragma once

#include <string_view>

struct sockaddr;

// How far away a host is. Unencrypted connections are allowed to this machine, and on request to the local network.
enum class Distance { ThisMachine, Near, Far };

// The local network means private IP addresses. Any name other than "localhost" counts as remote.
Distance DistanceTo(std::string_view host);
Distance DistanceTo(const sockaddr& address);
