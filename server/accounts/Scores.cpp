/*
 * Keeps the best score of an account, and beside it the number of scores in ranges of four widths,
 * from which ranks are added up without counting all rows. SaveIfBetter and Erase change a score
 * and its counts together; other code must not write to the table directly, or the ranks become
 * wrong. Their writes depend on the score read before, so servers that share the database don't
 * overwrite each other. Report stores results, Get reads the table, and Remove and
 * RemoveImpossible delete from it.
 */
#include "server/accounts/Scores.h"

#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/JsonBinder.h"
#include "game/records/JsonValues.h"
#include "game/records/NameValidation.h"
#include "server/Database.h"
#include "server/accounts/Commands.h"

#include <soci/soci.h>

using Tarvik::Utils::NO_NAME;

namespace {

constexpr std::string_view LEADERBOARD_ID = "veldaria-classic-1";
constexpr int MAX_WRITE_ATTEMPTS = 5;  // attempts if other servers change the same row

// Ranges of scores; each range of one width contains 256 of the next smaller width.
constexpr std::array RANGE_BITS = {24, 16, 8, 0};
// Both are keys for the column "part", not scores.
struct Ranges {
    int64_t i_scoreRange, i_lastRange;  // the range with the score, and the highest range next to it
};
Ranges RangesOf(int score, size_t width) {
    // Shifts the scores to 0 and above in the same order, so that the bits can be cut off as
    // ranges.
    const int64_t place = int64_t{score} - std::numeric_limits<int>::min();
    // The width goes above the lower 32 bits, which keeps the keys of different widths apart. A
    // score of 1000 has the place 2147484648, and its ranges are 128, 32768, 8388611 and the place
    // itself.
    const int64_t kind = static_cast<int64_t>(width) << 32, range = place >> RANGE_BITS.at(width);
    // Setting the lowest 8 bits gives the last of the 256 ranges that share the next greater
    // width: 32768 becomes 33023.
    return {kind | range, kind | range | 255};
}

// Changes one row for each of the four widths. It must be called once for every score added or
// removed, because nothing recounts the table.
void UpdateCounts(soci::session& sql, const std::string& board, int score, int change) {
    for (size_t width = 0; width < RANGE_BITS.size(); ++width) {
        const int64_t part = RangesOf(score, width).i_scoreRange;
        sql << "insert into score_counts (board, part, count) values (:board, :part, :change) "
               "on conflict (board, part) do update set count = score_counts.count + excluded.count",
            soci::use(board), soci::use(part), soci::use(change);
    }
}

// The lower end is excluded and the upper one included. A sum over no rows is null, which coalesce
// turns into 0.
int64_t Sum(soci::session& sql, const std::string& board, int64_t after, int64_t last) {
    long long sum = 0;
    sql << "select cast(coalesce(sum(count), 0) as bigint) from score_counts "
           "where board = :board and part > :after and part <= :last",
        soci::use(board), soci::use(after), soci::use(last), soci::into(sum);
    return sum;
}

// A better score is counted once, at the greatest width at which its range differs. For 1000, a
// score of 70000 is found at the second width, 2000 at the third and 1001 at the last, so the rank
// is 4. Equal scores aren't counted and share the rank.
int64_t RankOf(soci::session& sql, const std::string& board, int score) {
    int64_t better = 0;
    for (size_t width = 0; width < RANGE_BITS.size(); ++width) {
        const Ranges ranges = RangesOf(score, width);
        better += Sum(sql, board, ranges.i_scoreRange, ranges.i_lastRange);
    }
    return better + 1;
}

// Returns false if another server has changed the row since it was read.
bool SaveIfBetter(soci::session& sql, const std::string& account, const std::string& board, int score, int64_t now) {
    int best = 0;
    sql << "select score from scores where board = :board and account = :account", soci::use(board), soci::use(account),
        soci::into(best);
    const bool isNew = !sql.got_data();
    // An equal score changes nothing either, so the player keeps the earlier time, which decides
    // the order among equals.
    if (!isNew && best >= score) return true;

    // Both statements write just if the row is still as it was read: the insert gives way to a row
    // that has appeared, and the update requires the old score.
    soci::statement write =
        isNew ? (sql.prepare << "insert into scores (board, account, score, since) "
                                "values (:board, :account, :score, :now) on conflict (board, account) do nothing",
                 soci::use(board), soci::use(account), soci::use(score), soci::use(now))
              : (sql.prepare << "update scores set score = :score, since = :now "
                                "where board = :board and account = :account and score = :best",
                 soci::use(score), soci::use(now), soci::use(board), soci::use(account), soci::use(best));
    write.execute(true);
    // No row was written, so the counts must stay unchanged too. The caller can read again and
    // retry.
    if (write.get_affected_rows() != 1) return false;
    // An improvement moves the player from the old ranges to the new ones; a first score is just
    // added.
    if (!isNew) UpdateCounts(sql, board, best, -1);
    UpdateCounts(sql, board, score, 1);
    return true;
}

// Returns false if another server has changed the row since it was read.
bool Erase(soci::session& sql, const std::string& account, const std::string& board, int score) {
    // The score is part of the condition, so a better one stored in the meantime isn't deleted.
    soci::statement erase =
        (sql.prepare << "delete from scores where board = :board and account = :account and score = :score",
         soci::use(board), soci::use(account), soci::use(score));
    erase.execute(true);
    if (erase.get_affected_rows() != 1) return false;
    UpdateCounts(sql, board, score, -1);
    return true;
}

// Applies to exactly this score. Another score of the same account can still be stored.
bool IsRemoved(soci::session& sql, const std::string& account, const std::string& board, int score) {
    int count = 0;
    sql << "select count(*) from removed_scores where board = :board and account = :account and score = :score",
        soci::use(board), soci::use(account), soci::use(score), soci::into(count);
    return count > 0;
}

struct Owner {
    std::string s_account;
    int i_score = 0;
};

// The players with that name or account; at most 20, the best first.
std::vector<Owner> FindOwners(soci::session& sql, const std::string& board, const std::string& who) {
    std::vector<Owner> owners;
    // Unnamed players are stored with an empty text, so the displayed substitute must be
    // translated back for the search.
    const std::string name = who == NO_NAME ? "" : who;
    const soci::rowset<soci::row> rows =
        (sql.prepare << "select scores.account, score from scores left join names on names.account = scores.account "
                        "where board = :board and (scores.account = :who or name = :name) order by score desc limit 20",
         soci::use(board), soci::use(who), soci::use(name));
    for (const soci::row& row : rows) {
        // The column is a bigint and must be read as long long, as soci throws if the type doesn't
        // match.
        owners.push_back({row.get<std::string>(0), static_cast<int>(row.get<long long>(1))});
    }
    return owners;
}

// If the state is no JSON object or has no text as its name, the name counts as empty.
std::string ParseName(const std::string& account) {
    const std::optional<JsonValue> state = ParseJson(account);
    const JsonValue* name = state && state->is_object() ? Tarvik::Utils::Member(*state, "s_name") : nullptr;
    return name && name->is_string() ? name->get<std::string>() : "";
}

// Names of players who haven't changed them since the table "names" was introduced are copied from their accounts.
std::string NameOf(soci::session& sql, const std::string& account) {
    std::string name;
    sql << "select name from names where account = :account", soci::use(account), soci::into(name);
    if (!sql.got_data()) {
        std::string state;
        sql << "select state from accounts where id = :account", soci::use(account), soci::into(state);
        name = ParseName(state);
        // An empty name is stored as well, so the account's state needn't be parsed again next
        // time.
        Scores::SetName(sql, account, name);
    }
    return name.empty() ? NO_NAME : name;
}

}  // namespace

// Every statement can be repeated, as it does nothing if the table or index exists. The index has
// the same order as the query in Get: best score first, then the earlier time, then the account.
std::vector<std::string> Scores::CreateStatements() {
    return {
        "create table if not exists scores (board text not null, account text not null, score bigint not null, "
        "since bigint not null, primary key (board, account))",
        "create index if not exists scores_in_order on scores (board, score desc, since, account)",
        "create table if not exists names (account text primary key, name text not null)",
        "create table if not exists removed_scores (board text not null, account text not null, score bigint not null, "
        "primary key (board, account, score))",
        "create table if not exists score_counts (board text not null, part bigint not null, count bigint not null, "
        "primary key (board, part))"};
}

void Scores::SetName(soci::session& sql, const std::string& account, const std::string& name) {
    sql << "insert into names (account, name) values (:account, :name) "
           "on conflict (account) do update set name = excluded.name",
        soci::use(account), soci::use(name);
}

Task<std::string> Scores::Report(std::string account, std::string board, std::string score, int64_t now) {
    if (board != LEADERBOARD_ID) throw Refusal{Commands::UNKNOWN};
    const std::optional<int> points = Parse::Int(score);
    // Scores outside 0 to i_maxScore are refused before the database is used.
    if (!points || *points < 0 || *points > i_maxScore) throw Refusal{Commands::INVALID};
    bool isThere = false, isDone = false;
    co_await m_database.Run([&](soci::session& sql) {
        int count = 0;
        sql << "select count(*) from accounts where id = :id", soci::use(account), soci::into(count);
        isThere = count == 1;
        // A removed score counts as done: the game gets the normal answer, but the score doesn't
        // come back.
        isDone = !isThere || IsRemoved(sql, account, board, *points);
        // Each attempt reads the row again. If 500 is stored, 800 reported and another server
        // writes 900 in between, the first attempt fails and the second one finds 900, which needs
        // no change.
        for (int i = 0; i < MAX_WRITE_ATTEMPTS && !isDone; ++i)
            isDone = SaveIfBetter(sql, account, board, *points, now);
    });
    if (!isThere) throw Refusal{"token"};
    // Not a Refusal, because the score itself is acceptable and just couldn't be stored.
    if (!isDone) throw Database::Unavailable("other servers change this score");
    co_return "{}";
}

Task<std::string> Scores::Get(std::string account, std::string board) {
    if (board != LEADERBOARD_ID) throw Refusal{Commands::UNKNOWN};
    JsonValue answer;
    co_await m_database.Run([&](soci::session& sql) {
        // Starting with a new object keeps results of an earlier run of this function out of the
        // answer.
        answer = JsonValue::object();
        JsonValue rows = JsonValue::array();
        const soci::rowset<soci::row> first =
            (sql.prepare << "select scores.account, score, name from scores left join names "
                            "on names.account = scores.account where board = :board "
                            "order by score desc, since, scores.account limit 50",
             soci::use(board));
        for (const soci::row& row : first) {
            const auto owner = row.get<std::string>(0);
            const auto score = row.get<long long>(1);
            const bool isShared = !rows.empty() && rows.back()["score"] == score;
            // Equal scores share a rank and the next one skips: 900, 800, 800, 700 get 1, 2, 2, 4.
            // Comparing with the previous row is enough, as the rows are sorted.
            const auto rank = isShared ? rows.back()["rank"].get<size_t>() : rows.size() + 1;
            // Null means that the player has no row in "names" yet; NameOf then creates it.
            const bool hasName = row.get_indicator(2) != soci::i_null;
            const std::string name = hasName ? row.get<std::string>(2) : NameOf(sql, owner);
            rows.push_back({{"rank", rank}, {"name", name.empty() ? NO_NAME : name}, {"score", score}});
            if (owner != account) continue;
            // Copied before the row gets its mark, so the separate entry has the same values
            // without "own".
            answer["own"] = rows.back();
            rows.back()["own"] = true;
        }
        answer["scores"] = std::move(rows);
        // Adds up the ranges of the greatest width, whose keys go from 0 to 255. The lower end is
        // excluded, so it must be -1. As an account has one score on the board, this is the number
        // of players.
        answer["players"] = Sum(sql, board, -1, RangesOf(0, 0).i_lastRange | 255);
        if (answer.contains("own")) return;
        int score = 0;
        sql << "select score from scores where board = :board and account = :account", soci::use(board),
            soci::use(account), soci::into(score);
        // A player without a score gets an answer without "own".
        if (!sql.got_data()) return;
        // Reached by players outside the first 50. RankOf treats equal scores like the list, so
        // both ranks fit together.
        answer["own"] = {{"rank", RankOf(sql, board, score)}, {"name", NameOf(sql, account)}, {"score", score}};
    });
    co_return answer.dump();
}

// --- removing scores

Task<> Scores::RemoveImpossible() {
    const std::string board(LEADERBOARD_ID);
    size_t count = 0;
    // Works in portions of at most 100 rows, and ends when a query finds none.
    do {
        std::vector<Owner> owners;
        co_await m_database.Run([&](soci::session& sql) {
            owners.clear();
            const soci::rowset<soci::row> rows =
                (sql.prepare << "select account, score from scores where board = :board and score > :most limit 100",
                 soci::use(board), soci::use(i_maxScore));
            for (const soci::row& row : rows) {
                owners.push_back({row.get<std::string>(0), static_cast<int>(row.get<long long>(1))});
            }
            // The result of Erase isn't needed: a row that another server has changed is found
            // again in the next round if it is still too high. No entry in "removed_scores" is
            // made, because Report refuses such scores anyway.
            for (const Owner& owner : owners) Erase(sql, owner.s_account, board, owner.i_score);
        });
        count = owners.size();
        if (count > 0) Log::Info("scores: removed {} that are impossible in this version", count);
    } while (count > 0);
}

Task<std::string> Scores::Remove(std::string who) {
    const std::string board(LEADERBOARD_ID);
    std::vector<Owner> owners;
    co_await m_database.Run([&](soci::session& sql) {
        owners = FindOwners(sql, board, who);
        // Deletes just if the name or account leads to a single score. Otherwise nothing changes
        // and the text below explains why.
        if (owners.size() != 1) return;
        const Owner& owner = owners.front();
        // The exception also prevents the entry below, which would block a score that wasn't
        // deleted.
        if (!Erase(sql, owner.s_account, board, owner.i_score))
            throw Database::Unavailable("another server changed it");
        // Remembers the score, so that the game can't bring it back by reporting it again. The
        // entry may exist already, which is no error.
        sql << "insert into removed_scores (board, account, score) values (:board, :account, :score) "
               "on conflict do nothing",
            soci::use(board), soci::use(owner.s_account), soci::use(owner.i_score);
    });
    if (owners.empty()) co_return fmt::format("nobody is called \"{}\", or they have no score", who);
    if (owners.size() == 1) co_return fmt::format("removed the score {} of \"{}\"", owners.front().i_score, who);
    // Lists accounts with their scores, so that the command can be repeated with an account, which
    // is unique on the board.
    std::string text = fmt::format("several players are called \"{}\": give the account instead", who);
    for (const Owner& owner : owners) text += fmt::format("\n  {}  {}", owner.s_account, owner.i_score);
    co_return text;
}
