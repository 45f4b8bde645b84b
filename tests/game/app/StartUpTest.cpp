#include "game/app/InitializationController.h"

#include "engine/base/Log.h"
#include "engine/data/Texts.h"
#include "engine/platform/Platform.h"
#include "game/model/economy/PriceController.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/model/shell/TimeController.h"
#include "game/session/GameController.h"
#include "tests/game/model/player/RecordFixture.h"

namespace {

class StartUp : public RecordFixture {
protected:
    // The scene is loaded and runs its first step within the next frame.
    static void Open() { Scenes::Load("first"); }
    static bool HasRecord() { return Preferences::Has("data"); }
};

TEST_F(StartUp, TakesSevenStepsInSevenFrames) {
    EventCounter<> finished(InitializationController::OnFinishedLoading);
    Clock::SetTargetFrameRate(0);
    Open();
    Frames(3);
    EXPECT_EQ(Clock::TargetFrameRate(), 0);
    Frames(1);  // step 3: the language and the frame rate
    EXPECT_EQ(Clock::TargetFrameRate(), 60);
    EXPECT_GT(Texts::Languages().size(), 1u);
    EXPECT_FALSE(HasRecord());
    Frames(1);  // step 4: the platform, then the player
    EXPECT_TRUE(HasRecord());
    EXPECT_EQ(PlatformSettings::GetCurrentPlatformInfo()->bundleID, "net.tarvik.google.VeldariaUS");
    Frames(1);
    EXPECT_EQ(finished.i_count, 0);
    Frames(1);  // step 6: the user interface is requested, but not yet loaded
    EXPECT_EQ(finished.i_count, 1);
    EXPECT_FALSE(Scenes::IsLoaded("start"));
    Frames(1);
    EXPECT_TRUE(Scenes::IsLoaded("start"));
    EXPECT_FALSE(Scenes::IsLoaded("first"));
    EXPECT_TRUE(InitializationController::Instance);  // stays alive

    Frames(10);
    EXPECT_TRUE(Scenes::IsLoaded("game_US"));
    ASSERT_TRUE(GameController::Instance);
    EXPECT_NE(GameController::Instance->m_state, GameState::Init);
    EXPECT_TRUE(TimeController::Instance->b_isAvailable);
}

TEST_F(StartUp, ContinuesWithoutAMissingController) {
    Scenes::OnLoaded.Add(+[](std::string name, LoadMode) {
        if (name == "first") PriceController::Instance->Destroy();
    });
    const int errors = Log::Count(Log::Level::Error);
    Open();
    Frames(20);
    Scenes::OnLoaded.Clear();
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);
    EXPECT_TRUE(Scenes::IsLoaded("game_US"));
}

// Ending the program can't be undone, so this runs in a process of its own.
TEST_F(StartUp, TestValuesNeverReachPlayers) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    PlatformSettings settings;
    settings.isDebug = true;
    settings.checkDebug(true);
    EXPECT_FALSE(Platform::IsEnding());
    EXPECT_EXIT(
        {
            settings.checkDebug(false);
            Open();
            Frames(20);
            std::_Exit(Platform::IsEnding() && !HasRecord() ? 0 : 1);
        },
        testing::ExitedWithCode(0), "formal build");
}

TEST_F(StartUp, TheFirstOfTwoEqualEditionsCounts) {
    auto& settings = SceneObject::Make("Platform").Add<PlatformSettings>();
    settings.platformInfo.resize(2);
    settings.platformInfo[0].urlScheme = "one";
    settings.currentBundleID = "unknown";
    settings.init();
    EXPECT_EQ(PlatformSettings::GetCurrentPlatformInfo()->urlScheme, "one");
    EXPECT_EQ(PlatformSettings::GetInAppPurchaseInfo("gems"), nullptr);
}

}  // namespace
