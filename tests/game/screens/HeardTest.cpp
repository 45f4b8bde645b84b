// Records the sound output while the game is played.

#include "engine/sound/SoundOutput.h"
#include "engine/sound/Voice.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/player/GameUtils.h"
#include "game/model/sound/AudioController.h"
#include "game/screens/ads/clips/ClipCover.h"
#include "game/screens/ads/clips/films/FilmPlayer.h"
#include "game/screens/ads/clips/films/Films.h"
#include "game/screens/economy/UfoController.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class HeardTest : public GameFixture {
protected:
    void SetUp() override {
        SoundOutput::Close();  // reopened by SetUp with the manual clock
        GameFixture::SetUp();
        SoundOutput::SetRecording(true);
    }
    void TearDown() override {
        if (!AudioController::IsMusicOn) AudioController::ToggleMusic();
        if (!AudioController::IsSoundOn) AudioController::ToggleSFX();
        GameFixture::TearDown();
        SoundOutput::SetRecording(false);
        SoundOutput::Close();
    }

    static float LoudestSample() {
        float loudest = 0;
        for (const float sample : SoundOutput::TakeRecorded()) loudest = std::max(loudest, std::abs(sample));
        return loudest;
    }
    static bool IsHeard(std::string_view clip) {
        return std::ranges::any_of(Voice::All(), [clip](const Voice* voice) {
            const SoundSource& source = voice->Source();
            return !voice->IsDone() && voice->Clip().Name() == clip && !source.IsMuted() && source.Volume() > 0;
        });
    }
    static bool IsHeardWithin(float seconds, std::string_view clip) {
        for (int i = 0; i < int(60 * seconds) && !IsHeard(clip); ++i) Frames(1);
        return IsHeard(clip);
    }
    static void WatchFilm() {
        ShowFilm(*FindFilmInfo("cloud_inn"), {});
        Frames(60 * 3);
        Scenes::FindFirst<ClipCover>()->Object().GetInChildren<FilmPlayer>()->Touch({0, 0});
        for (int i = 0; i < 60 * 20 && Frame::IsCovered(); ++i) Frames(1);
        ASSERT_FALSE(Frame::IsCovered());
    }
    static void TurnWheel() {
        UfoController::Instance->ShowSpecialWheel(UFOReward::gem_30);
        Settle();
        PressEnter();
        Frames(60 * 8);
    }
};

TEST_F(HeardTest, SilentWhenMusicAndEffectsAreOff) {
    StartGame();
    const auto play = [] {
        WatchFilm();
        UfoController::Instance->ShowUFO();
        Frames(60);
        TurnWheel();
    };
    play();
    EXPECT_GT(LoudestSample(), 0.1f);

    AudioController::ToggleMusic();
    AudioController::ToggleSFX();
    Frames(6);        // the volume fades
    LoudestSample();  // discards what was recorded until now
    play();
    EXPECT_EQ(LoudestSample(), 0);
}

TEST_F(HeardTest, ImportantMomentsArentSilent) {
    StartGame();
    CreateEventInfo stone;
    stone.Init("stone", 3, 3, GameUtils::TileTypeStoneToLvl(3), CreateType::Pass, -1);
    GameController::OnCreate(CreateEvent{{stone}});
    EXPECT_TRUE(IsHeard("appear_block"));

    AdMediationController::Instance->b_hasVideo = true;
    Screens().Shop_WatchAD();
    EXPECT_TRUE(IsHeardWithin(1, "got_new_item"));
    PressEnterLater();
    Settle();

    SetBoard("1,2,3,4/3,1,2,1/2,3,4,2/1,2,1,3");  // no move is possible
    Screens().tileView->InitFromPlayer();
    EXPECT_TRUE(IsHeardWithin(5, "no_moves"));
    Session().Finish();
    EXPECT_TRUE(IsHeardWithin(1, "game_over"));
}

TEST_F(HeardTest, TheUfoIsSilentBelowOtherScreens) {
    StartGame();
    UfoController::Instance->ShowUFO();
    Frames(60);
    EXPECT_TRUE(IsHeard("ufo"));
    Screens().AddViewOnTop(UIView::IAP);
    Settle();
    EXPECT_FALSE(IsHeard("ufo"));
    Press(Key::Escape);
    Settle();
    EXPECT_TRUE(IsHeard("ufo"));
}

TEST_F(HeardTest, ObstaclesThatAppearTogetherSoundOnce) {
    struct Case {
        int i_stage;
        const char* s_clip;
    };
    for (const Case& one : {Case{7, "appear_ice"}, Case{32, "appear_gap"}}) {  // early stages with several of them
        SCOPED_TRACE(one.i_stage);
        SkipTutorials();
        Session().SetGameMode(GameMode::Level);
        ASSERT_TRUE(Session().LoadLevelData(one.i_stage));
        KeshStageGameComponent::Instance->EnterStage(one.i_stage);
        Settle();
        KeshStageGameComponent::Instance->StartStage();
        const auto isPlaying = [&one](const Voice* voice) {
            return !voice->IsDone() && voice->Clip().Name() == one.s_clip;
        };
        std::ptrdiff_t most = 0;
        for (int i = 0; i < 60 * 4; ++i) {
            Frames(1);
            most = std::max(most, std::ranges::count_if(Voice::All(), isPlaying));
        }
        EXPECT_EQ(most, 1);
        Relaunch();
    }
}

}  // namespace
