#pragma once

#include "engine/base/Tracked.h"
#include "engine/sound/SoundSource.h"

#include <memory>
#include <vector>

class SoundStream;

// One sound while it is heard. At most 64 at once: then the oldest one-shot ends.
class Voice {
public:
    static constexpr int MOST = 64;
    enum class Kind { Own, OneShot };

    Voice(SoundSource& source, std::shared_ptr<const SoundClip> clip, Kind kind, bool loop = false);
    ~Voice();
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;
    // Every move on a board is heard, so their memory is used again.
    static void* operator new(size_t size);
    static void operator delete(void* memory);

    void Start(double afterSeconds);
    void End();
    bool IsDone() const { return !i_name; }
    bool IsPaused() const { return b_isPaused; }

    void SetGain(float gain);
    void SetLoop(bool loop);
    void SetGroup(SoundGroup group);
    void SetPaused(bool paused);  // stays where it is

    const SoundClip& Clip() const { return *m_clip; }
    const SoundSource& Source() const { return m_source; }

    static const std::vector<Voice*>& All();  // the oldest first; those that are done too
    static void UpdateAll(double seconds);
    static void EndAll();

private:
    void Update(double seconds);
    bool HasStopped() const;

    SoundSource& m_source;  // owns this voice
    std::shared_ptr<const SoundClip> m_clip;
    std::shared_ptr<SoundBuffer> m_buffer;
    std::shared_ptr<SoundStream> m_stream;  // of music, instead of a buffer
    Kind m_kind;
    unsigned i_name = 0;  // of the library's own source; 0 when done
    bool b_isPaused = false;
    double d_untilStart = -1;  // below 0: started
};
