/*
 * Keeps a limited queue of new accounts in memory, and deletes unused ones from the database. The
 * queue just names candidates by network; whether one may go is decided by Remove, which looks at
 * its stored state and scores. Removing an account leaves its entry in the queue until Forget is
 * called.
 */
#include "server/accounts/NewAccounts.h"

#include "engine/data/Json.h"
#include "engine/data/JsonBinder.h"
#include "server/accounts/Commands.h"

#include <soci/soci.h>

#include <algorithm>

namespace {

// Beyond this the oldest entries are dropped. Their accounts stay in the database, but are no
// longer candidates.
constexpr size_t MAX_ENTRIES = 20000;
constexpr size_t MAX_CANDIDATES = 20;  // candidates for one new account

// True if it only contains what a login stores.
bool IsUnused(const Account& account, const GameProfile& profile) {
    // Takes over what may differ and compares the rest as JSON, so any other stored change counts
    // as use. A new member that a login sets must be copied here too.
    Account fresh = Commands::NewAccount(profile);
    fresh.b_isNew = account.b_isNew;
    fresh.s_name = account.s_name;
    fresh.i_gems = account.i_gems;
    return Json::Write(fresh) == Json::Write(account);
}

}  // namespace

void NewAccounts::Add(std::string network, std::string id) {
    l_entries.push_back({std::move(network), std::move(id)});
    if (l_entries.size() > MAX_ENTRIES) l_entries.pop_front();
}

std::vector<std::string> NewAccounts::OldestOf(const std::string& network) const {
    std::vector<std::string> oldest;
    for (const Entry& entry : l_entries) {
        if (entry.s_network == network) oldest.push_back(entry.s_id);
        if (oldest.size() == MAX_CANDIDATES) break;
    }
    return oldest;
}

void NewAccounts::Forget(const std::string& id) {
    const auto found = std::ranges::find(l_entries, id, &Entry::s_id);
    if (found != l_entries.end()) l_entries.erase(found);
}

bool NewAccounts::Remove(soci::session& sql, const std::string& id, const GameProfile& profile) {
    std::string state;
    long long version = 0;
    int scores = 0;
    sql << "select state, version from accounts where id = :id", soci::use(id), soci::into(state), soci::into(version);
    if (!sql.got_data()) return false;
    sql << "select count(*) from scores where account = :id", soci::use(id), soci::into(scores);
    Account account;
    // An account whose state can't be read is kept.
    if (scores > 0 || !Json::Read(state, account) || !IsUnused(account, profile)) return false;

    // The version guards against a change since the query: if 3 was read and another server has
    // stored 4, no row matches and the account stays.
    soci::statement erase = (sql.prepare << "delete from accounts where id = :id and version = :version", soci::use(id),
                             soci::use(version));
    erase.execute(true);
    if (erase.get_affected_rows() != 1) return false;
    sql << "delete from names where account = :id", soci::use(id);
    return true;
}
