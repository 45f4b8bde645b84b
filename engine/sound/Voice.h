#pragma once

#include "engine/base/Tracked.h"
#include "engine/sound/SoundSource.h"

#include <memory>
#include <vector>

class SoundStream;

// A sound that is currently playing. With more than 64 at once, the oldest one-shot is stopped.
class Voice {
public:
    static constexpr int MAXIMUM = 64;
    enum class Kind { Own, OneShot };

    Voice(SoundSource& source, std::shared_ptr<const SoundClip> clip, Kind kind, bool loop = false);
    ~Voice();
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;
    // Voices are created with every move, so their memory is reused.
    static void* operator new(size_t size);
    static void operator delete(void* memory);

    void Start(double afterSeconds);
    void End();
    bool IsDone() const { return !i_name; }
    bool IsPaused() const { return b_isPaused; }

    void SetGain(float gain);
    void SetLoop(bool loop);
    void SetGroup(SoundGroup group);
    void SetPaused(bool paused);  // keeps its position

    const SoundClip& Clip() const { return *m_clip; }
    const SoundSource& Source() const { return m_source; }

    static const std::vector<Voice*>& All();  // sorted by age, oldest first; includes finished ones
    static void UpdateAll(double seconds);
    static void EndAll();

private:
    void Update(double seconds);
    bool HasStopped() const;

    SoundSource& m_source;  // owner of this voice
    std::shared_ptr<const SoundClip> m_clip;
    std::shared_ptr<SoundBuffer> m_buffer;
    std::shared_ptr<SoundStream> m_stream;  // only for streamed music, instead of a buffer
    Kind m_kind;
    unsigned i_name = 0;  // id of the OpenAL source; 0 when finished
    bool b_isPaused = false;
    double d_untilStart = -1;  // negative: already started
};
