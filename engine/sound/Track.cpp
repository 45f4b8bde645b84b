/*
 * Mixes the sounds of the game into a stereo buffer. Add() takes a slot from a shared list, Play()
 * and the setters move ramps, and MixAll() adds up the playing tracks while those ramps advance.
 * Release() gives a track up but lets it fade; FreeReleased() later empties its slot for the next
 * Add(). One lock guards the list and its tracks, so the private methods expect it to be held and
 * don't take it.
 */
#include "engine/sound/Track.h"

#include "engine/sound/SoundStream.h"

#include <deque>
#include <mutex>
#include <numbers>

namespace {

struct Tracks {
    std::mutex m_lock;
    std::deque<Track> l_all;  // reused, because sounds start with every move
};

// Never destroyed: a sound device that doesn't answer may outlive the game's other objects.
Tracks& Mixer() {
    static auto* tracks = new Tracks();
    return *tracks;
}

}  // namespace

// --- for voices

Track& Track::Add() {
    // Callers hold references to tracks, and a deque keeps those valid when it grows at its end.
    std::deque<Track>& tracks = Mixer().l_all;
    const auto unused = std::ranges::find(tracks, false, &Track::b_isUsed);
    Track& track = unused != tracks.end() ? *unused : tracks.emplace_back();
    track = {};
    track.b_isUsed = true;
    return track;
}

Track& Track::Add(std::shared_ptr<const Samples> samples) {
    const std::lock_guard lock(Mixer().m_lock);
    Track& track = Add();
    track.m_samples = std::move(samples);
    return track;
}

Track& Track::Add(std::shared_ptr<SoundStream> stream) {
    const std::lock_guard lock(Mixer().m_lock);
    Track& track = Add();
    track.m_stream = std::move(stream);
    return track;
}

void Track::Release(double fadeSeconds) {
    const std::lock_guard lock(Mixer().m_lock);
    // The caller must not use the track after this, since its slot may go to another sound once
    // the fade is over.
    b_isReleased = true;
    m_presence.MoveTo(0, fadeSeconds);
}

void Track::Play(double fadeSeconds) {
    const std::lock_guard lock(Mixer().m_lock);
    b_isPlaying = true;
    m_presence.MoveTo(1, fadeSeconds);
}

void Track::SetPaused(bool paused, double fadeSeconds) {
    const std::lock_guard lock(Mixer().m_lock);
    // MixInto() skips a track whose presence has reached 0, so its position stays where it is.
    m_presence.MoveTo(paused ? 0 : 1, fadeSeconds);
}

bool Track::HasEnded() const {
    const std::lock_guard lock(Mixer().m_lock);
    return b_hasEnded;
}

void Track::SetVolume(float volume) {
    const std::lock_guard lock(Mixer().m_lock);
    // Setting the same volume repeatedly must not restart the ramp, which would stretch it. Before
    // Play() nothing is heard, so the value is set at once.
    if (m_volume.f_target != volume) m_volume.MoveTo(volume, b_isPlaying ? SHORT_FADE : 0);
}

void Track::SetLoop(bool loop) {
    const std::lock_guard lock(Mixer().m_lock);
    b_loop = loop;
    if (m_stream) m_stream->SetLoop(loop);
}

void Track::SetMuffled(bool muffled) {
    const std::lock_guard lock(Mixer().m_lock);
    const float target = muffled ? 1 : 0;
    if (m_muffled.f_target != target) m_muffled.MoveTo(target, b_isPlaying ? SHORT_FADE : 0);
}

// Not done while mixing, because it may close a file.
void Track::FreeReleased() {
    const std::lock_guard lock(Mixer().m_lock);
    for (Track& track : Mixer().l_all) {
        const bool isHeard = track.b_isPlaying && !track.b_hasEnded && !track.m_presence.IsZero();
        if (track.b_isReleased && !isHeard) track = {};
    }
}

void Track::FreeAll() {
    const std::lock_guard lock(Mixer().m_lock);
    Mixer().l_all.clear();
}

// --- mixing

void Track::MixAll(std::span<float> stereo) {
    std::ranges::fill(stereo, 0.0f);
    const std::lock_guard lock(Mixer().m_lock);
    for (Track& track : Mixer().l_all) track.MixInto(stereo);
}

void Track::MixInto(std::span<float> stereo) {
    // One pass ends where the samples or a decoded block end. With 300 values left in a long
    // looping sound and 1024 wanted, the first pass mixes 300 and the next continues from the
    // start.
    while (b_isPlaying && !stereo.empty() && !m_presence.IsZero()) {
        const std::span<const float> samples = NextSamples();
        if (samples.empty()) return;
        const size_t count = Mix(samples.first(std::min(samples.size(), stereo.size())), stereo);
        m_stream ? m_stream->Skip(count) : void(i_position += count);
        stereo = stereo.subspan(count);
    }
}

// Returns nothing at the end, and while music isn't decoded yet.
std::span<const float> Track::NextSamples() {
    if (m_stream) {
        b_hasEnded = m_stream->HasEnded();
        return m_stream->Next();
    }
    if (i_position == m_samples->size() && b_loop) i_position = 0;
    b_hasEnded = i_position == m_samples->size();
    return std::span(*m_samples).subspan(i_position);
}

// Returns how many samples were used: fewer when the sound has faded out.
size_t Track::Mix(std::span<const float> samples, std::span<float> stereo) {
    size_t i = 0;
    for (; i < samples.size() && !m_presence.IsZero(); i += 2) {
        const float volume = m_volume.Next() * m_presence.Next();
        const float muffled = m_muffled.Next();
        for (size_t channel = 0; channel < 2; ++channel) {
            float sample = samples[i + channel];
            // At 0.25, a quarter of the filtered sound is blended with three quarters of the
            // original.
            if (muffled > 0) sample += (Muffle(sample, channel) - sample) * muffled;
            stereo[i + channel] += sample * volume;
        }
    }
    return i;
}

// A Butterworth low-pass filter at 740 Hz.
float Track::Muffle(float sample, size_t channel) {
    // Works out at about 0.105. The band is computed from the low that was just updated, so the
    // order of the two steps below matters.
    constexpr float FREQUENCY = 2 * std::numbers::pi_v<float> * 740 / SAMPLE_RATE;
    auto& [low, band] = l_filter[channel];
    low += FREQUENCY * band;
    band += FREQUENCY * (sample - low - std::numbers::sqrt2_v<float> * band);
    return low;
}

void Track::Ramp::MoveTo(float target, double seconds) {
    f_target = target;
    // Next() takes one step per pair of samples: from 0 to 1 in 0.7 seconds is 30870 steps. With 0
    // seconds the quotient is meaningless, but the value then jumps to its target and f_step isn't
    // read.
    f_step = static_cast<float>(std::abs(target - f_value) / (seconds * SAMPLE_RATE));
    if (seconds <= 0) f_value = target;
}

float Track::Ramp::Next() {
    if (f_value != f_target) {
        const float distance = f_target - f_value;
        // The last step lands exactly on the target; otherwise the comparison above and IsZero()
        // might never succeed.
        f_value = std::abs(distance) <= f_step ? f_target : f_value + std::copysign(f_step, distance);
    }
    return f_value;
}
