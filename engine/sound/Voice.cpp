#define AL_ALEXT_PROTOTYPES
#include "engine/sound/Voice.h"

#include "engine/scene/SceneObject.h"
#include "engine/sound/SoundBuffer.h"
#include "engine/sound/SoundOutput.h"
#include "engine/sound/SoundStream.h"

#include <AL/al.h>
#include <AL/alext.h>
#include <AL/efx.h>

namespace {

// Long enough for the mixer to render a whole block after the gain was set to 0, even if frames are slow.
constexpr double FADE_OUT_SECONDS = 0.1;

std::vector<Voice*>& Voices() {
    static std::vector<Voice*> voices;
    return voices;
}

// Makes the sound seem to come from behind a wall: only low frequencies pass.
void Muffle(ALuint source) {
    constexpr float HIGH_TONES = 0.02f;  // remaining gain of frequencies above 5 kHz
    ALuint filter = 0;
    alGenFilters(1, &filter);
    alFilteri(filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
    alFilterf(filter, AL_LOWPASS_GAINHF, HIGH_TONES);
    alSourcei(source, AL_DIRECT_FILTER, static_cast<ALint>(filter));  // copied by the source
    alDeleteFilters(1, &filter);
}

}  // namespace

Voice::Voice(SoundSource& source, std::shared_ptr<const SoundClip> clip, Kind kind, bool loop)
    : m_source(source), m_clip(std::move(clip)), m_kind(kind) {
    if (!SoundOutput::Open()) return;
    const auto isHeard = [](const Voice* voice) { return !voice->IsDone(); };
    const auto isOldOneShot = [](const Voice* voice) { return !voice->IsDone() && voice->m_kind == Kind::OneShot; };
    if (std::count_if(Voices().begin(), Voices().end(), isHeard) >= MAX_VOICES) {
        const auto oldest = std::find_if(Voices().begin(), Voices().end(), isOldOneShot);
        if (oldest != Voices().end()) (*oldest)->End();
    }
    Voices().push_back(this);

    alGenSources(1, &m_player.i_source);
    alSourcei(m_player.i_source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
    if (m_clip->IsStreamed()) {
        m_player.m_stream = SoundStream::Open(*m_clip, m_player.i_source, loop);
        if (!m_player.m_stream) End();
        if (loop) f_fadeGain = 0;  // the beginning of a loop contains the echo of its end
        return;
    }
    m_player.m_buffer = m_clip->Buffer();
    alSourcei(m_player.i_source, AL_BUFFER, static_cast<ALint>(m_player.m_buffer->i_buffer));
    SetLoop(loop);
}

namespace {
std::vector<void*>& Spare() {
    static auto* spare = new std::vector<void*>();
    return *spare;
}
}  // namespace

void* Voice::operator new(size_t size) {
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

void Voice::End() { End(0, FADE_OUT_SECONDS); }

void Voice::GiveWay() { m_player.m_stream ? FadeOut() : End(); }

// The sound of a screen may begin shortly before the screen appears.
bool Voice::HasLostOwner() {
    const bool isActive = m_owner && m_owner->IsActiveInHierarchy();
    b_hadOwner |= isActive;
    return m_owner.IsGone() || (b_hadOwner && !isActive);
}

void Voice::End(float gain, double seconds) {
    if (IsDone()) return;
    ALint state = 0;
    alGetSourcei(m_player.i_source, AL_SOURCE_STATE, &state);
    if (state == AL_PLAYING) {
        alSourcef(m_player.i_source, AL_GAIN, gain);
        Endings().push_back({std::exchange(m_player, {}), seconds, gain});
    } else {
        m_player.Free();
    }
}

void Voice::SetGain(float gain) {
    f_gain = gain;
    ApplyGain();
}

void Voice::ApplyGain() const {
    if (!IsDone()) alSourcef(m_player.i_source, AL_GAIN, f_gain * f_fadeGain);
}

void Voice::SetLoop(bool loop) {
    if (m_player.m_stream)
        m_player.m_stream->SetLoop(loop);
    else if (!IsDone())
        alSourcei(m_player.i_source, AL_LOOPING, loop ? AL_TRUE : AL_FALSE);
}

void Voice::SetGroup(SoundGroup group) {
    if (IsDone()) return;
    if (group == SoundGroup::Muffled)
        Muffle(m_player.i_source);
    else
        alSourcei(m_player.i_source, AL_DIRECT_FILTER, AL_FILTER_NULL);
}

void Voice::SetPaused(bool paused) {
    if (IsDone() || b_isPaused == paused) return;
    b_isPaused = paused;
    if (IsWaiting()) return;
    if (paused && m_kind == Kind::OneShot) return End();
    if (paused) {
        f_fadeGain = 0;
        ApplyGain();
        d_secondsUntilPause = FADE_OUT_SECONDS;
    } else if (std::exchange(d_secondsUntilPause, -1) < 0) {
        m_player.SetPaused(false);
    }
}

void Voice::Update(double seconds) {
    if (IsDone()) return;
    if (HasLostOwner()) return FadeOut();
    if (b_isPaused) {
        if (d_secondsUntilPause < 0) return;
        d_secondsUntilPause -= seconds;
        if (d_secondsUntilPause < 0) m_player.SetPaused(true);
        return;
    }
    if (IsWaiting()) {
        d_secondsUntilStart -= seconds;
        if (d_secondsUntilStart > 0) return;
        d_secondsUntilStart = -1;
        if (m_player.m_stream)
            m_player.m_stream->Start();
        else
            alSourcePlay(m_player.i_source);
    } else if (m_player.HasStopped()) {
        m_player.Free();
    } else if (f_fadeGain < 1) {
        f_fadeGain = std::min(f_fadeGain + static_cast<float>(seconds / FADE_SECONDS), 1.0f);
        ApplyGain();
    }
}

void Voice::Player::SetPaused(bool paused) const {
    if (m_stream) return m_stream->SetPaused(paused);
    paused ? alSourcePause(i_source) : alSourcePlay(i_source);
}

bool Voice::Player::HasStopped() const {
    if (m_stream) return m_stream->IsDone();
    ALint state = 0;
    alGetSourcei(i_source, AL_SOURCE_STATE, &state);
    return state == AL_STOPPED;
}

void Voice::Player::Free() {
    if (m_stream) m_stream->Close();
    alSourceStop(i_source);
    alSourcei(i_source, AL_BUFFER, 0);
    alDeleteSources(1, &i_source);
    *this = {};
}

const std::vector<Voice*>& Voice::All() { return Voices(); }

std::vector<Voice::Ending>& Voice::Endings() {
    static std::vector<Ending> endings;
    return endings;
}

void Voice::UpdateAll(double seconds) {
    for (Voice* voice : Voices()) voice->Update(seconds);
    std::erase_if(Endings(), [seconds](Ending& ending) {
        ending.d_seconds -= seconds;
        if (ending.f_gain > 0) {
            const auto left = static_cast<float>(std::max(ending.d_seconds, 0.0) / FADE_SECONDS);
            alSourcef(ending.m_player.i_source, AL_GAIN, ending.f_gain * left);
        }
        if (ending.d_seconds >= 0) return false;
        ending.m_player.Free();
        return true;
    });
    SoundStream::Update();
}

void Voice::EndAll() {
    for (Voice* voice : Voices()) voice->End();
    for (Ending& ending : Endings()) ending.m_player.Free();
    Endings().clear();
}
