#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/sound/SoundSource.h"

#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

enum class AudioType { BGM, SFX };

// The one object that is heard: a source for music, one for effects, and the player's two switches, kept
// in the preferences "isMusicOn" and "isSoundOn". Made from "prefab/audioController" when first needed;
// it outlives every scene.
//
// Switches mute sources and leave their volume alone; advertisements and fades change the volume alone.
// Registered sources of other components follow both. An effect that is requested several times within one frame
// is played once: four blocks that appear together are not four times as loud.
class AudioController : public Component {
public:
    using Clip = std::shared_ptr<const SoundClip>;

    static inline Ref<AudioController> _Instance;
    static AudioController* GetInstance();  // none only when its template is missing

    // --- the two switches
    static inline bool IsMusicOn = true, IsSoundOn = true;
    static inline Event<> OnToggleMusic{"AudioController.OnToggleMusic"};
    static inline Event<> OnToggleSFX{"AudioController.OnToggleSFX"};
    static void ToggleMusic();
    static void ToggleSFX();
    static void MuteMusic(bool f);
    static void TurnSoundOn();  // stored for the next start
    static void TurnSoundOff();

    static void RegisterAudioSource(SoundSource& source, AudioType type);
    static void RemoveAudioSource(SoundSource& source, AudioType type);

    // --- silence for a while; from any thread
    static void TempMuteBGM(bool _b);
    static void TempMuteSFX(bool _b);

    // --- music; pieces are told apart by their clip's name. By name: as this object lists them
    static void PlayMusic();  // at its usual volume again
    static void PlayMusic(Clip clip, bool restartIfPlaying) { PlayMusicDelayed(std::move(clip), 0, restartIfPlaying); }
    static void PlayMusic(Clip clip, SoundSource* source);
    static void PlayMusic(std::string_view name);
    static void PlayMusic(std::string_view name, SoundSource* source) { PlayMusicDelayed(name, 0, source); }
    static void PlayMusicDelayed(Clip clip, float delay, bool restartIfPlaying);
    static void PlayMusicDelayed(std::string_view name, float delay);  // from any thread
    static void PlayMusicDelayed(std::string_view name, float delay, SoundSource* source);
    static void StopMusic();
    static void StopMusic(SoundSource& source) { source.Stop(); }

    // --- effects, over each other
    static inline Event<std::shared_ptr<const SoundClip>> OnSFX;
    static void PlayOneShot(Clip clip);
    static void PlayOneShot(Clip clip, float volume);
    static void PlayOneShot(SoundSource& source, Clip clip);
    static void PlayOneShot(std::string_view name);
    static void PlayOneShot(std::string_view name, SoundSource* source);
    static void PlayDelayed(float delay, Clip clip);
    static void PlayDelayed(float delay, std::string_view name);
    static void PlayLoopSFX(Clip clip, SoundSource& source);
    static void PlayClipAtPoint(Clip clip, Vec3 position);
    static void PlayClipAtPoint(Clip clip, Vec3 position, float volume);

    // --- fades, 0.75 of full volume a second
    static void FadeInLoopSFX(SoundSource& source, Clip clip);
    static void FadeOutLoopSFX(SoundSource& source);
    static void FadeInMusic(Clip clip);  // replaces what plays at once
    static void FadeInMusic(SoundSource& source, Clip clip);
    static void FadeOutMusic();
    static void FadeOutMusic(SoundSource& source);

    // --- a loop made of many starts of one clip, as dense as a curve rises (AudioLoop.cpp)
    static Clip CreateLoopingAudioClipFromCurve(float _playbackTime, int _loopTimes, const SoundClip& _sourceClip,
                                                const Curve& _curve, const Curve* _fadingCurve, float _lowestVolume);
    static std::vector<float> GetSamplesPlaybackTimeFromCurve(const Curve& curve, float actualTime, int count,
                                                              float step);
    static void MixSamplesAtTime(int channels, int frequency, std::span<float> output, std::span<const float> source,
                                 float time, const Curve* fade, float totalTime, float lowestVolume);

    Ref<SoundSource> audioSource_music, audioSource_SFX;
    float _defaultBGM = 1, _defaultSFX = 1;  // as the object was made

    void OnCreate() override;
    void OnDestroy() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    struct AudioProfile {
        std::string name, clip;
        void Bind(Binder& binder);
    };
    using Sources = std::vector<Ref<SoundSource>>;
    using Clips = std::map<std::string, Clip, std::less<>>;

    static Clips Load(const std::vector<AudioProfile>& profiles, const char* kind);
    static Clip Find(const Clips& clips, const char* kind, std::string_view name);
    static void ApplyMusicSwitch(SoundSource& source) { source.SetMuted(!IsMusicOn); }
    static void ApplySFXSwitch(SoundSource& source) { source.SetMuted(!IsSoundOn); }
    template <class Action>
    void ForEachMusic(Action action);
    template <class Action>
    void ForEachSFX(Action action);
    static void StartMusic(SoundSource& source, Clip clip, float delay);
    static void Shoot(SoundSource& source, Clip clip, float volume);
    bool IsPlayedInThisFrame(const Clip& clip);  // counts as played from then on
    static void Fade(Sources& sources, float target);

    std::vector<AudioProfile> musics, SFXs;
    Clips _dict_bgm, _dict_sfx;
    Sources _l_audioSourceSFX, _l_audioSourceBGM;
    Sources list_fadingInAudioSource, list_fadingOutAudioSource;
    Sources list_fadingInBGMAudioSource, list_fadingOutBGMAudioSource;
    std::vector<Clip> l_playedInFrame;  // one-shots of the frame i_playedFrame
    int i_playedFrame = -1;
};
