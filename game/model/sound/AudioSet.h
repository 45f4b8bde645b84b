#pragma once

#include "engine/scene/Component.h"
#include "engine/sound/SoundClip.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class SoundSource;

// A piece of music and the name by which the game plays it.
struct AudioClass {
    std::string name;
    std::string audioClip;  // path of the clip
    void Bind(Binder& binder);
};

// Maps names to clips. The effects are the files in the folder "sounds", each loaded when it is first played; the music
// is listed in each scene, and the most recent scene's list is used. AudioController handles the playback.
//   AudioSet::playSFX("merge0");
//   AudioSet::playBGM("theme", false);     // false: continues if it is already playing
// Unknown names are logged once and play nothing.
class AudioSet : public Component {
public:
    using Clip = std::shared_ptr<const SoundClip>;
    static inline Ref<AudioSet> _Instance;
    static inline bool d_disableSFX = false;  // for developers

    // --- effects
    // Long sounds need an owner: they fade out when that object becomes inactive, for example with its screen.
    static void playSFX(std::string_view name, const SceneObject* owner = nullptr);
    static void playGenericSFX() { playSFX("sfx_genericBtn"); }
    static Routine playSFXDelayed(std::string name, float delay);  // the caller starts the routine
    static void setSFXAndPlay(std::string_view name);              // replaces the effect that was set before
    static void FadeInLoopSFX(SoundSource& source, std::string_view name);
    static void FadeOutLoopSFX(SoundSource& source);

    // --- music
    static void playBGM(std::string_view name, bool restartIfPlaying);
    static void playBGMDelayed(std::string_view name, float delay, bool restartIfPlaying);
    static void stopBGM();

    static Clip getSFX(std::string_view name);
    static Clip getBGM(std::string_view name);

    // --- muting during an advertisement; thread-safe
    static void MuteAudioSetting();
    static void ReturnAudioSetting();

    static float volume_SFX();
    static float volume_BGM();

    void OnCreate() override;
    void OnEnable() override { _Instance = this; }
    void Bind(Binder& binder) override;

private:
    using Maps = std::map<std::string, Clip, std::less<>>;
    static Maps LoadMusic(const std::vector<AudioClass>& pieces);

    std::vector<AudioClass> bgmAudioClass;
    Maps audioMaps, bgmAudioMaps;  // null: unknown, and logged
};
