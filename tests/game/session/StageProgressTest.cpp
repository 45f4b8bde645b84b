#include "engine/data/Json.h"
#include "game/session/StageProgress.h"

#include <gtest/gtest.h>

TEST(StageProgressTest, UnlocksInOrder) {
    LevelModeProcess progress;
    EXPECT_TRUE(progress.UnlockLevel(1));
    progress.Update(1, 500, 2);
    EXPECT_TRUE(progress.UnlockLevel(1));  // doesn't reduce the progress
    progress.Update(1, 0, 1);
    EXPECT_EQ(progress.Find(1)->highestScore, 500);
    EXPECT_EQ(progress.Find(1)->star, 1);

    EXPECT_FALSE(progress.IsFinishLevel(1));
    progress.Find(1)->finish = true;
    EXPECT_TRUE(progress.IsFinishLevel(1));
    EXPECT_FALSE(progress.IsFinishLevel(2));
    EXPECT_FALSE(progress.UnlockLevel(211));
    EXPECT_EQ(progress.GetLastLevelId(), 1);
    EXPECT_EQ(Json::Write(progress),
              R"({"levelData":{"1":{"highestScore":500,"star":1,"playCount":0,"finish":true}}})");
}
