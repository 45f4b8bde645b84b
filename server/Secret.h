#pragma once

#include "server/Task.h"

#include <string>
#include <string_view>

class Database;

// 32 random bytes that all servers of one database share. They seal what a client keeps for us: whoever comes with
// a sealed text got it from one of these servers, and nothing has to be stored.
//
//   const std::string key = secret.Seal("user", id);
//   if (!secret.IsSealed("user", id, key)) return Refuse();
class Secret {
public:
    Secret() = default;
    explicit Secret(std::string bytes) : s_bytes(std::move(bytes)) {}

    // Drawn by the first server that asks, and kept in the database. Throws Database::Unavailable.
    static Task<Secret> Load(Database& database);
    static std::string Table();

    bool IsThere() const { return !s_bytes.empty(); }

    // Texts sealed for one purpose are worth nothing for another. 43 letters, digits, "-" and "_".
    std::string Seal(std::string_view purpose, std::string_view text) const;
    bool IsSealed(std::string_view purpose, std::string_view text, std::string_view seal) const;

    // That many letters and digits, by chance that nobody can guess.
    static std::string Draw(size_t count);

private:
    std::string s_bytes;
};
