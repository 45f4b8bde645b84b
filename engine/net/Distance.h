#pragma once

#include <string_view>

struct sockaddr;

// How far away a machine is: what is said without TLS goes to this one, and to near ones where somebody asked for it.
enum class Distance { ThisMachine, Near, Far };

// Near are private addresses in digits; a name other than "localhost" is far, whatever it stands for.
Distance DistanceTo(std::string_view host);
Distance DistanceTo(const sockaddr& address);
