#pragma once

#include "server/accounts/Account.h"

#include <string>

namespace Commands {

// The account as the game reads it: the members that differ from before, or all of them. Always whole values, and
// never what the server doesn't know.
std::string DescribeUser(const Account* before, const Account& account, int64_t version, bool withGems);

}  // namespace Commands
