#pragma once

#include <deque>
#include <string>
#include <utility>
#include <vector>

struct GameProfile;
namespace soci {
class session;
}

// The accounts that this server has created last. If a network creates too many, its oldest unused account gives way to
// a new one, so that nobody can fill the database or keep newcomers behind the same address out.
class NewAccounts {
public:
    void Add(std::string network, std::string id);
    std::vector<std::string> OldestOf(const std::string& network) const;
    void Forget(const std::string& id);

    // Returns false if the account is in use. Otherwise nothing is lost: the game logs in again and gets an equal one.
    static bool Remove(soci::session& sql, const std::string& id, const GameProfile& profile);

private:
    struct Entry {
        std::string s_network, s_id;
    };
    std::deque<Entry> l_entries;  // the oldest first
};
