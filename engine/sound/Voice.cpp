#define AL_ALEXT_PROTOTYPES
#include "engine/sound/Voice.h"

#include "engine/sound/SoundBuffer.h"
#include "engine/sound/SoundOutput.h"
#include "engine/sound/SoundStream.h"

#include <AL/al.h>
#include <AL/alext.h>
#include <AL/efx.h>

namespace {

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
    if (std::count_if(Voices().begin(), Voices().end(), isHeard) >= MAXIMUM) {
        const auto oldest = std::find_if(Voices().begin(), Voices().end(), isOldOneShot);
        if (oldest != Voices().end()) (*oldest)->End();
    }
    Voices().push_back(this);

    alGenSources(1, &i_name);
    alSourcei(i_name, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
    if (m_clip->IsStreamed()) {
        m_stream = SoundStream::Open(*m_clip, i_name, loop);
        if (!m_stream) End();
        return;
    }
    m_buffer = m_clip->Buffer();
    alSourcei(i_name, AL_BUFFER, static_cast<ALint>(m_buffer->i_name));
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
    d_untilStart = std::max(afterSeconds, 0.0);
    if (afterSeconds <= 0) Update(0);
}

void Voice::End() {
    if (!i_name) return;
    if (m_stream) m_stream->Close();
    alSourceStop(i_name);
    alSourcei(i_name, AL_BUFFER, 0);
    alDeleteSources(1, &i_name);
    i_name = 0;
    m_stream.reset();
    m_buffer.reset();
}

void Voice::SetGain(float gain) {
    if (i_name) alSourcef(i_name, AL_GAIN, gain);
}

void Voice::SetLoop(bool loop) {
    if (m_stream)
        m_stream->SetLoop(loop);
    else if (i_name)
        alSourcei(i_name, AL_LOOPING, loop ? AL_TRUE : AL_FALSE);
}

void Voice::SetGroup(SoundGroup group) {
    if (!i_name) return;
    if (group == SoundGroup::Muffled)
        Muffle(i_name);
    else
        alSourcei(i_name, AL_DIRECT_FILTER, AL_FILTER_NULL);
}

void Voice::SetPaused(bool paused) {
    if (!i_name || b_isPaused == paused) return;
    b_isPaused = paused;
    if (m_stream) return m_stream->SetPaused(paused);
    ALint state = 0;
    alGetSourcei(i_name, AL_SOURCE_STATE, &state);
    if (paused && state == AL_PLAYING) alSourcePause(i_name);
    if (!paused && state == AL_PAUSED) alSourcePlay(i_name);
}

void Voice::Update(double seconds) {
    if (!i_name || b_isPaused) return;
    if (d_untilStart >= 0) {
        d_untilStart -= seconds;
        if (d_untilStart > 0) return;
        d_untilStart = -1;
        if (m_stream)
            m_stream->Start();
        else
            alSourcePlay(i_name);
    } else if (HasStopped()) {
        End();
    }
}

bool Voice::HasStopped() const {
    if (m_stream) return m_stream->IsDone();
    ALint state = 0;
    alGetSourcei(i_name, AL_SOURCE_STATE, &state);
    return state == AL_STOPPED;
}

const std::vector<Voice*>& Voice::All() { return Voices(); }

void Voice::UpdateAll(double seconds) {
    for (Voice* voice : Voices()) voice->Update(seconds);
    SoundStream::Update();
}

void Voice::EndAll() {
    for (Voice* voice : Voices()) voice->End();
}
