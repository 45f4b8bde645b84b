#include "tools/sound/Instruments.h"

#include <stdexcept>

#include "tools/sound/Pitch.h"

namespace {

template <class Value>
const Value& Find(const std::map<std::string_view, Value>& table, std::string_view name, const char* kind) {
    const auto found = table.find(name);
    if (found == table.end()) throw std::runtime_error(fmt::format("unknown {} '{}'", kind, name));
    return found->second;
}

}  // namespace

Instrument FindInstrument(std::string_view name) {
    static const std::map<std::string_view, Instrument> instruments = {
        {"electric-piano", {4}},   {"celesta", {8}},     {"vibraphone", {11}}, {"marimba", {12}},
        {"bells", {14}},           {"accordion", {21}},  {"guitar", {24}},     {"steel-guitar", {25}},
        {"double-bass", {32}},     {"synth-bass", {38}}, {"violin", {40}},     {"cello", {42}},
        {"tremolo-strings", {44}}, {"pizzicato", {45}},  {"harp", {46}},       {"timpani", {47}},
        {"strings", {48}},         {"tuba", {58}},       {"horn", {60}},       {"brass", {61}},
        {"saxophone", {65}},       {"clarinet", {71}},   {"flute", {73}},      {"bamboo-flute", {77}},
        {"ocarina", {79}},         {"zither", {107}},    {"drums", {0, true}}, {"brushes", {40, true}},
    };
    return Find(instruments, name, "instrument");
}

int FindDrum(std::string_view letter) {
    static const std::map<std::string_view, int> drums = {
        {"k", 36},  // kick
        {"r", 37},  // rim
        {"s", 38},  // snare, or a brush tap
        {"b", 40},  // brush swirl
        {"h", 42},  // closed hi-hat
        {"o", 46},  // open hi-hat
        {"c", 51},  // ride cymbal
        {"m", 70},  // maracas
        {"w", 76},  // high wood block
        {"v", 77},  // low wood block
    };
    return Find(drums, letter, "drum");
}

Chord ParseChord(std::string_view name) {
    static const std::map<std::string_view, Chord> kinds = {
        {"", {0, 4, 7, 12}},     {"m", {0, 3, 7, 12}}, {"7", {0, 4, 7, 10}},    {"m7", {0, 3, 7, 10}},
        {"maj7", {0, 4, 7, 11}}, {"6", {0, 4, 7, 9}},  {"sus4", {0, 5, 7, 12}}, {"5", {0, 12, 7, 12}},
    };
    Chord chord = Find(kinds, name.substr(std::min<size_t>(1, name.size())), "kind of chord");
    chord.root = MidiKey(std::string(name.substr(0, 1)) + "4") % 12;
    return chord;
}
