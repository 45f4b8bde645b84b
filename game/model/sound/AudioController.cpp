/*
 * Plays music and sound effects through one persistent controller with a source for each kind,
 * plus sources that other objects register. The static functions fetch the controller, often
 * creating it on demand, pass the source through the switch for its kind, and then set clip and
 * volume. The volumes found at creation are the normal levels and the targets of fades. Fades only
 * put sources into lists; OnLateFrame moves their volumes step by step. Both switches are kept in
 * the preferences and work without a controller.
 */
#include "game/model/sound/AudioController.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "engine/data/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "game/model/shell/Callback.h"

REGISTER_COMPONENT(AudioController);

namespace {

constexpr const char *MUSIC_KEY = "isMusicOn", *SOUND_KEY = "isSoundOn";

template <class Sources>
bool Contains(const Sources& sources, const SoundSource& source) {
    return std::ranges::any_of(sources, [&source](const auto& one) { return one.Get() == &source; });
}
template <class Sources>
void Drop(Sources& sources, const SoundSource& source) {
    std::erase_if(sources, [&source](const auto& one) { return one.Get() == &source; });
}
// Compares names rather than objects, so a clip loaded a second time still counts as the same
// piece.
bool Holds(const SoundSource& source, const SoundClip& clip) {
    return source.Clip() && source.Clip()->Name() == clip.Name();
}

}  // namespace

// --- life cycle

void AudioController::AudioProfile::Bind(Binder& binder) {
    FIELD(name);
    FIELD(clip);
}

void AudioController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(audioSource_music);
    FIELD(audioSource_SFX);
    FIELD(musics);
    FIELD(SFXs);
}

// Returns _Instance rather than the new object, because OnCreate sets it. The result is null if
// the prefab can't be made, so callers have to check it.
AudioController* AudioController::GetInstance() {
    if (!_Instance) {
        SceneObject* made = Template::MakeFrom("prefab/audioController");
        if (made) Scenes::MakePersistent(*made);
    }
    return _Instance;
}

void AudioController::OnCreate() {
    // A second controller leaves before it touches the switches or lists; OnDestroy likewise
    // clears _Instance only for the registered one.
    if (_Instance && _Instance != this) {
        Log::Warning("More than one audio controller; destroying this one.");
        return Object().Destroy();
    }
    _Instance = this;
    // A missing preference counts as on.
    IsMusicOn = Preferences::Int(MUSIC_KEY, 1) == 1;
    IsSoundOn = Preferences::Int(SOUND_KEY, 1) == 1;
    // Must be read before anything plays or fades, since those change the sources' volumes and the
    // normal level would be lost.
    if (audioSource_music) _defaultBGM = audioSource_music->Volume();
    if (audioSource_SFX) _defaultSFX = audioSource_SFX->Volume();
    _dict_bgm = Load(musics, "bgm");
    _dict_sfx = Load(SFXs, "sfx");
    ForEachMusic(ApplyMusicSwitch);
    ForEachSFX(ApplySFXSwitch);
}

void AudioController::OnDestroy() {
    if (_Instance == this) _Instance = nullptr;
}

AudioController::Clips AudioController::Load(const std::vector<AudioProfile>& profiles, const char* kind) {
    Clips clips;
    for (size_t i = 0; i < profiles.size(); ++i) {
        const std::string& name = profiles[i].name;
        // The first entry with a name wins; later ones are logged with their position and ignored.
        if (!clips.contains(name))
            clips[name] = Resources::Load<SoundClip>(profiles[i].clip);
        else
            Log::Warning("Duplicated {}: {}({})", kind, name, i);
    }
    return clips;
}

// An unknown name is only logged, and callers then play nothing.
AudioController::Clip AudioController::Find(const Clips& clips, const char* kind, std::string_view name) {
    const auto found = clips.find(name);
    if (found != clips.end()) return found->second;
    Log::Warning("No current {}: {}", kind, name);
    return nullptr;
}

// Visits the controller's own source, then the registered ones. References whose source has been
// destroyed are skipped here and removed at the next registration.
template <class Action>
void AudioController::ForEachMusic(Action action) {
    if (audioSource_music) action(*audioSource_music);
    for (const Ref<SoundSource>& source : _l_audioSourceBGM) {
        if (source) action(*source);
    }
}
template <class Action>
void AudioController::ForEachSFX(Action action) {
    if (audioSource_SFX) action(*audioSource_SFX);
    for (const Ref<SoundSource>& source : _l_audioSourceSFX) {
        if (source) action(*source);
    }
}

// --- music and sound switches

void AudioController::ToggleMusic() {
    // Passing the current state flips it: music that is on gets muted. Listeners are called after
    // the sources have changed, while ToggleSFX calls them before.
    MuteMusic(IsMusicOn);
    OnToggleMusic();
}

void AudioController::MuteMusic(bool f) {
    Preferences::SetInt(MUSIC_KEY, f ? 0 : 1);
    IsMusicOn = !f;
    // Without a controller only the flag and the preference change; OnCreate applies the
    // preference later.
    if (_Instance) _Instance->ForEachMusic(ApplyMusicSwitch);
}

void AudioController::ToggleSFX() {
    IsSoundOn = !IsSoundOn;
    Preferences::SetInt(SOUND_KEY, IsSoundOn ? 1 : 0);
    OnToggleSFX();
    if (_Instance) _Instance->ForEachSFX(ApplySFXSwitch);
}

void AudioController::TurnSoundOn() { Preferences::SetInt(SOUND_KEY, 1); }
void AudioController::TurnSoundOff() { Preferences::SetInt(SOUND_KEY, 0); }

// May create the controller, whereas RemoveAudioSource does not, so that cleanup doesn't bring one
// back.
void AudioController::RegisterAudioSource(SoundSource& source, AudioType type) {
    AudioController* me = GetInstance();
    if (!me) return;
    const bool isMusic = type == AudioType::BGM;
    // Done before the check for duplicates, so a source registered twice still gets the current
    // switch.
    isMusic ? ApplyMusicSwitch(source) : ApplySFXSwitch(source);
    Sources& sources = isMusic ? me->_l_audioSourceBGM : me->_l_audioSourceSFX;
    // Drops destroyed sources here, so the list doesn't keep growing as objects come and go.
    std::erase_if(sources, [](const Ref<SoundSource>& known) { return !known; });
    if (!Contains(sources, source)) return sources.push_back(&source);
    Log::Warning("Owned {} audio Source: {}", isMusic ? "bgm" : "sfx", source.Object().Path());
}

void AudioController::RemoveAudioSource(SoundSource& source, AudioType type) {
    if (!_Instance) return;
    const bool isMusic = type == AudioType::BGM;
    Sources& sources = isMusic ? _Instance->_l_audioSourceBGM : _Instance->_l_audioSourceSFX;
    if (Contains(sources, source)) return Drop(sources, source);
    Log::Warning("dun have {} audio Source: {}", isMusic ? "bgm" : "sfx", source.Object().Path());
}

// Sets fixed volumes, regardless of the sources' initial ones.
void AudioController::TempMuteBGM(bool _b) {
    Tarvik::Utils::Callback(
        [](bool mute) {
            // Looks up the controller when the callback runs. The saved switch and IsMusicOn
            // aren't touched.
            if (_Instance) _Instance->ForEachMusic([mute](SoundSource& source) { source.SetVolume(mute ? 0 : 0.5f); });
        },
        _b);
}
void AudioController::TempMuteSFX(bool _b) {
    Tarvik::Utils::Callback(
        [](bool mute) {
            if (_Instance) _Instance->ForEachSFX([mute](SoundSource& source) { source.SetVolume(mute ? 0 : 1); });
        },
        _b);
}

// --- music

void AudioController::StartMusic(SoundSource& source, Clip clip, float delay) {
    ApplyMusicSwitch(source);
    source.SetClip(std::move(clip));
    source.SetLoop(true);
    source.Play(delay);
}

void AudioController::PlayMusicDelayed(Clip clip, float delay, bool restartIfPlaying) {
    AudioController* me = GetInstance();
    if (!me || !me->audioSource_music || !clip) return;
    SoundSource& source = *me->audioSource_music;
    // Set even if the piece just continues, which brings it back from a lowered volume.
    source.SetVolume(me->_defaultBGM);
    if (restartIfPlaying || !Holds(source, *clip)) StartMusic(source, std::move(clip), delay);
}

void AudioController::PlayMusic() {
    AudioController* me = GetInstance();
    if (me && me->audioSource_music) PlayMusic(me->audioSource_music->Clip(), false);
}

void AudioController::PlayMusic(Clip clip, SoundSource* source) {
    if (source) StartMusic(*source, std::move(clip), 0);
}

void AudioController::PlayMusic(std::string_view name) {
    AudioController* me = GetInstance();
    if (me && me->audioSource_music) PlayMusicDelayed(name, 0, me->audioSource_music);
}

void AudioController::PlayMusicDelayed(std::string_view name, float delay) {
    Tarvik::Utils::Callback(
        [](const std::string& music, float seconds) {
            AudioController* me = GetInstance();
            if (me && me->audioSource_music) PlayMusicDelayed(music, seconds, me->audioSource_music);
        },
        std::string(name), delay);
}

void AudioController::PlayMusicDelayed(std::string_view name, float delay, SoundSource* source) {
    AudioController* me = GetInstance();
    if (!source) return Log::Warning("No audio source to use when calling playMusic with AudioSourceFunction");
    Clip clip = me ? Find(me->_dict_bgm, "bgm", name) : nullptr;
    // A source that already holds the clip is left alone, so asking for the same piece again
    // doesn't restart it. Unlike the variant that takes a clip, this one doesn't set the default
    // volume itself.
    if (clip && !Holds(*source, *clip)) StartMusic(*source, std::move(clip), delay);
}

void AudioController::StopMusic() {
    AudioController* me = GetInstance();
    if (me && me->audioSource_music) me->audioSource_music->Stop();
}

// --- effects

bool AudioController::IsPlayedInThisFrame(const Clip& clip) {
    // Stores the current frame and compares the previous one with it; a new frame empties the
    // list. If a clip is asked for twice in frame 100, the second call returns true; in frame 101
    // it may play again. The list is shared by all sources.
    if (std::exchange(i_playedFrame, Clock::FrameCount()) != Clock::FrameCount()) l_playedInFrame.clear();
    if (std::ranges::find(l_playedInFrame, clip) != l_playedInFrame.end()) return true;
    l_playedInFrame.push_back(clip);
    return false;
}

// Needs an existing controller, which the callers make sure of. Equal clips in one frame are
// played once, so they don't add up to a louder sound, but OnSFX is raised for each request.
void AudioController::PlayClip(SoundSource& source, Clip clip, float volume, const SceneObject* owner) {
    ApplySFXSwitch(source);
    source.SetVolume(volume);
    if (!_Instance->IsPlayedInThisFrame(clip)) source.PlayOneShot(clip, owner);
    OnSFX(std::move(clip));
}

void AudioController::PlayOneShot(Clip clip, const SceneObject* owner) {
    AudioController* me = GetInstance();
    if (me && me->audioSource_SFX) PlayClip(*me->audioSource_SFX, std::move(clip), me->_defaultSFX, owner);
}
void AudioController::PlayOneShot(Clip clip, float volume) {
    AudioController* me = GetInstance();
    if (me && me->audioSource_SFX) PlayClip(*me->audioSource_SFX, std::move(clip), volume);
}
void AudioController::PlayOneShot(SoundSource& source, Clip clip) {
    if (const AudioController* me = GetInstance()) PlayClip(source, std::move(clip), me->_defaultSFX);
}

void AudioController::PlayOneShot(std::string_view name) {
    AudioController* me = GetInstance();
    if (me && me->audioSource_SFX) PlayOneShot(name, me->audioSource_SFX);
}
void AudioController::PlayOneShot(std::string_view name, SoundSource* source) {
    AudioController* me = GetInstance();
    // Checked even if there is no controller, so a missing source is logged either way.
    if (!source) return Log::Warning("No audio source to use when calling play one shot sfx with AudioSourceFunction");
    Clip clip = me ? Find(me->_dict_sfx, "sfx", name) : nullptr;
    if (clip) PlayOneShot(*source, std::move(clip));
}

void AudioController::PlayDelayed(float delay, Clip clip) {
    AudioController* me = GetInstance();
    if (!me || !me->audioSource_SFX || !clip) return;
    SoundSource& source = *me->audioSource_SFX;
    ApplySFXSwitch(source);
    source.SetVolume(me->_defaultSFX);
    // Puts the clip into the shared source, so a later delayed effect replaces it. The frame check
    // of PlayClip isn't used here.
    source.SetClip(clip);
    source.Play(delay);
    OnSFX(std::move(clip));
}
void AudioController::PlayDelayed(float delay, std::string_view name) {
    AudioController* me = GetInstance();
    if (Clip clip = me ? Find(me->_dict_sfx, "sfx", name) : nullptr) PlayDelayed(delay, std::move(clip));
}

void AudioController::PlayLoopSFX(Clip clip, SoundSource& source) {
    ApplySFXSwitch(source);
    source.SetClip(std::move(clip));
    source.Play();
}

void AudioController::PlayClipAtPoint(Clip clip, Vec3 position) {
    // Needs the controller for its default volume, but doesn't create one.
    if (_Instance) PlayClipAtPoint(std::move(clip), position, _Instance->_defaultSFX);
}
void AudioController::PlayClipAtPoint(Clip clip, Vec3 position, float volume) {
    // There is no source here to pass through the switch, so the flag is checked directly. OnSFX
    // isn't raised.
    if (IsSoundOn) SoundSource::PlayAt(std::move(clip), position, volume);
}

// --- fades

void AudioController::FadeInLoopSFX(SoundSource& source, Clip clip) {
    ApplySFXSwitch(source);
    // A source already fading in goes on from its present volume instead of starting again at 0.
    if (!_Instance || !clip || Contains(_Instance->list_fadingInAudioSource, source)) return;
    // A source must not be in both lists, or the two fades would pull its volume in opposite
    // directions each frame.
    Drop(_Instance->list_fadingOutAudioSource, source);
    _Instance->list_fadingInAudioSource.push_back(&source);
    source.SetClip(std::move(clip));
    // Silent before Play, so the loop doesn't start with a burst at the old volume.
    source.SetVolume(0);
    source.SetLoop(true);
    source.Play();
}

// Only lowers the volume: the source isn't stopped and keeps playing at 0.
void AudioController::FadeOutLoopSFX(SoundSource& source) {
    ApplySFXSwitch(source);
    if (!_Instance || Contains(_Instance->list_fadingOutAudioSource, source)) return;
    Drop(_Instance->list_fadingInAudioSource, source);
    _Instance->list_fadingOutAudioSource.push_back(&source);
}

void AudioController::FadeInMusic(Clip clip) {
    if (_Instance && _Instance->audioSource_music) FadeInMusic(*_Instance->audioSource_music, std::move(clip));
}
void AudioController::FadeInMusic(SoundSource& source, Clip clip) {
    if (!_Instance) return;
    ApplyMusicSwitch(source);
    // The same piece is left alone unless it is fading out; in that case it starts again from 0.
    if (source.Clip() == clip && !Contains(_Instance->list_fadingOutBGMAudioSource, source)) return;
    // A different piece may arrive while the source is still fading in; without this it would be
    // listed twice and fade at double speed.
    Drop(_Instance->list_fadingInBGMAudioSource, source);
    Drop(_Instance->list_fadingOutBGMAudioSource, source);
    _Instance->list_fadingInBGMAudioSource.push_back(&source);
    source.SetClip(clip);  // before the volume changes, which would cut off the previous piece
    source.SetVolume(0);
    StartMusic(source, std::move(clip), 0);
}

void AudioController::FadeOutMusic() {
    if (_Instance && _Instance->audioSource_music) FadeOutMusic(*_Instance->audioSource_music);
}
void AudioController::FadeOutMusic(SoundSource& source) {
    if (!_Instance) return;
    ApplyMusicSwitch(source);
    if (Contains(_Instance->list_fadingOutBGMAudioSource, source)) return;
    // Fading out takes over from the current volume, even halfway through a fade in.
    Drop(_Instance->list_fadingInBGMAudioSource, source);
    _Instance->list_fadingOutBGMAudioSource.push_back(&source);
}

// A source stays in the list until a frame finds it at its target volume.
void AudioController::Fade(Sources& sources, float target) {
    constexpr float FADE_SPEED = 0.75f;
    // Scaled by the frame time, so fades last equally long at any frame rate. A frame of 0.02
    // seconds moves the volume by 0.015, so 0 to 0.6 takes 40 frames or 0.8 seconds.
    const float step = FADE_SPEED * Clock::FrameTime();
    std::erase_if(sources, [target, step](const Ref<SoundSource>& source) {
        if (!source || source->Volume() == target) return true;
        const float way = target - source->Volume();
        // The last step lands exactly on the target: from 0.01 towards 0 with a step of 0.015 it
        // sets 0. Otherwise the volume would swing around the target and the test for equality
        // might not succeed.
        source->SetVolume(std::abs(way) <= step ? target : source->Volume() + std::copysign(step, way));
        return false;
    });
}

// Each kind of source returns to its own normal level, while both fade-outs end at 0.
void AudioController::OnLateFrame() {
    Fade(list_fadingInAudioSource, _defaultSFX);
    Fade(list_fadingOutAudioSource, 0);
    Fade(list_fadingInBGMAudioSource, _defaultBGM);
    Fade(list_fadingOutBGMAudioSource, 0);
}
