#include "game/screens/GameComponent.h"
#include "game/screens/KeshVFXPool.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/root/Flights.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/screens/stages/StageDirector.h"
#include "game/screens/world/map/WorldMapPanel.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class RewardTrailsTest : public GameFixture {
protected:
    static KeshVFXPool& Pool() { return *KeshVFXPool::Instance; }
    static TopBarBaseController& Bar() { return *TopBarBaseController::Instance; }
    static SceneObject* Place(Vec3 position) {
        SceneObject& object = SceneObject::Make("Place");
        object.SetPosition(position);
        return &object;
    }
    static constexpr Vec3 CHEST{0, -0.5f, 0};
};

TEST_F(RewardTrailsTest, CountersRiseWhenTheGemLands) {
    PlayerData::Instance().i_coins = 2000;
    Bar().UpdateDiamonds(false);
    PlayerData::Instance().i_coins = 2300;
    Flights::Instance->DOGemTrail(CHEST);
    Frames(40);
    EXPECT_EQ(Bar().lbl_diamonds->Text(), "2,000");
    Frames(120);
    EXPECT_EQ(Bar().lbl_diamonds->Text(), "2,300");
}

TEST_F(RewardTrailsTest, TwoItemsAtOnceAreTwoObjects) {
    int landed = 0;
    SceneObject *from = Place(CHEST), *to = Place({});
    const TrailVFX* first = Flights::Instance->DoPropTrail2(from, to, [&] { ++landed; });
    Frames(10);
    const TrailVFX* second = Flights::Instance->DoPropTrail2(from, to, [&] { ++landed; });
    EXPECT_EQ(first, Flights::Instance->trail_item_new.Get());
    EXPECT_NE(first, second);
    Frames(100);
    EXPECT_EQ(landed, 2);
}

TEST_F(RewardTrailsTest, AHeartFliesToTheNextFreePlace) {
    for (const int hearts : {0, 4, 5}) {
        PlayerDataController::Instance->data.i_heartCount = hearts;
        Bar().UpdateHeart(false);
        Flights::Instance->DOHeartTrail(CHEST);
        Frames(2);
        const Vec3 target = hearts < 5 ? Bar().heartGrid->Item(hearts)->Position() : Bar().trans_heartMulti->Position();
        EXPECT_LT((Pool().heartTrailGo->twn->to - target).Length(), 0.001f) << hearts;
        Frames(60);
        EXPECT_FALSE(Pool().heartTrailGo->Object().IsActiveSelf());
    }
}

// A full pool isn't refilled, a missing item adds a whole batch, and destroyed items are replaced.
TEST_F(RewardTrailsTest, PoolsAreRefilledInBatches) {
    auto& items = Pool().propPool.l_effects;
    EXPECT_EQ(items.size(), 6u);  // created with the title screen
    Pool().CacheTrail(Flights::Instance->GetTrailParent());
    EXPECT_EQ(items.size(), 6u);
    items.pop_back();
    Pool().CacheTrail(Flights::Instance->GetTrailParent());
    EXPECT_EQ(items.size(), 11u);
    for (const auto& item : items) {
        if (item) item->Object().DestroyNow();
    }
    Pool().CacheTrail(Flights::Instance->GetTrailParent());
    EXPECT_EQ(items.size(), 6u);
}

TEST_F(RewardTrailsTest, APoolGrowsWhenAllFly) {
    SceneObject* parent = Flights::Instance->GetTrailParent();
    for (int i = 0; i < 6; ++i) Pool().GetGem_NewVFX(parent)->Play(CHEST, {});
    TrailVFX* seventh = Pool().GetGem_NewVFX(parent);
    EXPECT_EQ(Pool().gem_new_Pool.l_effects.size(), 7u);
    EXPECT_FALSE(seventh->Object().IsActiveSelf());
    EXPECT_EQ(Pool().GetGem_NewVFX(parent), seventh);  // the same one until it is in use
    EXPECT_EQ(Pool().GetGem_NewVFX(nullptr), nullptr);
}

TEST_F(RewardTrailsTest, FlightsEndWithTheirThemeAndTheNextOneFlies) {
    SceneObject *from = Place(CHEST), *to = Place({});
    for (int i = 0; i < 10; ++i) Flights::Instance->DoPropTrail(from, to, nullptr);
    Frames(5);
    Flights::Instance->trans_TrailMother->DestroyNow();
    Frames(60);
    Flights::Instance->trans_TrailMother = &SceneObject::Make("Pooled");
    int landed = 0;
    for (int i = 0; i < 2; ++i) Flights::Instance->DoPropTrail(from, to, [&] { ++landed; });
    Frames(60);
    EXPECT_EQ(landed, 2);
}

TEST_F(RewardTrailsTest, BoxesFlyOneAfterTheOther) {
    auto& box = *Flights::Instance->trail_AchiBox;
    SceneObject *from = Place(CHEST), *to = Place({0, 0.5f, 0});
    std::string story;
    const auto request = [&](const std::string& name) {
        Flights::Instance->DoAchiBoxTrail(
            from, to, nullptr, "", [&story, name] { story += name + " landed, "; },
            [&story, name](bool) { story += name + " follows, "; },
            [&story, name](bool) { story += name + " counts, "; });
    };
    request("A");
    request("B");
    Frames(60);  // B is flying; the end of A's flight must not hide the box
    EXPECT_TRUE(box.Object().IsActiveSelf());
    Frames(15);
    EXPECT_TRUE(box.Object().IsActiveSelf());
    Frames(90);
    EXPECT_EQ(story, "A landed, A counts, B follows, B landed, ");
    EXPECT_FALSE(box.Object().IsActiveSelf());
    EXPECT_TRUE(Flights::Instance->achiBoxQueue.empty());
}

TEST_F(RewardTrailsTest, BuildingProgressFliesOnlyOverTheMap) {
    SceneObject *from = Place(CHEST), *to = Place({});
    int landed = 0;
    Flights::Instance->DoCanCollectTrail(from, to, [&] { ++landed; });
    Frames(120);
    EXPECT_EQ(landed, 0);
    WorldMapPanel::Instance->SetActive(true);
    Frames(2);
    const size_t before = Pool().buildProgressPool.l_effects.size();
    for (int i = 0; i < 2; ++i) Flights::Instance->DoCanCollectTrail(from, to, [&] { ++landed; });
    const auto& flights = Pool().buildProgressPool.l_effects;
    EXPECT_TRUE(flights[0]->IsPlaying() && flights[1]->IsPlaying());
    Frames(60);
    EXPECT_EQ(landed, 2);
    EXPECT_TRUE(flights[0]->IsPlaying());  // until its trails have faded
    Frames(30);
    EXPECT_FALSE(flights[0]->IsPlaying() || flights[0]->Object().IsActiveSelf());
    EXPECT_EQ(flights.size(), before);
}

// The card and the result of a stage cover the board.
TEST_F(RewardTrailsTest, NothingFliesOverAStagesResult) {
    Click(Title().btn_stage);
    StageDirector::Instance->NextStage(1, 1);
    Settle();
    ASSERT_TRUE(KeshStageGameComponent::Instance->isShowing());
    Flights::Instance->DOLevelStarTrail(CHEST, {}, nullptr, [] { ADD_FAILURE(); });
    Flights::Instance->DoLevelEndVFX(CHEST, nullptr);
    Frames(60);
    EXPECT_TRUE(Pool().flyPool.l_effects.empty() && Pool().endPool.l_effects.empty());
}

}  // namespace
