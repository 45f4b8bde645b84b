#include "tools/sound/Score.h"

#include <iterator>
#include <sstream>
#include <stdexcept>

#include "tools/sound/Pitch.h"

namespace {

using Words = std::vector<std::string>;
using Line = std::vector<Words>;  // the bars of one voice or of the chords; the words of a bar have equal length
using Section = std::map<std::string, Line>;

[[noreturn]] void Fail(const std::string& reason) { throw std::runtime_error(reason); }

double Number(const std::string& word) {
    size_t read = 0;
    const double number = std::stod(word, &read);
    if (read != word.size()) Fail("not a number: '" + word + "'");
    return number;
}

Words Split(const std::string& text, char separator) {
    Words parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);) parts.push_back(part);
    return parts;
}

class Reader {
public:
    Score Read(std::string_view text) {
        std::istringstream stream{std::string(text)};
        std::string line;
        for (int number = 1; std::getline(stream, line); ++number) {
            try {
                ReadLine(line.substr(0, line.find("  #")));
            } catch (const std::exception& error) {
                Fail(fmt::format("line {}: {}", number, error.what()));
            }
        }
        if (l_form.empty()) Fail("no form");
        for (const std::string& name : l_form) AddSection(name);
        return std::move(m_score);
    }

private:
    // Parser state, filled line by line.
    void ReadLine(const std::string& line) {
        std::istringstream stream(line);
        std::string first;
        if (!(stream >> first) || first[0] == '#') return;
        const Words words{std::istream_iterator<std::string>(stream), {}};

        if (first == "voice") return ReadVoice(words);
        if (first == "section") return BeginSection(words);
        if (first == "form") {
            l_form = words;
            return;
        }
        if (m_section) return ReadBars(first, words);
        if (words.empty()) Fail("'" + first + "' needs a value");
        if (first == "tempo")
            m_score.beatsPerMinute = Number(words[0]);
        else if (first == "bar")
            m_score.beatsPerBar = int(Number(words[0]));
        else if (first == "swing")
            m_score.swing = Number(words[0]);
        else if (first == "repeats")
            m_score.repeats = words[0] != "no";
        else
            Fail("unknown word '" + first + "'");
    }

    void ReadVoice(const Words& words) {
        if (words.size() < 2 || words.size() % 2) Fail("voice NAME INSTRUMENT [setting value]...");
        Voice voice{words[0], FindInstrument(words[1])};
        for (size_t i = 2; i < words.size(); i += 2) {
            const std::string& value = words[i + 1];
            if (words[i] == "volume")
                voice.volume = int(Number(value));
            else if (words[i] == "pan")
                voice.pan = int(Number(value));
            else if (words[i] == "low")
                voice.lowestKey = MidiKey(value);
            else if (words[i] == "strum")
                voice.strumSeconds = Number(value);
            else if (words[i] == "tremolo")
                voice.tremoloSeconds = Number(value);
            else
                Fail("unknown setting '" + words[i] + "'");
        }
        m_score.voices.push_back(voice);
    }

    void BeginSection(const Words& words) {
        const bool isLike = words.size() == 3 && words[1] == "like";
        if (words.size() != 1 && !isLike) Fail("section NAME [like OTHER]");
        if (isLike && !d_sections.contains(words[2])) Fail("no section '" + words[2] + "' so far");
        m_section = &d_sections[words[0]];
        if (isLike) *m_section = d_sections[words[2]];
        l_definedLines.clear();
    }

    void ReadBars(const std::string& name, const Words& words) {
        const auto isName = [&](const Voice& voice) { return voice.name == name; };
        if (name != "chords" && std::ranges::none_of(m_score.voices, isName)) Fail("no voice '" + name + "'");
        Line& line = (*m_section)[name];
        // the first line of this name replaces the one copied from the other section
        if (std::ranges::find(l_definedLines, name) == l_definedLines.end()) {
            line.clear();
            l_definedLines.push_back(name);
        }
        line.emplace_back();
        for (const std::string& word : words) {
            if (word == "|")
                line.emplace_back();
            else
                line.back().push_back(word);
        }
        if (std::ranges::any_of(line, &Words::empty)) Fail("an empty bar");
    }

    // Playback, section by section.
    void AddSection(const std::string& name) {
        if (!d_sections.contains(name)) Fail("no section '" + name + "'");
        const Section& section = d_sections[name];
        if (!section.contains("chords")) Fail("section '" + name + "' has no chords");
        const Line& chords = section.at("chords");
        for (size_t voice = 0; voice < m_score.voices.size(); ++voice) {
            const auto line = section.find(m_score.voices[voice].name);
            if (line == section.end()) continue;
            if (chords.size() % line->second.size()) {
                Fail(fmt::format("section {}, {}: {} bars don't fit into {}", name, line->first, line->second.size(),
                                 chords.size()));
            }
            l_sounding.clear();
            for (size_t bar = 0; bar < chords.size(); ++bar) {
                try {
                    AddBar(int(voice), line->second[bar % line->second.size()], chords[bar],
                           m_score.beats + double(bar) * m_score.beatsPerBar);
                } catch (const std::exception& error) {
                    Fail(fmt::format("section {}, {}, bar {}: {}", name, line->first, bar + 1, error.what()));
                }
            }
        }
        m_score.beats += double(chords.size()) * m_score.beatsPerBar;
    }

    void AddBar(int voice, const Words& words, const Words& chords, double beat) {
        const double length = double(m_score.beatsPerBar) / double(words.size());
        for (size_t i = 0; i < words.size(); ++i) {
            const std::string& word = words[i];
            if (word == "-") {
                for (size_t note : l_sounding) m_score.notes[note].length += length;
                continue;
            }
            l_sounding.clear();
            if (word == ".") continue;
            const Chord chord = ParseChord(chords[i * chords.size() / words.size()]);
            for (int key : Keys(m_score.voices[voice], word, chord)) {
                l_sounding.push_back(m_score.notes.size());
                m_score.notes.push_back({voice, key, beat + double(i) * length, length, int(l_sounding.size()) - 1});
            }
        }
    }

    static std::vector<int> Keys(const Voice& voice, const std::string& word, const Chord& chord) {
        if (word == "x") return CloseVoicing(voice, chord);
        std::vector<int> keys;
        for (const std::string& part : Split(word, '+')) {
            if (voice.instrument.isDrums)
                keys.push_back(FindDrum(part));
            else if (std::isdigit(uint8_t(part[0])))
                keys.push_back(ChordTone(voice, chord, part));
            else
                keys.push_back(MidiKey(part));
        }
        return keys;
    }

    // The lowest key of a tone (0 for C, 11 for B) within the range of the voice.
    static int LowestKey(const Voice& voice, int tone) {
        return voice.lowestKey + ((tone - voice.lowestKey) % 12 + 12) % 12;
    }

    // All tones lie within one octave, so each string moves only a little between chords.
    static std::vector<int> CloseVoicing(const Voice& voice, const Chord& chord) {
        std::vector<int> keys;
        for (int above : {0, chord.third, chord.fifth, chord.seventh})
            keys.push_back(LowestKey(voice, chord.root + above));
        std::ranges::sort(keys);
        keys.erase(std::unique(keys.begin(), keys.end()), keys.end());
        return keys;
    }

    // "1", "3", "5", "7", "8", "10", "12": counted from the root. A comma means an octave lower.
    static int ChordTone(const Voice& voice, const Chord& chord, const std::string& word) {
        const bool isLower = word.back() == ',';
        const int place = int(Number(isLower ? word.substr(0, word.size() - 1) : word));
        const std::map<int, int> tones = {{0, 0}, {2, chord.third}, {4, chord.fifth}, {6, chord.seventh}};
        const auto tone = tones.find((place - 1) % 7);
        if (place < 1 || tone == tones.end()) Fail("no tone of a chord: '" + word + "'");
        return LowestKey(voice, chord.root) + tone->second + (place - 1) / 7 * 12 - (isLower ? 12 : 0);
    }

    Score m_score;
    std::map<std::string, Section> d_sections;
    Section* m_section = nullptr;
    Words l_definedLines;  // lines already defined in the current section itself, not copied
    Words l_form;
    std::vector<size_t> l_sounding;  // the notes that "-" extends
};

}  // namespace

double Score::Seconds(double beat) const {
    const double whole = std::floor(beat);
    const double part = beat - whole;
    const double swung = part < 0.5 ? part * 2 * swing : swing + (part - 0.5) * 2 * (1 - swing);
    return (whole + swung) * 60 / beatsPerMinute;
}

Score ParseScore(std::string_view text) { return Reader().Read(text); }
