#pragma once

#include "engine/base/Enums.h"
#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/sound/SoundClip.h"

#include <memory>
#include <string>
#include <vector>

class Voice;

enum class SoundGroup { Normal, Muffled };
constexpr EnumNames<SoundGroup> NamesOf(SoundGroup) { return {"normal", "muffled"}; }

// Plays sounds on behalf of an object: one main clip, and any number of one-shots at the same time. Changes of volume,
// mute and group apply to all of them immediately. Disabling the source or its object stops everything. After a pause
// the main clip continues and one-shots don't. The volume doesn't depend on the distance.
class SoundSource : public Component {
public:
    ~SoundSource() override;

    // --- main clip
    const std::shared_ptr<const SoundClip>& Clip() const { return m_clip; }
    void SetClip(std::shared_ptr<const SoundClip> clip);  // ends the previous one
    void Play(double afterSeconds = 0);                   // from the beginning
    void Stop();                                          // also stops one-shots
    bool IsPaused() const { return b_isPaused; }
    void SetPaused(bool paused);  // keeps its current position
    bool IsPlaying() const;       // also true while waiting for a delayed start
    void SetLoop(bool loop);

    // --- additional sounds
    // With an owner, it fades out when that object becomes inactive: a sound must not outlive what makes it.
    void PlayOneShot(std::shared_ptr<const SoundClip> clip, const SceneObject* owner = nullptr);
    // Plays with a temporary source, which is destroyed at the end.
    static void PlayAt(std::shared_ptr<const SoundClip> clip, Vec3 position, float volume = 1);

    float Volume() const { return f_volume; }
    void SetVolume(float volume);
    bool IsMuted() const { return b_mute; }
    void SetMuted(bool muted);
    SoundGroup Group() const { return m_group; }
    void SetGroup(SoundGroup group);

    void OnEnable() override;
    void OnDisable() override;
    void OnPause(bool paused) override;
    void Bind(Binder& binder) override;
    void OnFieldsChanged() override;

private:
    void PlayNow() { Play(); }
    void Apply();
    void Apply(Voice& voice) const;
    Routine DestroyWhenDone();

    std::shared_ptr<const SoundClip> m_clip;
    float f_volume = 1;
    bool b_mute = false;
    bool b_loop = false;
    bool b_playOnEnable = false;
    bool b_isPaused = false;
    bool b_isGamePaused = false;
    SoundGroup m_group = SoundGroup::Normal;

    std::unique_ptr<Voice> m_voice;  // plays the main clip
    std::vector<std::unique_ptr<Voice>> l_oneShots;
};
