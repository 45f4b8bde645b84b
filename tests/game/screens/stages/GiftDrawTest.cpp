/*
 * Checks how gifts are drawn from a table of stage ranges. Small helpers build tables in which the
 * outcome is certain despite the random draw, and Chosen turns the selected goods into one text to
 * compare. PickGifts takes whether a video was watched, the stage and the number of the attempt.
 */
#include "game/model/stages/GiftPicker.h"

#include "engine/data/Json.h"
#include "game/model/player/DraveloData.h"

#include <gtest/gtest.h>

namespace {

Stage::RewardData List(std::string key, std::vector<Stage::Data> goods) {
    return {.reward = std::move(key), .data = std::move(goods)};
}

Stage TableOf(std::vector<Stage::StageData> rows) { return {.stageData = std::move(rows)}; }

// A row of the table with two rewards for each video.
Stage::StageData Row(int from, int to, std::vector<Stage::Data> goods) {
    // The same goods go into the normal list and the one for videos. Two rewards is the sole entry
    // for the number, so chance has no say in it.
    return {.minStage = from,
            .maxStage = to,
            .rewardData = {List("Reward-normal-1", goods), List("Reward-video-1", goods)},
            .probabilityData = {{.probability = "Reward-video-probability-1", .data = {{.number = 2, .percent = 1}}}}};
}

std::string Chosen(const GiftPicker& draw) {
    std::string names;
    // The results are read in their own order, each followed by a space, so two gifts give text
    // like "diamond5 heart7 ".
    for (const GiftPicker::Result& goods : draw._Result) {
        if (goods.selected) names += fmt::format("{}{} ", goods.name, goods.number);
    }
    return names;
}

TEST(GiftPicker, TakesTheFirstRowAndNoGoodsTwice) {
    const std::vector<Stage::Data> goods{{"diamond", 5, 50}, {"ticket", 6, 0}, {"heart", 7, 50}};
    GiftPicker draw;
    // Stage 7 lies in both the second and the third row, and the second must win. The ticket there
    // has a chance of 0, so two different gifts can only be diamond and heart.
    draw.SetTable(TableOf({Row(1, 6, {{"diamond", 1, 1}}), Row(7, 9, goods), Row(7, 20, {{"ticket", 9, 1}})}));
    // The draw is random, so it is repeated; a gift taken twice would show up sooner or later.
    for (int i = 0; i < 20; ++i) {
        draw.PickGifts(true, 7, 1);
        EXPECT_EQ(Chosen(draw), "diamond5 heart7 ");
    }
    // Stage 10 is in the last row alone, whose list has one gift, so the two rewards shrink to
    // one.
    draw.PickGifts(true, 10, 1);  // results of the longer list must be gone
    EXPECT_EQ(Chosen(draw), "ticket9 ");
}

TEST(GiftPicker, LaterAttemptsHaveAListOfTheirOwn) {
    Stage::StageData row = Row(1, 9, {{"diamond", 50, 1}});
    row.rewardData.push_back(List("Reward-normal-2", {{"diamond", 20, 1}}));
    GiftPicker draw;
    draw.SetTable(TableOf({row}));
    // The first attempt uses list 1 and the second list 2. An attempt of -1 also gets list 2.
    for (const auto& [times, expected] : {std::pair{1, "diamond50 "}, {2, "diamond20 "}, {-1, "diamond20 "}}) {
        draw.PickGifts(false, 3, times);
        EXPECT_EQ(Chosen(draw), expected) << times;
    }
}

TEST(GiftPicker, InvalidNumbersNeverReduceGoods) {
    GiftPicker draw;
    // The negative amount becomes 0 instead of taking diamonds away, and the negative chance keeps
    // the ticket from being drawn.
    draw.SetTable(TableOf({Row(1, 9, {{"diamond", -50, 1}, {"ticket", 3, -9}})}));
    draw.PickGifts(false, 1, 1);
    EXPECT_EQ(Chosen(draw), "diamond0 ");
    // A lone gift with a chance of 0 is never drawn, so the result is empty.
    draw.SetTable(TableOf({Row(1, 9, {{"diamond", 5, 0}})}));
    draw.PickGifts(true, 1, 1);
    EXPECT_EQ(draw.Count(), 0);
}

TEST(GiftPicker, InvalidTablesHaveAFallback) {
    // Four goods are more than a list may have, so stage 2 can't use its row. Stage 77 has no row
    // at all. Both get the 50 diamonds of the first row.
    const std::vector<Stage::Data> tooMany(4, {"heart", 1, 1});
    GiftPicker draw;
    draw.SetTable(TableOf({Row(1, 1, {{"diamond", 50, 1}}), Row(2, 2, tooMany)}));
    for (const int stage : {2, 77}) {
        draw.PickGifts(true, stage, 1);
        EXPECT_EQ(Chosen(draw), "diamond50 ") << stage;
    }
    // The configuration is static, so its value is kept here and put back at the end for other
    // tests.
    const std::string before = DraveloData::config["rewards"];
    // These can't serve stage 210: some hold no usable table, and the last one covers just stages
    // 900 to 901. One gift must come out even so.
    for (const char* served : {"", "{", R"({"stageData":[]})", R"({"stageData":[{"minStage":900,"maxStage":901}]})"}) {
        DraveloData::config["rewards"] = served;
        draw.ReadTable();
        draw.PickGifts(false, 210, 1);
        EXPECT_EQ(draw.Count(), 1) << served;
    }
    DraveloData::config["rewards"] = before;
}

}  // namespace
