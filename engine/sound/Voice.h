#pragma once

#include "engine/base/Tracked.h"
#include "engine/sound/SoundSource.h"

#include <memory>
#include <vector>

class SoundStream;

// A sound that is currently playing. With more than 64 at once, the oldest one-shot is stopped.
//
// Sounds never stop abruptly, because that is heard as a tick: they fade out while the mixer renders its next block, in
// about 20 ms. Paused one-shots end. Paused main clips keep their position and fade in again. Music that is replaced by
// another piece fades out while that one fades in; so does a sound whose owner disappears.
class Voice {
public:
    static constexpr int MAX_VOICES = 64;
    static constexpr double FADE_SECONDS = 0.7;
    enum class Kind { Main, OneShot };

    Voice(SoundSource& source, std::shared_ptr<const SoundClip> clip, Kind kind, bool loop = false);
    ~Voice();
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;
    // Voices are created with every move, so their memory is reused.
    static void* operator new(size_t size);
    static void operator delete(void* memory);

    void Start(double afterSeconds);
    void End();
    void GiveWay();  // to the next main clip of this source: ends music slowly, other sounds at once
    void BelongTo(const SceneObject& owner) { m_owner = &owner; }  // ends when that object becomes inactive
    bool IsDone() const { return !m_player.i_source; }
    bool IsPaused() const { return b_isPaused; }

    void SetGain(float gain);
    void SetLoop(bool loop);
    void SetGroup(SoundGroup group);
    void SetPaused(bool paused);

    const SoundClip& Clip() const { return *m_clip; }
    const SoundSource& Source() const { return m_source; }

    static const std::vector<Voice*>& All();  // sorted by age, oldest first; includes finished ones
    static void UpdateAll(double seconds);
    static void EndAll();

private:
    // Plays samples in the sound library.
    struct Player {
        unsigned i_source = 0;  // id of the OpenAL source; 0 when finished
        std::shared_ptr<SoundBuffer> m_buffer;
        std::shared_ptr<SoundStream> m_stream;  // only for streamed music, instead of a buffer

        void SetPaused(bool paused) const;
        bool HasStopped() const;
        void Free();
    };
    // Ended, and released when it has faded out.
    struct Ending {
        Player m_player;
        double d_seconds;
        float f_gain = 0;  // at the beginning of the fade; 0: silent as soon as the mixer allows
    };
    static std::vector<Ending>& Endings();
    void End(float gain, double seconds);

    void FadeOut() { End(f_gain * f_fadeGain, FADE_SECONDS); }
    bool HasLostOwner();

    void Update(double seconds);
    void ApplyGain() const;
    bool IsWaiting() const { return d_secondsUntilStart >= 0; }

    SoundSource& m_source;  // plays this voice
    Ref<const SceneObject> m_owner;
    bool b_hadOwner = false;  // it was active since the start
    std::shared_ptr<const SoundClip> m_clip;
    Player m_player;
    Kind m_kind;
    float f_gain = 1;
    float f_fadeGain = 1;  // below 1 while it fades in after a pause
    bool b_isPaused = false;
    double d_secondsUntilStart = 0;   // negative: already started
    double d_secondsUntilPause = -1;  // a paused sound stops when it has faded out; negative: nothing to stop
};
