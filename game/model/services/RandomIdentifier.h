#pragma once

#include <string>

// Who this installation is to one service: 64 random digits, drawn when first asked for and kept among the
// preferences. Each service gets one of its own, so that no two can compare what they know.
std::string RandomIdentifier(const char* preference);
