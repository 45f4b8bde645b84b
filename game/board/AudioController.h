#pragma once

#include "engine/data/Preferences.h"

#include <memory>

class SoundClip;

// The player's switches for music and effects. Silent so far.
class AudioController {
public:
    static inline bool IsMusicOn = true, IsSoundOn = true;

    static void ToggleMusic() { Preferences::SetInt("isMusicOn", IsMusicOn = !IsMusicOn); }
    static void ToggleSFX() { Preferences::SetInt("isSoundOn", IsSoundOn = !IsSoundOn); }
    static void FadeInMusic(const std::shared_ptr<const SoundClip>& /*clip*/) {}
};
