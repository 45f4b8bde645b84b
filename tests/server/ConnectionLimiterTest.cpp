#include "server/ConnectionLimiter.h"

#include <gtest/gtest.h>

#include <memory>
#include <vector>

namespace {

using Kind = ConnectionLimiter::Kind;
using Slot = ConnectionLimiter::Slot;

TEST(ConnectionLimiterTest, ANetworkGetsAPartAndItsLongestWaitingRequestsGiveWay) {
    ConnectionLimiter limiter(900);
    std::vector<std::unique_ptr<Slot>> slots;
    std::vector<size_t> closed;
    const auto open = [&](const char* network) {
        slots.push_back(std::make_unique<Slot>(limiter));
        return slots.back()->TrySetKind(Kind::Request, network);
    };
    for (size_t i = 0; i < 150; ++i) {
        ASSERT_TRUE(open("attacker"));
        slots.back()->BeginWaiting([&closed, i] { closed.push_back(i); });
    }
    EXPECT_GT(closed.size(), 40u);
    EXPECT_LT(closed.size(), 80u);
    for (size_t i = 0; i < closed.size(); ++i) EXPECT_EQ(closed[i], i) << "the oldest first";

    const size_t before = closed.size();
    EXPECT_TRUE(open("neighbour"));
    EXPECT_TRUE(open(""));
    EXPECT_EQ(closed.size(), before);
    for (const auto& slot : slots) slot->EndWaiting();  // all are being answered
    EXPECT_FALSE(open("attacker"));
    slots.clear();
    EXPECT_EQ(limiter.Count(), 0);
}

TEST(ConnectionLimiterTest, EachKindLeavesRoomForTheOthersAndForOtherNetworks) {
    ConnectionLimiter limiter(900);
    std::vector<std::unique_ptr<Slot>> slots;
    const auto open = [&](Kind kind, const std::string& network) {
        auto slot = std::make_unique<Slot>(limiter);
        if (!slot->TrySetKind(kind, network)) return false;
        slots.push_back(std::move(slot));
        return true;
    };
    const auto openAll = [&](Kind kind, const std::string& network) {
        int count = 0;
        while (count < 1000 && open(kind, network)) ++count;
        return count;
    };
    EXPECT_NEAR(openAll(Kind::WebSocket, "attacker"), 100, 2);
    EXPECT_NEAR(openAll(Kind::Handshake, "attacker"), 25, 2);
    Slot neighbour(limiter);
    EXPECT_TRUE(neighbour.TrySetKind(Kind::Request, "attacker")) << "players behind the same address can send requests";
    EXPECT_FALSE(neighbour.TrySetKind(Kind::WebSocket, "attacker"));
    for (int i = 0; i < 30; ++i) openAll(Kind::WebSocket, "attacker" + std::to_string(i));
    EXPECT_TRUE(open(Kind::WebSocket, "neighbour")) << "several attackers together";
}

}  // namespace
