// Plays an installed game twice: undisturbed, and while its files are removed, as an update does with old versions.
// Fails unless both show the same pictures and play the same sounds.
//
//   build/development/updated_while_running

#include "tests/support/TemporaryFolder.h"
#include "tests/trial/GameProcess.h"

#include <csignal>
#include <cstdio>
#include <fstream>

#include <unistd.h>

namespace {

namespace fs = std::filesystem;

// Each step needs assets that the title screen hasn't loaded.
constexpr std::array STEPS{
    "tap Interface/Screens/Top/Root/Body/Row/Ways/Doors/Shop",
    "call SP/ThemeScreens/Screens.UIController.Back",
    "tap Interface/Screens/Start/Root/Body/Modes/Grid/Others/Stages",
    "call SP/ThemeScreens/Screens.UIController.Back",
    "call Themes.ThemeController.ConfirmSwitchMap RU false",
    "call SP/Session.GameController.Play false",
    "swipe up",
    "call Shell.LocalizationController.SetCurrentLanguage german true",
    "scene game_US_MP",
};

// A game with its files beside the program, as installed. Hard links save the copy.
class Installation {
public:
    Installation() {
        // From X/build/development/updated_while_running come build = X/build/development and
        // source = X/build, so the assets are taken from X/assets and the generated files from
        // X/build/generated.
        const fs::path build = fs::read_symlink("/proc/self/exe").parent_path(), source = build.parent_path();
        // Inside the build folder, since hard links can't cross file systems, and with the process
        // number, so that two trials don't share it.
        m_folder = build / fmt::format("installed-{}", getpid());
        fs::create_directory(m_folder);
        fs::create_hard_link(build / "game", Program());
        fs::copy(source.parent_path() / "assets", m_folder / "assets", LINKS);
        fs::copy(source / "generated", m_folder / "generated", LINKS);
    }
    ~Installation() { Remove(); }
    Installation(const Installation&) = delete;
    Installation& operator=(const Installation&) = delete;

    fs::path Program() const { return m_folder / "game"; }
    // Also runs from the destructor after Play has already removed everything, so errors are
    // ignored instead of thrown.
    void Remove() const {
        std::error_code ignored;
        fs::remove_all(m_folder, ignored);
    }

private:
    static constexpr fs::copy_options LINKS = fs::copy_options::recursive | fs::copy_options::create_hard_links;
    fs::path m_folder;
};

class Trial {
public:
    struct Moment {
        std::string s_sounds, s_picture;
    };
    // Returns what each step plays at once and shows in the end.
    std::vector<Moment> Play(bool isUpdated) const {
        // Each run begins with data of its own; with the same clock and seed, that leaves the
        // removed files as the difference.
        const fs::path data = m_folder / (isUpdated ? "updated" : "undisturbed");
        // Declared before the game, so that it is destroyed after it, even if a step throws; the
        // undisturbed run keeps its files to the end.
        const Installation installed;
        GameProcess game({.m_dataFolder = data, .d_now = 1'700'000'000, .i_seed = 1, .m_program = installed.Program()});
        game.Ask("seconds 5");
        // The title screen has had five seconds by now. The steps have to make do with what the
        // process still holds. The originals remain, since only links are removed.
        if (isUpdated) installed.Remove();
        std::vector<Moment> moments;
        for (const char* step : STEPS) {
            game.Ask(step);
            // The sounds are asked for right after the step, the picture six seconds later, when
            // the screen has had time to settle.
            game.Ask("frames 2");
            const std::string sounds = game.Ask("sounds")["sounds"].dump();
            game.Ask("seconds 6");
            moments.push_back({sounds, TakePicture(game)});
        }
        if (!game.QuitCleanly()) throw std::runtime_error("the game didn't exit cleanly");
        return moments;
    }

private:
    std::string TakePicture(GameProcess& game) const {
        const fs::path file = m_folder / "picture.png";
        game.Ask(fmt::format("shot {}", file.string()));
        std::ifstream picture(file, std::ios::binary);
        return {std::istreambuf_iterator(picture), {}};
    }
    TemporaryFolder m_folder;
};

void Try() {
    const Trial trial;
    const std::vector<Trial::Moment> expected = trial.Play(false), seen = trial.Play(true);
    for (size_t i = 0; i < STEPS.size(); ++i) {
        const auto fail = [i](const std::string& what) { throw std::runtime_error(what + " after: " + STEPS[i]); };
        // A step without a visible effect would let the comparison pass without testing anything.
        // The first step has no earlier picture.
        if (i > 0 && expected[i].s_picture == expected[i - 1].s_picture) fail("nothing happens");
        if (seen[i].s_picture != expected[i].s_picture) fail("wrong picture");
        if (seen[i].s_sounds != expected[i].s_sounds) fail(seen[i].s_sounds + " instead of " + expected[i].s_sounds);
    }
    std::printf("%zu pictures and their sounds are the same with and without an update\n", seen.size());
}

}  // namespace

int main() {
    // A game that has died shall show up as an error message, not end the trial by a signal.
    std::signal(SIGPIPE, SIG_IGN);
    try {
        Try();
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "%s\n", problem.what());
        return 1;
    }
}
