#include "engine/sound/SoundSource.h"

#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "engine/scene/Frame.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/SoundOutput.h"
#include "engine/sound/Voice.h"

REGISTER_COMPONENT(SoundSource);

SoundSource::~SoundSource() = default;

// --- main clip

void SoundSource::SetClip(std::shared_ptr<const SoundClip> clip) {
    if (m_clip == clip) return;
    if (m_voice && clip) m_voice->GiveWay();
    m_voice.reset();
    m_clip = std::move(clip);
}

void SoundSource::Play(double afterSeconds) {
    m_voice.reset();
    if (!m_clip || !IsActiveAndEnabled()) return;
    m_voice = std::make_unique<Voice>(*this, m_clip, Voice::Kind::Main, b_loop);
    Apply(*m_voice);
    m_voice->Start(afterSeconds);
}

void SoundSource::Stop() {
    m_voice.reset();
    l_oneShots.clear();
}

bool SoundSource::IsPlaying() const { return m_voice && !m_voice->IsDone(); }

void SoundSource::SetLoop(bool loop) {
    b_loop = loop;
    if (m_voice) m_voice->SetLoop(loop);
}

// --- one-shots

void SoundSource::PlayOneShot(std::shared_ptr<const SoundClip> clip, const SceneObject* owner) {
    std::erase_if(l_oneShots, [](const std::unique_ptr<Voice>& voice) { return voice->IsDone(); });
    if (!clip || !IsActiveAndEnabled()) return;
    l_oneShots.push_back(std::make_unique<Voice>(*this, std::move(clip), Voice::Kind::OneShot));
    if (owner) l_oneShots.back()->BelongTo(*owner);
    Apply(*l_oneShots.back());
    l_oneShots.back()->Start(0);
}

void SoundSource::PlayAt(std::shared_ptr<const SoundClip> clip, Vec3 position, float volume) {
    if (!clip) return;
    SceneObject& object = SceneObject::Make(clip->Name());
    object.SetPosition(position);
    auto& source = object.Add<SoundSource>();
    source.SetVolume(volume);
    source.SetClip(std::move(clip));
    source.Play();
    source.StartRoutine(source.DestroyWhenDone());
}

Routine SoundSource::DestroyWhenDone() {
    co_await Until{[this] { return !IsPlaying(); }};
    Object().Destroy();
}

// --- properties

void SoundSource::SetVolume(float volume) {
    volume = Maths::Clamp01(volume);
    if (f_volume == volume) return;
    f_volume = volume;
    Apply();
}

void SoundSource::SetMuted(bool muted) {
    if (b_mute == muted) return;
    b_mute = muted;
    Apply();
}

void SoundSource::SetPaused(bool paused) {
    if (b_isPaused == paused) return;
    b_isPaused = paused;
    Apply();
}

void SoundSource::SetGroup(SoundGroup group) {
    if (m_group == group) return;
    m_group = group;
    Apply();
}

void SoundSource::Apply() {
    if (m_voice) Apply(*m_voice);
    for (const std::unique_ptr<Voice>& voice : l_oneShots) Apply(*voice);
}

void SoundSource::Apply(Voice& voice) const {
    voice.SetVolume(b_mute ? 0 : f_volume);
    voice.SetGroup(m_group);
    voice.SetPaused(b_isPaused || b_isGamePaused);
}

// --- component callbacks

void SoundSource::OnEnable() {
    if (b_playOnEnable) Play();
}

void SoundSource::OnDisable() {
    Stop();
    b_isGamePaused = false;  // a disabled component isn't notified of the end of the pause
}

void SoundSource::OnPause(bool paused) {
    b_isGamePaused = paused;
    Apply();
}

void SoundSource::OnFieldsChanged() {
    f_volume = Maths::Clamp01(f_volume);
    SetLoop(b_loop);
    Apply();
}

void SoundSource::Bind(Binder& binder) {
    Component::Bind(binder);
    std::string clip = m_clip ? m_clip->ResourcePath() : std::string();
    const std::string before = clip;
    FIELD(clip);  // a path such as "sounds/merge0"
    if (clip != before) SetClip(clip.empty() ? nullptr : Resources::Load<SoundClip>(clip));
    binder.Field("volume", f_volume);
    binder.Field("mute", b_mute);
    binder.Field("loop", b_loop);
    binder.Field("playOnEnable", b_playOnEnable);
    binder.Field("group", m_group);
    binder.Method("Play", this, &SoundSource::PlayNow);
    binder.Method("Stop", this, &SoundSource::Stop);
}
