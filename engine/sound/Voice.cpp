/*
 * Manages playing sounds from a delayed start to the final fade. Each voice drives one track of
 * the mixer; UpdateAll() counts down to the start, then watches for the end of the track or the
 * loss of the owner. Ending releases the track and sets m_track to null, so later calls on the
 * voice do nothing while the mixer finishes the fade.
 */
#include "engine/sound/Voice.h"

#include "engine/scene/SceneObject.h"
#include "engine/sound/SoundOutput.h"
#include "engine/sound/SoundStream.h"
#include "engine/sound/Track.h"

namespace {

std::vector<Voice*>& Voices() {
    static std::vector<Voice*> voices;
    return voices;
}

}  // namespace

Voice::Voice(SoundSource& source, std::shared_ptr<const SoundClip> clip, Kind kind, bool loop)
    : m_source(source), m_clip(std::move(clip)), m_kind(kind) {
    SoundOutput::Open();
    const auto isHeard = [](const Voice* voice) { return !voice->IsDone(); };
    const auto isOldOneShot = [](const Voice* voice) { return !voice->IsDone() && voice->m_kind == Kind::OneShot; };
    // The new voice isn't in the list yet, so at 64 one has to go. If all of them are main clips,
    // none is stopped and the limit is exceeded.
    if (std::count_if(Voices().begin(), Voices().end(), isHeard) >= MAX_VOICES) {
        const auto oldest = std::find_if(Voices().begin(), Voices().end(), isOldOneShot);
        if (oldest != Voices().end()) (*oldest)->End();
    }
    Voices().push_back(this);

    // If the file can't be opened, m_track stays null and the voice counts as done from the start.
    if (!m_clip->IsStreamed()) {
        m_track = &Track::Add(m_clip->MixerSamples());
    } else if (std::shared_ptr<SoundStream> stream = SoundStream::Open(m_clip->File())) {
        m_track = &Track::Add(std::move(stream));
    }
    SetLoop(loop);
}

namespace {
std::vector<void*>& Spare() {
    static auto* spare = new std::vector<void*>();
    return *spare;
}
}  // namespace

void* Voice::operator new(size_t size) {
    // Spare blocks carry no size, so each request must be for exactly the size of a Voice.
    if (Spare().empty()) return ::operator new(size);
    void* memory = Spare().back();
    Spare().pop_back();
    return memory;
}

void Voice::operator delete(void* memory) { Spare().push_back(memory); }

Voice::~Voice() {
    End();
    std::erase(Voices(), this);
}

void Voice::Start(double afterSeconds) {
    d_secondsUntilStart = std::max(afterSeconds, 0.0);
    if (afterSeconds <= 0) Update(0);
}

void Voice::End() { End(Track::SHORT_FADE); }

void Voice::GiveWay() { m_clip->IsStreamed() ? FadeOut() : End(); }

void Voice::BelongTo(const SceneObject& owner) { m_owner = &owner; }

// The sound of a screen may begin shortly before the screen appears.
bool Voice::HasLostOwner() {
    const bool isActive = m_owner && m_owner->IsActiveInHierarchy();
    // An owner that hasn't been active yet doesn't end the sound; one that was active and no
    // longer is does.
    b_hadOwner |= isActive;
    return m_owner.IsGone() || (b_hadOwner && !isActive);
}

void Voice::End(double fadeSeconds) {
    if (!IsDone()) std::exchange(m_track, nullptr)->Release(fadeSeconds);
}

void Voice::SetVolume(float volume) {
    if (!IsDone()) m_track->SetVolume(volume);
}

void Voice::SetLoop(bool loop) {
    b_loop = loop;
    if (!IsDone()) m_track->SetLoop(loop);
}

void Voice::SetGroup(SoundGroup group) {
    if (!IsDone()) m_track->SetMuffled(group == SoundGroup::Muffled);
}

void Voice::SetPaused(bool paused) {
    if (IsDone() || b_isPaused == paused) return;
    b_isPaused = paused;
    // Play() hasn't been called yet, so there is nothing to fade; Update() just stops counting
    // down.
    if (IsWaiting()) return;
    if (paused && m_kind == Kind::OneShot) return End();
    m_track->SetPaused(paused, paused ? Track::SHORT_FADE : FADE_SECONDS);
}

void Voice::Update(double seconds) {
    if (IsDone()) return;
    if (HasLostOwner()) return FadeOut();
    if (b_isPaused) return;
    if (IsWaiting()) {
        // A delay of 0.05 with frames of 0.02 leaves 0.03, then 0.01, then less than 0, so the
        // third frame plays. The -1 marks the voice as started.
        d_secondsUntilStart -= seconds;
        if (d_secondsUntilStart > 0) return;
        d_secondsUntilStart = -1;
        const bool fadesIn = b_loop && m_clip->IsStreamed();  // the beginning of a loop contains the echo of its end
        m_track->Play(fadesIn ? FADE_SECONDS : 0);
    } else if (m_track->HasEnded()) {
        End();
    }
}

const std::vector<Voice*>& Voice::All() { return Voices(); }

void Voice::UpdateAll(double seconds) {
    // Update() may end voices but doesn't remove them, so the list stays unchanged during the
    // loop.
    for (Voice* voice : Voices()) voice->Update(seconds);
    Track::FreeReleased();
    SoundStream::Update();
}

void Voice::EndAll() {
    for (Voice* voice : Voices()) voice->End();
}
