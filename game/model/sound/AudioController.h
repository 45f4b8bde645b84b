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

// Central audio output: one source for music, one for effects, and the player's two switches, stored in the preferences
// "isMusicOn" and "isSoundOn". Created from "prefab/audioController" on first use; survives scene changes.
//
// Switches only mute the sources; advertisements and fades only change the volume. Registered sources of other
// components follow both. An effect requested several times within a frame is played once: otherwise four blocks that
// appear together would be four times as loud.
class AudioController : public Component {
public:
    using Clip = std::shared_ptr<const SoundClip>;

    static inline Ref<AudioController> _Instance;
    static AudioController* GetInstance();  // null only if its template is missing

    // --- switches
    static inline bool IsMusicOn = true, IsSoundOn = true;
    static inline Event<> OnToggleMusic{"AudioController.OnToggleMusic"};
    static inline Event<> OnToggleSFX{"AudioController.OnToggleSFX"};
    static void ToggleMusic();
    static void ToggleSFX();
    static void MuteMusic(bool f);
    static void TurnSoundOn();  // only stored, for the next start
    static void TurnSoundOff();

    static void RegisterAudioSource(SoundSource& source, AudioType type);
    static void RemoveAudioSource(SoundSource& source, AudioType type);

    // --- temporary muting; thread-safe
    static void TempMuteBGM(bool _b);
    static void TempMuteSFX(bool _b);

    // --- music. Pieces are identified by the name of their clip; overloads with a name search this object's list
    static void PlayMusic();  // resumes at the normal volume
    static void PlayMusic(Clip clip, bool restartIfPlaying) { PlayMusicDelayed(std::move(clip), 0, restartIfPlaying); }
    static void PlayMusic(Clip clip, SoundSource* source);
    static void PlayMusic(std::string_view name);
    static void PlayMusic(std::string_view name, SoundSource* source) { PlayMusicDelayed(name, 0, source); }
    static void PlayMusicDelayed(Clip clip, float delay, bool restartIfPlaying);
    static void PlayMusicDelayed(std::string_view name, float delay);  // thread-safe
    static void PlayMusicDelayed(std::string_view name, float delay, SoundSource* source);
    static void StopMusic();
    static void StopMusic(SoundSource& source) { source.Stop(); }

    // --- effects; several can play at once
    static inline Event<std::shared_ptr<const SoundClip>> OnSFX;
    static void PlayOneShot(Clip clip, const SceneObject* owner = nullptr);  // fades out when the owner disappears
    static void PlayOneShot(Clip clip, float volume);
    static void PlayOneShot(SoundSource& source, Clip clip);
    static void PlayOneShot(std::string_view name);
    static void PlayOneShot(std::string_view name, SoundSource* source);
    static void PlayDelayed(float delay, Clip clip);
    static void PlayDelayed(float delay, std::string_view name);
    static void PlayLoopSFX(Clip clip, SoundSource& source);
    static void PlayClipAtPoint(Clip clip, Vec3 position);
    static void PlayClipAtPoint(Clip clip, Vec3 position, float volume);

    // --- fades, at 0.75 of the full volume per second
    static void FadeInLoopSFX(SoundSource& source, Clip clip);
    static void FadeOutLoopSFX(SoundSource& source);
    static void FadeInMusic(Clip clip);  // the current music fades out meanwhile
    static void FadeInMusic(SoundSource& source, Clip clip);
    static void FadeOutMusic();
    static void FadeOutMusic(SoundSource& source);

    // --- one clip that contains many repetitions of another, distributed along a curve (AudioLoop.cpp)
    static Clip CreateLoopingAudioClipFromCurve(float _playbackTime, int _loopTimes, const SoundClip& _sourceClip,
                                                const Curve& _curve, const Curve* _fadingCurve, float _lowestVolume);
    static std::vector<float> GetSamplesPlaybackTimeFromCurve(const Curve& curve, float actualTime, int count,
                                                              float step);
    static void MixSamplesAtTime(int channels, int frequency, std::span<float> output, std::span<const float> source,
                                 float time, const Curve* fade, float totalTime, float lowestVolume);

    Ref<SoundSource> audioSource_music, audioSource_SFX;
    float _defaultBGM = 1, _defaultSFX = 1;  // initial volumes of the sources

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
    static void PlayClip(SoundSource& source, Clip clip, float volume, const SceneObject* owner = nullptr);
    bool IsPlayedInThisFrame(const Clip& clip);  // also marks the clip as played
    static void Fade(Sources& sources, float target);

    std::vector<AudioProfile> musics, SFXs;
    Clips _dict_bgm, _dict_sfx;
    Sources _l_audioSourceSFX, _l_audioSourceBGM;
    Sources list_fadingInAudioSource, list_fadingOutAudioSource;
    Sources list_fadingInBGMAudioSource, list_fadingOutBGMAudioSource;
    std::vector<Clip> l_playedInFrame;  // one-shots of the frame i_playedFrame
    int i_playedFrame = -1;
};
