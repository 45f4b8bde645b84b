#include "engine/platform/Programs.h"

#include <gtest/gtest.h>

#include <csignal>

// Some programs ignore SIGCHLD, and those that they start inherit it: the system then doesn't keep exit codes.
TEST(Programs, OnlyKnownSuccessCounts) {
    EXPECT_TRUE(Programs::RunAndWait({"true"}));
    EXPECT_FALSE(Programs::RunAndWait({"false"}));
    EXPECT_FALSE(Programs::RunAndWait({"no such program"}));
    const auto before = std::signal(SIGCHLD, SIG_IGN);
    EXPECT_FALSE(Programs::RunAndWait({"false"}));
    std::signal(SIGCHLD, before);
}
