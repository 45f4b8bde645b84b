#include "server/accounts/AccountChange.h"

#include "engine/data/Json.h"
#include "game/records/NameValidation.h"
#include "server/accounts/Reply.h"
#include "server/accounts/Scores.h"

#include <soci/soci.h>

using Tarvik::Utils::NameValidation;
using Tarvik::Utils::NO_NAME;

AccountChange::AccountChange(const Commands::Command& command, const Commands::Request& request, std::string id,
                             std::string loginHash)
    : m_command(command), m_request(request), s_id(std::move(id)), s_loginHash(std::move(loginHash)) {}

std::optional<Account> AccountChange::Parse(const std::string& state) {
    Account account;
    if (!Json::Read(state, account)) return {};
    // The default name, and names accepted by older servers.
    if (account.s_name == NO_NAME || !NameValidation(account.s_name)) account.s_name.clear();
    for (Account::Videos& videos : account.l_videos) {
        if (videos.s_check.size() > Commands::MAX_TEXT) videos.s_check.clear();  // also from older servers
    }
    return account;
}

void AccountChange::Run(soci::session& sql) {
    constexpr int MAX_TRIES = 5;
    m_result = Result::InUse;
    b_wasDamaged = false;
    for (int i = 0; i < MAX_TRIES; ++i) {
        if (Try(sql)) return;
    }
}

bool AccountChange::Refuse(std::string error) {
    s_error = std::move(error);
    m_result = Result::Refused;
    return true;
}

bool AccountChange::Try(soci::session& sql) {
    Row row;
    sql << "select state, version, login from accounts where id = :id", soci::use(s_id), soci::into(row.s_state),
        soci::into(row.i_version), soci::into(row.s_storedLoginHash);
    if (!sql.got_data() || (IsLogin() && row.s_storedLoginHash != s_loginHash)) return Refuse("token");
    const std::optional<Account> before = Read(row);
    if (!before) return true;

    Account account = *before;
    Commands::ApplyElapsedTime(account, m_request.m_profile, m_request.i_now);
    if (std::string error = m_command.m_run(account, m_request); !error.empty()) return Refuse(std::move(error));
    const long long version = row.i_version + (Json::Write(account) == row.s_state ? 0 : 1);
    if (version != row.i_version && !Save(sql, row, account, version)) return false;
    if (account.s_name != before->s_name) Scores::SetName(sql, s_id, account.s_name);
    s_user = Commands::DescribeUser(m_command.b_returnsAccount ? nullptr : &*before, account, version, IsLogin());
    m_result = Result::Done;
    return true;
}

// A player's own server restores a damaged account: the game logs in again if its token is refused, and the login takes
// the account from the player's record.
std::optional<Account> AccountChange::Read(const Row& row) {
    std::optional<Account> account = Parse(row.s_state);
    b_wasDamaged = !account;
    if (account) return account;
    if (!m_request.b_isPlayersServer)
        m_result = Result::Damaged;
    else if (IsLogin())
        return Commands::NewAccount(m_request.m_profile);
    else
        Refuse("token");
    return {};
}

bool AccountChange::Save(soci::session& sql, const Row& row, const Account& account, long long version) const {
    const std::string state = Json::Write(account);
    soci::statement update =
        (sql.prepare << "update accounts set state = :state, version = :next, seen = :now "
                        "where id = :id and version = :version",
         soci::use(state), soci::use(version), soci::use(m_request.i_now), soci::use(s_id), soci::use(row.i_version));
    update.execute(true);
    return update.get_affected_rows() == 1;
}
