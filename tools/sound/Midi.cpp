#include "tools/sound/Midi.h"

#include <numbers>

#include "tools/sound/Random.h"

namespace {

struct MidiEvent {
    int time;  // in milliseconds
    std::string bytes;
};

std::string Bytes(std::initializer_list<int> values) {
    std::string bytes;
    for (int value : values) bytes += char(value);
    return bytes;
}

std::string BigEndian(uint32_t value, int size) {
    std::string bytes;
    for (int i = size - 1; i >= 0; --i) bytes += char(value >> 8 * i);
    return bytes;
}

std::string VariableLength(uint32_t value) {
    std::string bytes(1, char(value & 127));
    while (value >>= 7) bytes.insert(bytes.begin(), char((value & 127) | 128));
    return bytes;
}

class MidiWriter {
public:
    explicit MidiWriter(const Score& score) : m_score(score) {}

    std::string Write() {
        for (size_t voice = 0; voice < m_score.voices.size(); ++voice) SetUp(int(voice));
        for (const Note& note : m_score.notes) AddNote(note);
        std::ranges::stable_sort(l_events, {}, &MidiEvent::time);

        std::string track;
        int now = 0;
        for (const MidiEvent& event : l_events) {
            track += VariableLength(uint32_t(event.time - now)) + event.bytes;
            now = event.time;
        }
        const int end = int(std::lround((m_score.TotalSeconds() + f_echoSeconds) * 1000));
        track += VariableLength(uint32_t(std::max(0, end - now))) + Bytes({0xff, 0x2f, 0});

        // 500 ticks per beat at half a second per beat: one tick is a millisecond.
        return "MThd" + BigEndian(6, 4) + BigEndian(0, 2) + BigEndian(1, 2) + BigEndian(500, 2) + "MTrk" +
               BigEndian(uint32_t(track.size()), 4) + track;
    }

private:
    int Channel(int voice) const {
        if (m_score.voices[voice].instrument.isDrums) return 9;
        return voice < 9 ? voice : voice + 1;
    }

    void SetUp(int index) {
        const Voice& voice = m_score.voices[index];
        const int channel = Channel(index);
        l_events.push_back({0, Bytes({0xc0 | channel, voice.instrument.program})});
        l_events.push_back({0, Bytes({0xb0 | channel, 7, voice.volume})});
        l_events.push_back({0, Bytes({0xb0 | channel, 10, 64 + voice.pan})});
        l_events.push_back({0, Bytes({0xb0 | channel, 91, 50})});  // some reverb on every channel
    }

    void AddNote(const Note& note) {
        const Voice& voice = m_score.voices[note.voice];
        const double begin = m_score.Seconds(note.beat) + note.string * voice.strumSeconds + m_dice.Between(0, 0.012);
        const double end = m_score.Seconds(note.beat + note.length) - 0.02;
        const double strength = Velocity(note);
        if (voice.tremoloSeconds == 0) return AddKeyPress(note, begin, end, strength);
        for (double at = begin; at < end - voice.tremoloSeconds / 2; at += voice.tremoloSeconds) {
            AddKeyPress(note, at, at + voice.tremoloSeconds * 0.9, strength - (at > begin ? 14 : 0));
        }
    }

    double Velocity(const Note& note) {
        const double bar = m_score.beatsPerBar;
        const double phrase = std::fmod(note.beat, 4 * bar) / (4 * bar);
        double strength = 76 + 9 * std::sin(std::numbers::pi * phrase);
        if (std::fmod(note.beat, bar) == 0)
            strength += 9;
        else if (std::fmod(note.beat, 1) == 0)
            strength += 3;
        return strength;
    }

    void AddKeyPress(const Note& note, double begin, double end, double strength) {
        const int on = int(std::lround(begin * 1000));
        const int off = std::max(on + 30, int(std::lround(end * 1000)));
        const int force = int(std::lround(std::clamp(strength + m_dice.Between(-5, 5), 1.0, 127.0)));
        l_events.push_back({on, Bytes({0x90 | Channel(note.voice), note.key, force})});
        l_events.push_back({off, Bytes({0x80 | Channel(note.voice), note.key, 0})});
    }

    const Score& m_score;
    std::vector<MidiEvent> l_events;
    Random m_dice;
};

}  // namespace

std::string ToMidi(const Score& score) { return MidiWriter(score).Write(); }
