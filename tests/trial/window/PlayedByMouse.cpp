// Plays a game as a new player would: in a window, by mouse, with an empty home folder. Then closes the window.
//
//   build/development/played_by_mouse PROGRAM [PICTURE.ppm]
//
// PROGRAM is the game to test: build/release/game or an installed one. PICTURE receives a screenshot of the display,
// taken before the last window is closed.
//
// Fails unless the program exits with code 0, logs no error, and still has the score at the next start. Then switches
// to full screen and back. Needs Xvfb. The development build beside this program reads the saved game.

#include "tests/support/TemporaryFolder.h"
#include "tests/trial/GameProcess.h"
#include "tests/trial/window/VirtualDisplay.h"

#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <ctime>
#include <fstream>

namespace {

namespace fs = std::filesystem;

constexpr int MAX_SECONDS = 60;  // timeout for the first window and for the exit

template <class Condition>
bool WaitUntil(Condition condition) {
    for (int i = 0; i < 10 * MAX_SECONDS; ++i) {
        if (condition()) return true;
        usleep(100'000);
    }
    return false;
}

// The program in a process of its own, started as a desktop would.
class Program {
public:
    Program(const char* file, const fs::path& home, const std::string& display) : m_log(home / "log") {
        i_process = fork();
        if (i_process != 0) return;
        for (const char* variable : {"XDG_DATA_HOME", "XDG_CONFIG_HOME", "XDG_CACHE_HOME", "XDG_RUNTIME_DIR",
                                     "WAYLAND_DISPLAY", "DBUS_SESSION_BUS_ADDRESS", "SDL_VIDEODRIVER"}) {
            unsetenv(variable);
        }
        setenv("HOME", home.c_str(), 1);
        setenv("DISPLAY", display.c_str(), 1);
        const int log = open(m_log.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
        dup2(log, STDOUT_FILENO);
        dup2(log, STDERR_FILENO);
        execl(file, file, nullptr);
        _exit(127);
    }
    ~Program() {
        if (i_process < 0) return;
        kill(i_process, SIGKILL);
        waitpid(i_process, nullptr, 0);
    }
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    bool HasEnded() {
        if (i_process >= 0 && waitpid(i_process, &i_status, WNOHANG) == i_process) i_process = -1;
        return i_process < 0;
    }
    void Terminate() {
        kill(i_process, SIGTERM);
        WaitUntil([&] { return HasEnded(); });
        ExpectCleanExit();
    }
    void ExpectCleanExit() const {
        if (i_process >= 0) throw std::runtime_error("the game didn't exit after its window was closed");
        const bool isInOrder = WIFEXITED(i_status) && WEXITSTATUS(i_status) == 0;
        if (!isInOrder) throw std::runtime_error(fmt::format("the game ended with status {}\n{}", i_status, Log()));
        std::ifstream log(m_log);
        for (std::string line; std::getline(log, line);) {
            if (line.starts_with("E ")) throw std::runtime_error("the game logged an error: " + line);
        }
    }
    std::string Log() const {
        std::ifstream log(m_log);
        return {std::istreambuf_iterator(log), {}};
    }

private:
    fs::path m_log;
    pid_t i_process = -1;
    int i_status = 0;
};

class Player {
public:
    Player(const char* program, const char* picture) : s_program(program), s_picture(picture) {}

    // All buttons on the way to the board overlap at one point, where the board itself has none.
    void Play(int secondsToBoard, int rounds) {
        constexpr int BUTTON_X = 250, BUTTON_Y = 900, BOARD_X = 360, BOARD_Y = 690, ACROSS = 120, UP = 60;
        constexpr useconds_t A_SECOND = 1'000'000, A_MOVE = 350'000;
        Program program(s_program, m_home, m_display.Name());
        WaitForWindow(program);
        for (int i = 0; i < secondsToBoard; ++i) {
            usleep(A_SECOND);
            m_display.Tap(BUTTON_X, BUTTON_Y);
        }
        for (int round = 0; round < rounds; ++round) {
            for (const auto& [x, y] : {std::pair{-ACROSS, UP}, {ACROSS, -UP}, {-ACROSS, -UP}, {ACROSS, UP}}) {
                usleep(A_MOVE);
                m_display.Drag(BOARD_X - x / 2, BOARD_Y - y / 2, x, y);
            }
        }
        if (s_picture) m_display.WritePicture(s_picture);
        m_display.CloseWindow();
        WaitUntil([&] { return program.HasEnded(); });
        program.ExpectCleanExit();
    }

    void StartWindowManager() { m_display.StartWindowManager(); }
    // Presses the keys and expects the window to change. It must be the same after a restart.
    void SwitchFullScreen(std::initializer_list<const char*> keys, bool isFull) {
        const auto expect = [&](const char* when) {
            if (WaitUntil([&] { return m_display.IsFullScreen() == isFull; })) return;
            throw std::runtime_error(
                fmt::format("{} isn't {} {}", s_program, isFull ? "full screen" : "a window", when));
        };
        {
            Program program(s_program, m_home, m_display.Name());
            WaitForWindow(program);
            if (!WaitUntil([&] { return m_display.IsFullScreen() != isFull; })) throw std::runtime_error("wrong start");
            m_display.PressKeys(keys);
            expect("after its keys");
            program.Terminate();
        }
        Program program(s_program, m_home, m_display.Name());
        WaitForWindow(program);
        expect("after a restart");
        program.Terminate();
    }

    // Returns the best score of the saved record, read from a copy of the data folder.
    int Score() const {
        const TemporaryFolder folder;
        const fs::path copy = folder, saved = m_home / ".local" / "share" / "veldaria";
        if (!fs::exists(saved)) throw std::runtime_error("the game saved no data");
        fs::copy(saved, copy, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
        GameProcess game({.m_dataFolder = copy, .d_now = static_cast<double>(std::time(nullptr))});
        game.Ask("frames 60");
        return game.Get("Data.PlayerDataController.data.I_hScore");
    }

private:
    void WaitForWindow(Program& program) {
        if (WaitUntil([&] { return program.HasEnded() || m_display.HasWindow(); }) && !program.HasEnded()) return;
        throw std::runtime_error("the game shows no window\n" + program.Log());
    }
    const char *s_program, *s_picture;
    VirtualDisplay m_display;
    TemporaryFolder m_home;
};

void Try(const char* program, const char* picture) {
    constexpr int ROUNDS = 12, SECONDS_TO_BOARD = 8, MAX_SECONDS_TO_BOARD = 200;
    Player player(program, picture);
    int score = 0;
    // On a busy machine a single start may be too short to reach the board, even one of 32 s.
    for (int seconds = SECONDS_TO_BOARD; score == 0; seconds *= 2) {
        if (seconds > MAX_SECONDS_TO_BOARD)
            throw std::runtime_error("the game was never played, or the score wasn't saved");
        player.Play(seconds, ROUNDS);
        score = player.Score();
        std::printf("Played by mouse: score %d\n", score);
    }
    player.Play(SECONDS_TO_BOARD, 0);
    const int afterwards = player.Score();
    std::printf("After a restart: score %d\n", afterwards);
    if (afterwards != score) throw std::runtime_error("the score was lost after a restart");

    player.StartWindowManager();
    player.SwitchFullScreen({"F11"}, true);
    player.SwitchFullScreen({"Alt_L", "Return"}, false);
}

}  // namespace

int main(int count, char** words) {
    if (count < 2) {
        std::fprintf(stderr, "Usage: %s PROGRAM [PICTURE.ppm]\n", words[0]);
        return 2;
    }
    std::signal(SIGPIPE, SIG_IGN);
    try {
        Try(words[1], count > 2 ? words[2] : nullptr);
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "%s: %s\n", words[1], problem.what());
        return 1;
    }
}
