#pragma once

#include <span>
#include <string_view>

// The little worlds that play as clips. README.md tells how one is made.
struct WorldInfo {
    std::string_view id;        // "tidewater_tram"
    std::string_view name;      // "Tidewater Tram", the same in all languages
    std::string_view sentence;  // text key of what stands below the name at the end
    float seconds = 0;
    std::string_view tune;   // Resources::Load<SoundClip>(tune): as long as the film, begins with it
    std::string_view touch;  // the sound of a touch: this and a number from 0 to 4, each a note higher
};

// Those for rewards, those between games, those that are only found in the drawer.
std::span<const WorldInfo> AllWorlds();
const WorldInfo* FindWorld(std::string_view id);  // none when unknown
