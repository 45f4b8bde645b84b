/*
 * Drives the stage map through its buttons and keys and checks what it shows, frame by frame. Most
 * scenarios raise the last unlocked level in the session, open the map from the title and step a
 * fixed number of frames, 60 to the second. Where a new stage matters, the map is first visited
 * and left, and the next stage is unlocked before the second visit, which then animates the
 * difference. The final test calls the land functions directly and needs no game.
 */
#include "engine/data/Preferences.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/screens/stages/map/KeshStageMapComponent.h"
#include "game/screens/stages/map/StageLand.h"
#include "game/session/StageProgress.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/support/Allocations.h"

#include <cmath>

namespace {

constexpr int LAST_STAGE = LevelModeProcess::LevelMaxCount;

class StageMap : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
    }

    static KeshStageMapComponent& Map() { return *KeshStageMapComponent::Instance; }
    // Stage numbers start at 1 but items at index 0, so stage 1 is item 0.
    static UIStageItem& Stage(int number) { return *Map().Items().at(static_cast<size_t>(number) - 1); }
    // The line is the first child of its road point. The tests read its x scale: 1 when drawn, 0
    // when the road hasn't come that far.
    static SceneObject& Line(int point) { return *Map().Points().at(static_cast<size_t>(point))->Child(0); }
    static const std::string& IconName(int number) { return Stage(number).sp_icon->SpriteName(); }
    // Unlocks one level after another up to and including `stage`, and does nothing if that is
    // already reached. Progress is not taken back, so later calls need higher numbers.
    static void UnlockStages(int stage) {
        while (Session().GetLastLevelId() < stage) Session().UnlockLevel(Session().GetLastLevelId() + 1);
    }
    // Opens the map and returns before it starts to scroll.
    static void Open() {
        Title().btn_stage->clicked();
        // Single frames stop the wait on the first one that shows the map. Settling here would run
        // past animations whose start the tests measure.
        for (int i = 0; i < 60 && !Map().isShowing(); ++i) Frames(1);
        ASSERT_TRUE(Map().isShowing());
    }
    // A complete visit, so that a later Open starts from the stages already seen. It must end at
    // the title, because Open clicks the title's button.
    static void OpenAndLeave() {
        Open();
        Settle();
        Press(Key::Escape);
        Settle();
        ASSERT_EQ(View(), "Start");
    }
};

TEST_F(StageMap, EachStageHasItsPosition) {
    Open();
    ASSERT_EQ(Map().Items().size(), static_cast<size_t>(LAST_STAGE));
    ASSERT_GE(Map().Points().size(), 557U);
    // Pairs of stage and road point. Three stages share eight points, two apart within the row:
    // stage 210 is the third of row 69 (from 0), thus 69 * 8 + 2 * 2 = 556.
    const std::pair<int, size_t> places[]{{1, 0}, {2, 2}, {3, 4}, {4, 8}, {5, 10}, {6, 12}, {7, 16}, {210, 556}};
    for (const auto& [stage, point] : places) {
        const Vec3 way = Stage(stage).Object().LocalPosition() - Map().Points()[point]->LocalPosition();
        EXPECT_NEAR(way.x, 0, 0.01) << stage;
        EXPECT_NEAR(way.y, -20, 0.01) << stage;
    }
}

TEST_F(StageMap, FirstVisitShowsOneOpenStage) {
    Open();
    EXPECT_EQ(IconName(1), UIStageItem::unlockedSpName);
    EXPECT_EQ(IconName(2), UIStageItem::lockedSpName);
    EXPECT_EQ(Line(0).LocalScale().x, 1);
    EXPECT_EQ(Line(1).LocalScale().x, 0);
    // No road has to grow on a first visit, so the tip starts after about half a second, between
    // frames 27 and 33.
    Frames(27);
    EXPECT_FALSE(Stage(1).twn_tip->IsEnabled());
    Frames(6);
    EXPECT_TRUE(Stage(1).twn_tip->IsEnabled());
}

TEST_F(StageMap, RoadGrowsStepByStep) {
    UnlockStages(3);
    OpenAndLeave();
    UnlockStages(4);
    Open();
    EXPECT_EQ(IconName(3), UIStageItem::finishSpName);
    EXPECT_EQ(IconName(4), UIStageItem::lockedSpName);

    const std::pair<const UITweener*, double> times[]{
        {Stage(3).twn_unlock, 1},         {Line(5).Get<UITweener>(), 1.15}, {Line(6).Get<UITweener>(), 1.3},
        {Line(7).Get<UITweener>(), 1.45}, {Line(8).Get<UITweener>(), 1.6},  {Stage(4).twn_unlock, 1.7},
        {Stage(4).twn_tip, 2.2},
    };
    std::map<const UITweener*, int> began;
    for (int frame = 1; frame < 150; ++frame) {
        Frames(1);
        for (const auto& [tweener, seconds] : times) {
            // try_emplace keeps the first frame in which a tweener was seen running; later frames
            // don't replace it.
            if (tweener->IsEnabled()) began.try_emplace(tweener, frame);
        }
    }
    // A tweener that didn't start is absent from the map and reads as 0, which fails the check.
    // 1.15 s is expected at frame 69, give or take 2.
    for (const auto& [tweener, seconds] : times) EXPECT_NEAR(began[tweener], seconds * 60, 2) << seconds;
    EXPECT_EQ(IconName(4), UIStageItem::unlockedSpName);
    EXPECT_EQ(Line(8).LocalScale().x, 1);
    EXPECT_EQ(Line(9).LocalScale().x, 0);
    EXPECT_EQ(View(), "Kesh_StageMap") << "no card opens automatically";
}

TEST_F(StageMap, NewBuildingsAreAnnouncedBeforeTheRoadGrows) {
    UnlockStages(5);
    OpenAndLeave();
    UnlockStages(6);
    Open();
    // Long enough for the whole road animation, so an icon that is still locked proves that the
    // road waits for the announcement to be closed.
    Frames(200);
    EXPECT_TRUE(Map().showingCongratulation);
    EXPECT_EQ(IconName(6), UIStageItem::lockedSpName);
    Press(Key::Escape);
    EXPECT_FALSE(Map().showingCongratulation);
    EXPECT_EQ(View(), "Kesh_StageMap");
    Frames(90);
    EXPECT_EQ(IconName(6), UIStageItem::unlockedSpName);
    EXPECT_FALSE(PlayerData::Instance().countryBuildingData->GetSingleBuildInfo("US", 0)->IsBuildLock());
}

// It stands on the world map since its stage was reached.
TEST_F(StageMap, BuildingsThatThePlayerHasSeenAreNotAnnounced) {
    UnlockStages(10);
    OpenAndLeave();
    // With the building marked, reaching stage 11 opens no announcement and the road grows without
    // a key press.
    PlayerData::Instance().countryBuildingData->GetSingleBuildInfo("RU", 0)->SetTweenedBuilding();
    UnlockStages(11);
    Open();
    Frames(200);
    EXPECT_FALSE(Map().showingCongratulation);
    EXPECT_EQ(IconName(11), UIStageItem::unlockedSpName);
}

TEST_F(StageMap, OnePressFliesToTheNewBuilding) {
    UnlockStages(5);
    OpenAndLeave();
    UnlockStages(6);
    Open();
    Frames(90);
    Map().Object().Find("Root/Congratulation/Plate/Go")->Get<GenericMenuViewBtn>()->clicked();
    Frames(240);
    EXPECT_EQ(View(), "Kesh_WorldMapPanel");
    Press(Key::Escape);
    // The growth held back by the announcement runs after the return from the world map, and the
    // announcement must not open again.
    Frames(240);
    EXPECT_EQ(View(), "Kesh_StageMap");
    EXPECT_FALSE(Map().showingCongratulation);
    EXPECT_EQ(IconName(6), UIStageItem::unlockedSpName);
}

TEST_F(StageMap, ClicksAreIgnoredWhileScrolling) {
    UnlockStages(2);
    Open();  // scrolls to the new stage
    // The map is still moving at this point, so the click is ignored. The following Settle ends
    // the scroll, and the same click works further down.
    Frames(170);
    Stage(1).OnClick();
    Settle();
    EXPECT_EQ(View(), "Kesh_StageMap");
    Stage(3).OnClick();  // a locked stage
    Settle();
    EXPECT_EQ(View(), "Kesh_StageMap");
    Stage(1).OnClick();
    Settle();
    EXPECT_EQ(View(), "Kesh_Stage");
    EXPECT_EQ(Session().LevelId, 1);
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Kesh_StageMap");
    EXPECT_TRUE(Session().IsLevelMode());
}

TEST_F(StageMap, ScrollsToTheCurrentStage) {
    // The road rests at 230 per three stages: stage 6 gives 6 / 3 * 230 = 460. Stage 1 is held at
    // the minimum of 230 and the last stage at END rows. For 210 stages, ROWS is 70 and END 69,
    // which gives 15870, the same as for stage 207.
    constexpr int ROWS = (LAST_STAGE + 2) / 3, END = LAST_STAGE % 3 == 1 ? ROWS - 2 : ROWS - 1;
    const std::pair<int, float> rests[]{{1, 230}, {5, 230}, {6, 460}, {207, 15870}, {LAST_STAGE, 230 * END}};
    // The stages must ascend, because the session keeps its progress from one pass to the next.
    for (const auto& [stage, d] : rests) {
        UnlockStages(stage);
        Open();
        Frames(90);
        EXPECT_NEAR(Map().Object().Find("Root/Road")->LocalPosition().y, 300 - d, 0.01) << stage;
        EXPECT_LT(std::abs(Stage(stage).Object().Position().y), 0.75) << stage;
        const auto isSeen = [](const Ref<UIStageItem>& item) { return item->Object().IsActiveSelf(); };
        EXPECT_LT(std::ranges::count_if(Map().Items(), isSeen), 25);
        EXPECT_TRUE(Stage(stage).Object().IsActiveInHierarchy());
        // One Escape may not be enough: an open announcement takes the first one and leaves the
        // map showing.
        while (View() != "Start") {
            Press(Key::Escape);
            Settle();
        }
    }
    EXPECT_EQ(IconName(LAST_STAGE), UIStageItem::unlockedSpName);
    // No later stage exists that could show the last one as passed, so its icon depends on the
    // finish flag.
    Session().levelModeProcess.Find(LAST_STAGE)->finish = true;
    Map().UpdateUI();
    EXPECT_EQ(IconName(LAST_STAGE), UIStageItem::finishSpName);
}

TEST_F(StageMap, IdleFramesDontAllocate) {
    Open();
    Frames(200);
    const long before = Allocations::Count();
    Frames(60);
    EXPECT_EQ(Allocations::Count(), before);
}

TEST_F(StageMap, ItsTimeIsReportedInWholeSeconds) {
    constexpr const char* REPORT = "mode=2&subpage=3&duration=";
    Open();
    Frames(25);
    Screens().Back_StageMap();
    Settle();
    EXPECT_EQ(CountReports(REPORT), 0u);
    Open();
    // 750 frames are 12.5 s, which must be reported as 12. The visit of 25 frames above stays
    // below one second and sends nothing.
    Frames(60 * 12 + 30);
    Screens().Back_StageMap();
    Settle();
    EXPECT_EQ(CountReports("mode=2&subpage=3&duration=12"), 1u);
}

TEST(StageLandTest, CountriesBeginBetweenTheRows) {
    EXPECT_EQ(StageLand::At(0).code, "us");
    EXPECT_EQ(StageLand::At(2 * StageLand::ROW_HEIGHT).code, "ru");  // stages 7 to 9
    EXPECT_EQ(StageLand::At(-5000).code, "us");
    const Colour sand = StageLand::GroundAt(0), snow = StageLand::GroundAt(2 * StageLand::ROW_HEIGHT);
    // Halfway between row 1 and row 2 both grounds count equally.
    const Colour between = StageLand::GroundAt(1.5f * StageLand::ROW_HEIGHT);
    EXPECT_NEAR(between.b, (sand.b + snow.b) / 2, 0.01);
    EXPECT_FALSE(StageLand::BorderNear(0, 100));
    // The border lies at 1.5 rows and is named after the country that begins there.
    EXPECT_EQ(StageLand::BorderNear(1.4f * StageLand::ROW_HEIGHT, 100)->code, "ru");
}

}  // namespace
