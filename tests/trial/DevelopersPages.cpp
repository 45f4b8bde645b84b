// Opens and closes every page for developers, on the title screen, during a game and during a match, and starts every
// scene that shows parts of the game. Fails unless each of them opens, without an error in the log.
//
//   build/development/developers_pages

#include "tests/support/TemporaryFolder.h"
#include "tests/trial/GameProcess.h"

#include <csignal>
#include <cstdio>
#include <fstream>
#include <vector>

namespace {

namespace fs = std::filesystem;

class Game {
public:
    explicit Game(const std::string& scene)
        : m_game({.m_dataFolder = m_folder, .d_now = 1'700'000'000, .s_scene = scene}) {}

    nlohmann::json Ask(const std::string& command) { return m_game.Ask(command); }
    // Waits until everything that it opens is there.
    void Do(const std::string& command) {
        m_game.Ask(command);
        m_game.Ask("seconds 1");
        ExpectNoErrors(command);
    }
    void Quit() {
        if (!m_game.QuitCleanly()) throw std::runtime_error("the game didn't exit cleanly");
    }

private:
    void ExpectNoErrors(const std::string& command) const {
        const std::string error = m_game.FirstError();
        if (!error.empty()) throw std::runtime_error(command + ": " + error);
    }

    TemporaryFolder m_folder;
    GameProcess m_game;
};

void OpenAll(Game& game, const char* place) {
    const nlohmann::json pages = game.Ask("pages")["pages"];
    for (const auto& [name, wasOpen] : pages.items()) {
        for (const bool isOpen : {!wasOpen, wasOpen.get<bool>()}) {
            game.Do("pages " + name);
            if (game.Ask("pages")["pages"][name] != isOpen)
                throw std::runtime_error(fmt::format("{}: \"{}\" doesn't {}", place, name, isOpen ? "open" : "close"));
        }
    }
    std::printf("%zu pages %s\n", pages.size(), place);
}

void TryPages() {
    Game game("first");
    game.Ask("frames 60");
    game.Ask("set Data.PlayerDataController.data.b_showedTutorial true");
    game.Do("pages on");
    OpenAll(game, "on the title screen");
    game.Do("call SP/Session.GameController.Play false");
    OpenAll(game, "during a game");
    game.Do("table");
    OpenAll(game, "during a match");
    game.Quit();
}

// The first lines of a scene that can be started alone tell how.
std::vector<std::string> FindScenes() {
    const fs::path root = fs::read_symlink("/proc/self/exe").parent_path().parent_path().parent_path();
    std::vector<std::string> scenes;
    for (const fs::directory_entry& file : fs::directory_iterator(root / "assets" / "scenes")) {
        std::ifstream text(file.path());
        const std::string content{std::istreambuf_iterator<char>(text), {}}, name = file.path().stem();
        if (content.find("--scene " + name) < content.find('{')) scenes.push_back(name);
    }
    return scenes;
}

void TryScene(const std::string& name) {
    constexpr int MAX_PAGES = 10;
    Game game(name);
    game.Ask("frames 2");
    for (int page = 0; page < MAX_PAGES; ++page) game.Do("key Right");
    game.Quit();
    std::printf("scene %s\n", name.c_str());
}

}  // namespace

int main() {
    std::signal(SIGPIPE, SIG_IGN);
    setlinebuf(stdout);
    try {
        TryPages();
        for (const std::string& scene : FindScenes()) TryScene(scene);
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "%s\n", problem.what());
        return 1;
    }
}
