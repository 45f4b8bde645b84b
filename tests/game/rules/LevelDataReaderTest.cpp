#include "game/rules/LevelDataReader.h"

#include <gtest/gtest.h>

namespace {

using Aim = LevelTarget::BuildingTargetInfo;
using Type = TileProperty::TILE_TYPE;

constexpr const char* HEADER = "id=7@map=us,4@base=2,0.3@limit=t:60|i:1,3@goal=s:500|l:5,2,6,1";
const std::string FIRST_CELLS = "0=l:2@1=@2=@3=t:FREEZE|c:5|l:4@4=t:UNFILLED@5=@6=@7=@8=@9=@10=@11=@12=@13=@14=";

TEST(LevelDataReader, AStageIsReadAsItIsWritten) {
    const auto stage = LevelDataReader::ParseLevelData(HEADER + ("#" + FIRST_CELLS) + "@15=\n");
    ASSERT_TRUE(stage);
    EXPECT_EQ(stage->id, "7");
    EXPECT_EQ(stage->mapid, "US");
    EXPECT_EQ(stage->RandomBaseTileLevel, 2);
    EXPECT_FLOAT_EQ(stage->BaseHighRatio, 0.3f);
    EXPECT_EQ(stage->restricts->time, 60);
    EXPECT_EQ(stage->restricts->BarredItemList, "1,3");
    EXPECT_EQ(stage->target.score, 500);
    EXPECT_EQ(stage->target.buildingTarget, (std::vector<Aim>{{5, 2}, {6, 1}}));
    EXPECT_FALSE(stage->target.clearFreezeCount);
    EXPECT_FALSE(stage->tileProperties[1]);
    const TileProperty& ice = *stage->tileProperties[3];
    EXPECT_TRUE(ice.type == Type::FREEZE && ice.count == 2 && ice.rewindData.count == 5 && ice.level == 4);
    EXPECT_EQ(stage->tileProperties[4]->type, Type::UNFILLED);
    EXPECT_TRUE(stage->IsPlayable());
}

TEST(LevelDataReader, AMissingCellInvalidatesTheStage) {
    const auto stage = LevelDataReader::ParseLevelData(HEADER + ("#" + FIRST_CELLS));
    ASSERT_TRUE(stage);
    for (const auto& cell : stage->tileProperties) EXPECT_FALSE(cell);
    EXPECT_FALSE(stage->IsPlayable());
}

TEST(LevelDataReader, InvalidTextsAreRejected) {
    const std::string cells = "#" + FIRST_CELLS + "@15=";
    const std::string unplayable[] = {
        "",
        HEADER,
        HEADER + cells + "#",
        "id=7@map=US@base=2@limit=" + cells,
        "id=7@map=US@base=two@limit=@goal=" + cells,
        "id=7@map@base=2@limit=@goal=" + cells,
        "id=7@map=US@base=2@limit=t@goal=" + cells,
        "id=7@map=US@base=2@limit=@goal=l:5,x" + cells,
        "id=7@map=US@base=2@limit=@goal=#" + FIRST_CELLS + "@15=t:ice",
        "id=7@map=US,5@base=2@limit=@goal=" + cells,
        "id=7@map=@base=2@limit=@goal=" + cells,
    };
    for (const std::string& text : unplayable) {
        const auto stage = LevelDataReader::ParseLevelData(text);
        EXPECT_FALSE(stage && stage->IsPlayable()) << text;
    }
}

}  // namespace
