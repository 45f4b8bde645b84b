#include "engine/data/Cipher.h"

#include "engine/data/Preferences.h"
#include "engine/data/Store.h"

#include <sodium.h>

#include <cstdlib>

namespace Cipher {
namespace {

using Bytes = std::vector<unsigned char>;

constexpr const char* FILE_NAME = "key";
constexpr size_t KEY_BYTES = crypto_secretbox_KEYBYTES;
constexpr size_t CHECKSUM_BYTES = crypto_generichash_BYTES_MIN;
// Without the key all progress is lost, so a damaged copy is outvoted.
constexpr size_t KEY_COPIES = 3;

struct KeyFile {
    std::string s_key;
    bool b_hasChecksum = false;  // false: the length is right, but there is no checksum
};

std::string ChecksumOf(const std::string& key) {
    std::string proof(CHECKSUM_BYTES, '\0');
    crypto_generichash(reinterpret_cast<unsigned char*>(proof.data()), CHECKSUM_BYTES,
                       reinterpret_cast<const unsigned char*>(key.data()), key.size(), nullptr, 0);
    return proof;
}

std::string MajorityVote(const std::string& file) {
    const size_t size = file.size() / KEY_COPIES;
    std::string voted(size, '\0');
    for (size_t i = 0; i < size; ++i) {
        const char a = file[i], b = file[i + size], c = file[i + 2 * size];
        voted[i] = static_cast<char>((a & b) | (a & c) | (b & c));
    }
    return voted;
}

// Older files contain the key without a checksum, once or three times. Zeros (left by a damaged disk block) and copies
// that all differ are rejected.
bool IsPlausible(const std::string& file) {
    if (file.find_first_not_of(file.front()) == std::string::npos) return false;
    if (file.size() == KEY_BYTES) return true;
    const std::string key = MajorityVote(file);
    size_t differing = 0;
    for (size_t i = 0; i < file.size(); ++i) differing += file[i] != key[i % KEY_BYTES];
    return differing <= KEY_BYTES / 2;
}

// Returns nothing if the text isn't a key.
std::optional<KeyFile> ParseKeyFile(const std::optional<std::string>& file) {
    if (!file) return {};
    if (file->size() == (KEY_BYTES + CHECKSUM_BYTES) * KEY_COPIES) {
        const std::string voted = MajorityVote(*file), key = voted.substr(0, KEY_BYTES);
        if (voted.substr(KEY_BYTES) != ChecksumOf(key)) return {};
        return KeyFile{key, true};
    }
    if ((file->size() != KEY_BYTES && file->size() != KEY_BYTES * KEY_COPIES) || !IsPlausible(*file)) return {};
    return KeyFile{file->size() == KEY_BYTES ? *file : MajorityVote(*file), false};
}

std::string FormatKeyFile(const std::string& key) {
    const std::string copy = key + ChecksumOf(key);
    return copy + copy + copy;
}

// The key is also kept with the texts that have it: a program that synchronises the saved games of two computers takes
// the newest of each file, so that key and preferences may come from different ones.
constexpr const char* PREFERENCES_KEY = "key";

std::optional<KeyFile> LoadKeyOfPreferences() {
    const std::string text = Preferences::Text(PREFERENCES_KEY);
    std::string key(KEY_BYTES, '\0');
    size_t size = 0;
    const int error = sodium_hex2bin(reinterpret_cast<unsigned char*>(key.data()), key.size(), text.data(), text.size(),
                                     nullptr, &size, nullptr);
    return error == 0 && size == KEY_BYTES ? std::optional(KeyFile{key, true}) : std::nullopt;
}

void KeepInPreferences(const unsigned char* key) {
    std::string text(KEY_BYTES * 2 + 1, '\0');
    sodium_bin2hex(text.data(), text.size(), key, KEY_BYTES);
    text.pop_back();  // the terminating zero
    Preferences::SetText(PREFERENCES_KEY, text);
}

// The key of an installation never changes: if two files differ and neither has a checksum, the newer one is damaged.
std::string LoadKey() {
    const std::optional<std::string> file = Store::Read(FILE_NAME);
    std::optional<KeyFile> key = ParseKeyFile(file);
    if (!key || !key->b_hasChecksum) {
        const std::optional<KeyFile> before = ParseKeyFile(Store::ReadPrevious(FILE_NAME));
        const bool isOther = before && (!key || key->s_key != before->s_key);
        if (file && (isOther || !key)) Store::SetDamaged(FILE_NAME);
        if (isOther) key = before;
    }
    if (const std::optional<KeyFile> own = LoadKeyOfPreferences()) key = own;
    if (!key) {
        key = KeyFile{std::string(KEY_BYTES, '\0'), true};
        randombytes_buf(key->s_key.data(), KEY_BYTES);
    }
    // Written by the next flush, before any text encrypted with it.
    const std::string whole = FormatKeyFile(key->s_key);
    if (whole != file) Store::Write(FILE_NAME, whole);
    return key->s_key;
}

// Whether the first text that was read has this key. If it has another one, the player may still restore that in its
// file.
std::optional<bool> b_fits;

const unsigned char* Key() {
    static int i_folderGeneration = -1;  // the key is read once each time a folder is opened
    static std::string key;
    if (i_folderGeneration != Store::FolderGeneration()) {
        if (sodium_init() < 0) std::abort();  // no secure random numbers
        i_folderGeneration = Store::FolderGeneration();
        key = LoadKey();
        b_fits.reset();
    }
    return reinterpret_cast<const unsigned char*>(key.data());
}

constexpr size_t NONCE_BYTES = crypto_secretbox_NONCEBYTES;
constexpr size_t OVERHEAD = NONCE_BYTES + crypto_secretbox_MACBYTES;
constexpr int BASE64_VARIANT = sodium_base64_VARIANT_ORIGINAL;

}  // namespace

std::string Encrypt(std::string_view text) {
    const unsigned char* key = Key();
    if (b_fits.value_or(true)) KeepInPreferences(key);
    Bytes box(OVERHEAD + text.size());
    randombytes_buf(box.data(), NONCE_BYTES);
    crypto_secretbox_easy(box.data() + NONCE_BYTES, reinterpret_cast<const unsigned char*>(text.data()), text.size(),
                          box.data(), key);

    std::string written(sodium_base64_encoded_len(box.size(), BASE64_VARIANT), '\0');
    sodium_bin2base64(written.data(), written.size(), box.data(), box.size(), BASE64_VARIANT);
    written.pop_back();  // the terminating zero
    return written;
}

std::optional<std::string> Decrypt(std::string_view text) {
    const unsigned char* key = Key();
    Bytes box(text.size() / 4 * 3 + 3);
    size_t size = 0;
    const char* end = nullptr;
    if (sodium_base642bin(box.data(), box.size(), text.data(), text.size(), nullptr, &size, &end, BASE64_VARIANT) !=
            0 ||
        end != text.data() + text.size() || size < OVERHEAD) {
        return {};
    }
    std::string opened(size - OVERHEAD, '\0');
    const bool isOpen = crypto_secretbox_open_easy(reinterpret_cast<unsigned char*>(opened.data()),
                                                   box.data() + NONCE_BYTES, size - NONCE_BYTES, box.data(), key) == 0;
    if (!b_fits) b_fits = isOpen;
    return isOpen ? std::optional(opened) : std::nullopt;
}

}  // namespace Cipher
