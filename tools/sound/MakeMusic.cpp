// Music is created in three steps; the second one is done by fluidsynth.
//   make_music notes PIECE.txt PIECE.mid
//   fluidsynth ... PIECE.mid, which writes PIECE.wav
//   make_music loop PIECE.txt PIECE.wav PIECE.ogg

#include <cstdio>
#include <exception>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "tools/sound/AudioFile.h"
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

void WriteText(const std::string& path, const std::string& text) {
    std::ofstream file(path, std::ios::binary);
    if (!(file << text).flush()) throw std::runtime_error("can't write " + path);
}

}  // namespace

int main(int count, char** words) try {
    const std::string step = count > 1 ? words[1] : "";
    if (step == "notes" && count == 4) {
        WriteText(words[3], ToMidi(ReadScore(words[2])));
    } else if (step == "loop" && count == 5) {
        AudioFile audio = ReadAudio(words[3]);
        const Score score = ReadScore(words[2]);
        FinishMusic(audio, score.TotalSeconds(), score.repeats);
        WriteVorbis(words[4], audio, 0.3);
    } else {
        std::fprintf(stderr, "usage: make_music notes TXT MID | make_music loop TXT WAV OGG\n");
        return 2;
    }
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "make_music: %s\n", error.what());
    return 1;
}
