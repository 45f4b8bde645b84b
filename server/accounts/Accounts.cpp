#include "server/accounts/Accounts.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Json.h"
#include "engine/data/JsonBinder.h"
#include "game/records/NameValidation.h"
#include "server/Database.h"
#include "server/accounts/Commands.h"
#include "server/accounts/Reply.h"

#include <soci/soci.h>
#include <sodium.h>

using Tarvik::Utils::NameValidation;
using Tarvik::Utils::NO_NAME;

namespace {

constexpr std::string_view PATH = "/v1/", REPORT_SCORE = "reportScore";
constexpr int64_t DAY = int64_t{24} * 60 * 60 * 1000;
constexpr int64_t TOKEN_LIFE = 90 * DAY;
constexpr int MOST_TRIES = 5;  // when other servers change the same account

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

Account Load(const std::string& state) {
    Account account;
    if (!Json::Read(state, account)) throw std::runtime_error("an account can't be read");
    // So was called whom nobody had named; and older servers took any name.
    if (account.s_name == NO_NAME || !NameValidation(account.s_name)) account.s_name.clear();
    return account;
}

}  // namespace

struct Accounts::Call {
    std::map<std::string, std::string, std::less<>> d_fields;
    int64_t i_now = 0;

    std::string Field(std::string_view name) const {
        const auto found = d_fields.find(name);
        return found == d_fields.end() ? std::string{} : found->second;
    }
};

Accounts::Accounts(Database& database, std::string tables, bool isOwn)
    : m_database(database), m_scores(database), s_tables(std::move(tables)), b_isOwn(isOwn) {
    const std::optional<JsonValue> json = ParseJson(s_tables);
    if (!json) throw std::runtime_error("accounts: the game profile is no JSON");
    m_profile.DecodeTables(*json);
}

std::vector<std::string> Accounts::Tables() {
    std::vector<std::string> tables{
        "create table if not exists accounts (id text primary key, login text not null unique, "
        "state text not null, version bigint not null, made bigint not null, seen bigint not null)",
        "create table if not exists days (day bigint not null, what text not null, count bigint not null, "
        "primary key (day, what))"};
    std::ranges::move(Scores::Tables(), std::back_inserter(tables));
    return tables;
}

Task<WebAnswer> Accounts::Answer(WebRequest request) {
    WebAnswer answer;
    Call call;
    call.i_now = static_cast<int64_t>(Clock::WallTime() * 1000);
    const std::string command = request.s_path.substr(std::min(PATH.size(), request.s_path.size()));
    try {
        const std::optional<JsonValue> body = ParseJson(request.s_body);
        if (!request.b_isPost || !body || !body->is_object()) throw Refusal{Commands::INVALID};
        for (const auto& [name, value] : body->items()) {
            call.d_fields.emplace(name, value.is_string() ? value.get<std::string>() : value.dump());
        }
        if (!m_secret.IsThere()) m_secret = co_await Secret::Load(m_database);
        const std::string result = co_await Run(command, call);
        answer.s_body = "{\"result\":" + result + "}";
    } catch (const Refusal& refusal) {
        if (command == REPORT_SCORE) m_scores.LogRefusal(refusal.s_code, call.i_now);
        answer.s_body = JsonValue{{"error", refusal.s_code}}.dump();
    } catch (const std::exception& problem) {
        // Not the last word, whatever it was.
        if (!dynamic_cast<const Database::Unavailable*>(&problem))
            Log::Error("accounts: {}: {}", command, problem.what());
        answer = {503, R"({"error":"unavailable"})"};
    }
    co_return answer;
}

Task<std::string> Accounts::Run(std::string name, Call& call) {
    if (name == "getToken") co_return co_await GetToken(call);
    if (name == "reportInstallation") co_return co_await Count(name);
    const std::string id = AccountOf(call.Field("token"), call.i_now);
    if (id.empty()) throw Refusal{"token"};
    if (name == "watchAdSingle") co_return co_await Count(name);
    if (name == REPORT_SCORE)
        co_return co_await m_scores.Report(id, call.Field("board"), call.Field("score"), call.i_now);
    if (name == "getScores") co_return co_await m_scores.Get(id, call.Field("board"));
    const Commands::Command* command = Commands::Find(name);
    if (!command) throw Refusal{Commands::UNKNOWN};

    const bool isLogin = name == "login";
    const std::string login = isLogin ? HashOf(call.Field("dID")) : "";
    const Commands::Request request{call.d_fields, m_profile, call.i_now, b_isOwn};
    std::string user, error;
    bool isInUse = false;
    // Whoever writes second finds another version than he read, and begins again.
    const auto change = [&](soci::session& sql) {
        isInUse = false;
        for (int i = 0; i < MOST_TRIES; ++i) {
            std::string state, owner;
            long long version = 0;
            sql << "select state, version, login from accounts where id = :id", soci::use(id), soci::into(state),
                soci::into(version), soci::into(owner);
            error = !sql.got_data() || (isLogin && owner != login) ? "token" : "";
            if (!error.empty()) return;

            const Account before = Load(state);
            Account account = before;
            Commands::RefillWhatIsDue(account, m_profile, call.i_now);
            error = command->m_run(account, request);
            if (!error.empty()) return;

            const std::string changed = Json::Write(account);
            const long long next = version + (changed == state ? 0 : 1);
            user = Commands::DescribeUser(command->b_isWhole ? nullptr : &before, account, next, isLogin);
            if (next == version) return;
            soci::statement update =
                (sql.prepare << "update accounts set state = :state, version = :next, seen = :now "
                                "where id = :id and version = :version",
                 soci::use(changed), soci::use(next), soci::use(call.i_now), soci::use(id), soci::use(version));
            update.execute(true);
            if (update.get_affected_rows() == 1) return;
        }
        isInUse = true;
    };
    co_await m_database.Run([&change](soci::session& sql) { change(sql); });
    if (isInUse) throw Database::Unavailable("other servers change this account");
    if (!error.empty()) throw Refusal{error};
    if (isLogin) co_return "{\"GameProfile\":" + s_tables + ",\"User\":" + user + "}";
    co_return "{\"User\":" + user + "}";
}

// --- who somebody is

Task<std::string> Accounts::GetToken(Call& call) {
    const std::string secret = call.Field("dID");
    if (!IsLoginSecret(secret)) throw Refusal{Commands::INVALID};
    const std::string login = HashOf(secret), fresh = Secret::Draw(20);
    const std::string state = Json::Write(Commands::NewAccount(m_profile));
    std::string id, known;
    co_await m_database.Run([&](soci::session& sql) {
        // Two requests of one player at once make one account. Its versions, which the game shows as check values, are
        // never those of an account that was lost.
        sql << "insert into accounts (id, login, state, version, made, seen) values (:id, :login, :state, :first, "
               ":now, :now2) on conflict (login) do update set seen = excluded.seen",
            soci::use(fresh), soci::use(login), soci::use(state), soci::use(call.i_now), soci::use(call.i_now),
            soci::use(call.i_now);
        sql << "select id, state from accounts where login = :login", soci::use(login), soci::into(id),
            soci::into(known);
    });

    const std::string dated = id + "." + std::to_string(call.i_now);
    JsonValue result{{"uuid", id}, {"token", dated + "." + m_secret.Seal("account", dated)}};
    if (b_isOwn && Load(known).b_isNew) result["new"] = true;
    co_return result.dump();
}

std::string Accounts::AccountOf(std::string_view token, int64_t now) const {
    const size_t first = token.find('.');
    const size_t second = token.rfind('.');
    if (first == std::string_view::npos || first == second) return {};
    const int64_t made = Parse::Int64(token.substr(first + 1, second - first - 1)).value_or(0);
    const bool isFresh = now - made < TOKEN_LIFE;
    if (!isFresh || !m_secret.IsSealed("account", token.substr(0, second), token.substr(second + 1))) return {};
    return std::string(token.substr(0, first));
}

// How often a day. Who it was isn't kept.
Task<std::string> Accounts::Count(std::string what) {
    const int64_t day = static_cast<int64_t>(Clock::WallTime() * 1000) / DAY;
    co_await m_database.Run(
        [&](soci::session& sql) {
            sql << "insert into days (day, what, count) values (:day, :what, 1) "
                   "on conflict (day, what) do update set count = days.count + 1",
                soci::use(day), soci::use(what);
        },
        Database::Kept::Loosely);
    co_return "{}";
}
