#pragma once

#include "server/accounts/Commands.h"

#include <optional>
#include <string>

namespace soci {
class session;
}

// Runs a command on a stored account and saves the result. If another server changes the account meanwhile, the command
// starts again with the new state.
class AccountChange {
public:
    // loginHash: of the secret that a login must present; empty for other commands.
    AccountChange(const Commands::Command& command, const Commands::Request& request, std::string id,
                  std::string loginHash);

    void Run(soci::session& sql);  // the database may repeat it

    enum class Result { Done, Refused, Damaged, InUse };
    Result GetResult() const { return m_result; }
    const std::string& Error() const { return s_error; }  // if refused
    const std::string& User() const { return s_user; }    // the changed account as JSON
    bool WasDamaged() const { return b_wasDamaged; }      // also if the login has restored it

    static std::optional<Account> Parse(const std::string& state);  // nothing if it is damaged

private:
    struct Row {
        std::string s_state, s_storedLoginHash;
        long long i_version = 0;
    };

    bool Try(soci::session& sql);  // false: another server has changed the account
    std::optional<Account> Read(const Row& row);
    bool Save(soci::session& sql, const Row& row, const Account& account, long long version) const;
    bool Refuse(std::string error);
    bool IsLogin() const { return !s_loginHash.empty(); }

    const Commands::Command& m_command;
    const Commands::Request& m_request;
    const std::string s_id, s_loginHash;
    Result m_result = Result::InUse;
    std::string s_error, s_user;
    bool b_wasDamaged = false;
};
