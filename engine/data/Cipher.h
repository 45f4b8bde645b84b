#pragma once

#include <optional>
#include <string>
#include <string_view>

// Authenticated encryption of stored texts. The key is random, generated once per installation and stored beside the
// preferences in a file that only the player's account can read. Without a data folder the key isn't stored.
namespace Cipher {

std::string Encrypt(std::string_view text);  // Base64, safe in preferences
// Returns nothing if the text was modified, truncated or encrypted with another key.
std::optional<std::string> Decrypt(std::string_view text);

}  // namespace Cipher
