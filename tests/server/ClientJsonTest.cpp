#include "server/ClientJson.h"

#include "engine/base/Log.h"
#include "game/records/PlayerState.h"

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

TEST(ClientJsonTest, MalformedRecordsDontFillTheLog) {
    const int before = Log::Count(Log::Level::Error);
    PlayerState player;
    for (const char* text : {"{", "5", R"({"i_cLvl":"high"})"}) EXPECT_FALSE(ReadClientRecord(text, player)) << text;
    EXPECT_EQ(Log::Count(Log::Level::Error), before);
    EXPECT_TRUE(ReadClientRecord(R"({"i_cLvl":3})", player));
    EXPECT_EQ(player.i_cLvl, 3);
}

}  // namespace
