#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <numeric>
#include <set>

#include "game/records/Countries.h"
#include "tools/sound/AudioFile.h"
#include "tools/sound/Loudness.h"
#include "tools/sound/Midi.h"
#include "tools/sound/Music.h"

namespace {

std::string ReadText(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

Score Parse(const std::string& lines) {
    return ParseScore("bar 4\nvoice tune flute low C4\nvoice beat drums\nform A\nsection A\n" + lines);
}

std::string ErrorOf(const std::string& lines) {
    try {
        Parse(lines);
    } catch (const std::exception& error) {
        return error.what();
    }
    return "none";
}

// Returns the largest difference between adjacent samples of one channel.
float LargestStep(const AudioFile& audio) {
    float largest = 0;
    for (size_t i = audio.channels; i < audio.samples.size(); ++i) {
        largest = std::max(largest, std::abs(audio.samples[i] - audio.samples[i - audio.channels]));
    }
    return largest;
}

bool IsPitched(const Score& score, const Note& note) { return !score.voices[note.voice].instrument.isDrums; }

// How often an hour of this piece contains the most frequent two bars of its melody.
double RepeatsPerHour(const Score& score) {
    using Phrase = std::vector<std::array<double, 3>>;
    const double bar = score.beatsPerBar;
    std::map<Phrase, int> counts;
    int most = 0;
    for (double begin = 0; begin < score.beats; begin += bar) {
        Phrase phrase;
        for (const Note& note : score.notes) {
            if (note.voice != 0 || note.beat < begin || note.beat >= begin + 2 * bar) continue;
            phrase.push_back({note.beat - begin, double(note.key), note.length});
        }
        constexpr size_t shortest = 4;  // fewer notes aren't recognised as a phrase
        if (phrase.size() >= shortest) most = std::max(most, ++counts[phrase]);
    }
    return most * 3600 / score.TotalSeconds();
}

// The key that the melody plays at a beat, or 0.
int MelodyAt(const Score& score, double beat) {
    for (const Note& note : score.notes) {
        if (note.voice == 0 && note.beat <= beat && beat < note.beat + note.length) return note.key;
    }
    return 0;
}

// Whether eight bars have the same notes as the first eight on at least half of the strong beats.
bool RepeatsTune(const Score& score, int firstBar) {
    int notes = 0, same = 0;
    for (int bar = 0; bar < 8; ++bar) {
        for (const int beat : {0, score.beatsPerBar / 2}) {
            const int key = MelodyAt(score, bar * score.beatsPerBar + beat);
            if (!key) continue;
            ++notes;
            same += key == MelodyAt(score, (firstBar + bar) * score.beatsPerBar + beat);
        }
    }
    return 2 * same >= notes;
}

// How many steps the tune has, minus its leaps. A step leads to the next note of the melody's scale.
int StepsMinusLeaps(const Score& score) {
    std::vector<int> tune;
    std::set<int> scale;
    for (const Note& note : score.notes) {
        if (note.voice != 0) continue;
        scale.insert(note.key % 12);
        if (note.beat < 8 * score.beatsPerBar) tune.push_back(note.key);
    }
    int difference = 0;
    for (size_t i = 1; i < tune.size(); ++i) {
        const int low = std::min(tune[i - 1], tune[i]), high = std::max(tune[i - 1], tune[i]);
        if (low == high) continue;
        bool isLeap = false;
        for (int key = low + 1; key < high; ++key) isLeap |= scale.contains(key % 12);
        difference += isLeap ? -1 : 1;
    }
    return difference;
}

// Fails for each semitone that sounds for half a beat, and each minor ninth that sounds for a whole one.
void ExpectNoClashes(const Score& score) {
    for (const Note& low : score.notes) {
        for (const Note& high : score.notes) {
            const int distance = high.key - low.key;
            if ((distance != 1 && distance != 13) || !IsPitched(score, low) || !IsPitched(score, high)) continue;
            const double end = std::min(low.beat + low.length, high.beat + high.length);
            if (end - std::max(low.beat, high.beat) < (distance == 1 ? 0.49 : 0.99)) continue;
            ADD_FAILURE() << "bar " << int(low.beat) / score.beatsPerBar + 1 << ": " << score.voices[low.voice].name
                          << " and " << score.voices[high.voice].name;
        }
    }
}

}  // namespace

class MusicClip : public testing::TestWithParam<std::string> {};

INSTANTIATE_TEST_SUITE_P(All, MusicClip, testing::ValuesIn([] {
                             std::vector<std::string> pieces{"battle", "menu"};
                             for (const Country& country : COUNTRIES)
                                 pieces.push_back("theme_" + Country::KeyOf(country.code));
                             return pieces;
                         }()));

TEST_P(MusicClip, CanBeHeardForAnHour) {
    const Score score = ParseScore(ReadText(fmt::format("{}/{}.txt", SCORES, GetParam())));
    const bool isForEveryone = GetParam() == "theme_us";  // all new players hear it first
    EXPECT_GE(score.TotalSeconds(), isForEveryone ? 180 : 150);
    EXPECT_LE(RepeatsPerHour(score), isForEveryone ? 20 : 24);
    ExpectNoClashes(score);

    const size_t bars = size_t(score.beats) / score.beatsPerBar;
    std::vector<bool> silent(bars, true);
    for (const Note& note : score.notes) {
        if (note.voice != 0) continue;
        for (double beat = note.beat; beat < note.beat + note.length - 0.01; beat += 0.25) {
            silent[size_t(beat) / score.beatsPerBar] = false;
        }
    }
    EXPECT_GE(std::ranges::count(silent, true), bars / 4);

    int returns = 0;
    for (int bar = 8; bar < int(bars); bar += 8) returns += RepeatsTune(score, bar);
    EXPECT_GE(returns, 2);
    EXPECT_GT(StepsMinusLeaps(score), 0);  // leaps are hard to whistle
}

TEST_P(MusicClip, IsNeverLedByTheBassAlone) {
    const Score score = ParseScore(ReadText(fmt::format("{}/{}.txt", SCORES, GetParam())));
    AudioFile clip = ReadAudio(fmt::format("{}/{}.ogg", CLIPS, GetParam()));
    RemoveBass(clip.samples, clip.channels);

    const size_t bars = size_t(score.beats) / score.beatsPerBar;
    const size_t length = clip.samples.size() / bars / clip.channels * clip.channels;
    std::vector<double> powers;
    for (size_t bar = 0; bar < bars; ++bar) {
        const auto begin = clip.samples.begin() + long(bar * length);
        powers.push_back(std::pow(10, IntegratedLoudness({begin, begin + long(length)}, clip.channels) / 10));
    }
    const double all = std::accumulate(powers.begin(), powers.end(), 0.0);
    for (size_t bar = 0; bar + 8 <= bars; ++bar) {
        const double eight = std::accumulate(powers.begin() + long(bar), powers.begin() + long(bar) + 8, 0.0);
        const double rest = (all - eight) / double(bars - 8);
        EXPECT_GT(10 * std::log10(eight / 8 / rest), -6) << "from bar " << bar + 1;
    }
}

TEST_P(MusicClip, LoopsWithoutASeam) {
    const Score score = ParseScore(ReadText(fmt::format("{}/{}.txt", SCORES, GetParam())));
    const AudioFile clip = ReadAudio(fmt::format("{}/{}.ogg", CLIPS, GetParam()));
    const size_t channels = clip.channels;
    EXPECT_NEAR(double(clip.samples.size() / channels), score.TotalSeconds() * i_sampleRate, 1);
    for (size_t c = 0; c < channels; ++c) {
        const float seam = clip.samples[c] - clip.samples[clip.samples.size() - channels + c];
        EXPECT_LT(std::abs(seam), LargestStep(clip) / 2);
    }
    const double atFullVolume = IntegratedLoudness(clip.samples, clip.channels);
    EXPECT_NEAR(atFullVolume + 20 * std::log10(f_musicVolume), -23, 0.3);
    EXPECT_LT(Peak(clip.samples), 1);
}

// When all voices rest together, players believe that the music has stopped.
TEST(Music, NeverFallsSilentWithinAPiece) {
    constexpr double PAUSE = 0.2, FADE = 0.5, MIN_DIP_LU = -30;  // seconds, seconds, LU
    int pieces = 0;
    for (const auto& file : std::filesystem::directory_iterator(SCORES)) {
        if (file.path().extension() != ".txt") continue;
        ++pieces;
        const std::string name = file.path().stem().string();
        const Score score = ParseScore(ReadText(file.path()));
        AudioFile clip = ReadAudio(fmt::format("{}/{}.ogg", CLIPS, name));
        const auto timesChannels = [&clip](double seconds) {
            return std::ptrdiff_t(seconds * i_sampleRate) * clip.channels;
        };
        const double average = IntegratedLoudness(clip.samples, clip.channels);
        // The end of a loop is followed by its beginning; other pieces may begin and end softly.
        if (score.repeats)
            clip.samples.insert(clip.samples.end(), clip.samples.begin(), clip.samples.begin() + timesChannels(PAUSE));
        else
            clip.samples = {clip.samples.begin() + timesChannels(FADE), clip.samples.end() - timesChannels(FADE)};

        const std::ptrdiff_t length = timesChannels(PAUSE), step = length / 2;
        for (std::ptrdiff_t begin = 0; begin + length <= std::ssize(clip.samples); begin += step) {
            const auto from = clip.samples.begin() + begin;
            const double heard = MomentaryMaximum({from, from + length}, clip.channels);
            if (heard - average > MIN_DIP_LU) continue;
            ADD_FAILURE() << name << " is silent at " << double(begin) / double(timesChannels(1)) << " s";
            begin += timesChannels(1);
        }
    }
    EXPECT_GE(pieces, 16);
}

TEST(Score, WordsShareTheirBarAndFollowItsChord) {
    const Score score = Parse("chords C Am\ntune 1 3, - C5+E5\nbeat k . s+h .");
    struct Expected {
        int key;
        double beat, length;
    };
    const std::vector<Expected> expected = {{60, 0, 1}, {52, 1, 2}, {72, 3, 1}, {76, 3, 1},
                                            {36, 0, 1}, {38, 2, 1}, {42, 2, 1}};
    ASSERT_EQ(score.notes.size(), expected.size());
    for (size_t i = 0; i < expected.size(); ++i) {
        SCOPED_TRACE(i);
        EXPECT_EQ(score.notes[i].key, expected[i].key);
        EXPECT_EQ(score.notes[i].beat, expected[i].beat);
        EXPECT_EQ(score.notes[i].length, expected[i].length);
    }
}

TEST(Score, NamesTheLineThatIsWrong) {
    const std::vector<std::pair<std::string, std::string>> cases = {
        {"chords C\nflute C5", "line 7: no voice 'flute'"},
        {"chords C | | G", "line 6: an empty bar"},
        {"section B like X", "line 6: no section 'X' so far"},
        {"voice x kazoo", "line 6: unknown instrument 'kazoo'"},
        {"chords C\ntune H5", "section A, tune, bar 1: not a note: 'H5'"},
        {"chords Cx\ntune 1", "section A, tune, bar 1: unknown kind of chord 'x'"},
        {"chords C | C | C\ntune 1 | 1", "section A, tune: 2 bars don't fit into 3"},
        {"tune 1", "section 'A' has no chords"},
    };
    for (const auto& [lines, error] : cases) EXPECT_EQ(ErrorOf(lines), error);
}

TEST(Music, IsTheSameInEachBuild) {
    AudioFile audio{2, {}};
    for (int i = 0; i < i_sampleRate; ++i) audio.samples.push_back(float(i % 200) / 400);
    const std::string folder = testing::TempDir();
    const std::string first = folder + "first.ogg", second = folder + "second.ogg";
    WriteVorbis(first, audio, 0.4);
    WriteVorbis(second, audio, 0.4);
    EXPECT_EQ(ReadText(first), ReadText(second));
    EXPECT_EQ(ReadAudio(first).samples.size(), audio.samples.size());
    std::filesystem::remove(first);
    std::filesystem::remove(second);

    const Score score = Parse("chords C\ntune 1 3 5 8");
    EXPECT_EQ(ToMidi(score), ToMidi(score));
}
