#include "server/Secret.h"

#include "server/Database.h"

#include <soci/soci.h>
#include <sodium.h>

#include <cstdlib>

namespace {

constexpr size_t SIZE = 32;
constexpr int BASE64 = sodium_base64_VARIANT_URLSAFE_NO_PADDING;

std::string ToText(const unsigned char* bytes, size_t count) {
    std::string text(sodium_base64_encoded_len(count, BASE64), '\0');
    sodium_bin2base64(text.data(), text.size(), bytes, count, BASE64);
    text.pop_back();  // terminating zero
    return text;
}

void Prepare() {
    if (sodium_init() < 0) std::abort();  // random numbers wouldn't be secure
}

}  // namespace

std::string Secret::CreateStatement() {
    return "create table if not exists secrets (name varchar(32) primary key, value text not null)";
}

Task<Secret> Secret::Load(Database& database) {
    Prepare();
    std::string drawn(SIZE, '\0');
    randombytes_buf(drawn.data(), SIZE);
    const std::string proposal = ToText(reinterpret_cast<const unsigned char*>(drawn.data()), SIZE);
    co_return co_await database.Run([&](soci::session& sql) {
        std::string kept;
        sql << "insert into secrets (name, value) values ('shared', :value) on conflict do nothing",
            soci::use(proposal);
        sql << "select value from secrets where name = 'shared'", soci::into(kept);
        return Secret(kept);
    });
}

std::string Secret::Sign(std::string_view purpose, std::string_view text) const {
    std::string whole(purpose);
    whole += '\0';
    whole += text;
    unsigned char seal[SIZE];
    crypto_generichash(seal, SIZE, reinterpret_cast<const unsigned char*>(whole.data()), whole.size(),
                       reinterpret_cast<const unsigned char*>(s_bytes.data()), s_bytes.size());
    return ToText(seal, SIZE);
}

bool Secret::Verify(std::string_view purpose, std::string_view text, std::string_view seal) const {
    const std::string right = Sign(purpose, text);
    return IsThere() && seal.size() == right.size() && sodium_memcmp(seal.data(), right.data(), right.size()) == 0;
}

std::string Secret::RandomText(size_t count) {
    Prepare();
    static constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    std::string text(count, '\0');
    for (char& letter : text) letter = letters[randombytes_uniform(letters.size())];
    return text;
}
