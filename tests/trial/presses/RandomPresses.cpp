// Taps, swipes, types, resizes, minimises and suspends at random, mostly on boards and in stages, and now and then
// changes the country or language in between. Videos and a local server are available. The game must keep responding,
// its memory must level off, and after each action every counter must show the value of the player's record as soon as
// no reward is flying towards it.
//
//   build/development/random_presses [FRAMES] [SEED]

#include "game/records/Countries.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/trial/GameProcess.h"

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <map>
#include <random>

namespace {

namespace fs = std::filesystem;

constexpr const char* PLAYER_PATH = "Data.PlayerDataController.data.";
constexpr const char* TITLE_PATH = "Interface/Screens/Start/Root/Body/";
constexpr int REPORT_INTERVAL = 10'000;  // frames between two rows of the table

class Presses {
public:
    Presses(fs::path folder, unsigned seed) : m_folder(std::move(folder)), m_dice(seed) {
        const nlohmann::json settings{{"server", {{"folder", (m_folder / "server").string()}}}};
        std::ofstream(m_folder / "settings.json") << settings;
    }

    void Run(int frames) {
        Start();
        std::printf("frames    memory  state\n");
        for (int told = 0; i_frames < frames;) {
            try {
                if (i_frames >= told) {
                    Report();
                    told += REPORT_INTERVAL;
                }
                Act();
                ++i_presses;
                Wait(RandomInt(1, 40));
                CompareCounters();
                i_refused = 0;
            } catch (const GameProcess::Refused&) {  // no board while another country loads
                constexpr int MAX_REFUSALS = 100;
                if (++i_refused > MAX_REFUSALS) throw;
                Wait(10);
            } catch (const std::runtime_error&) {
                if (!m_game->WaitForCleanExit()) throw;
                std::printf("%7d  the game was quit by a button\n", i_frames);
                Start();
            }
        }
        Report();
        std::printf("%d actions, %d counters compared\n", i_presses, i_compared);
        if (!m_game->QuitCleanly()) throw std::runtime_error("the game didn't exit cleanly");
    }

private:
    void Start() {
        m_game.emplace(
            GameProcess::Options{.m_dataFolder = m_folder, .d_now = 1'700'000'000.0 + i_frames, .b_isOffline = false});
        i_width = 144, i_height = 256;
        m_game->Ask(fmt::format("seed {}", RandomInt(1, 1'000'000)));
        m_game->Ask("frames 200");
        if (!std::exchange(b_isNew, false)) return;
        m_game->Ask(fmt::format("set {}b_showedTutorial true", PLAYER_PATH));
        m_game->Ask(fmt::format("tap {}Modes/Grid/Play", TITLE_PATH));
        m_game->Ask("frames 120");
        m_game->Ask("key Enter");  // the first country
        m_game->Ask("frames 300");
    }

    int RandomInt(int lowest, int highest) { return std::uniform_int_distribution(lowest, highest)(m_dice); }

    void Wait(int frames) {
        m_game->Ask(fmt::format("frames {}", frames));
        i_frames += frames;
    }

    void Report() {
        const std::string state = m_game->Ask("board")["state"];
        std::printf("%7d  %4d MB  %s\n", i_frames, m_game->Megabytes(), state.c_str());
        std::fflush(stdout);
    }

    void CompareCounters() {
        constexpr int MAX_PRESSES = 300;  // a present may stay in its dialog until the player takes it
        const nlohmann::json answer = m_game->Ask("counters");
        for (const nlohmann::json& counter : answer["counters"]) {
            const std::string path = counter["path"];
            int& moving = d_actionsInMotion[path];
            moving = counter["moves"] ? moving + 1 : 0;
            if (moving > MAX_PRESSES) throw std::runtime_error(path + " never stops counting");
            if (moving > 0 || !counter.contains("owned")) continue;
            ++i_compared;
            if (counter["seen"] != counter["owned"])
                throw std::runtime_error("the counter differs from the player's record: " + counter.dump());
        }
    }

    void Act() {
        const int what = RandomInt(0, 99);
        if (what < 60) return Swipe();
        if (what < 85) return Tap();
        if (what < 92) return Press();
        if (what < 94) return Resize();
        if (what < 96) return Leave();
        GoSomewhere();
    }

    void Swipe() {
        static constexpr std::array<const char*, 4> WAYS{"up", "left", "down", "right"};
        m_game->Ask(fmt::format("swipe {}", WAYS[static_cast<size_t>(RandomInt(0, 3))]));
    }

    void Tap() { m_game->Ask(fmt::format("tap {} {}", RandomInt(1, i_width - 2), RandomInt(1, i_height - 2))); }

    void Press() {
        static constexpr std::array<const char*, 7> KEYS{"Escape", "Enter", "Up", "Down", "Left", "Right", "Tab"};
        m_game->Ask(fmt::format("key {}", KEYS[static_cast<size_t>(RandomInt(0, 6))]));
    }

    void Resize() {
        static constexpr std::array<std::pair<int, int>, 4> SIZES{{{144, 256}, {256, 144}, {192, 192}, {128, 284}}};
        std::tie(i_width, i_height) = SIZES[static_cast<size_t>(RandomInt(0, 3))];
        m_game->Ask(fmt::format("size {}x{}", i_width, i_height));
    }

    // Minimises for a moment, or suspends the machine for up to two days.
    void Leave() {
        constexpr int MAX_SLEEP_SECONDS = 2 * 24 * 3600;
        if (RandomInt(0, 1) == 0) {
            m_game->Ask(fmt::format("sleep {}", RandomInt(1, MAX_SLEEP_SECONDS)));
            return;
        }
        m_game->Ask("pause");
        Wait(RandomInt(1, 5));
        m_game->Ask("resume");
    }

    // Returns to a board from any screen; sometimes changes the country or language first.
    void GoSomewhere() {
        static constexpr std::array<const char*, 4> LANGUAGES{"english", "german", "russian", "thai"};
        const int what = RandomInt(0, 9);
        if (what == 0) {
            const char* country =
                COUNTRIES[static_cast<size_t>(RandomInt(0, static_cast<int>(COUNTRIES.size()) - 1))].code;
            m_game->Ask(fmt::format("call Themes.ThemeController.ConfirmSwitchMap {} false", country));
        } else if (what == 1) {
            const char* language = LANGUAGES[static_cast<size_t>(RandomInt(0, 3))];
            m_game->Ask(fmt::format("call Shell.LocalizationController.SetCurrentLanguage {} true", language));
        }
        if (m_game->Ask("board")["state"] != "Start") return;
        const bool isStage = what < 4;
        m_game->Ask(fmt::format("tap {}Modes/Grid/{}", TITLE_PATH, isStage ? "Others/Stages" : "Play"));
        Wait(isStage ? 200 : 60);
        if (!isStage) {
            m_game->Ask(fmt::format("tap {}Waiting/Grid/{}", TITLE_PATH, what < 8 ? "Continue" : "New"));
            return;
        }
        m_game->Ask("key Enter");  // the card of the current stage
        Wait(60);
        m_game->Ask("key Enter");
    }

    fs::path m_folder;
    std::optional<GameProcess> m_game;
    std::mt19937 m_dice;
    bool b_isNew = true;
    std::map<std::string, int> d_actionsInMotion;  // actions since each counter was last at rest
    int i_presses = 0, i_compared = 0;
    int i_refused = 0, i_frames = 0, i_width = 144, i_height = 256;
};

}  // namespace

int main(int count, char** words) {
    const int frames = count > 1 ? std::atoi(words[1]) : 200'000;
    const unsigned seed = count > 2 ? static_cast<unsigned>(std::atoi(words[2])) : std::random_device()();
    const TemporaryFolder folder;
    std::printf("seed %u\n", seed);
    try {
        Presses(folder, seed).Run(frames);
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "%s\n", problem.what());
        return 1;
    }
}
