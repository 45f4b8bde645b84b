#include "engine/data/Cipher.h"

#include "engine/data/Store.h"

#include <sodium.h>

#include <cstdlib>

namespace Cipher {
namespace {

using Bytes = std::vector<unsigned char>;

constexpr const char* FILE_NAME = "key";
constexpr size_t SIZE = crypto_secretbox_KEYBYTES;
constexpr size_t COPIES = 3;  // in the file: without it nothing can be read, so a changed bit is outvoted

// None when it is no key. Older files hold it once.
std::optional<std::string> ReadKey(const std::optional<std::string>& file) {
    if (!file) return {};
    if (file->size() == SIZE) return *file;
    if (file->size() != SIZE * COPIES) return {};
    std::string key(SIZE, '\0');
    for (size_t i = 0; i < SIZE; ++i) {
        const char a = (*file)[i], b = (*file)[i + SIZE], c = (*file)[i + 2 * SIZE];
        key[i] = static_cast<char>((a & b) | (a & c) | (b & c));
    }
    return key;
}

std::string WriteKey(const std::string& key) { return key + key + key; }

// It reaches the disk with the next flush, ahead of all that is enciphered with it.
std::string LoadKey() {
    const std::optional<std::string> file = Store::Read(FILE_NAME);
    std::optional<std::string> key = ReadKey(file);
    if (!key) {
        if (file) Store::SetDamaged(FILE_NAME);
        key = ReadKey(Store::ReadBefore(FILE_NAME));
    }
    if (!key) {
        key = std::string(SIZE, '\0');
        randombytes_buf(key->data(), SIZE);
    }
    const std::string whole = WriteKey(*key);
    if (whole != file) Store::Write(FILE_NAME, whole);
    return *key;
}

const unsigned char* Key() {
    static int i_opening = -1;  // the folder's key, read once each time that one is opened
    static std::string key;
    if (i_opening != Store::OpenCount()) {
        if (sodium_init() < 0) std::abort();  // without it no key would be random
        i_opening = Store::OpenCount();
        key = LoadKey();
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
