#pragma once

#include <optional>
#include <string>
#include <string_view>

// Enciphers stored texts and notices any change to them. The key is random, made once for each
// installation, and lies beside the preferences in a file that only the player's account can read.
// Without a data folder it lives as long as the program.
namespace Cipher {

std::string Encipher(std::string_view text);  // Base64, safe in preferences
// None when the text was changed, cut, or enciphered elsewhere.
std::optional<std::string> Decipher(std::string_view text);

}  // namespace Cipher
