#include "game/model/shell/Base64_2.h"

#include "engine/data/Format.h"

#include <sodium.h>

#include <stdexcept>

namespace {

constexpr char32_t MAX_BMP_CODE = 0xFFFF, FIRST_HIGH_SURROGATE = 0xD800, FIRST_LOW_SURROGATE = 0xDC00;

std::string ToBytes(TextEncoding encoding, std::string_view text) {
    if (encoding == TextEncoding::UTF8) return std::string(text);
    std::string bytes;
    const auto add = [&bytes](char32_t unit) {
        bytes += static_cast<char>(unit & 255);
        bytes += static_cast<char>(unit >> 8);
    };
    for (size_t at = 0; at < text.size();) {
        const char32_t code = Utf8::Next(text, at);
        if (encoding == TextEncoding::ASCII) {
            bytes += code < 128 ? static_cast<char>(code) : '?';
        } else if (code <= MAX_BMP_CODE) {
            add(code);
        } else {
            const char32_t rest = code - MAX_BMP_CODE - 1;
            add(FIRST_HIGH_SURROGATE + (rest >> 10));
            add(FIRST_LOW_SURROGATE + (rest & 1023));
        }
    }
    return bytes;
}

std::string FromBytes(TextEncoding encoding, const std::string& bytes) {
    if (encoding == TextEncoding::UTF8) return bytes;
    std::string text;
    if (encoding == TextEncoding::ASCII) {
        for (const char letter : bytes) text += static_cast<unsigned char>(letter) < 128 ? letter : '?';
        return text;
    }
    const auto unit = [&bytes](size_t at) {
        return static_cast<char32_t>(static_cast<unsigned char>(bytes[at]) | static_cast<unsigned char>(bytes[at + 1])
                                                                                 << 8);
    };
    for (size_t at = 0; at + 1 < bytes.size(); at += 2) {
        char32_t code = unit(at);
        const bool isPair = code >= FIRST_HIGH_SURROGATE && code < FIRST_LOW_SURROGATE && at + 3 < bytes.size();
        if (isPair && unit(at + 2) >= FIRST_LOW_SURROGATE && unit(at + 2) < 0xE000) {
            at += 2;
            code = MAX_BMP_CODE + 1 + ((code - FIRST_HIGH_SURROGATE) << 10) + (unit(at) - FIRST_LOW_SURROGATE);
        }
        text += Utf8::FromCode(code);
    }
    return text;
}

}  // namespace

std::string Base64_2::EncodeBase64(TextEncoding encoding, std::string_view text) {
    const std::string bytes = ToBytes(encoding, text);
    std::string base64(sodium_base64_encoded_len(bytes.size(), sodium_base64_VARIANT_ORIGINAL), '\0');
    sodium_bin2base64(base64.data(), base64.size(), reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(),
                      sodium_base64_VARIANT_ORIGINAL);
    base64.pop_back();  // terminating zero
    return base64;
}

std::string Base64_2::DecodeBase64(TextEncoding encoding, std::string_view base64) {
    std::string bytes(base64.size(), '\0');
    size_t size = 0;
    if (sodium_base642bin(reinterpret_cast<unsigned char*>(bytes.data()), bytes.size(), base64.data(), base64.size(),
                          nullptr, &size, nullptr, sodium_base64_VARIANT_ORIGINAL) != 0) {
        throw std::invalid_argument("invalid Base64");
    }
    bytes.resize(size);
    return FromBytes(encoding, bytes);
}
