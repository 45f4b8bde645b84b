#include "tools/sound/Pitch.h"

#include <stdexcept>

int MidiKey(std::string_view note) {
    constexpr std::string_view letters = "C D EF G A B";  // the index is the semitone
    const size_t semitone = note.empty() ? std::string_view::npos : letters.find(char(std::toupper(note[0])));
    size_t next = 1;
    int shift = 0;
    if (note.size() > 2 && note[1] == '#') shift = 1, next = 2;
    if (note.size() > 2 && note[1] == 'b') shift = -1, next = 2;
    if (semitone == std::string_view::npos || note[0] == ' ' || note.size() != next + 1 ||
        !std::isdigit(uint8_t(note[next]))) {
        throw std::runtime_error("not a note: '" + std::string(note) + "'");
    }
    return int(semitone) + shift + 12 * (note[next] - '0' + 1);
}

double Hertz(std::string_view note) { return 440 * std::exp2((MidiKey(note) - 69) / 12.0); }

double HertzAbove(std::string_view note, int steps) {
    constexpr std::array<int, 5> scale = {0, 2, 4, 7, 9};
    const int key = MidiKey(note);
    const auto place = std::find(scale.begin(), scale.end(), key % 12);
    if (place == scale.end()) {
        throw std::runtime_error("not one of C D E G A: '" + std::string(note) + "'");
    }
    const int step = int(place - scale.begin()) + steps;
    const int octave = (step >= 0 ? step : step - 4) / 5;
    const int target = key - key % 12 + octave * 12 + scale[step - octave * 5];
    return 440 * std::exp2((target - 69) / 12.0);
}
