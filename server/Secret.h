#pragma once

#include "server/Task.h"

#include <string>
#include <string_view>

class Database;

// 32 random bytes shared by all servers of a database. They sign texts that clients keep for the server: a valid
// signature proves that one of these servers issued the text, so nothing has to be stored.
//
//   const std::string key = secret.Sign("user", id);
//   if (!secret.Verify("user", id, key)) return Refuse();
class Secret {
public:
    Secret() = default;
    explicit Secret(std::string bytes) : s_bytes(std::move(bytes)) {}

    // Created by the first server and stored in the database. Throws Database::Unavailable.
    static Task<Secret> Load(Database& database);
    static std::string CreateStatement();

    bool IsThere() const { return !s_bytes.empty(); }

    // A text signed for one purpose is invalid for others. 43 letters, digits, "-" and "_".
    std::string Sign(std::string_view purpose, std::string_view text) const;
    bool Verify(std::string_view purpose, std::string_view text, std::string_view seal) const;

    // A cryptographically random text of that many letters and digits.
    static std::string RandomText(size_t count);

private:
    std::string s_bytes;
};
