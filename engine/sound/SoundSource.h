#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/sound/SoundClip.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

class Voice;

enum class SoundGroup { Normal, Muffled };
constexpr std::array<std::string_view, 2> NamesOf(SoundGroup) { return {"normal", "muffled"}; }

// Plays sounds from an object. The source has one clip of its own; one-shots sound over it and over
// each other. All follow every later change of volume, mute and group. Switched off, with the object
// or alone, it falls silent. Distance changes nothing.
class SoundSource : public Component {
public:
    ~SoundSource() override;

    // --- the own clip
    const std::shared_ptr<const SoundClip>& Clip() const { return m_clip; }
    void SetClip(std::shared_ptr<const SoundClip> clip);  // ends what the old one played
    void Play(double afterSeconds = 0);                   // from its beginning
    void Stop();                                          // one-shots too
    // Where it is, until it goes on.
    bool IsHeld() const { return b_isHeld; }
    void SetHeld(bool held);
    bool IsPlaying() const;  // waiting for its start counts
    void SetLoop(bool loop);

    // --- over everything else that the source plays
    void PlayOneShot(std::shared_ptr<const SoundClip> clip);
    // With a source of its own, gone when done.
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
    Routine EndWhenSilent();

    std::shared_ptr<const SoundClip> m_clip;
    float f_volume = 1;
    bool b_mute = false;
    bool b_loop = false;
    bool b_playOnEnable = false;
    bool b_isHeld = false;
    bool b_isResting = false;  // the game is paused
    SoundGroup m_group = SoundGroup::Normal;

    std::unique_ptr<Voice> m_voice;  // plays the own clip
    std::vector<std::unique_ptr<Voice>> l_oneShots;
};
