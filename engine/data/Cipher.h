#pragma once

#include <optional>
#include <string>
#include <string_view>

// Authenticated encryption of texts in the preferences. The key is random, generated once per installation and stored
// in the preferences and beside them, in files that only the player's account can read.
namespace Cipher {

std::string Encrypt(std::string_view text);  // Base64, safe in preferences
// Returns nothing if the text was modified, truncated or encrypted with another key.
std::optional<std::string> Decrypt(std::string_view text);

}  // namespace Cipher
