// Plays a score of assets/music/ with the instruments of a sound font:
//   make_music PIECE.txt PIECE.ogg

#include <cstdio>
#include <exception>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "tools/sound/AudioFile.h"
#include "tools/sound/FluidSynth.h"
#include "tools/sound/Midi.h"
#include "tools/sound/Music.h"

namespace {

Score ReadScore(const std::string& path) {
    std::ifstream file(path);
    if (!file) throw std::runtime_error("can't read " + path);
    try {
        return ParseScore(std::string{std::istreambuf_iterator<char>(file), {}});
    } catch (const std::exception& error) {
        throw std::runtime_error(path + ": " + error.what());
    }
}

template <auto Free>
struct Deleter {
    void operator()(auto* object) const { Free(object); }
};

AudioFile Play(const std::string& midi) {
    const std::unique_ptr<fluid_settings_t, Deleter<delete_fluid_settings>> settings(new_fluid_settings());
    fluid_settings_setnum(settings.get(), "synth.sample-rate", i_sampleRate);
    fluid_settings_setnum(settings.get(), "synth.gain", 0.4);
    fluid_settings_setint(settings.get(), "synth.chorus.active", 0);
    fluid_settings_setint(settings.get(), "synth.dynamic-sample-loading", 1);
    fluid_settings_setint(settings.get(), "synth.lock-memory", 0);
    fluid_settings_setstr(settings.get(), "player.timing-source", "sample");  // as fast as possible

    const std::unique_ptr<fluid_synth_t, Deleter<delete_fluid_synth>> synth(new_fluid_synth(settings.get()));
    if (fluid_synth_sfload(synth.get(), SOUND_FONT, true) == -1) throw std::runtime_error("can't read " SOUND_FONT);
    const std::unique_ptr<fluid_player_t, Deleter<delete_fluid_player>> player(new_fluid_player(synth.get()));
    fluid_player_add_mem(player.get(), midi.data(), midi.size());
    fluid_player_play(player.get());

    AudioFile audio{.channels = 2};
    std::array<float, 2 * 64> block;
    while (fluid_player_get_status(player.get()) == 1) {
        fluid_synth_write_float(synth.get(), block.size() / 2, block.data(), 0, 2, block.data(), 1, 2);
        audio.samples.insert(audio.samples.end(), block.begin(), block.end());
    }
    return audio;
}

}  // namespace

int main(int count, char** words) try {
    if (count != 3) {
        std::fprintf(stderr, "usage: make_music PIECE.txt PIECE.ogg\n");
        return 2;
    }
    const Score score = ReadScore(words[1]);
    AudioFile audio = Play(ToMidi(score));
    FinishMusic(audio, score.TotalSeconds(), score.repeats);
    WriteVorbis(words[2], audio, 0.3);
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "make_music: %s\n", error.what());
    return 1;
}
