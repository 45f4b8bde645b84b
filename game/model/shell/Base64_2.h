#pragma once

#include <string>
#include <string_view>

enum class TextEncoding { UTF8, ASCII, Unicode };  // the last: 16 bits a letter, the low byte first

// Texts as Base64, by the bytes that they have in an encoding. What an encoding can't say becomes "?".
namespace Base64_2 {

std::string EncodeBase64(TextEncoding encoding, std::string_view text);
inline std::string EncodeBase64(std::string_view text) { return EncodeBase64(TextEncoding::UTF8, text); }
// Throws std::invalid_argument for what is no Base64.
std::string DecodeBase64(TextEncoding encoding, std::string_view base64);
inline std::string DecodeBase64(std::string_view base64) { return DecodeBase64(TextEncoding::UTF8, base64); }

}  // namespace Base64_2
