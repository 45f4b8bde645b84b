#include "game/model/sound/AudioController.h"
#include "game/model/sound/AudioSet.h"

#include "engine/data/Preferences.h"
#include "engine/sound/Voice.h"
#include "game/model/shell/MainThreadCall.h"
#include "tests/game/model/player/RecordFixture.h"

#include <thread>

namespace {

class AudioTest : public RecordFixture {
protected:
    static AudioController& Controller() { return *AudioController::GetInstance(); }
    static SoundSource& Music() { return *Controller().audioSource_music; }
    static SoundSource& Effects() { return *Controller().audioSource_SFX; }
    static std::shared_ptr<SoundClip> Tone(const char* name) {
        return SoundClip::Make(name, 1, 8000, std::vector<float>(80000, 0.1f));
    }
};

TEST_F(AudioTest, SettingsApplyToASingleController) {
    Preferences::SetInt("isMusicOn", 2);
    EXPECT_TRUE(Music().IsMuted());
    EXPECT_FALSE(Effects().IsMuted());  // the default without a saved value
    AudioController::ToggleMusic();
    EXPECT_FALSE(Music().IsMuted());
    EXPECT_EQ(Preferences::Int("isMusicOn"), 1);

    AudioController& first = Controller();
    SceneObject::Make("Second").Add<AudioController>();
    Frames(2);
    EXPECT_EQ(&Controller(), &first);
    EXPECT_EQ(Scenes::FindAll<AudioController>().size(), 1u);
}

TEST_F(AudioTest, RegisteredSourcesFollowTheSwitchFromTheStart) {
    Preferences::SetInt("isSoundOn", 0);
    SoundSource& source = SceneObject::Make("Wheel").Add<SoundSource>();
    AudioController::RegisterAudioSource(source, AudioType::SFX);  // creates the controller
    EXPECT_TRUE(source.IsMuted());
    AudioController::ToggleSFX();
    EXPECT_FALSE(source.IsMuted());
}

TEST_F(AudioTest, EqualSoundsInOneFramePlayOnce) {
    const auto ice = Tone("ice"), gap = Tone("gap");
    const size_t before = Voice::All().size();
    for (size_t frame = 1; frame <= 2; ++frame) {
        for (const auto& clip : {ice, gap, ice, gap}) AudioController::PlayOneShot(clip);
        EXPECT_EQ(Voice::All().size() - before, 2 * frame);
        Frames(1);
    }
}

TEST_F(AudioTest, VideosMuteTheGameFromAnyThread) {
    SceneObject::Make("Shell").Add<MainThreadCall>();
    AudioController::ToggleSFX();
    Music().SetVolume(0.3f);
    std::thread(AudioSet::MuteAudioSetting).join();
    Frames(1);
    EXPECT_EQ(Music().Volume(), 0);
    std::thread(AudioSet::ReturnAudioSetting).join();
    Frames(1);
    EXPECT_EQ(Music().Volume(), 0.5f);
    EXPECT_EQ(Effects().Volume(), 1);
    EXPECT_TRUE(Effects().IsMuted());  // the player's choice is kept
    AudioController::ToggleSFX();
}

TEST_F(AudioTest, MusicFadesInAndContinuesIfTheNameIsTheSame) {
    Controller();
    AudioController::FadeInMusic(Tone("a"));
    Frames(20);
    EXPECT_NEAR(Music().Volume(), 0.25f, 0.01f);
    Frames(22);
    EXPECT_EQ(Music().Volume(), 0.5f);

    const auto playing = Music().Clip();
    AudioController::PlayMusic(Tone("a"), false);  // another clip with the same name
    EXPECT_EQ(Music().Clip(), playing);
    AudioController::PlayMusic(Tone("a"), true);
    EXPECT_NE(Music().Clip(), playing);
    AudioController::FadeOutMusic();
    Frames(60);
    EXPECT_EQ(Music().Volume(), 0);
}

TEST_F(AudioTest, ALoopAsDenseAsItsCurve) {
    EXPECT_EQ(AudioController::GetSamplesPlaybackTimeFromCurve(Curve(), 2, 4, 0.25f),
              (std::vector<float>{0.5f, 1, 1.5f, 2}));
    EXPECT_TRUE(AudioController::GetSamplesPlaybackTimeFromCurve(Curve(), 2, 4, 0).empty());
    const auto loop = AudioController::CreateLoopingAudioClipFromCurve(2, 4, *Tone("t"), Curve(), nullptr, 0);
    EXPECT_EQ(loop->FrameCount(), 12 * 8000);
    AudioSet::setSFXAndPlay("nowhere");
}

}  // namespace
