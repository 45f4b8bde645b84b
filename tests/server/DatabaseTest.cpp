#include "server/Database.h"

#include "server/Loop.h"
#include "server/Secret.h"
#include "tests/server/support/DatabaseTest.h"

#include <soci/soci.h>

namespace {

class ServerDatabaseTest : public DatabaseTest {
protected:
    // Runs the loop until the task has ended.
    template <class Start>
    void RunToTheEnd(Start start) {
        const auto whole = [](Loop& ended, Start begin) -> Task<> {
            co_await begin();
            ended.Stop();
        };
        m_loop.Post([&] { whole(m_loop, start); });
        m_loop.Run();
    }

    Loop m_loop;
};

TEST_P(ServerDatabaseTest, AWorkThatThrowsLeavesNothing) {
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
        try {  // the next one goes on all the same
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
    RunToTheEnd(test);
    EXPECT_EQ(thrown, "changed my mind, twice");
    EXPECT_EQ(count, 5);
}

TEST_P(ServerDatabaseTest, TwoServersShareOneSecret) {
    Database one(m_loop, s_database), other(m_loop, s_database);
    one.AddTables({Secret::Table()});
    other.AddTables({Secret::Table()});
    Secret first, second;
    const auto test = [&]() -> Task<> {
        Task<Secret> a = Secret::Load(one), b = Secret::Load(other);
        first = co_await a;
        second = co_await b;
    };
    RunToTheEnd(test);
    const std::string seal = first.Seal("user", "u1");
    EXPECT_TRUE(second.IsSealed("user", "u1", seal));
    EXPECT_FALSE(second.IsSealed("user", "u2", seal));
    EXPECT_FALSE(second.IsSealed("token", "u1", seal));
    EXPECT_FALSE(Secret().IsSealed("user", "u1", Secret().Seal("user", "u1")));
}

INSTANTIATE_BOTH_DATABASES(ServerDatabaseTest);

}  // namespace
