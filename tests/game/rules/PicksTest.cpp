#include "game/rules/random/Picks.h"

#include <gtest/gtest.h>

#include <set>

using namespace Tarvik;

// Players' records contain seeds, so the order for a seed must never change.
TEST(PicksTest, ASeedGivesTheSameOrderForEver) {
    const auto order = [](int seed, int range) {
        std::string text;
        for (int position = 0; position < range; ++position) {
            int sameSeed = seed, samePosition = position;
            text += std::to_string(Utils::GetNextRandom(sameSeed, samePosition, range, false)) + " ";
        }
        return text;
    };
    EXPECT_EQ(order(42, 10), "0 7 1 2 9 8 3 5 4 6 ");
    EXPECT_EQ(order(1, 8), "3 1 6 5 2 7 0 4 ");
    EXPECT_EQ(order(255, 12), "1 2 0 4 9 6 11 5 8 10 3 7 ");
}

TEST(PicksTest, ACycleContainsEachItemAccordingToItsWeight) {
    const std::vector<int> chances{1, 3};
    const std::vector<std::string> items{"A", "B"};
    int seed = 77, position = 0, first = 0;
    for (int i = 0; i < 4; ++i) {
        EXPECT_EQ(seed, 77);
        first += Utils::PickFromListFromSeed(seed, position, chances, items) == "A";
        Utils::AdvanceRandom(seed, position, chances);
    }
    EXPECT_EQ(first, 1);
    EXPECT_EQ(position, 0);
    EXPECT_GE(seed, 1);
    EXPECT_LE(seed, 255);
}

TEST(PicksTest, BadListsGiveTheFirstItemAndOneMessage) {
    int seed = 1, position = 9;
    const int errors = Log::Count(Log::Level::Error);
    int last = 3;
    EXPECT_EQ(Utils::GetNextRandom(seed, position, 4, false), Utils::GetNextRandom(seed, last, 4, false));
    EXPECT_EQ(position, 9);
    EXPECT_EQ(Utils::GetNextRandom(seed, position, 0, false), 0);
    EXPECT_EQ(Log::LastText(), "out of range,_position:9,random count:0,_seed:1,_range:0,index:-1");
    EXPECT_EQ(Utils::PickFromListFromSeed(seed, position, {1}, std::vector<int>{}), 0);
    EXPECT_EQ(Utils::PickFromListFromSeed(seed, position, {}, std::vector<int>{5, 6}), 5);
    position = 0;
    EXPECT_EQ(Utils::PickFromListFromSeed(seed, position, {0, 2}, std::vector<int>{5}), 5);
    EXPECT_EQ(Utils::PickFromList({1.0f}, std::vector<int>{5, 6}), 5);
    EXPECT_EQ(Utils::PickFromList({}, std::vector<int>{}), 0);
    EXPECT_EQ(MathUtils::RandomSelectWithWeight({0, 0}), 0);
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 8);
}

TEST(PicksTest, PicksAreDifferentAndReachEachItem) {
    const std::vector<int> list{4, 5, 6};
    std::vector<int> output{9};
    Utils::PickFromList(list, 5, output);
    EXPECT_EQ(output.size(), 4u);
    EXPECT_EQ(std::set<int>(output.begin(), output.end()), (std::set<int>{4, 5, 6, 9}));

    std::set<int> single, weighted, sorted;
    for (int i = 0; i < 200; ++i) {
        output.clear();
        Utils::PickFromList(list, 1, output);
        single.insert(output.at(0));
        weighted.insert(Utils::PickFromList({1.0f, 0.0f, 1.0f}, list));
        EXPECT_EQ(MathUtils::RandomSelectWithWeight({0, 5}), 1);
        sorted.insert(Utils::RandomSortList(list).front());
    }
    EXPECT_EQ(single.size(), 3u);
    EXPECT_EQ(weighted, (std::set<int>{4, 6}));
    EXPECT_EQ(sorted.size(), 3u);
}
