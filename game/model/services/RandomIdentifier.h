#pragma once

#include <string>

// Returns the identifier of this installation for one service: 64 random digits, generated on first use and stored in
// the preferences. Each service gets a different one, so that services can't link their data.
std::string RandomIdentifier(const char* preference);
