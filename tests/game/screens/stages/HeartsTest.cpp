#include "engine/base/Log.h"
#include "engine/data/Settings.h"
#include "engine/draw/Screen.h"
#include "engine/widgets/Label.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/PlayerDataController.h"
#include "game/rules/BoardEvents.h"
#include "game/screens/GameComponent.h"
#include "game/screens/PopupGemComponent.h"
#include "game/screens/economy/shop/ShopComponent.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/stages/KeshGameOverComponent.h"
#include "game/screens/stages/KeshGiftComponent.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/screens/stages/StageNotices.h"
#include "game/session/KeshLevelAimsController.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class Hearts : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
    }
    void TearDown() override {
        DraveloData::config["health_resultpage_probability"] = "0.5";
        Settings::Set("advertising.rewarded", "");
        GameFixture::TearDown();
    }

    static void Resize(int width, int height) {
        Window::SetSize(width, height);  // only if an earlier test has opened one
        Screen::SetSizeWithoutWindow(width, height);
    }
    static PlayerData& Player() { return PlayerData::Instance(); }
    static SceneObject* Part(Component& screen, const char* path) { return screen.Object().Find(path); }
    static SceneObject* GameOverPart(const char* path) { return Part(*KeshGameOverComponent::Instance, path); }
    static GenericMenuViewBtn* Button(SceneObject* object) { return object->Get<GenericMenuViewBtn>(); }
    static bool Shows(const char* path) { return GameOverPart(path)->IsActiveInHierarchy(); }
    static std::string Extra() { return GameOverPart("Root/Lost/Head/More/Text")->Get<Label>()->Text(); }

    static void PlayStage(int stage) {
        Session().SetGameMode(GameMode::Level);
        while (Session().GetLastLevelId() < stage) Session().UnlockLevel(Session().GetLastLevelId() + 1);
        ASSERT_TRUE(Session().LoadLevelData(stage));
        KeshStageGameComponent::Instance->EnterStage(stage);
        Settle();
        KeshStageGameComponent::Instance->StartStage();
        Frames(60 * 4);
        ASSERT_EQ(View(), "Game");
    }
    static void Lose() {
        KeshLevelAimsController::Instance->Fail();
        Frames(3);
    }
    static void Win() {
        KeshLevelAimsController::OnSucceed();
        Frames(60 * 3);
        ASSERT_EQ(View(), "Kesh_Stage");
    }
    static void TakeBox(const char* box) {
        Button(Part(*KeshStageGameComponent::Instance, box))->clicked();
        Frames(3);
    }
};

TEST_F(Hearts, LostStagesCostAHeartAndLowHeartsBringAnOffer) {
    struct Case {
        int before, after;
        bool hasOffer, canTryAgain;
    };
    DraveloData::config["health_resultpage_probability"] = "0";  // the shop instead of a video
    PlayStage(1);
    for (const Case& each : {Case{5, 4, false, true}, {4, 3, true, true}, {1, 0, true, false}}) {
        Player().i_heartCount = each.before;
        Lose();
        EXPECT_EQ(Player().i_heartCount, each.after);
        Settle();
        EXPECT_EQ(Shows("Root/Lost/Offer/Buy") || Shows("Root/Lost/Offer/Video"), each.hasOffer) << each.before;
        EXPECT_EQ(Button(GameOverPart("Root/Lost/Again"))->IsPressable(), each.canTryAgain) << each.before;
        PressEnterLater();
        Frames(60 * 4);
        EXPECT_EQ(View(), each.canTryAgain ? "Game" : "Kesh_Game_Over");
    }
    AdMediationController::Instance->b_hasVideo = true;
    Click(Button(GameOverPart("Root/Lost/Offer/Buy")));
    ASSERT_EQ(View(), "IAP");
    Click(Button(Part(*ShopComponent::Instance, "Root/Sheet/List/Shelves/Free/Cards")->Children()[1]));
    EXPECT_EQ(Player().i_heartCount, 1) << "the shop offers a video, too";
}

TEST_F(Hearts, ALostStageSaysHowMuchWasReached) {
    PlayStage(4);  // needs 200 points
    Session().gc_score.score = 130;
    Lose();
    EXPECT_EQ(GameOverPart("Root/Lost/Head/Reached/Text")->Get<Label>()->Text(), "65% done");
}

TEST_F(Hearts, ALostTownStaysInSight) {
    Resize(1280, 720);
    PlayStage(1);
    Player().i_heartCount = 4;  // an offer makes the result higher
    Lose();
    Frames(120);
    EXPECT_EQ(GameOverPart("Root/Veil")->Get<Widget>()->Alpha(), 0);
    EXPECT_EQ(GameComponent::Instance->go_root->Find("Foot/Tools")->Get<Widget>()->Alpha(), 0);
    const SceneObject& plate = *GameOverPart("Root/Lost/Plate");
    const Rect area = plate.Get<Widget>()->LocalBounds();
    constexpr Vec2 EDGE{40, -20};  // of a cell, at the lower right
    for (int x = 0; x < 4; ++x) {
        const Vec3 place = Screens().tileView->trans_tile(x, 0)->PointToWorld(EDGE);
        EXPECT_FALSE(area.Contains(plate.PointToLocal(place))) << x;
    }
    Resize(720, 1280);
}

TEST_F(Hearts, HeartsBeyondFiveAreShownAsANumber) {
    PlayStage(1);
    Player().i_heartCount = 7;
    Lose();
    EXPECT_EQ(Extra(), "+2");
    Settle();
    EXPECT_EQ(Extra(), "+1");
    PressEnterLater();  // tries again
    Frames(60 * 4);
    Player().i_heartCount = 6;
    Lose();
    EXPECT_EQ(Extra(), "+1");
    Settle();
    EXPECT_FALSE(Shows("Root/Lost/Head/More")) << "no +0";
}

TEST_F(Hearts, AHeartFromAVideoAllowsAnotherTry) {
    DraveloData::config["health_resultpage_probability"] = "1";
    Settings::Set("advertising.rewarded", "clips");
    PlayStage(1);
    Player().i_heartCount = 1;
    Lose();
    Settle();
    EXPECT_TRUE(Shows("Root/Lost/Offer/Video")) << "shown even if no video is available";
    EXPECT_FALSE(Button(GameOverPart("Root/Lost/Offer/Video"))->IsPressable());
    AdMediationController::Instance->b_hasVideo = true;
    Frames(1);
    Click(Button(GameOverPart("Root/Lost/Offer/Video")));
    EXPECT_EQ(View(), "Popup_Gem");
    EXPECT_EQ(Player().i_heartCount, 1);
    Click(PopupGemComponent::Instance->btn_ok);
    EXPECT_TRUE(Button(GameOverPart("Root/Lost/Again"))->IsPressable());
}

TEST_F(Hearts, StayingKeepsTheHeartAndTheTimer) {
    RulesSession::cloudLevelsConfig.levels = {
        {1, "id=1@map=US,4@base=1,0@limit=t:75@goal=s:1000#0=l:1@1=@2=@3=@4=@5=@6=@7=@8=@9=@10=@11=@12=@13=@14=@15="}};
    PlayStage(1);
    const KeshLevelAimsController& aims = *KeshLevelAimsController::Instance;
    for (const bool hasBegun : {false, true}) {
        if (hasBegun) BoardEvents::OnInput({static_cast<float>(Clock::GameTime()), MoveDirection::UP});
        Frames(45);
        EXPECT_EQ(aims.IsTicking(), hasBegun);
        Press(Key::Escape);
        Settle();
        EXPECT_FALSE(aims.IsTicking());
        Click(Button(GameOverPart("Root/Leave/Stay")));
        EXPECT_EQ(aims.IsTicking(), hasBegun);
    }
    EXPECT_EQ(Player().i_heartCount, 5);
    Press(Key::Escape);
    Settle();
    Click(Button(GameOverPart("Root/Leave/Yes")));
    EXPECT_EQ(Player().i_heartCount, 4);
    EXPECT_NE(View(), "Game");
    RulesSession::cloudLevelsConfig = {};
}

TEST_F(Hearts, StagesNeedAHeart) {
    Player().i_heartCount = 0;
    ASSERT_TRUE(Session().LoadLevelData(1));
    KeshStageGameComponent::Instance->EnterStage(1);
    Settle();
    EXPECT_EQ(View(), "Kesh_Game_Over");
    EXPECT_TRUE(Shows("Root/None"));
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Start");
}

TEST_F(Hearts, TheNoticeAboutMissingHeartsEndsWhenOneArrives) {
    Player().i_heartCount = 0;
    ASSERT_TRUE(Session().LoadLevelData(1));
    KeshStageGameComponent::Instance->EnterStage(1);
    Settle();
    ASSERT_EQ(View(), "Kesh_Game_Over");
    Player().i_heartCount = 1;
    Settle();
    EXPECT_EQ(View(), "Start");
}

// --- The reward of a stage

TEST_F(Hearts, RewardsAreSavedOnceBeforeTheAnimation) {
    PlayStage(1);
    Win();
    const auto goods = [] { return Player().i_coins + Player().i_Ticket + Player().i_heartCount; };
    const int before = goods();
    for (int i = 0; i < 2; ++i) TakeBox("Root/Result/White");
    const int after = goods();
    EXPECT_GT(after, before);
    EXPECT_EQ(Player().stageTimes, 1);
    Frames(3);
    Relaunch();
    EXPECT_EQ(goods(), after);
    EXPECT_EQ(Session().GetLastLevelId(), 2);
}

TEST_F(Hearts, TheFirstTicketIsExplained) {
    Player().b_showTicket = false;
    PlayStage(1);
    Win();
    DraveloData::config["rewards"] =
        R"({"stageData":[{"minStage":1,"maxStage":1,"rewardData":[{"reward":"Reward-normal-1","data":[{"name":"ticket","number":3,"percent":1}]}]}]})";
    KeshGiftComponent::Instance->OnFirstFrame();  // loads the table
    TakeBox("Root/Result/White");
    const SceneObject* next = Part(*KeshGiftComponent::Instance, "Root/Next");
    Frames(60 * 2);
    EXPECT_FALSE(next->IsActiveInHierarchy());
    EXPECT_EQ(View(), "Kesh_Gift");
    Frames(60 * 2);
    EXPECT_EQ(View(), "Kesh_Ticket");
    EXPECT_TRUE(next->IsActiveInHierarchy());
    EXPECT_EQ(Player().i_Ticket, 3);
    PressEnter();
    Settle();
    EXPECT_EQ(View(), "Kesh_Gift");
    DraveloData::config["rewards"] = "";
}

TEST_F(Hearts, AfterTheLastStageThereIsNoNextOne) {
    KeshGiftComponent::Instance->Open(210, 210, false, 1, true);
    Frames(60 * 4);
    const auto shows = [](const char* path) { return Part(*KeshGiftComponent::Instance, path)->IsActiveSelf(); };
    EXPECT_FALSE(shows("Root/Next"));
    EXPECT_TRUE(shows("Root/Back") && shows("Root/MoreStages"));
}

}  // namespace
