#pragma once

#include <memory>
#include <string_view>

class SoundClip;

// Sounds by name. Silent so far.
class AudioSet {
public:
    using Clip = std::shared_ptr<const SoundClip>;

    static void playSFX(std::string_view /*name*/) {}
    static void playGenericSFX() { playSFX("sfx_genericBtn"); }
    static void playBGM(std::string_view /*name*/, bool /*restartIfPlaying*/) {}
    static Clip getBGM(std::string_view /*name*/) { return {}; }
};
