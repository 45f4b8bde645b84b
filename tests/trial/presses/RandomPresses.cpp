// Explores the game as many different players. Each seed creates one who owns some things, in a random window and
// language, and who then presses random buttons with a finger; now and then they swipe, use keys, type, press twice or
// beside a button, resize or minimise the window, or come back after days. After each press everything on the screen
// must be readable and within reach (ScreenCheck.h), and each counter must show the player's data. In the end, each
// visible button must answer (Taps.h).
//
//   build/development/random_presses 1 200              the players 1 to 200
//   build/development/random_presses 17                 one of them again, with a line for each press
//   build/development/random_presses 17 --pictures DIR  also saves a picture after each press
//   build/development/random_presses --minutes 60       random players for an hour
//   build/development/random_presses --offline 1 200    nobody plays matches: they depend on the time, so a seed may
//                                                       not repeat their faults
//   build/development/random_presses 3 --presses 9999   one who plays for long; prints the memory that the game needs

#include "engine/base/Clock.h"
#include "engine/base/CrashReport.h"
#include "engine/data/Preferences.h"
#include "engine/data/Settings.h"
#include "engine/data/Texts.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/net/Http.h"
#include "engine/platform/Platform.h"
#include "engine/widgets/Pictures.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/LocalizationController.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/ui/Counter.h"
#include "tests/support/Pace.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/tour/AcceptedFaults.h"
#include "tests/tour/ForkedTasks.h"
#include "tests/tour/RandomPlayer.h"
#include "tests/tour/RunningGame.h"
#include "tests/tour/Scenarios.h"
#include "tests/tour/Taps.h"

#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <random>
#include <set>
#include <sstream>
#include <thread>

namespace {

using Shapes::Size;

constexpr Size SIZES[] = {{720, 1280}, {360, 640},  {1080, 2280}, {768, 1024}, {1024, 1024},
                          {1366, 768}, {1720, 720}, {1920, 1080}, {960, 1040}, {1280, 1024}};

struct Options {
    int i_first = 0, i_last = 0, i_minutes = 0, i_presses = 0;  // i_presses: 0: a few
    bool b_isOffline = false;
    std::string s_pictures;  // folder; empty: none
    bool IsTold() const { return i_first == i_last && i_minutes == 0; }
};

std::string ShortName(const std::string& path) {
    constexpr std::string_view SCREENS = "/Screens/";
    const size_t at = path.find(SCREENS);
    return at == std::string::npos ? path : path.substr(at + SCREENS.size());
}

class Visit : RunningGame {
public:
    Visit(int seed, const Options& options) : m_options(options), m_dice(seed) {}

    // Returns the number of screens that were checked, and the faults, one per line, each with what has led to it.
    std::string Run() {
        Arrive();
        Check();
        constexpr int REPORT_INTERVAL = 200;
        const int usual = Chance(75) && !b_wantsMatch ? m_dice.Int(1, 10) : m_dice.Int(10, 60);
        const int presses = m_options.i_presses > 0 ? m_options.i_presses : usual;
        for (int i = 0; i < presses && !Platform::IsEnding(); ++i) {
            Act();
            Settle();
            Rest();
            if (m_options.i_presses > 0 && i % REPORT_INTERVAL == 0)
                std::printf("%6d presses: %d MB\n", i, Megabytes());
            if (!Platform::IsEnding()) Check();
        }
        // Neither pictures nor connections survive the forks of this check.
        if (!Platform::IsEnding() && m_options.s_pictures.empty() && !b_isOnline) {
            for (const ScreenCheck::Fault& fault : Taps::FindFaults()) {
                if (!IsAcceptedTap(fault)) Report(fault);
            }
        }
        return fmt::format("{}\n{}", i_checks, s_faults);
    }

private:
    // Until rewards have arrived, hints have appeared, and the server has answered.
    void Rest() const {
        constexpr int FRAMES = 40;
        constexpr auto SERVER_TIME = std::chrono::milliseconds(5);
        for (int i = 0; i < FRAMES; ++i) {
            if (b_isOnline) std::this_thread::sleep_for(SERVER_TIME);
            Pace::Frames(1);
        }
    }

    void Tell(const std::string& what) {
        s_story += (s_story.empty() ? "" : " > ") + what;
        if (!m_options.IsTold()) return;
        std::printf("%s\n", what.c_str());
        std::fflush(stdout);
    }

    // --- Beginning

    void Arrive() {
        Random::SeedAll(m_dice.Int(1, 1 << 30));
        const Size size = SIZES[m_dice.Int(0, std::size(SIZES))];
        SetWindow(size);
        const std::vector<std::string> languages = Texts::Languages();
        const std::string language = languages[static_cast<size_t>(m_dice.Int(0, static_cast<int>(languages.size())))];
        const std::string player = RandomPlayer::Create(m_dice);
        const bool hasGame = Chance(33), hasVideos = Chance(50), hasBanner = Chance(25);
        b_isOnline = Chance(25) && !m_options.b_isOffline;
        b_hasMouse = Chance(50);
        Tell(fmt::format("{}x{} {}{}{}{}{}{}{}", size.i_width, size.i_height, language, player,
                         hasGame ? " waiting-game" : "", hasVideos ? " videos" : "", hasBanner ? " banner" : "",
                         b_isOnline ? " online" : "", b_hasMouse ? " mouse" : ""));
        if (hasGame) LeaveGame();
        LocalizationController::Instance->SetCurrentLanguage(language, true);
        PlayerData::SaveAndWrite();
        if (b_isOnline) Http::SetReachability(Reachability::LocalNetwork);
        Relaunch();
        AdMediationController::Instance->b_hasVideo = hasVideos;
        Settings::Set("advertising.banner", hasBanner ? "clips" : "");
        Settle();
        b_wantsMatch = b_isOnline && Chance(60);
        if (b_wantsMatch)
            EnterMatches();
        else if (Chance(50))
            OpenScenario();
    }

    void EnterMatches() {
        for (const Taps::Button& button : Taps::FindButtons()) {
            if (!button.m_object->Path().ends_with("/Multiplayer")) continue;
            Tell("match");
            Press(button.v2_middle);
            Settle();
            return Rest();
        }
    }

    void LeaveGame() {
        Session().Play(false);
        Settle();
        if (Chance(50)) Session().d_15();
        Session().SaveAndQuitSolo();
        Settle();
    }

    // Reaches what only many presses would.
    void OpenScenario() {
        BackToTheTitle();
        std::vector<Scenario> scenarios = AllScenarios();
        for (const auto* more : {&VictoryScenarios(), &CharacterScenarios(), &MatchScenarios()})
            std::ranges::copy(*more, std::back_inserter(scenarios));
        // Screens that wait for something that nobody has begun here.
        std::erase_if(scenarios, [](const Scenario& one) { return IsAcceptedTap({one.s_view, "can't be left"}); });
        // Nobody has several countries before the first choice, which they could only leave with the last ones.
        const bool hasChosen = PlayerData::Instance().l_purchasedThemes.size() > 1;
        std::erase_if(scenarios, [=](const Scenario& one) { return hasChosen && one.s_name == "first choice"; });
        const Scenario& scenario = scenarios[static_cast<size_t>(m_dice.Int(0, static_cast<int>(scenarios.size())))];
        Tell("open " + scenario.s_name);
        // A video would let the game offer something by itself, in front of what the scenario opens.
        const auto hasVideos = std::exchange(AdMediationController::Instance->b_hasVideo, false);
        for (const std::function<void()>& step : scenario.l_steps) step(), Settle();
        AdMediationController::Instance->b_hasVideo = hasVideos;
        Rest();
    }

    // --- Acting

    bool Chance(int percent) { return m_dice.Int(0, 100) < percent; }
    Vec2 RandomPoint() {
        return {m_dice.Float(1, static_cast<float>(Screen::Width() - 1)),
                m_dice.Float(1, static_cast<float>(Screen::Height() - 1))};
    }

    void Act() {
        const int what = m_dice.Int(0, 100);
        if (Input::HasTextFocus() && Chance(50)) return Type();
        if (b_wantsMatch && Chance(Screens().currentView() == "MP_Lobby" ? 90 : 50)) return GoOn();
        if (what < 74) return PressButton(false);
        if (what < 78) return PressButton(true);
        if (what < 81) return PressAnywhere();
        if (what < 88) return PressKey();
        if (what < 94) return Swipe();
        if (what < 97) return Resize();
        Leave();
    }

    void PressButton(bool twice) {
        const std::vector<Taps::Button> buttons = Taps::FindButtons();
        if (buttons.empty()) return PressAnywhere();
        PressOne(buttons, twice);
    }

    void PressOne(const std::vector<Taps::Button>& buttons, bool twice) {
        const Taps::Button& button = buttons[static_cast<size_t>(m_dice.Int(0, static_cast<int>(buttons.size())))];
        Tell((twice ? "twice " : "") + ShortName(button.m_object->Path()));
        Press(button.v2_middle);
        if (!twice) return;
        constexpr int PAUSE = 4;
        Pace::Frames(PAUSE);
        Press(button.v2_middle);
    }

    void Press(Vec2 point) const {
        if (!b_hasMouse) return Taps::Press(point);
        Input::MoveMouse(point);
        Pace::Frames(1);
        Input::Press(MouseButton::Primary, true);
        Pace::Frames(2);
        Input::Press(MouseButton::Primary, false);
    }

    void PressAnywhere() {
        const Vec2 point = RandomPoint();
        Tell(fmt::format("tap {:.0f} {:.0f}", point.x, point.y));
        Press(point);
    }

    void PressKey() {
        static constexpr std::array KEYS{"Escape", "Enter", "Up", "Down", "Left", "Right",
                                         "Tab",    "H",     "1",  "3",    "Plus"};
        const std::string name = KEYS[static_cast<size_t>(m_dice.Int(0, KEYS.size()))];
        Tell("key " + name);
        if (name == "Enter") return Input::Type("\n");
        Input::Press(Input::KeyByName(name), true);
        Pace::Frames(2);
        Input::Press(Input::KeyByName(name), false);
    }

    // Most players press the orange button, and in a match they swipe.
    void GoOn() {
        if (Session().m_state == GameState::Playing) return Swipe();
        std::vector<Taps::Button> buttons = Taps::FindButtons();
        std::erase_if(buttons, [](const Taps::Button& button) {
            const auto* picture = button.m_object->Get<SpriteWidget>();
            return !picture || picture->SpriteName().find("accent") == std::string::npos;
        });
        if (!buttons.empty()) return PressOne(buttons, false);
        Tell("wait");
        constexpr int RESTS = 5;  // for other players
        for (int i = 0; i < RESTS; ++i) Rest();
    }

    void Type() {
        static constexpr std::array TEXTS{"12345", "Ann", "\n", "\b", "W"};
        const std::string text = TEXTS[static_cast<size_t>(m_dice.Int(0, TEXTS.size()))];
        Tell("type " + (text < " " ? std::string("Enter or Backspace") : text));
        Input::Type(text);
    }

    void Swipe() {
        const Vec2 from = RandomPoint(), to = RandomPoint();
        Tell(fmt::format("swipe {:.0f} {:.0f} {:.0f} {:.0f}", from.x, from.y, to.x, to.y));
        Input::HandleTouch(0, TouchPhase::Began, from);
        Pace::Frames(1);
        Input::HandleTouch(0, TouchPhase::Moved, (from + to) * 0.5f);
        Pace::Frames(1);
        Input::HandleTouch(0, TouchPhase::Moved, to);
        Pace::Frames(1);
        Input::HandleTouch(0, TouchPhase::Ended, to);
    }

    void Resize() {
        const Size size = SIZES[m_dice.Int(0, std::size(SIZES))];
        Tell(fmt::format("size {}x{}", size.i_width, size.i_height));
        SetWindow(size);
    }

    // Minimises for a moment, or suspends the machine for up to two days.
    void Leave() {
        constexpr int MAX_SLEEP_SECONDS = 2 * 24 * 3600;
        if (Chance(50)) {
            const int seconds = m_dice.Int(1, MAX_SLEEP_SECONDS);
            Tell(fmt::format("sleep {}", seconds));
            return Clock::UseManual(Clock::WallTime() + seconds);
        }
        Tell("minimise");
        Platform::SetPaused(true);
        Pace::Frames(m_dice.Int(1, 5));
        Platform::SetPaused(false);
    }

    // --- Checking

    void Check() {
        ++i_checks;
        ReportDeadEnd();
        for (const ScreenCheck::Fault& fault : FindLastingFaults()) Report(fault);
        for (const Counter* counter : Counter::All()) {
            const std::optional<int> owned = Delivery::OwnedAmount(counter->Kind());
            if (counter->IsMoving() || !owned || counter->DisplayedText() == counter->FormatNumber(*owned)) continue;
            Report({ShortName(counter->Object().Path()),
                    fmt::format("shows {} instead of {}", counter->DisplayedText(), counter->FormatNumber(*owned))});
        }
        if (!m_options.s_pictures.empty()) TakePicture();
    }

    // A player who can't press anything for long is lost, and finds nothing more.
    void ReportDeadEnd() {
        constexpr int MAX_CHECKS = 8;  // more than ten seconds
        i_checksWithoutButton = Taps::FindButtons().empty() ? i_checksWithoutButton + 1 : 0;
        if (i_checksWithoutButton == MAX_CHECKS) Report({Screens().currentView(), "has had nothing to press for long"});
    }

    // What is still moving may be small or cover something for a moment.
    static std::vector<ScreenCheck::Fault> FindLastingFaults() {
        constexpr int MOTION = 30;
        std::vector<ScreenCheck::Fault> faults = FindUnexpectedFaults();
        if (faults.empty()) return faults;
        Pace::Frames(MOTION);
        const std::vector<ScreenCheck::Fault> later = FindUnexpectedFaults();
        std::erase_if(faults, [&later](const ScreenCheck::Fault& fault) {
            return std::ranges::none_of(later, [&fault](const ScreenCheck::Fault& one) {
                return one.s_place == fault.s_place && one.s_what == fault.s_what;
            });
        });
        return faults;
    }

    void Report(const ScreenCheck::Fault& fault) {
        const std::string line = ShortName(fault.s_place) + " " + fault.s_what;
        s_faults += fmt::format("{}\t{}\n", line, s_story);
        if (m_options.IsTold()) std::printf("  ! %s\n", line.c_str());
    }

    void TakePicture() {
        Renderer::Invalidate();
        Renderer::DrawFrame();
        const std::string path = fmt::format("{}/{:02}.png", m_options.s_pictures, i_pictures++);
        if (!Window::SavePicture(path)) std::fprintf(stderr, "Can't write %s\n", path.c_str());
    }

    static int Megabytes() {
        std::ifstream file("/proc/self/statm");
        long all = 0, resident = 0;
        file >> all >> resident;
        return static_cast<int>(resident * sysconf(_SC_PAGESIZE) / (1024 * 1024));
    }

    const Options& m_options;
    Random m_dice;
    std::string s_story, s_faults;
    int i_checks = 0, i_pictures = 0, i_checksWithoutButton = 0;
    bool b_isOnline = false, b_wantsMatch = false, b_hasMouse = false;
};

// Collects what the players have found.
class Findings {
public:
    void Add(int seed, const std::optional<std::string>& told) {
        ++i_players;
        std::istringstream lines(told.value_or("0\nends the game or hangs it\t"));
        std::string line;
        std::getline(lines, line);
        i_checks += std::atoi(line.c_str());
        while (std::getline(lines, line)) {
            const size_t end = line.find('\t');
            std::set<int>& seeds = d_seedsByFault[line.substr(0, end)];
            if (seeds.empty()) {
                std::printf("seed %d: %s\n    %s\n", seed, line.substr(0, end).c_str(), line.substr(end + 1).c_str());
                std::fflush(stdout);
            }
            seeds.insert(seed);
        }
    }

    bool Report() const {
        std::printf("\n");
        for (const auto& [what, seeds] : d_seedsByFault) {
            std::printf("%s  [seed %d%s]\n", what.c_str(), *seeds.begin(),
                        seeds.size() > 1 ? fmt::format(" and {} more", seeds.size() - 1).c_str() : "");
        }
        std::printf("%d players, %d screens, %zu faults\n", i_players, i_checks, d_seedsByFault.size());
        return i_players > 0 && d_seedsByFault.empty();
    }

private:
    std::map<std::string, std::set<int>> d_seedsByFault;
    int i_players = 0, i_checks = 0;
};

bool Explore(const Options& options) {
    Findings findings;
    if (options.IsTold()) {
        findings.Add(options.i_first, Visit(options.i_first, options).Run());
        return findings.Report();
    }
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(options.i_minutes);
    constexpr int IN_ONE_GO = 256;
    for (int first = options.i_first;
         options.i_minutes > 0 ? std::chrono::steady_clock::now() < end : first <= options.i_last; first += IN_ONE_GO) {
        std::vector<ForkedTasks::Task> visits;
        for (int seed = first; seed < first + IN_ONE_GO && (options.i_minutes > 0 || seed <= options.i_last); ++seed)
            visits.emplace_back([seed, &options] { return Visit(seed, options).Run(); });
        const auto told = ForkedTasks::Run(visits);
        for (size_t i = 0; i < told.size(); ++i) findings.Add(first + static_cast<int>(i), told[i]);
    }
    return findings.Report();
}

Options ReadOptions(int count, char** words) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        const char* next = i + 1 < count ? words[i + 1] : "";
        if (word == "--pictures")
            options.s_pictures = next, ++i;
        else if (word == "--offline")
            options.b_isOffline = true;
        else if (word == "--minutes")
            options.i_minutes = std::atoi(next), ++i;
        else if (word == "--presses")
            options.i_presses = std::atoi(next), ++i;
        else if (options.i_first == 0)
            options.i_first = options.i_last = std::atoi(word.c_str());
        else
            options.i_last = std::atoi(word.c_str());
    }
    if (options.i_first == 0) options.i_first = static_cast<int>(std::random_device()() % 1'000'000) + 1;
    return options;
}

}  // namespace

int main(int count, char** words) {
    CrashReport::Install();
    const Options options = ReadOptions(count, words);
    const TemporaryFolder folder;
    Preferences::Open(folder);
    if (!options.s_pictures.empty()) std::filesystem::create_directories(options.s_pictures);
    RunningGame::Start(!options.s_pictures.empty());
    Settings::Set("server.folder", (folder / "server").string());
    const bool isGood = Explore(options);
    Platform::Stop();
    return isGood ? 0 : 1;
}
