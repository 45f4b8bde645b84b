/*
 * Resolves names to clips and hands the clips to AudioController. Music names come from the
 * scene's list, which OnCreate loads as a whole, while an effect is loaded from its file on first
 * request and then kept. The static methods work on the maps of the instance that was enabled
 * last; without one, both lookups return null and nothing is played. Names that failed stay in the
 * maps as null clips, so every caller has to test the clip it gets.
 */
#include "game/model/sound/AudioSet.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "game/model/sound/AudioController.h"

REGISTER_COMPONENT(AudioSet);

void AudioClass::Bind(Binder& binder) {
    FIELD(name);
    FIELD(audioClip);
}

void AudioSet::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(bgmAudioClass);
}

void AudioSet::OnCreate() { bgmAudioMaps = LoadMusic(bgmAudioClass); }

AudioSet::Maps AudioSet::LoadMusic(const std::vector<AudioClass>& pieces) {
    Maps maps;
    for (const AudioClass& piece : pieces) {
        // The first piece with a name wins; later ones are skipped without loading their clip.
        if (!Ensure(!maps.contains(piece.name), "Duplicated audio name: {}", piece.name)) continue;
        maps[piece.name] = Resources::Load<SoundClip>(piece.audioClip);
    }
    return maps;
}

AudioSet::Clip AudioSet::getSFX(std::string_view name) {
    if (!_Instance) return nullptr;
    Maps& known = _Instance->audioMaps;
    const auto found = known.find(name);
    if (found != known.end()) return found->second;
    // The result is stored even if it is null, so a missing file is looked for once per instance.
    // "merge0" becomes "sounds/merge0".
    return known[std::string(name)] = Resources::Load<SoundClip>(fmt::format("sounds/{}", name));
}

AudioSet::Clip AudioSet::getBGM(std::string_view name) {
    if (!_Instance) return nullptr;
    // Nothing is loaded here. try_emplace leaves a listed piece untouched and adds a null clip for
    // an unlisted name, so the warning appears on the first request only.
    const auto [found, isUnknown] = _Instance->bgmAudioMaps.try_emplace(std::string(name));
    if (isUnknown) Log::Warning("music: '{}' not found", name);
    return found->second;
}

// --- effects

void AudioSet::playSFX(std::string_view name, const SceneObject* owner) {
    if (d_disableSFX) return;
    if (Clip clip = getSFX(name)) AudioController::PlayOneShot(std::move(clip), owner);
}

Routine AudioSet::playSFXDelayed(std::string name, float delay) {
    // The clip is fetched before the wait, so loading can't delay the sound further, and the
    // routine's own pointer keeps the clip alive meanwhile. The name is passed by value because a
    // routine can outlive the caller's string.
    Clip clip = getSFX(name);
    if (!clip) co_return;
    co_await Seconds{delay};
    AudioController::PlayOneShot(std::move(clip));
}

void AudioSet::setSFXAndPlay(std::string_view name) {
    Clip clip = getSFX(name);
    // The controller is requested only for a known clip, since GetInstance may have to create it.
    AudioController* controller = clip ? AudioController::GetInstance() : nullptr;
    if (!controller || !controller->audioSource_SFX) return;
    controller->audioSource_SFX->SetClip(std::move(clip));
    controller->audioSource_SFX->Play();
}

void AudioSet::FadeInLoopSFX(SoundSource& source, std::string_view name) {
    if (Clip clip = getSFX(name)) AudioController::FadeInLoopSFX(source, std::move(clip));
}

void AudioSet::FadeOutLoopSFX(SoundSource& source) { AudioController::FadeOutLoopSFX(source); }

// --- music

void AudioSet::playBGM(std::string_view name, bool restartIfPlaying) {
    if (Clip clip = getBGM(name)) AudioController::PlayMusic(std::move(clip), restartIfPlaying);
}

void AudioSet::playBGMDelayed(std::string_view name, float delay, bool restartIfPlaying) {
    // The clip is chosen now, so a scene change during the delay doesn't alter which piece is
    // played.
    if (Clip clip = getBGM(name)) AudioController::PlayMusicDelayed(std::move(clip), delay, restartIfPlaying);
}

void AudioSet::stopBGM() { AudioController::StopMusic(); }

// --- advertisements

void AudioSet::MuteAudioSetting() {
    // Has to be paired with ReturnAudioSetting, which lifts both mutings again.
    AudioController::TempMuteBGM(true);
    AudioController::TempMuteSFX(true);
}

void AudioSet::ReturnAudioSetting() {
    AudioController::TempMuteBGM(false);
    AudioController::TempMuteSFX(false);
}

float AudioSet::volume_SFX() {
    const AudioController* controller = AudioController::GetInstance();
    return controller && controller->audioSource_SFX ? controller->audioSource_SFX->Volume() : 0;
}

float AudioSet::volume_BGM() {
    const AudioController* controller = AudioController::GetInstance();
    return controller && controller->audioSource_music ? controller->audioSource_music->Volume() : 0;
}
