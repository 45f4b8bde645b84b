#include "server/accounts/Accounts.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Json.h"
#include "engine/data/JsonBinder.h"
#include "server/ClientJson.h"
#include "server/Database.h"
#include "server/accounts/AccountChange.h"
#include "server/accounts/Commands.h"

#include <soci/soci.h>
#include <sodium.h>

namespace {

constexpr std::string_view PATH_PREFIX = "/v1/", REPORT_SCORE = "reportScore";
constexpr int64_t DAY_MS = int64_t{24} * 60 * 60 * 1000;
constexpr int64_t TOKEN_LIFE_MS = 90 * DAY_MS;
constexpr int TOO_MANY_REQUESTS = 429, UNAVAILABLE = 503;

std::string HashOf(std::string_view secret) {
    std::array<unsigned char, crypto_generichash_BYTES> hash{};
    crypto_generichash(hash.data(), hash.size(), reinterpret_cast<const unsigned char*>(secret.data()), secret.size(),
                       nullptr, 0);
    std::string text(hash.size() * 2 + 1, '\0');
    sodium_bin2hex(text.data(), text.size(), hash.data(), hash.size());
    text.pop_back();
    return text;
}

bool IsLoginSecret(std::string_view text) {
    const auto isVisible = [](char letter) { return letter > ' ' && letter < 0x7f; };
    return text.size() >= 16 && text.size() <= 128 && std::ranges::all_of(text, isVisible);
}

}  // namespace

struct Accounts::Call {
    RateLimiter::Client& m_connection;
    std::optional<RateLimiter::Client> m_account = {};  // empty until the player is known
    std::map<std::string, std::string, std::less<>> d_fields = {};
    int64_t i_now = 0;

    std::string Field(std::string_view name) const {
        const auto found = d_fields.find(name);
        return found == d_fields.end() ? std::string{} : found->second;
    }
};

Accounts::Accounts(Database& database, RateLimiter& limiter, std::string tables, int maxScore, bool isOwn)
    : m_database(database),
      m_limiter(limiter),
      m_scores(database, maxScore),
      s_profileJson(std::move(tables)),
      b_isPlayersServer(isOwn) {
    const std::optional<JsonValue> json = ParseJson(s_profileJson);
    if (!json) throw std::runtime_error("config/gameProfile.json isn't valid JSON");
    m_profile.DecodeTables(*json);
}

std::vector<std::string> Accounts::CreateStatements() {
    std::vector<std::string> tables{
        "create table if not exists accounts (id text primary key, login text not null unique, "
        "state text not null, version bigint not null, made bigint not null, seen bigint not null)",
        "create table if not exists days (day bigint not null, what text not null, count bigint not null, "
        "primary key (day, what))"};
    std::ranges::move(Scores::CreateStatements(), std::back_inserter(tables));
    return tables;
}

Task<WebAnswer> Accounts::Answer(WebRequest request) {
    WebAnswer answer;
    Call call{.m_connection = *request.m_client};
    call.i_now = static_cast<int64_t>(Clock::WallTime() * 1000);
    const std::string command = request.s_path.substr(std::min(PATH_PREFIX.size(), request.s_path.size()));
    try {
        // Sorted, because inserting thousands of members into an ordered object takes too long.
        const auto body = ParseClientJson(request.s_body);
        if (!request.b_isPost || !body.is_object()) throw Refusal{Commands::INVALID};
        for (const auto& [name, value] : body.items()) {
            call.d_fields.emplace(name, value.is_string() ? value.get<std::string>() : value.dump());
        }
        if (!m_secret.IsThere()) m_secret = co_await Secret::Load(m_database);
        const std::string result = co_await Run(command, call);
        answer.s_body = "{\"result\":" + result + "}";
    } catch (const Refusal& refusal) {
        answer.i_status = refusal.i_status;
        answer.b_isDelayed = IsOverLimit(call, refusal);
        const bool isImpossibleScore = command == REPORT_SCORE && refusal.s_code == Commands::INVALID;
        if (isImpossibleScore) call.m_connection.Report("refused: reports an impossible score");
        answer.s_body = JsonValue{{"error", refusal.s_code}}.dump();
    } catch (const Database::Unavailable&) {
        if (call.m_account) call.m_account->Refund(Action::Command);  // games ask again until it is there
        answer = {UNAVAILABLE, R"({"error":"unavailable"})"};
    } catch (const std::exception& problem) {
        Log::Error("accounts: {}: {}", command, problem.what());
        answer = {UNAVAILABLE, R"({"error":"unavailable"})"};
    }
    co_return answer;
}

// Counts a request for its account, so that players aren't refused because of others behind the same address.
void Accounts::ApplyRateLimit(Call& call, const std::string& account) {
    if (b_isPlayersServer) return;
    call.m_account.emplace(m_limiter, call.m_connection.Address(), account);
    if (!call.m_account->Allow(Action::Command)) throw Refusal{"busy", TOO_MANY_REQUESTS};
}

bool Accounts::IsOverLimit(Call& call, const Refusal& refusal) const {
    if (b_isPlayersServer) return false;
    if (refusal.i_status == TOO_MANY_REQUESTS) {
        call.m_connection.Report("refused: too many requests or new accounts");
        return true;
    }
    if (call.m_account || call.m_connection.Allow(Action::Anonymous)) return false;
    call.m_connection.Report("delayed: too many invalid requests");
    return true;
}

Task<std::string> Accounts::Run(std::string name, Call& call) {
    if (name == "getToken") co_return co_await GetToken(call);
    if (name == "reportInstallation") {
        if (!b_isPlayersServer && !call.m_connection.Allow(Action::Query)) throw Refusal{"busy", TOO_MANY_REQUESTS};
        co_return co_await CountEvent(name);
    }
    const std::string id = VerifyToken(call.Field("token"), call.i_now);
    if (id.empty()) throw Refusal{"token"};
    ApplyRateLimit(call, id);
    if (name == "watchAdSingle") co_return co_await CountEvent(name);
    if (name == REPORT_SCORE)
        co_return co_await m_scores.Report(id, call.Field("board"), call.Field("score"), call.i_now);
    if (name == "getScores") co_return co_await m_scores.Get(id, call.Field("board"));
    const Commands::Command* command = Commands::Find(name);
    if (!command) throw Refusal{Commands::UNKNOWN};

    co_return co_await RunCommand(*command, id, call);
}

Task<std::string> Accounts::RunCommand(const Commands::Command& command, std::string id, Call& call) {
    using Result = AccountChange::Result;
    const bool isLogin = command.s_name == "login";
    const Commands::Request request{call.d_fields, m_profile, call.i_now, b_isPlayersServer};
    AccountChange change(command, request, id, isLogin ? HashOf(call.Field("dID")) : "");
    co_await m_database.Run([&change](soci::session& sql) { change.Run(sql); });
    if (change.WasDamaged()) ReportDamaged(id);
    switch (change.GetResult()) {
        case Result::Damaged: throw Refusal{"damaged_account", UNAVAILABLE};
        case Result::InUse: throw Database::Unavailable("other servers change this account");
        case Result::Refused: throw Refusal{change.Error()};
        case Result::Done: break;
    }
    // Games convert the account's times to their own clock. A player's own server has the same.
    const std::string time = b_isPlayersServer ? "" : fmt::format("\"now\":{},", call.i_now);
    if (isLogin) co_return "{" + time + "\"GameProfile\":" + s_profileJson + ",\"User\":" + change.User() + "}";
    co_return "{" + time + "\"User\":" + change.User() + "}";
}

void Accounts::ReportDamaged(const std::string& id) {
    if (!l_damaged.insert(id).second) return;
    Log::Error("accounts: {} can't be read: {}", id,
               b_isPlayersServer ? "restored from the player's record"
                                 : "restore its row of the table \"accounts\" from a backup");
}

// --- tokens

Task<std::string> Accounts::GetToken(Call& call) {
    const std::string secret = call.Field("dID");
    if (!IsLoginSecret(secret)) throw Refusal{Commands::INVALID};
    const std::string login = HashOf(secret), fresh = Secret::RandomText(20);
    ApplyRateLimit(call, login);
    const std::string state = Json::Write(Commands::NewAccount(m_profile));
    std::optional<Action> allowed;
    for (const Action action : {Action::NewAccount, Action::ReplacedAccount}) {
        if (!b_isPlayersServer && !allowed && call.m_connection.Allow(action)) allowed = action;
    }
    const std::string network = Network::PrefixOf(call.m_connection.Address());
    const std::vector<std::string> replaceable =
        allowed == Action::ReplacedAccount ? m_newAccounts.OldestOf(network) : std::vector<std::string>();
    size_t checked = 0;  // of the replaceable ones
    std::string id, known;
    bool isNew = false, isCreated = false;
    const auto getOrCreate = [&](soci::session& sql) {
        const auto find = [&] {
            sql << "select id, state from accounts where login = :login", soci::use(login), soci::into(id),
                soci::into(known);
            return sql.got_data();
        };
        checked = 0;
        isNew = !find();
        isCreated = isNew && (b_isPlayersServer || allowed == Action::NewAccount);
        while (isNew && !isCreated && checked < replaceable.size()) {
            isCreated = NewAccounts::Remove(sql, replaceable[checked++], m_profile);
        }
        if (isNew && !isCreated) return;
        // Two simultaneous requests of one player create only one account. Its version numbers, which the game uses as
        // check values, differ from those of an earlier lost account.
        sql << "insert into accounts (id, login, state, version, made, seen) values (:id, :login, :state, :first, "
               ":now, :now2) on conflict (login) do update set seen = excluded.seen",
            soci::use(fresh), soci::use(login), soci::use(state), soci::use(call.i_now), soci::use(call.i_now),
            soci::use(call.i_now);
        if (isNew) find();
    };
    try {
        co_await m_database.Run([&getOrCreate](soci::session& sql) { getOrCreate(sql); });
    } catch (const Database::Unavailable&) {
        if (allowed) call.m_connection.Refund(*allowed);
        throw;
    }
    for (size_t i = 0; i < checked; ++i) m_newAccounts.Forget(replaceable[i]);
    if (!isCreated && allowed) call.m_connection.Refund(*allowed);
    if (isNew && !isCreated) throw Refusal{"busy", TOO_MANY_REQUESTS};
    if (isCreated && !b_isPlayersServer) m_newAccounts.Add(network, id);

    const std::string dated = id + "." + std::to_string(call.i_now);
    JsonValue result{{"uuid", id}, {"token", dated + "." + m_secret.Sign("account", dated)}};
    result["server"] = m_secret.Sign("server", "").substr(0, 20);  // identical for all servers of this database
    const std::optional<Account> account = b_isPlayersServer ? AccountChange::Parse(known) : std::nullopt;
    if (b_isPlayersServer && (!account || account->b_isNew)) result["new"] = true;
    co_return result.dump();
}

std::string Accounts::VerifyToken(std::string_view token, int64_t now) const {
    const size_t first = token.find('.');
    const size_t second = token.rfind('.');
    if (first == std::string_view::npos || first == second) return {};
    const int64_t made = Parse::Int64(token.substr(first + 1, second - first - 1)).value_or(0);
    // Tolerates one day of difference between the servers' clocks.
    const bool isFresh = made < now + DAY_MS && now - made < TOKEN_LIFE_MS;
    if (!isFresh || !m_secret.Verify("account", token.substr(0, second), token.substr(second + 1))) return {};
    return std::string(token.substr(0, first));
}

// Counts logins per day, without storing who logged in.
Task<std::string> Accounts::CountEvent(std::string what) {
    const int64_t day = static_cast<int64_t>(Clock::WallTime() * 1000) / DAY_MS;
    co_await m_database.Run(
        [&](soci::session& sql) {
            sql << "insert into days (day, what, count) values (:day, :what, 1) "
                   "on conflict (day, what) do update set count = days.count + 1",
                soci::use(day), soci::use(what);
        },
        Database::Durability::Relaxed);
    co_return "{}";
}
