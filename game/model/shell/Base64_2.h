#pragma once

#include <string>
#include <string_view>

enum class TextEncoding { UTF8, ASCII, Unicode };  // Unicode: UTF-16, little endian

// Encodes texts as Base64 of their bytes in a given encoding. Characters that the encoding lacks become "?".
namespace Base64_2 {

std::string EncodeBase64(TextEncoding encoding, std::string_view text);
inline std::string EncodeBase64(std::string_view text) { return EncodeBase64(TextEncoding::UTF8, text); }
// Throws std::invalid_argument for invalid Base64.
std::string DecodeBase64(TextEncoding encoding, std::string_view base64);
inline std::string DecodeBase64(std::string_view base64) { return DecodeBase64(TextEncoding::UTF8, base64); }

}  // namespace Base64_2
