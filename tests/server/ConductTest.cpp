#include "server/Conduct.h"

#include "engine/base/Log.h"

#include <gtest/gtest.h>

namespace {

// How many of so many wrong names one connection may try.
int Guess(Conduct& conduct, const std::string& address, int count) {
    Conduct::Caller caller(conduct, address);
    int allowed = 0;
    for (int i = 0; i < count; ++i) allowed += caller.May(Deed::WrongName);
    return allowed;
}

TEST(ConductTest, AConnectionIsBarredSoonAndItsNetworkMuchLater) {
    Conduct conduct;
    const int few = Guess(conduct, "192.0.2.1", 1000);
    EXPECT_LT(few, 20);
    EXPECT_EQ(Guess(conduct, "192.0.2.1", 1), 1) << "another player behind the same line";

    int many = 0;
    for (int i = 0; i < 1000; ++i) many += Guess(conduct, fmt::format("2001:db8:1:2::{:x}", i), 5);
    EXPECT_LT(many, 200) << "a home with many addresses";
    EXPECT_GT(many, 5 * few);
    EXPECT_EQ(Guess(conduct, "2001:db8:1:3::1", 1), 1) << "the neighbours";

    Conduct::Caller right(conduct, "192.0.2.2");
    for (int i = 0; i < 1000; ++i) {
        ASSERT_TRUE(right.May(Deed::WrongName));
        right.Forgive(Deed::WrongName);
    }
}

TEST(ConductTest, TheLogCountsEqualLines) {
    Conduct conduct;
    const int before = Log::Count(Log::Level::Info);
    for (int i = 0; i < 1000; ++i) {
        Conduct::Caller(conduct, fmt::format("2001:db8:1:2::{:x}", i)).Complain("closed:\n" + std::string(16000, 'x'));
    }
    EXPECT_EQ(Log::Count(Log::Level::Info), before + 1);
    conduct.PassAMinute();
    EXPECT_EQ(Log::Count(Log::Level::Info), before + 2);
    EXPECT_TRUE(Log::LastText().ends_with("x, 999 times more")) << Log::LastText();
    EXPECT_LT(Log::LastText().size(), 200u);
    conduct.PassAMinute();
    EXPECT_EQ(Log::Count(Log::Level::Info), before + 2);
}

}  // namespace
