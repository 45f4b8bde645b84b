#include "engine/base/Log.h"
#include "game/model/shell/Collections.h"
#include "game/model/shell/Utils.h"
#include "game/records/JsonValues.h"

#include <gtest/gtest.h>

namespace Utils = Tarvik::Utils;
using OrderedJson = nlohmann::ordered_json;

TEST(UtilsTest, Times) {
    EXPECT_EQ(Utils::SecondsToString(65), "01:05");
    EXPECT_EQ(Utils::SecondsToString(3725), "02:05");
    EXPECT_EQ(Utils::SecondsToString(5.9f), "00:05");
    EXPECT_EQ(Utils::TimeSpanToMinString(-65), "-01:-05");
    EXPECT_THROW(Utils::SecondsToString(std::nanf("")), std::out_of_range);
}

TEST(UtilsTest, Numbers) {
    EXPECT_EQ(Utils::RoundToInt(0.5f), 1);
    EXPECT_EQ(Utils::RoundToInt(-0.5f), -1);
    EXPECT_EQ(Utils::SmoothStep(10, 20, 2), 20);
    EXPECT_FLOAT_EQ(Utils::SmoothStep(0, 1, 0.25f), 0.15625f);
    EXPECT_NEAR(Utils::Pixel2CM(96), 2.54f, 1e-4f);  // 96 dpi without a display
}

TEST(UtilsTest, Names) {
    EXPECT_EQ(Utils::LangToLabel("french"), "Français");
    EXPECT_EQ(Utils::LangToSuffix("klingon"), "_en");
    EXPECT_EQ(Utils::GetBuildingIconPath(9, "US"), "SpritePrefabs/US/tile_building_09");
    EXPECT_EQ(Utils::GetBuildingIconPath(10, "US"), "SpritePrefabs/US/tile_building_10");
    const std::u16string masked = Utils::XOR(u"pässword", u"key");
    EXPECT_NE(masked, u"pässword");
    EXPECT_EQ(Utils::XOR(masked, u"key"), u"pässword");
    EXPECT_THROW(Utils::XOR(u"a", u""), std::invalid_argument);
}

TEST(UtilsTest, PartialReplies) {
    const OrderedJson reply = OrderedJson::parse(R"({"lv":7,"exp":null,"text":"12","huge":5000000000,"name":3})");
    int level = 1, experience = 2;
    EXPECT_TRUE(Utils::UpdateValueFromJson(reply, "lv", level));
    EXPECT_EQ(level, 7);
    EXPECT_FALSE(Utils::UpdateValueFromJson(reply, "exp", experience));
    EXPECT_FALSE(Utils::UpdateValueFromJson(reply, "missing", experience));
    EXPECT_EQ(experience, 2);
    EXPECT_TRUE(Utils::UpdateValueFromJson(reply, "text", level));
    EXPECT_EQ(level, 12);
    EXPECT_THROW(Utils::UpdateValueFromJson(reply, "huge", level), std::invalid_argument);
    std::string name;
    EXPECT_TRUE(Utils::UpdateValueFromJson(reply, "name", name));
    EXPECT_EQ(name, "3");

    const int errors = Log::Count(Log::Level::Error);
    EXPECT_FALSE(Utils::UpdateValueFromJValue(OrderedJson("many"), "any", level));
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);
    EXPECT_TRUE(Utils::UpdateValueFromJValue(OrderedJson(5), "any", level));
    EXPECT_EQ(level, 5);
}

TEST(UtilsTest, Collections) {
    const std::vector<std::string> words{"one", "three"};
    const auto lengths = Utils::ListToDictionary(words, std::identity{}, &std::string::size);
    EXPECT_EQ(lengths.at("three"), 5u);
    const auto byLength = Utils::ListToNonStringDictionary(words, &std::string::size);
    EXPECT_EQ(byLength.at(3), "one");
    EXPECT_THROW(Utils::ListToDictionary(std::vector<std::string>{"a", "a"}, std::identity{}), std::invalid_argument);
    std::vector<int> list =
        Utils::DictionaryToList(byLength, [](size_t size, const std::string&) { return int(size); });
    Utils::AddIfNotContained(list, 3);
    Utils::AddIfNotContained(list, 4);
    EXPECT_EQ(list, (std::vector{3, 5, 4}));
}
