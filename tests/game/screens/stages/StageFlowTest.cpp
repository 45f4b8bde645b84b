#include "engine/data/Texts.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Collider.h"
#include "game/board/TileViewController.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/shell/TimeController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/Kesh_Popup_2.h"
#include "game/screens/PopupComponent.h"
#include "game/screens/root/HintManager.h"
#include "game/screens/stages/KeshGameOverComponent.h"
#include "game/screens/stages/KeshGiftComponent.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/screens/stages/StageInfoDesc.h"
#include "game/session/KeshLevelAimsController.h"
#include "game/session/StageTutorialFinger.h"
#include "tests/game/screens/GameFixture.h"

#include <set>

namespace {

class StageFlow : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
    }
    void TearDown() override {
        RulesSession::cloudLevelsConfig = {};
        ThemeController::s_themeLevelMode.clear();
        GameFixture::TearDown();
    }

    static KeshStageGameComponent& Stage() { return *KeshStageGameComponent::Instance; }
    static KeshStagePanelUI& Panel() { return *Stage().stagePanelUI; }
    static TileViewController& BoardView() { return *Screens().tileView; }
    static GenericMenuViewBtn* Button(const char* path) {
        return Stage().Object().Find(path)->Get<GenericMenuViewBtn>();
    }

    static void Serve(const std::string& text) { RulesSession::cloudLevelsConfig.levels = {{1, text}}; }
    // Opens the current stage and waits until its board is set up.
    static void PlayStage() {
        Click(Title().btn_stage);
        Frames(60);    // until the map has stopped scrolling
        PressEnter();  // opens the current stage
        Settle();
        Click(Button("Root/Card/Around/Play"));
        Frames(60 * 5);
    }
    static void Swipe(MoveDirection direction) {
        BoardEvents::OnInput({static_cast<float>(Clock::GameTime()), direction});
        Frames(45);
    }
};

TEST_F(StageFlow, FromTheTitleToTheNextStage) {
    Serve("id=1@map=US,4@base=1,0@limit=@goal=l:2,1#0=l:1@1=@2=@3=@4=l:1@5=@6=@7=@8=@9=@10=@11=@12=@13=@14=@15=");
    PlayStage();
    EXPECT_EQ(View(), "Game");
    Swipe(MoveDirection::LEFT);
    EXPECT_EQ(View(), "Game") << "a short delay before the result";
    Screens().Game_Home();  // ignored: the stage is already won
    Frames(30);
    EXPECT_EQ(View(), "Game");
    EXPECT_EQ(Session().GetLastLevelId(), 2) << "already saved, in case the program is closed now";
    Frames(120);
    EXPECT_EQ(View(), "Kesh_Stage");
    EXPECT_EQ(Session().GetLastLevelId(), 2);
    Click(Button("Root/Result/White"));
    EXPECT_EQ(View(), "Kesh_Gift");
    Click(KeshGiftComponent::Instance->Object().Find("Root/Next")->Get<GenericMenuViewBtn>());
    EXPECT_EQ(View(), "Kesh_StageMap");
    Frames(60 * 3);  // until the new part of the road is shown
    EXPECT_EQ(View(), "Kesh_Stage");
    EXPECT_TRUE(Stage().ShowInfoPanel);
    EXPECT_EQ(Session().LevelId, 2);
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Kesh_StageMap");
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Start");
    EXPECT_EQ(Session().m_mode, GameMode::Normal);
}

// However the player has come to the stage.
TEST_F(StageFlow, LeavingAWonStageKeepsTheMap) {
    const auto button = [](const char* path) {
        return KeshGiftComponent::Instance->Object().Find(path)->Get<GenericMenuViewBtn>();
    };
    const auto win = [] {
        KeshLevelAimsController::OnSucceed();
        Frames(180);
        ASSERT_EQ(View(), "Kesh_Stage");
    };
    PlayStage();
    win();
    Click(Button("Root/Result/White"));
    Click(button("Root/Next"));
    Frames(60 * 3);
    ASSERT_EQ(View(), "Kesh_Stage");
    Click(Button("Root/Card/Around/Play"));
    Frames(60 * 5);
    EXPECT_EQ(Session().LevelId, 2);
    win();
    Press(Key::Escape);
    Frames(60 * 5);
    Click(button("Root/Back"));
    Frames(60 * 5);
    EXPECT_EQ(Session().GetLastLevelId(), 3);
    EXPECT_EQ(View(), "Kesh_StageMap");
}

TEST_F(StageFlow, LeavingWithoutChoosingGivesThePlainReward) {
    const auto goods = [] {
        const PlayerData& player = PlayerData::Instance();
        return player.i_coins + player.i_Ticket + PlayerDataController::Instance->GetCurtHeartsCount();
    };
    PlayStage();
    KeshLevelAimsController::OnSucceed();
    Frames(180);
    ASSERT_EQ(View(), "Kesh_Stage");
    EXPECT_EQ(PlayerData::Instance().i_owedGift, Session().LevelId);
    const int before = goods();
    Press(Key::Escape);
    Settle();
    EXPECT_GT(goods(), before);
    EXPECT_EQ(PlayerData::Instance().i_owedGift, 0);
    const int once = goods();
    KeshGiftComponent::Instance->GivePendingGift();
    EXPECT_EQ(goods(), once);
    // The reward is shown in the usual way, then the map opens.
    EXPECT_EQ(View(), "Kesh_Gift");
    Frames(60 * 5);
    Click(KeshGiftComponent::Instance->Object().Find("Root/Back")->Get<GenericMenuViewBtn>());
    EXPECT_EQ(View(), "Kesh_StageMap");
}

// If the program is closed before the player chooses, the next start gives the reward.
TEST_F(StageFlow, ARepeatedStageGivesItsSmallerRewardAfterARestartToo) {
    constexpr int FIRST_GEMS = 50, REPEATED_GEMS = 20;
    PlayStage();
    Session().UpdateLevelProcess(GameController::LEVEL_PROCESS_TYPE::PLAY_COUNT, 1);
    KeshLevelAimsController::OnSucceed();
    PlayerData& player = PlayerData::Instance();
    const int stage = std::exchange(player.i_owedGift, 0);
    std::set<int> gems;
    for (int i = 0; i < 30; ++i) {  // the kind of reward is random
        player.i_owedGift = stage;
        const int before = player.i_coins;
        KeshGiftComponent::Instance->GivePendingGift();
        gems.insert(player.i_coins - before);
    }
    EXPECT_TRUE(gems.contains(REPEATED_GEMS));
    EXPECT_FALSE(gems.contains(FIRST_GEMS));
}

TEST_F(StageFlow, TheGiftForAVideoIsGreyWhileNoneCanPlay) {
    AdMediationController::Instance->b_hasVideo = true;
    PlayStage();
    KeshLevelAimsController::OnSucceed();
    Frames(180);
    const auto* gift = Stage().Object().Find("Root/Result/Golden/Face")->GetInChildren<Widget>(true);
    EXPECT_EQ(gift->GetColour().r, 1);
    Http::SetReachability(Reachability::None);
    Frames(31);
    EXPECT_LT(gift->GetColour().r, 1);
    Http::SetReachability(Reachability::LocalNetwork);
    Frames(31);
    EXPECT_EQ(gift->GetColour().r, 1);
}

TEST_F(StageFlow, WhatTheScreenShowsFollowsTheSession) {
    Serve("id=1@map=US,4@base=1,0@limit=i:2@goal=s:1000#0=l:5@1=@2=@3=@4=l:4@5=@6=@7=@8=@9=@10=@11=@12=@13=@14=@15=");
    PlayStage();
    Session().gc_score.score = 120;  // changed without an event
    Frames(2);
    const std::string& aim = Stage().Object().Find("Front/Aims/Panel/Score/Text")->Get<Label>()->Text();
    EXPECT_NE(aim.find("]120[-] / 1,000"), std::string::npos) << aim;
    // Resetting the tools must keep those locked that the stage forbids.
    PlayerData::Instance().remove_count = PlayerData::Instance().upgrade_count = 1;
    GameComponent::Instance->ResetToolUIs();
    Frames(60 * 2);
    const SceneObject& tools = *GameComponent::Instance->Object().Find("Root/Foot/Tools/Power");
    for (const char* tool : {"Rewind", "Remove", "Renew", "Upgrade"}) {
        EXPECT_EQ(tools.Find(tool)->Get<Collider>()->IsPressable(), std::string_view(tool) != "Remove") << tool;
        EXPECT_EQ(tools.Find(tool)->Find("Lock")->IsActiveInHierarchy(), std::string_view(tool) == "Remove") << tool;
    }
    const SceneObject& confirm = *GameComponent::Instance->Object().Find("Root/Foot/Tools/Confirm");
    Press(Key::Digit2);
    EXPECT_FALSE(confirm.IsActiveInHierarchy());
    Press(Key::Digit4);
    EXPECT_TRUE(confirm.IsActiveInHierarchy());
}

// "Use a tool?" only where one can be used: owned or bought, the stage must allow it.
TEST_F(StageFlow, AStuckBoardOffersOnlyToolsThatTheStageAllows) {
    const std::string stuck = "1,2,3,4/3,1,2,1/2,3,4,2/1,2,1,3";
    const auto ask = [&](const char* limit, int owned) {
        Serve(
            fmt::format("id=1@map=US,4@base=1,0@limit={}@goal=l:9,1#0=l:5@1=@2=@3=@4=l:4@5=@6=@7=@8=@9=@10=@11=@12=@13="
                        "@14=@15=",
                        limit));
        PlayStage();
        PlayerData::Instance().remove_count = owned;
        PlayerData::Instance().i_coins = 1000;
        SetBoard(stuck);
        Frames(60 * 4);
        EXPECT_EQ(View(), "Popup");
        const std::string text = PopupComponent::Instance->lbl_msg->Text();
        EXPECT_LT(PopupComponent::Instance->Object().Find("Root/Plate")->LocalPosition().y, -300) << "covers the board";
        Press(Key::Escape);
        Settle();
        EXPECT_EQ(View(), "Kesh_Game_Over");
        Stage().CloseStage();
        Settle();
        Press(Key::Escape);
        Settle();
        return text;
    };
    const std::string none = Texts::Get("noMovesLeft"), use = Texts::Get("useItem_beforeGameover");
    EXPECT_EQ(ask("i:1,2,3,4", 1), none);
    EXPECT_EQ(ask("i:1,2,3,4", 0), none) << "a bought one couldn't be used, either";
    EXPECT_EQ(ask("i:1,3,4", 1), use);
    EXPECT_EQ(ask("t:75|i:1,3,4", 1), use);
}

TEST_F(StageFlow, ObstaclesLeaveNoTrace) {
    Serve(
        "id=1@map=US,4@base=1,0@limit=t:99|i:1,3@goal=l:9,1|i:1#0=t:UNMOVABLE|l:1@1=t:UNFILLED|l:0@2=t:FREEZE|c:2|l:3@"
        "3="
        "@4=@5=@6=@7=l:2@8=@9=@10=l:3@11=@12=@13=@14=@15=");
    PlayStage();
    const TileView* held = BoardView().tileViews.Get(0, 0);
    ASSERT_TRUE(held && held->obj_RoadBlock);
    EXPECT_FALSE(held->spr_building->IsEnabled());
    EXPECT_TRUE(BoardView().tileViews_base.Get(0, 1)->obj_TileBlock);
    EXPECT_FALSE(BoardView().tileViews_base.Get(0, 1)->spr_tile->IsEnabled());
    ASSERT_TRUE(BoardView().tileViews.Get(0, 2)->spr_iceBlock);
    Swipe(MoveDirection::LEFT);  // breaks one of two layers of ice
    EXPECT_TRUE(BoardView().tileViews.Get(0, 2)->spr_iceBlock);

    Screens().Game_Home();
    Settle();
    EXPECT_EQ(View(), "Kesh_Game_Over");
    Click(KeshGameOverComponent::Instance->Object().Find("Root/Leave/Yes")->Get<GenericMenuViewBtn>());
    EXPECT_EQ(View(), "Kesh_StageMap");
    EXPECT_TRUE(held->spr_building->IsEnabled());
    EXPECT_FALSE(held->obj_RoadBlock);
    Screens().Title_New();
    Settle();
    for (int i = 0; i < 16; ++i) EXPECT_FALSE(BoardView().tileViews_base.Get(i / 4, i % 4)->obj_TileBlock);
}

TEST_F(StageFlow, RetryingResetsTheStage) {
    Serve("id=1@map=US,4@base=1,0@limit=t:75@goal=s:1000#0=l:1@1=@2=@3=@4=@5=@6=@7=@8=@9=@10=@11=@12=@13=@14=@15=");
    PlayStage();
    const auto text = [](const char* row) { return Stage().Object().Find(row)->Get<Label>()->Text(); };
    EXPECT_NE(text("Front/Aims/Panel/Time/Text").find("01:15"), std::string::npos);
    EXPECT_NE(text("Front/Aims/Panel/Score/Text").find("/ 1,000"), std::string::npos);
    EXPECT_TRUE(Panel().TargetTextureList.empty());
    Swipe(MoveDirection::UP);
    GameComponent::Instance->Remove(true, true);  // the tool is waiting for a cell
    Frames(60 * 76);
    EXPECT_EQ(View(), "Kesh_Game_Over");
    EXPECT_FALSE(Session().gc_power.b_openedSelection) << "the tool would be wasted";
    const Vec2 scale = Panel().LayoutScale();
    PressEnter();  // retries the stage
    for (int i = 0; i < 60 * 3; ++i) {
        Frames(1);
        ASSERT_EQ(Panel().LayoutScale(), scale) << "its goals are already in their place";
    }
    EXPECT_EQ(View(), "Game");
    const size_t undos = Session().gc_stack.l_stack.size();
    Swipe(MoveDirection::UP);
    EXPECT_GT(Session().gc_stack.l_stack.size(), undos);
}

TEST_F(StageFlow, OneClockStandsStillUnderWhateverCoversTheBoard) {
    Serve("id=1@map=US,4@base=1,0@limit=t:75@goal=s:1000#0=l:1@1=@2=@3=@4=@5=@6=@7=@8=@9=@10=@11=@12=@13=@14=@15=");
    PlayStage();
    const KeshLevelAimsController& aims = *KeshLevelAimsController::Instance;
    const auto shown = [] { return Stage().Object().Find("Front/Aims/Panel/Time/Text")->Get<Label>()->Text(); };
    Swipe(MoveDirection::UP);
    const std::vector<std::vector<UIView>> covers{
        {UIView::IAP}, {UIView::Settings, UIView::Settings_Language}, {UIView::Kesh_NoItemLeft}};
    for (const std::vector<UIView>& views : covers) {
        for (const UIView view : views) {
            Screens().AddViewOnTop(view);
            Settle();
        }
        const float before = aims.timer;
        for (size_t i = 0; i < views.size(); ++i) {  // also below those that are left
            Frames(120);
            EXPECT_EQ(aims.timer, before) << View();
            Screens().Back();
            if (i + 1 < views.size()) Settle();
        }
        Frames(120);
        EXPECT_GT(aims.timer, before + 1);
        EXPECT_NE(shown().find(KeshStagePanelUI::GetTime(aims.SecondsLeft())), std::string::npos) << shown();
    }
    while (aims.SecondsLeft() > 0) Frames(1);
    Frames(1);
    EXPECT_NE(shown().find("00:00"), std::string::npos) << shown();
    EXPECT_EQ(View(), "Game") << "the last tick comes before the result";
    Frames(60);
    EXPECT_EQ(View(), "Kesh_Game_Over");
}

TEST_F(StageFlow, GemsEarnedInAStageAreSaved) {
    Serve("id=1@map=US,4@base=1,0@limit=@goal=l:9,1#0=l:5@1=@2=@3=@4=l:5@5=@6=@7=@8=@9=@10=@11=@12=@13=@14=@15=");
    PlayStage();
    const int before = PlayerData::Instance().i_coins;
    Swipe(MoveDirection::LEFT);
    const int earned = PlayerData::Instance().i_coins;
    ASSERT_GT(earned, before);
    Frame::ReportPause(true);  // also happens when the window is closed
    Frame::ReportPause(false);
    PlayerData::Instance().i_coins = 0;
    PlayerDataController::Instance->Init();
    EXPECT_EQ(PlayerData::Instance().i_coins, earned);
}

TEST_F(StageFlow, StagesUseTheirCountryAndPauseTheClassicGame) {
    Screens().Title_New();
    Settle();
    const std::string board = BoardText::Write(Session().gc_tileMap.self_tileMap);
    Screens().Game_Home();
    Settle();
    Serve("id=1@map=FR,4@base=1,0@limit=@goal=l:9,1#0=l:1@1=@2=@3=@4=@5=@6=@7=@8=@9=@10=@11=@12=@13=@14=@15=");
    PlayStage();
    EXPECT_EQ(GameController::sceneTheme, "FR");
    EXPECT_EQ(View(), "Game");
    EXPECT_TRUE(Session().IsLevelMode());
    EXPECT_EQ(Session().gc_tileMap.self_tileMap.GetTile(0, 0).level, 1);
    Stage().CloseStage();
    Settle();
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Start");
    Click(Title().btn_sp);
    Click(Title().btn_sp_cont);
    Frames(60 * 5);
    EXPECT_EQ(GameController::sceneTheme, "US");
    EXPECT_EQ(BoardText::Write(Session().gc_tileMap.self_tileMap), board);
}

// A flight replaces the session in which the card was opened.
TEST_F(StageFlow, BrokenIceIsCountedAfterAFlight) {
    Serve(
        "id=1@map=FR,4@base=1,0@limit=@goal=i:1#0=@1=@2=t:FREEZE|c:1|l:3@3=@4=@5=@6=@7=@8=@9=@10=l:3@11=@12=@13=@14=@"
        "15="
        "t:FREEZE|c:1|l:3");
    PlayStage();
    Swipe(MoveDirection::LEFT);
    Frames(60 * 2);
    const std::string& count = Panel().TargetTextureList[0]->Object().Find("Count")->Get<Label>()->Text();
    EXPECT_NE(count.find("]1["), std::string::npos) << count;
}

TEST_F(StageFlow, EveryClassicGameBeginsInTheChosenCountry) {
    Serve("id=1@map=FR,4@base=1,0@limit=@goal=l:9,1#0=l:1@1=@2=@3=@4=@5=@6=@7=@8=@9=@10=@11=@12=@13=@14=@15=");
    const std::pair<const char*, void (*)()> ways[] = {
        {"Play", [] { Click(Title().btn_sp); }},
        {"How to play", [] { Click(Title().btn_tutorial); }},
    };
    for (const auto& [name, begin] : ways) {
        PlayStage();
        ASSERT_EQ(GameController::sceneTheme, "FR");
        Stage().CloseStage();
        Settle();
        Press(Key::Escape);
        Settle();
        Session().gc_save.ResetProgress();
        ASSERT_EQ(View(), "Start");
        begin();
        Frames(60 * 5);
        EXPECT_EQ(GameController::sceneTheme, "US") << name;
        EXPECT_EQ(View(), "Game") << name;
        EXPECT_TRUE(Session().IsSingleMode()) << name;
        Screens().Game_Home();
        Settle();
    }
}

TEST_F(StageFlow, LockedWorldMapLeadsToTheCurrentStage) {
    Screens().ShowEarth(true, false, true);
    Settle();
    Kesh_Popup_2::Instance->Btn_OK();
    Frames(60 * 4);
    EXPECT_EQ(View(), "Game");
    EXPECT_TRUE(Session().IsLevelMode());
}

TEST_F(StageFlow, AClassicGameContinuesIfHeartsForTheStageAreMissing) {
    Screens().Title_New();
    Settle();
    PlayerData::Instance().i_heartCount = 0;
    PlayerData::Instance().d_nextHeartTime = TimeController::d_currentTime() + 1000;
    Screens().ShowEarth(true, false, true);
    Settle();
    Kesh_Popup_2::Instance->Btn_OK();
    Settle();
    ASSERT_EQ(View(), "Kesh_Game_Over");
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Game");
    EXPECT_TRUE(Session().IsSingleMode());
    EXPECT_TRUE(Session().AllowInput());
}

TEST_F(StageFlow, TheLockedWorldMapLeadsFromAClassicGameToAStage) {
    Screens().Title_New();
    Settle();
    const std::string board = BoardText::Write(Session().gc_tileMap.self_tileMap);
    Screens().ShowEarth(true, false, true);
    Settle();
    Kesh_Popup_2::Instance->Btn_OK();
    Frames(60 * 5);
    EXPECT_EQ(View(), "Game");
    EXPECT_TRUE(Session().IsLevelMode() && Session().AllowInput());
    EXPECT_EQ(BoardText::Write(Session().gc_save.Load().value().map), board) << "the classic game waits";
}

TEST_F(StageFlow, AFingerPointsAtAGoalWhenThePlayerIsIdle) {
    PlayStage();
    Session().StateTutorialGuide->Reset();
    Frames(60 * 16);  // two screens have a timer for this
    EXPECT_EQ(Preferences::Int("StageTutorialFingerCount"), 1);
    EXPECT_TRUE(Panel().TargetTextureList.front()->GuideFinger->IsShown());
    Swipe(MoveDirection::LEFT);
    EXPECT_FALSE(Panel().TargetTextureList.front()->GuideFinger->IsShown());
    EXPECT_EQ(Preferences::Int("StageTutorialOperateOnce"), 1);

    Frames(60 * 16);
    Hint& finger = *Panel().TargetTextureList.front()->GuideFinger;
    EXPECT_TRUE(finger.IsShown());
    const TargetTextureItem& goal = *Panel().TargetTextureList.front();
    Tap(goal);
    EXPECT_FALSE(finger.IsShown()) << "it would cover what is explained";
    Settle();
    EXPECT_EQ(View(), "Kesh_Describe");
    Tap(goal);  // now in front of the description
    Settle();
    EXPECT_EQ(View(), "Game");
}

TEST_F(StageFlow, TheLessonComesBeforeTheFirstBoard) {
    PlayerData::Instance().b_showedTutorial = false;
    PlayStage();
    EXPECT_EQ(View(), "Game");
    EXPECT_TRUE(Session().IsTutorialRunning());
    Swipe(MoveDirection::UP);
    Swipe(MoveDirection::RIGHT);
    Frames(60 * 12);  // the rule is read, and the stage opens without a touch
    EXPECT_EQ(View(), "Game");
    EXPECT_TRUE(Session().IsLevelMode() && !Session().IsTutorialRunning());
    EXPECT_EQ(Session().LevelId, 1);
    EXPECT_TRUE(Stage().isEnterStage);
}

TEST_F(StageFlow, TheLessonWaitsForAnOpenScreen) {
    PlayerData::Instance().b_showedTutorial = false;
    PlayStage();
    Swipe(MoveDirection::UP);
    Swipe(MoveDirection::RIGHT);
    Screens().AddViewOnTop(UIView::Settings);
    Frames(60 * 12);
    EXPECT_EQ(View(), "Settings");
    Screens().Back();
    Frames(60 * 8);
    EXPECT_TRUE(Session().IsLevelMode());
}

TEST_F(StageFlow, TheLessonLeadsNowhereOnceThePlayerHasGoneHome) {
    PlayerData::Instance().b_showedTutorial = false;
    PlayStage();
    Swipe(MoveDirection::UP);
    Swipe(MoveDirection::RIGHT);
    Screens().Game_Home();
    Frames(60 * 12);
    EXPECT_EQ(View(), "Start");
}

TEST_F(StageFlow, GoalsArePunctuatedLikeTheirLanguage) {
    Texts::SetLanguage("french");
    Serve("id=1@map=US,4@base=1,0@limit=t:75@goal=s:1000#0=l:1@1=@2=@3=@4=@5=@6=@7=@8=@9=@10=@11=@12=@13=@14=@15=");
    PlayStage();
    const auto text = [](std::string_view row) {
        return Stage().Object().Find("Front/Aims/Panel/" + std::string(row) + "/Text")->Get<Label>()->Text();
    };
    EXPECT_TRUE(text("Time").starts_with("Temps : ")) << text("Time");
    EXPECT_TRUE(text("Score").starts_with("Score : ")) << text("Score");
    Texts::SetLanguage("english");
}

TEST(StageTexts, LinesFitTheirLanguage) {
    const auto fit = StageInfoDescController::SpecificOperationByLanguage;
    EXPECT_EQ(fit("建造 3 座 5 级", "s.chinese"), "建造 3 座\n 5 级");
    EXPECT_EQ(fit("a b c", "korean"), "abc");
    EXPECT_EQ(fit("a b c", "german"), "a b c");
    EXPECT_EQ(KeshStagePanelUI::GetTime(75), "01:15");
    EXPECT_EQ(KeshStagePanelUI::GetTime(3600), "60:00");
}

}  // namespace
