#include "engine/data/Cipher.h"

#include "engine/data/Files.h"
#include "engine/data/Preferences.h"

#include <sodium.h>

#include <cstdlib>

namespace Cipher {
namespace {

using Bytes = std::vector<unsigned char>;

std::string MakeKey() {
    std::string key(crypto_secretbox_KEYBYTES, '\0');
    randombytes_buf(key.data(), key.size());
    return key;
}

// A damaged key is kept aside: with it, what it once locked might still be rescued.
std::string LoadKey(const std::filesystem::path& folder) {
    if (folder.empty()) return MakeKey();
    const std::filesystem::path path = folder / "key";
    const std::optional<std::string> stored = Files::Read(path);
    if (stored && stored->size() == crypto_secretbox_KEYBYTES) return *stored;

    std::string key = MakeKey();
    if (Files::IsThere(path) && !Files::KeepAside(path)) return key;
    Files::Replace(path, key);
    return key;
}

const unsigned char* Key() {
    static std::optional<std::filesystem::path> folder;  // whose key it is
    static std::string key;
    if (folder != Preferences::Folder()) {
        if (sodium_init() < 0) std::abort();  // without it no key would be random
        folder = Preferences::Folder();
        key = LoadKey(*folder);
    }
    return reinterpret_cast<const unsigned char*>(key.data());
}

constexpr size_t NONCE = crypto_secretbox_NONCEBYTES;
constexpr size_t OVERHEAD = NONCE + crypto_secretbox_MACBYTES;
constexpr int BASE64 = sodium_base64_VARIANT_ORIGINAL;

}  // namespace

std::string Encipher(std::string_view text) {
    const unsigned char* key = Key();
    Bytes box(OVERHEAD + text.size());
    randombytes_buf(box.data(), NONCE);
    crypto_secretbox_easy(box.data() + NONCE, reinterpret_cast<const unsigned char*>(text.data()), text.size(),
                          box.data(), key);

    std::string written(sodium_base64_encoded_len(box.size(), BASE64), '\0');
    sodium_bin2base64(written.data(), written.size(), box.data(), box.size(), BASE64);
    written.pop_back();  // the closing zero
    return written;
}

std::optional<std::string> Decipher(std::string_view text) {
    const unsigned char* key = Key();
    Bytes box(text.size() / 4 * 3 + 3);
    size_t size = 0;
    const char* end = nullptr;
    if (sodium_base642bin(box.data(), box.size(), text.data(), text.size(), nullptr, &size, &end, BASE64) != 0 ||
        end != text.data() + text.size() || size < OVERHEAD) {
        return {};
    }
    std::string opened(size - OVERHEAD, '\0');
    if (crypto_secretbox_open_easy(reinterpret_cast<unsigned char*>(opened.data()), box.data() + NONCE, size - NONCE,
                                   box.data(), key) != 0) {
        return {};
    }
    return opened;
}

}  // namespace Cipher
