#include "server/Database.h"

#include "engine/data/Files.h"
#include "server/Loop.h"
#include "server/Secret.h"
#include "tests/server/support/DatabaseTest.h"

#include <soci/soci.h>

#include <fstream>

namespace {

class ServerDatabaseTest : public DatabaseTest {
protected:
    // Runs the event loop until the task has finished.
    template <class Start>
    static void RunToTheEnd(Loop& loop, Start start) {
        const auto whole = [](Loop& ended, Start begin) -> Task<> {
            try {
                co_await begin();
            } catch (const std::exception& error) {
                ADD_FAILURE() << error.what();
            }
            ended.Stop();
        };
        loop.Post([&] { whole(loop, start); });
        loop.Run();
    }

    Loop m_loop;
};

TEST_P(ServerDatabaseTest, ExceptionsRollBackTheTransaction) {
    Database database(m_loop, s_database);
    database.AddTables({"create table if not exists coins (owner varchar(20) primary key, count bigint not null)"});
    std::string thrown;
    long long count = -1;
    const auto test = [&]() -> Task<> {
        co_await database.Run([](soci::session& sql) { sql << "insert into coins values ('a', 5)"; });
        try {
            co_await database.Run([](soci::session& sql) {
                sql << "update coins set count = 0";
                throw std::runtime_error("changed my mind");
            });
        } catch (const std::runtime_error& error) {
            thrown = error.what();
        }
        try {  // the next transaction isn't affected
            co_await database.Run([](soci::session& sql) { sql << "insert into coins values ('a', 7)"; });
        } catch (const std::exception&) {
            thrown += ", twice";
        }
        count = co_await database.Run([](soci::session& sql) {
            long long found = 0;
            sql << "select count from coins where owner = 'a'", soci::into(found);
            return found;
        });
    };
    RunToTheEnd(m_loop, test);
    EXPECT_EQ(thrown, "changed my mind, twice");
    EXPECT_EQ(count, 5);
}

TEST_P(ServerDatabaseTest, TwoServersShareOneSecret) {
    Database one(m_loop, s_database), other(m_loop, s_database);
    one.AddTables({Secret::CreateStatement()});
    other.AddTables({Secret::CreateStatement()});
    Secret first, second;
    const auto test = [&]() -> Task<> {
        Task<Secret> a = Secret::Load(one), b = Secret::Load(other);
        first = co_await a;
        second = co_await b;
    };
    RunToTheEnd(m_loop, test);
    const std::string seal = first.Sign("user", "u1");
    EXPECT_TRUE(second.Verify("user", "u1", seal));
    EXPECT_FALSE(second.Verify("user", "u2", seal));
    EXPECT_FALSE(second.Verify("token", "u1", seal));
    EXPECT_FALSE(Secret().Verify("user", "u1", Secret().Sign("user", "u1")));
}

INSTANTIATE_BOTH_DATABASES(ServerDatabaseTest);

class BrokenFileTest : public ServerDatabaseTest {
protected:
    // Opens the database and creates its tables, as a server does when it starts. Returns the count or the error.
    std::string Count(bool mayReplace) {
        Loop loop;
        Database database(loop, s_database, mayReplace);
        database.AddTables({"create table if not exists coins (owner text primary key, count bigint not null)",
                            "create index if not exists coins_in_order on coins (count)"});
        std::string told;
        const auto test = [&]() -> Task<> {
            try {
                const long long count = co_await database.Run([](soci::session& sql) {
                    long long found = 0;
                    sql << "insert into coins (owner, count) select 'a' || (count(*) + 1), 5 from coins";
                    sql << "select count(*) from coins", soci::into(found);
                    return found;
                });
                told = std::to_string(count);
            } catch (const Database::Unavailable&) {
                told = database.StateName();
            }
        };
        RunToTheEnd(loop, test);
        return told;
    }
};

TEST_P(BrokenFileTest, DamagedFilesAreReplacedOnlyIfAllowed) {
    using File = std::filesystem::path;
    const std::pair<const char*, void (*)(const File&)> CASES[]{
        {"overwritten", [](const File& file) { std::fstream(file) << std::string(100, 'x'); }},
        {"halved", [](const File& file) { std::filesystem::resize_file(file, std::filesystem::file_size(file) / 2); }},
        {"text", [](const File& file) { std::ofstream(file) << std::string(20000, 'x'); }},
        {"a folder", [](const File& file) { std::filesystem::remove(file), std::filesystem::create_directory(file); }},
        {"a way to nowhere",
         [](const File& file) {
             std::filesystem::remove(file);
             std::filesystem::create_symlink("/nowhere/at/all", file);
         }},
        {"another program's",
         [](const File& file) {
             std::filesystem::remove(file);
             soci::session("sqlite3", file.string()) << "create table coins (diameter double)";
         }},
    };
    const File file = m_folder / "test.db";
    for (const auto& [name, damage] : CASES) {
        EXPECT_EQ(Count(true), "1") << name;
        EXPECT_EQ(Count(true), "2") << name;
        damage(file);
        EXPECT_EQ(Count(false), "damaged") << name;
        EXPECT_FALSE(Files::Exists(m_folder / "test.db.damaged")) << name;
        EXPECT_EQ(Count(true), "1") << name;
        EXPECT_TRUE(Files::Exists(m_folder / "test.db.damaged")) << name;
        for (const auto& entry : std::filesystem::directory_iterator(m_folder)) std::filesystem::remove_all(entry);
    }
}

TEST_P(BrokenFileTest, DamageFoundAtRunTimeIsRepairedAtOnce) {
    Loop loop;
    Database database(loop, s_database, true);
    database.AddTables({"create table if not exists texts (text text not null)"});
    const auto count = [](soci::session& sql) {
        long long letters = 0;
        sql << "select coalesce(sum(length(text)), 0) from texts", soci::into(letters);
        return letters;
    };
    long long before = -1, after = -1;
    const auto test = [&]() -> Task<> {
        const std::string text(1000, 'x');
        co_await database.Run([&](soci::session& sql) {  // more data than SQLite's page cache holds
            sql << "with recursive numbers(n) as (select 1 union all select n + 1 from numbers where n < 10000) "
                   "insert into texts select :text from numbers",
                soci::use(text);
        });
        before = co_await database.Run(count);
        for (const char* part : {"test.db", "test.db-wal"}) {
            const std::filesystem::path file = m_folder / part;
            std::fstream(file).seekp(8192) << std::string(std::filesystem::file_size(file) - 8192, '\xff');
        }
        for (int i = 0; i < 1000 && after != 0; ++i) {
            try {
                after = co_await database.Run(count);
            } catch (const Database::Unavailable&) {
            }
            co_await loop.Sleep(0.05);
        }
    };
    RunToTheEnd(loop, test);
    EXPECT_EQ(before, 10'000'000);
    EXPECT_EQ(after, 0);
    EXPECT_TRUE(Files::Exists(m_folder / "test.db.damaged"));
}

INSTANTIATE_TEST_SUITE_P(Databases, BrokenFileTest, testing::Values("SQLite"));

}  // namespace
