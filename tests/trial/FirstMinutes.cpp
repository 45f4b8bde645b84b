// Plays a new player's first ten minutes, records the sound and prints the loudness of each part. Fails if a part is
// silent, or audible with both switches off.
//
//   build/development/first_minutes [--no-music] [--no-sound] [RECORDING.wav]
//
// The options press the switches of the settings on the title screen before anything else.

#include "tests/support/TemporaryFolder.h"
#include "tests/trial/GameProcess.h"
#include "tools/sound/AudioFile.h"
#include "tools/sound/Loudness.h"

#include <algorithm>
#include <cstdio>

namespace {

constexpr const char *TITLE_PATH = "Interface/Screens/Start/Root/Body/Modes/Grid",
                     *TOP_PATH = "Interface/Screens/Top/Root/Body/Row",
                     *SWITCHES_PATH = "Interface/Screens/Settings/Root/Sheet/Rows",
                     *SCREENS_PATH = "SP/ThemeScreens/Screens", *GAME_PATH = "SP/ThemeScreens/Screens/Game",
                     *STAGE_PATH = "Interface/Screens/StageGame.KeshStageGameComponent";

struct Options {
    bool b_hasMusic = true, b_hasSound = true;
    std::string s_recording;
};

bool IsSilent(const std::vector<float>& samples) {
    return std::ranges::all_of(samples, [](float sample) { return sample == 0; });
}

class FirstMinutes {
public:
    explicit FirstMinutes(const Options& options) : m_options(options) {}

    void Play() {
        std::printf("from    part                     average  loudest 0.4 s   (LUFS)\n");
        m_game.Ask("record");
        Wait(8);
        PressSwitches();
        Report("title");

        m_game.Ask(fmt::format("tap {}/Play", TITLE_PATH));
        Wait(3);
        m_game.Ask("key Enter");  // the first country
        Wait(3);
        Report("a country is chosen");
        for (int part = 0; part < 4; ++part) {
            Swipe(40);
            Report("moves and merges");
        }

        BeginGame();
        VisitShopDuringFlight();
        TurnWheel();
        WatchClip();
        Swipe(40);
        Report("moves and merges");
        m_game.Ask(fmt::format("tap {}/Home", TOP_PATH));
        Wait(2);
        PlayStage("1");
        PlayStage("2");
        while (d_recordedSeconds < 600) {
            Swipe(30);
            Report("moves and merges");
        }
        ReportAll();
        if (!m_game.QuitCleanly()) throw std::runtime_error("the game didn't exit cleanly");
    }

private:
    void Wait(double seconds) { m_game.Ask(fmt::format("seconds {}", seconds)); }

    void PressSwitches() {
        if (m_options.b_hasMusic && m_options.b_hasSound) return;
        m_game.Ask(fmt::format("tap {}/Corner/Settings/Settings", TOP_PATH));
        Wait(1);
        if (!m_options.b_hasMusic) m_game.Ask(fmt::format("tap {}/Music", SWITCHES_PATH));
        if (!m_options.b_hasSound) m_game.Ask(fmt::format("tap {}/Sound", SWITCHES_PATH));
        m_game.Ask("key Escape");
        Wait(1);
        m_game.Ask(fmt::format("record {}", s_partFile));  // starts a new recording; the sound before it isn't compared
    }

    void Swipe(int count) {
        static constexpr std::array<const char*, 4> WAYS{"right", "up", "left", "down"};
        for (int i = 0; i < count; ++i) {
            const auto moves = [this](const char* way) { return m_game.Ask(fmt::format("swipe {}", way))["moved"]; };
            if (std::ranges::none_of(WAYS, moves)) BeginGame();
            Wait(0.9);
        }
    }

    void BeginGame() {
        m_game.Ask("call SP/Session.GameController.Reset true");
        Wait(1);
        m_game.Ask("call SP/Session.GameController.Play false");
        Wait(1);
        m_game.Ask("key Escape");  // declines the offer at the start of a game
        Wait(1);
    }

    void VisitShopDuringFlight() {
        m_game.Ask(fmt::format("call {}.UfoController.ShowUFO", GAME_PATH));
        Wait(2);
        Report("the saucer flies");
        m_game.Ask(fmt::format("tap {}/Ways/Doors/Shop", TOP_PATH));
        Wait(2);
        Report("the shop opens");
        Wait(8);
        Report("in the shop");
        m_game.Ask("key Escape");
        Wait(1);
    }

    void TurnWheel() {
        m_game.Ask(fmt::format("call {}.UfoController.ShowSpecialWheel 0", GAME_PATH));
        Wait(2);
        m_game.Ask("key Enter");
        Wait(8);
        Report("the lucky wheel");
        m_game.Ask("key Enter");
        Wait(3);
        Report("its prize");
    }

    void WatchClip() {
        m_game.Ask(fmt::format("tap {}/Second/Place/Table/Video", TOP_PATH));
        for (int i = 0; i < 14; ++i) {
            Wait(1.5);
            m_game.Ask("tap 72 128");
        }
        Report("a clip, touched");
        m_game.Ask("key Escape");
        Wait(4);
        Report("its reward");
    }

    void PlayStage(const std::string& stage) {
        m_game.Ask(fmt::format("tap {}/Others/Stages", TITLE_PATH));
        Wait(6);  // after a victory, the map first shows the new stage and ignores keys
        m_game.Ask("key Enter");
        Wait(2);
        m_game.Ask(fmt::format("call {}.StartStage", STAGE_PATH));
        Wait(5);
        ExpectBoard("stage " + stage + " didn't start");
        Report("stage " + stage + " opens");
        Swipe(5);
        ExpectBoard("stage " + stage + " ended too early");
        Report("moves and merges");
        m_game.Ask(fmt::format("call {}.Succeed", STAGE_PATH));
        Wait(10);
        Report("stage " + stage + " is won");
        for (int i = 0; i < 6 && View() != "Start"; ++i) {  // closes the result, its present and the map
            m_game.Ask("key Escape");
            Wait(3);
        }
    }

    std::string View() { return m_game.Ask(fmt::format("call {}.UIController.currentView", SCREENS_PATH))["result"]; }

    void ExpectBoard(const std::string& problem) {
        const std::string view = View();
        if (view != "Game") throw std::runtime_error(fmt::format("{}: {} is open", problem, view));
    }

    void Report(const std::string& part) {
        m_game.Ask(fmt::format("record {}", s_partFile));
        const std::vector<float> heard = ReadAudio(s_partFile).samples;
        Print(part, heard);
        ExpectSound(part, IsSilent(heard));
        l_allSamples.insert(l_allSamples.end(), heard.begin(), heard.end());
        d_recordedSeconds = static_cast<double>(l_allSamples.size()) / 2 / i_sampleRate;
    }

    void Print(const std::string& part, const std::vector<float>& heard) const {
        const int from = static_cast<int>(d_recordedSeconds);
        std::printf("%2d:%02d   %-24s", from / 60, from % 60, part.c_str());
        if (IsSilent(heard))
            std::printf(" silence\n");
        else
            std::printf(" %6.1f   %6.1f\n", IntegratedLoudness(heard, 2), MomentaryMaximum(heard, 2));
        std::fflush(stdout);
    }

    // With only one of the switches off, some parts may be silent.
    void ExpectSound(const std::string& part, bool isSilent) const {
        if (m_options.b_hasMusic != m_options.b_hasSound || isSilent != m_options.b_hasMusic) return;
        throw std::runtime_error(part + (isSilent ? " is silent" : " isn't silent, though everything is switched off"));
    }

    void ReportAll() {
        d_recordedSeconds = 0;
        Print("everything", l_allSamples);
        if (!m_options.s_recording.empty()) WriteWave(m_options.s_recording, {2, l_allSamples});
    }

    Options m_options;
    TemporaryFolder m_folder;
    std::string s_partFile = m_folder / "heard.wav";
    GameProcess m_game{{.m_dataFolder = m_folder, .d_now = 1'700'000'000, .i_seed = 1, .b_isOffline = false}};
    std::vector<float> l_allSamples;
    double d_recordedSeconds = 0;
};

}  // namespace

int main(int count, char** words) try {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string_view word = words[i];
        if (word == "--no-music")
            options.b_hasMusic = false;
        else if (word == "--no-sound")
            options.b_hasSound = false;
        else
            options.s_recording = word;
    }
    FirstMinutes(options).Play();
} catch (const std::exception& problem) {
    std::fprintf(stderr, "first_minutes: %s\n", problem.what());
    return 1;
}
