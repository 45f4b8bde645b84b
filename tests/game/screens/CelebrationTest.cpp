#include "game/screens/Celebration.h"

#include "engine/draw/Camera.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/UiCamera.h"
#include "game/board/TileViewController.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/sound/AudioController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/ResultComponent.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/session/KeshLevelAimsController.h"
#include "game/themes/FestiveEvening.h"
#include "game/themes/UIGradientAnimation.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class Celebrations : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
        AudioController::OnSFX.Add(this, [this](std::shared_ptr<const SoundClip> clip) {
            if (clip->Name().starts_with("firework")) l_fireworks.push_back(clip->Name());
        });
    }
    void TearDown() override {
        AudioController::OnSFX.Remove(this);
        GameFixture::TearDown();
        ThemeController::s_theme = RulesSession::sceneTheme = "US";
    }

    static KeshStageGameComponent& Stage() { return *KeshStageGameComponent::Instance; }
    static UIGradientAnimation& Sky() { return *Screens().tileView->lights.sky; }
    static bool IsEvening() { return std::abs(Sky().current - FestiveEvening::Instance->f_moment) < 0.01f; }

    // Wins a stage whose board holds a market hall (level 9). Returns shortly after its result has opened.
    static void WinStage(int frames = 30, const std::string& board = "1,2,3,4/3,9,2,1/2,3,4,2/1,2,1,0") {
        Click(Title().btn_stage);
        Frames(60);
        PressEnter();
        Settle();
        Stage().StartStage();
        Frames(60 * 5);
        SetBoard(board);
        Screens().tileView->InitFromPlayer();
        KeshLevelAimsController::OnSucceed();
        while (View() != "Kesh_Stage") Frames(1);
        Frames(frames);
    }
    static void BreakRecord() {
        Session().gc_score.b_newHighscore = true;
        Session().Finish();
        Settle();
        Press(Key::Escape);
        ASSERT_EQ(View(), "Result");
    }
    // The levels of all buildings that are larger than usual or beside their cell.
    static std::vector<int> HighlightedLevels() {
        std::vector<int> levels;
        for (const TileViewsById::Entry& entry : Screens().tileView->d_tileViews) {
            const TileView& view = *entry.m_view;
            const float distance = (view.Object().Position() - view.trans_tile(view.x, view.y)->Position()).Length();
            if (std::abs(view.Object().LocalScale().x - 1) > 0.01f || distance > 0.001f) levels.push_back(view.i_lvl);
        }
        return levels;
    }
    std::vector<std::string> l_fireworks;  // sounds
};

TEST_F(Celebrations, EachRocketIsHeardRisingAndBursting) {
    WinStage();
    Frames(60 * 2);
    ASSERT_EQ(l_fireworks.size(), 6u);
    std::vector<std::string> bursts;
    std::ranges::copy_if(l_fireworks, std::back_inserter(bursts),
                         [](const std::string& name) { return name.find("rise") == std::string::npos; });
    ASSERT_EQ(bursts.size(), 3u);
    EXPECT_NE(bursts[0], bursts[1]);
    EXPECT_NE(bursts[1], bursts[2]);
}

TEST_F(Celebrations, SkippedRocketsDontBurst) {
    WinStage();
    Celebration* party = nullptr;
    for (Celebration* one : Stage().Object().GetAllInChildren<Celebration>()) party = one;
    ASSERT_TRUE(party);
    party->Skip();
    const size_t before = l_fireworks.size();
    EXPECT_GT(before, 0u);
    Frames(60 * 3);
    EXPECT_EQ(l_fireworks.size(), before);
}

TEST_F(Celebrations, EveningFallsAndTheHighestBuildingStepsForward) {
    WinStage();
    EXPECT_FALSE(IsEvening());
    EXPECT_TRUE(HighlightedLevels().empty());
    Frames(60 * 2);
    EXPECT_TRUE(IsEvening());
    EXPECT_EQ(HighlightedLevels(), std::vector{9});
}

TEST_F(Celebrations, ATapEndsAllMotionAndDoesNothingElse) {
    WinStage();
    const Widget& back = *Stage().Object().Find("Root/Result/Back")->Get<Widget>();
    EXPECT_EQ(back.Alpha(), 0);
    for (int tap = 0; tap < 2; ++tap) {
        Tap(*Stage().Object().Find("Root/Result/Party")->Get<Celebration>());
        EXPECT_TRUE(IsEvening());
        EXPECT_EQ(HighlightedLevels(), std::vector{9});
        EXPECT_EQ(back.Alpha(), 1);
        EXPECT_EQ(View(), "Kesh_Stage");
        EXPECT_EQ(PlayerData::Instance().i_owedGift, Session().LevelId) << "no gift was taken";
        Frames(60);
    }
}

struct EarlyTap {
    const char* s_button;
    int i_frames;  // after the result has opened
};
class EarlyTaps : public Celebrations, public testing::WithParamInterface<EarlyTap> {};
INSTANTIATE_TEST_SUITE_P(Celebrations, EarlyTaps,
                         testing::Values(EarlyTap{"White", 39}, EarlyTap{"Golden", 45}, EarlyTap{"Back", 66}));

// The presents still fly, and "Stages" hasn't appeared: a tap where they will be only skips the motion.
TEST_P(EarlyTaps, OnlySkipTheMotion) {
    WinStage(GetParam().i_frames);
    const auto& place = *Stage().Object().Find(std::string("Root/Result/") + GetParam().s_button)->Get<Collider>();
    const Vec3 middle = place.Object().PointToWorld(place.Area().Centre());
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
        Input::HandleTouch(0, phase, UiCamera::Current()->GetCamera()->WorldToScreen(middle));
    Settle();
    EXPECT_EQ(View(), "Kesh_Stage");
    EXPECT_EQ(Stage().Object().Find("Root/Result/Back")->Get<Widget>()->Alpha(), 1);
    EXPECT_EQ(PlayerData::Instance().i_owedGift, Session().LevelId) << "no gift was taken";
}

// In each corner, in tall and wide windows, with all kinds of goals.
class Corners : public Celebrations, public testing::WithParamInterface<std::tuple<Vec2, const char*>> {
protected:
    void TearDown() override {
        RulesSession::cloudLevelsConfig = {};
        Celebrations::TearDown();
    }
};
INSTANTIATE_TEST_SUITE_P(
    Celebrations, Corners,
    testing::Combine(testing::Values(Vec2{720, 1280}, Vec2{1280, 720}),
                     testing::Values("9,1,1,1/1,1,1,1/1,1,1,1/1,1,1,0", "1,1,1,9/1,1,1,1/1,1,1,1/1,1,1,0",
                                     "1,1,1,1/1,1,1,1/1,1,1,1/0,1,1,9", "1,1,1,1/1,1,1,1/1,1,1,1/9,1,1,0")));

TEST_P(Corners, NothingCoversTheBuildingThatStepsForward) {
    RulesSession::cloudLevelsConfig.levels = {{1,
                                               "id=1@map=US,4@base=1,0@limit=t:99@goal=s:1000|l:9,1#0=l:1@1=@2=@3=@4=@"
                                               "5=@6=@7=@8=@9=@10=@11=@12=@13=@14=@15="}};
    const auto& [window, board] = GetParam();
    Window::SetSize(static_cast<int>(window.x), static_cast<int>(window.y));
    WinStage(60 * 3, board);
    const auto boundsOf = [](Drawable& drawable) {
        constexpr float EDGE = 0.2f;  // of pictures is transparent
        const Rect whole = drawable.WorldBounds();
        return Rect{whole.x + EDGE * whole.width, whole.y + EDGE * whole.height, whole.width * (1 - 2 * EDGE),
                    whole.height * (1 - 2 * EDGE)};
    };
    const auto isProud = [](const TileViewsById::Entry& entry) { return entry.m_view->i_lvl == 9; };
    const auto& views = Screens().tileView->d_tileViews;
    const Rect building = boundsOf(*std::ranges::find_if(views, isProud)->m_view->spr_building);
    for (const char* part : {"Front/Aims/Panel/Time", "Front/Aims/Panel/Score", "Front/Aims/Panel/Items/Item/Plate",
                             "Root/Result/Ribbon/Plate", "Root/Result/White/Box", "Root/Result/Golden/Face/Box"}) {
        EXPECT_FALSE(boundsOf(*Stage().Object().Find(part)->Get<Widget>()).Overlaps(building)) << part;
    }
}

// Also while the animation is skipped, and after its time is up.
TEST_F(Celebrations, AnOfferedVideoIsReportedOnce) {
    AdMediationController::Instance->b_hasVideo = true;
    WinStage();
    EventRecorder::Clear();
    Tap(*Stage().Object().Find("Root/Result/Party")->Get<Celebration>());
    Frames(60 * 3);
    EXPECT_EQ(std::ranges::count_if(
                  EventRecorder::All(),
                  [](const std::string& event) { return event.find("Ostramere_rewarded") != std::string::npos; }),
              1);
}

TEST_F(Celebrations, TheNextGameHasItsOwnDayAndBoard) {
    StartGame();
    for (const int frames : {30, 75, 200}) {  // in the middle of hops, of the step forward, and at rest
        BreakRecord();
        Frames(frames);
        Click(dynamic_cast<ResultComponent*>(Screens().viewController->FindComponent("Result"))->btn_retry);
        Frames(60 * 2);
        EXPECT_EQ(View(), "Game");
        EXPECT_FALSE(IsEvening());
        EXPECT_TRUE(HighlightedLevels().empty()) << frames;
    }
}

TEST_F(Celebrations, AfterTheNightTimeGoesOn) {
    StartGame();
    const float day = Sky().current;
    BreakRecord();
    Frames(60 * 2);
    EXPECT_TRUE(IsEvening());
    Press(Key::Escape);
    Settle();
    ASSERT_EQ(View(), "Start");
    float before = Sky().current;
    for (int i = 0; i < 60 * 4; ++i) {
        Frames(1);
        const bool isMidnight = Sky().current < 1 && before > FestiveEvening::Instance->f_moment;
        EXPECT_TRUE(Sky().current >= before || isMidnight) << before << " to " << Sky().current;
        before = Sky().current;
    }
    EXPECT_NEAR(before, day, 0.5f);
}

TEST_F(Celebrations, AGameThatEndsBeforeTheNightIsFollowedByOneDay) {
    StartGame();
    for (const float evening : {2.5f, 4.9f}) {
        Sky().SetIndex(evening);
        BreakRecord();
        Frames(60 * 2);
        Click(dynamic_cast<ResultComponent*>(Screens().viewController->FindComponent("Result"))->btn_retry);
        Frames(60 * 4);
        EXPECT_NEAR(Sky().current, FestiveEvening::Instance->f_noon, 0.3f) << evening;
    }
}

TEST_F(Celebrations, AnotherCountryHasItsOwnDay) {
    StartGame();
    BreakRecord();
    Frames(60);
    ThemeController::ConfirmSwitchMap("HK", false);
    Frames(60 * 5);
    Settle();
    EXPECT_FALSE(IsEvening());
    EXPECT_TRUE(HighlightedLevels().empty());
}

}  // namespace
