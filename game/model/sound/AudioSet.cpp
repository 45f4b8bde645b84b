#include "game/model/sound/AudioSet.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "game/model/sound/AudioController.h"

#include <filesystem>
#include <set>

REGISTER_COMPONENT(AudioSet);

void AudioClass::Bind(Binder& binder) {
    FIELD(name);
    FIELD(audioClip);
}

void AudioSet::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(bgmAudioClass);
}

void AudioSet::OnCreate() {
    bgmAudioMaps = LoadMusic(bgmAudioClass);
    audioMaps = LoadEffects();
}

AudioSet::Maps AudioSet::LoadEffects() {
    Maps maps;
    for (const std::filesystem::path& root : Resources::Roots()) {
        std::error_code none;  // not every folder of assets contains sounds
        for (const auto& file : std::filesystem::directory_iterator(root / "sounds", none)) {
            const std::string name = file.path().stem().string();
            const bool isOfFilms = name.starts_with("clip_");  // the films load these themselves
            if (file.path().extension() != ".wav" || isOfFilms || maps.contains(name)) continue;
            maps[name] = Resources::Load<SoundClip>("sounds/" + name);
        }
    }
    return maps;
}

AudioSet::Maps AudioSet::LoadMusic(const std::vector<AudioClass>& pieces) {
    Maps maps;
    for (const AudioClass& piece : pieces) {
        if (!Ensure(!maps.contains(piece.name), "Duplicated audio name: {}", piece.name)) continue;
        maps[piece.name] = Resources::Load<SoundClip>(piece.audioClip);
    }
    return maps;
}

AudioSet::Clip AudioSet::Find(Maps AudioSet::*maps, std::string_view name) {
    if (!_Instance) return nullptr;
    const Maps& all = (*_Instance).*maps;
    const auto found = all.find(name);
    if (found != all.end()) return found->second;
    static std::set<std::string, std::less<>> missing;
    if (missing.emplace(name).second) Log::Warning("sounds: '{}' not found", name);
    return nullptr;
}

AudioSet::Clip AudioSet::getSFX(std::string_view name) { return Find(&AudioSet::audioMaps, name); }
AudioSet::Clip AudioSet::getBGM(std::string_view name) { return Find(&AudioSet::bgmAudioMaps, name); }

// --- effects

void AudioSet::playSFX(std::string_view name, const SceneObject* owner) {
    if (d_disableSFX) return;
    if (Clip clip = getSFX(name)) AudioController::PlayOneShot(std::move(clip), owner);
}

Routine AudioSet::playSFXDelayed(std::string name, float delay) {
    Clip clip = getSFX(name);
    if (!clip) co_return;
    co_await Seconds{delay};
    AudioController::PlayOneShot(std::move(clip));
}

void AudioSet::setSFXAndPlay(std::string_view name) {
    Clip clip = getSFX(name);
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
    if (Clip clip = getBGM(name)) AudioController::PlayMusicDelayed(std::move(clip), delay, restartIfPlaying);
}

void AudioSet::stopBGM() { AudioController::StopMusic(); }

// --- advertisements

void AudioSet::MuteAudioSetting() {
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
