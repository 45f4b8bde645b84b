#include "server/RateLimiter.h"

#include "engine/base/Log.h"

#include <gtest/gtest.h>

namespace {

// How many of so many wrong names one connection may try.
int Guess(RateLimiter& limiter, const std::string& address, int count) {
    RateLimiter::Client caller(limiter, address);
    int allowed = 0;
    for (int i = 0; i < count; ++i) allowed += caller.Allow(Action::WrongName);
    return allowed;
}

TEST(RateLimiterTest, AConnectionIsBarredSoonAndItsNetworkMuchLater) {
    RateLimiter limiter;
    const int few = Guess(limiter, "192.0.2.1", 1000);
    EXPECT_LT(few, 20);
    EXPECT_EQ(Guess(limiter, "192.0.2.1", 1), 1) << "another player behind the same line";

    int many = 0;
    for (int i = 0; i < 1000; ++i) many += Guess(limiter, fmt::format("2001:db8:1:2::{:x}", i), 5);
    EXPECT_LT(many, 200) << "a home with many addresses";
    EXPECT_GT(many, 5 * few);
    EXPECT_EQ(Guess(limiter, "2001:db8:1:3::1", 1), 1) << "the neighbours";

    RateLimiter::Client right(limiter, "192.0.2.2");
    for (int i = 0; i < 1000; ++i) {
        ASSERT_TRUE(right.Allow(Action::WrongName));
        right.Refund(Action::WrongName);
    }
}

TEST(RateLimiterTest, TheLogCountsEqualLines) {
    RateLimiter limiter;
    const int before = Log::Count(Log::Level::Info);
    for (int i = 0; i < 1000; ++i) {
        RateLimiter::Client(limiter, fmt::format("2001:db8:1:2::{:x}", i))
            .Report("closed:\n" + std::string(16000, 'x'));
    }
    EXPECT_EQ(Log::Count(Log::Level::Info), before + 1);
    limiter.EveryMinute();
    EXPECT_EQ(Log::Count(Log::Level::Info), before + 2);
    EXPECT_TRUE(Log::LastText().ends_with("x, 999 times more")) << Log::LastText();
    EXPECT_LT(Log::LastText().size(), 200u);
    limiter.EveryMinute();
    EXPECT_EQ(Log::Count(Log::Level::Info), before + 2);
}

}  // namespace
