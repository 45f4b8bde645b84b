#include "server/ClientJson.h"

#include <gtest/gtest.h>

namespace {

TEST(ClientJsonTest, TextsWithANulCharacterAreRefused) {
    for (const char* message : {R"({"about":"\u0000x"})", R"({"a\u0000":1})", R"([{"b":"c\\\u0000"}])"})
        EXPECT_TRUE(ParseClientJson(message).is_discarded()) << message;
    EXPECT_EQ(ParseClientJson(R"({"name":"\\u0000"})")["name"], R"(\u0000)") << "a player can be called like this";
}

TEST(ClientJsonTest, DeepNestingIsRefused) {
    constexpr size_t DEPTH = 30'000;
    EXPECT_TRUE(ParseClientJson(std::string(DEPTH, '[') + std::string(DEPTH, ']')).is_discarded());
    EXPECT_TRUE(ParseClientJson("[[[[1]]]]").is_array());
}

}  // namespace
