#include "server/RateLimiter.h"

#include "engine/base/Log.h"
#include "server/Loop.h"

#include <gtest/gtest.h>

namespace {

// Returns how many of `count` guesses of a room's name one connection is allowed.
int CountAllowedGuesses(RateLimiter& limiter, const std::string& address, int count) {
    RateLimiter::Client caller(limiter, address);
    int allowed = 0;
    for (int i = 0; i < count; ++i) allowed += caller.Allow(Action::WrongName);
    return allowed;
}

TEST(RateLimiterTest, ConnectionsAreLimitedMoreStrictlyThanNetworks) {
    RateLimiter limiter;
    const int few = CountAllowedGuesses(limiter, "192.0.2.1", 1000);
    EXPECT_LT(few, 20);
    EXPECT_EQ(CountAllowedGuesses(limiter, "192.0.2.1", 1), 1) << "another player with the same IP address";

    int many = 0;
    for (int i = 0; i < 1000; ++i) many += CountAllowedGuesses(limiter, fmt::format("2001:db8:1:2::{:x}", i), 5);
    EXPECT_LT(many, 200) << "many addresses in one IPv6 network";
    EXPECT_GT(many, 5 * few);
    EXPECT_EQ(CountAllowedGuesses(limiter, "2001:db8:1:102::1", 1), 1) << "the neighbouring network isn't affected";

    RateLimiter::Client right(limiter, "192.0.2.2");
    for (int i = 0; i < 1000; ++i) {
        ASSERT_TRUE(right.Allow(Action::WrongName));
        right.Refund(Action::WrongName);
    }
}

// A burst of 100 KB is allowed once, but not again with each new connection.
TEST(RateLimiterTest, ReconnectingDoesntResetLimitsOrAffectNeighbours) {
    RateLimiter limiter;
    RateLimiter::Client neighbour(limiter, "192.0.2.1");
    Loop loop;  // half a second in which the neighbour sends nothing
    loop.After(0.5, [&loop] { loop.Stop(); });
    loop.Run();

    const double begin = Loop::Now();
    int rounds = 0;
    for (int i = 0; i < 60; ++i) {
        RateLimiter::Client attacker(limiter, "192.0.2.1");
        rounds += attacker.Allow(Action::Byte, 50'000) && attacker.Allow(Action::Byte, 45'000);
        while (attacker.Allow(Action::Byte, 1000)) {  // uses up what is left for the network
        }
    }
    EXPECT_GE(rounds, 1);
    EXPECT_LE(rounds, 4 + static_cast<int>(Loop::Now() - begin)) << "48 KB are allowed each second";
    for (int i = 0; i < 10; ++i)
        EXPECT_TRUE(neighbour.Allow(Action::Byte, 300)) << "ordinary match messages are still allowed";
    EXPECT_TRUE(neighbour.Allow(Action::Byte, 7000)) << "a master's answer to a returning player";
    EXPECT_TRUE(RateLimiter::Client(limiter, "192.0.2.9").Allow(Action::Byte, 50'000)) << "another network";
}

// Thirty players start the game, log in and enter a match within one second.
TEST(RateLimiterTest, ThirtyPlayersCanShareOneAddress) {
    RateLimiter limiter;
    for (int pupil = 0; pupil < 30; ++pupil) {
        EXPECT_TRUE(RateLimiter::Client(limiter, "192.0.2.1").Allow(Action::NewAccount));
        for (int i = 0; i < 10; ++i) EXPECT_TRUE(RateLimiter::Client(limiter, "192.0.2.1").Allow(Action::Query));
        RateLimiter::Client player(limiter, "192.0.2.1");
        for (int i = 0; i < 10; ++i) EXPECT_TRUE(player.Allow(Action::Query));
        for (int i = 0; i < 50; ++i) EXPECT_TRUE(player.Allow(Action::Frame) && player.Allow(Action::Byte, 150));
    }
}

// An attacker uses up what their network may send beyond the ordinary. Others behind the same address don't notice.
TEST(RateLimiterTest, CommandsCountForTheAccountFirst) {
    RateLimiter limiter;
    int allowed = 0;
    for (int i = 0; i < 20; ++i) {
        const std::string account = fmt::format("attacker{}", i);
        for (int times = 0; times < 200; ++times) {
            allowed += RateLimiter::Client(limiter, "192.0.2.1", account).Allow(Action::Command);
        }
    }
    EXPECT_LT(allowed, 1300);
    for (int i = 0; i < 10; ++i) {
        EXPECT_TRUE(RateLimiter::Client(limiter, "192.0.2.1", "neighbour").Allow(Action::Command));
    }
}

TEST(RateLimiterTest, TheLogCountsEqualLines) {
    RateLimiter limiter;
    const int before = Log::Count(Log::Level::Warning);
    for (int i = 0; i < 1000; ++i) {
        RateLimiter::Client(limiter, fmt::format("2001:db8:1:2::{:x}", i))
            .Report("closed:\n" + std::string(16000, 'x'));
    }
    EXPECT_EQ(Log::Count(Log::Level::Warning), before + 1);
    limiter.CleanUp();
    EXPECT_EQ(Log::Count(Log::Level::Warning), before + 2);
    EXPECT_TRUE(Log::LastText().ends_with("x (999 more times in the last minute)")) << Log::LastText();
    EXPECT_LT(Log::LastText().size(), 200u);
    limiter.CleanUp();
    EXPECT_EQ(Log::Count(Log::Level::Warning), before + 2);
}

}  // namespace
