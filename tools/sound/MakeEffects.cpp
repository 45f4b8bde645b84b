// make_effects FOLDER: writes all sound effects of the game to the folder.
// make_effects FOLDER NAME: writes only this effect, for trying it out.

#include <cstdio>
#include <exception>
#include <filesystem>

#include "tools/sound/AudioFile.h"
#include "tools/sound/Effects.h"

int main(int count, char** words) try {
    if (count < 2 || count > 3) {
        std::fprintf(stderr, "usage: make_effects FOLDER [NAME]\n");
        return 2;
    }
    std::filesystem::create_directories(words[1]);
    int made = 0;
    for (const Effect& effect : AllEffects()) {
        if (count == 3 && effect.name != words[2]) continue;
        WriteWave(fmt::format("{}/{}.wav", words[1], effect.name), {1, Render(effect)});
        ++made;
    }
    if (made) return 0;
    std::fprintf(stderr, "make_effects: no effect is called '%s'\n", words[2]);
    return 1;
} catch (const std::exception& error) {
    std::fprintf(stderr, "make_effects: %s\n", error.what());
    return 1;
}
