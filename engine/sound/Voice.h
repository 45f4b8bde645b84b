#pragma once

#include "engine/base/Tracked.h"
#include "engine/sound/SoundSource.h"

#include <memory>
#include <vector>

class Track;

// A sound that is currently playing. With more than 64 at once, the oldest one-shot is stopped.
//
// Paused one-shots end. Paused main clips keep their position and fade in again. Music that is replaced by another
// piece fades out while that one fades in; so does a sound whose owner disappears.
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
    void BelongTo(const SceneObject& owner);  // ends when that object becomes inactive
    bool IsDone() const { return !m_track; }
    bool IsPaused() const { return b_isPaused; }

    void SetVolume(float volume);
    void SetLoop(bool loop);
    void SetGroup(SoundGroup group);
    void SetPaused(bool paused);

    const SoundClip& Clip() const { return *m_clip; }
    const SoundSource& Source() const { return m_source; }

    static const std::vector<Voice*>& All();  // sorted by age, oldest first; includes finished ones
    static void UpdateAll(double seconds);
    static void EndAll();

private:
    void End(double fadeSeconds);
    void FadeOut() { End(FADE_SECONDS); }
    bool HasLostOwner();

    void Update(double seconds);
    bool IsWaiting() const { return d_secondsUntilStart >= 0; }

    SoundSource& m_source;  // plays this voice
    Ref<const SceneObject> m_owner;
    bool b_hadOwner = false;  // it was active since the start
    std::shared_ptr<const SoundClip> m_clip;
    Track* m_track = nullptr;  // null when it has ended
    Kind m_kind;
    bool b_loop = false;
    bool b_isPaused = false;
    double d_secondsUntilStart = 0;  // negative: already started
};
