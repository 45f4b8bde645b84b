#pragma once

#include "server/accounts/Account.h"

#include <string>

namespace Commands {

// The account in the game's format: only the members that have changed, or all of them. Members are always sent
// complete, and never if the server doesn't know them.
std::string DescribeUser(const Account* before, const Account& account, int64_t version, bool withGems);

}  // namespace Commands
