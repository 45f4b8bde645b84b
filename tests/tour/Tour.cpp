// Opens every registered screen in all languages and eight window sizes, and reports what can't be read or pressed.
//
//   build/development/tour                                        everything, without a window
//   build/development/tour german 1280x720 Settings Popup         only some languages, sizes and screens
//   build/development/tour --pictures SHEET.png [HEIGHT] german   also writes screenshots to one file
//   build/development/tour --keys SHEET.png 720x1280 english      the same, with the button that the arrow keys select
//                                                                 first; also prints its path
//   build/development/tour --motion [SHEET.png] 180x320 english   checks each frame of all transitions for glitches
//                                                                 (FrameWatch.h)
//   build/development/tour --motion 180x320 english 1/4           only the second quarter (0/4 to 3/4)
//   build/development/tour --film SHEET.png 180x320 english Result   writes the transitions as film strips
//   build/development/tour --touch 360x640 english                taps each button once to four times and checks the
//                                                                 result (Taps.h)
//   build/development/tour --shapes 720x1280 1280x720 english     changes the window's shape and back while screens are
//                                                                 open (Shapes.h)
//   build/development/tour --banner 960x1040 english              with a banner at the upper edge, and offers
//   build/development/tour --rich 720x1280 english                with a player who owns and has reached everything
//   build/development/tour --drag [SHEET.png] 1920x1080 608x1080 english   drags the window's edge from one size to the
//                                                                 other (Drag.h)
//
// New screens are included automatically. Add a scenario to Scenarios.cpp for what appears only in a certain situation.

#include "engine/base/Clock.h"
#include "engine/base/CrashReport.h"
#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Input.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/UiCamera.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/LocalizationController.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "tests/support/Pace.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/tour/AcceptedFaults.h"
#include "tests/tour/Drag.h"
#include "tests/tour/ForkedTasks.h"
#include "tests/tour/FrameWatch.h"
#include "tests/tour/PictureSheet.h"
#include "tests/tour/RichPlayer.h"
#include "tests/tour/RunningGame.h"
#include "tests/tour/Scenarios.h"
#include "tests/tour/ScreenCheck.h"
#include "tests/tour/Shapes.h"
#include "tests/tour/Taps.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <numeric>
#include <set>

#include <unistd.h>

namespace {

using Shapes::Size;
constexpr Size SIZES[] = {{1280, 720}, {1024, 768}, {1280, 1024}, {960, 1040},
                          {720, 1280}, {360, 640},  {1080, 2280}, {768, 1024}};

// Intended exceptions for --drag: what moves by itself, or isn't visible.
constexpr std::array ACCEPTED_DRAGS = {
    "/Saucer/Sky/", "/Sky/Eagle/",
    "/Panel/Score/Finger",  // points at the aim
    "/Trails/Gem/",
    "Theme/Root/Body/Place/Bottom/Bubble/",  // lies over the plate
    "BoxFinger covers a cell",               // the same
    // Beside buttons that move to the edge before the rest of the page changes.
    "MP_Top/Root/Body/Strip jumps 2 times", "MP_Char/Root/Body/Fit/Side/Plate jumps 2 times",
    "MP_Skin/Root/Body/Fit/Side/Plate jumps 2 times",
    "Game/Root/Foot/Tools/Hint jumps 2 times",             // above the board, beside it and below it
    "Top/Root/Body/Row/Second/Place/Table jumps 2 times",  // below the goals of a stage, or beside them
};

// Intended exceptions for --motion.
constexpr std::array ACCEPTED_TRANSITIONS = {
    "GameOver/Root/Body/Name/Photo frame",  // the camera's flash
    "postcard frame",                       // the same; it stands out against the evening
    "earned, MP/ThemeScreens/Screens/Match/MP_Result_Char/Root/Body/Fit/Side/Next/Again",  // left while a hint opens
};

// Intended exceptions for --shapes.
constexpr std::array ACCEPTED_SHAPES = {
    "Globe/World/Earth/Items/",  // ships and planes, which don't stop
    "/Buoy",                     // rises and sinks with the waves
    "Square/Pigeon/",
    "/Railway/",
    "/Eyes",
    "IAP/Root/Sheet/List/Shelves/",  // opened at its end, it shows more shelves in higher windows
    "/Daily/Box",                    // jumps
    "Day1/Frame",                    // pulsates
    "/Lights",                       // go on and off at night
    "/Glow",
    "Wheel/Disc/Slot",   // random prizes
    "/Building(Clone)",  // others play on
};

// The command line. An empty list selects everything of its kind.
struct TourOptions {
    std::vector<Size> l_sizes;
    std::vector<std::string> l_languages;
    std::set<std::string> l_screens;  // names of views or scenarios
    std::string s_sheet;              // empty: no screenshots
    int i_pictureHeight = 320;
    bool b_motion = false, b_film = false, b_touch = false, b_shapes = false, b_keys = false, b_drag = false;
    bool b_banner = false, b_rich = false;
    int i_shareIndex = 0, i_shareCount = 1;  // selects a part of all views

    static TourOptions Read(int count, char** words);
    bool IsInShare(const Scenario& one) const {
        const size_t view = std::accumulate(one.s_view.begin(), one.s_view.end(), size_t{0});
        return view % static_cast<size_t>(i_shareCount) == static_cast<size_t>(i_shareIndex);
    }
    bool Includes(const Scenario& one) const {
        return l_screens.empty() || l_screens.contains(one.s_view) || l_screens.contains(one.s_name);
    }
};

TourOptions TourOptions::Read(int count, char** words) {
    TourOptions options;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        int width = 0, height = 0;
        const int numbers = std::sscanf(word.c_str(), "%dx%d", &width, &height);
        if (word == "--pictures" && i + 1 < count)
            options.s_sheet = words[++i];
        else if (word == "--motion" || word == "--film")
            options.b_motion = true, options.b_film = word == "--film";
        else if (word == "--touch")
            options.b_touch = true;
        else if (word == "--shapes")
            options.b_shapes = true;
        else if (word == "--drag")
            options.b_drag = true;
        else if (word == "--banner")
            options.b_banner = true;
        else if (word == "--rich")
            options.b_rich = true;
        else if (word == "--keys")
            options.b_keys = true;
        else if (word.ends_with(".png"))
            options.s_sheet = word;
        else if (int share = 0, shares = 0; std::sscanf(word.c_str(), "%d/%d", &share, &shares) == 2 && shares > 0)
            options.i_shareIndex = share % shares, options.i_shareCount = shares;
        else if (numbers == 2)
            options.l_sizes.push_back({width, height});
        else if (numbers == 1)
            options.i_pictureHeight = width;
        else if (Texts::HasLanguage(word))
            options.l_languages.push_back(word);
        else
            options.l_screens.insert(word);
    }
    if (options.l_sizes.empty()) options.l_sizes.assign(std::begin(SIZES), std::end(SIZES));
    if (options.l_languages.empty()) options.l_languages = Texts::Languages();
    return options;
}

class Tour : RunningGame {
public:
    bool Run(int count, char** words) {
        const std::vector<std::string_view> arguments(words + 1, words + count);
        Start(std::ranges::any_of(arguments, [](std::string_view word) {
            return word == "--pictures" || word == "--motion" || word == "--film" || word.ends_with(".png");
        }));
        m_options = TourOptions::Read(count, words);
        if (m_options.b_banner) ShowBanner();
        if (m_options.b_motion || m_options.b_drag) Clock::SetManualStep(1 / 60.0);
        if (m_options.b_shapes) return CompareShapes();
        m_sheet = PictureSheet(m_options.i_pictureHeight);
        if (m_options.b_drag) return DragEdge();
        for (const Size& size : m_options.l_sizes) {
            SetSize(size);
            for (const std::string& language : m_options.l_languages) {
                LocalizationController::Instance->SetCurrentLanguage(language, true);
                s_configuration = fmt::format("{}x{} {}", size.i_width, size.i_height, language);
                m_sheet.BeginRow();
                VisitAll();
            }
        }
        return Report();
    }

private:
    bool HasPictures() const { return !m_options.s_sheet.empty(); }

    static void SetSize(Size size) {
        SetWindow(size);
        Settle();
    }

    std::vector<Scenario> FindScenarios() const {
        std::vector<Scenario> all = AllScenarios();
        for (const auto* more : {&VictoryScenarios(), &CharacterScenarios(), &MatchScenarios()})
            std::ranges::copy(*more, std::back_inserter(all));
        if (m_options.b_motion || m_options.b_shapes || m_options.b_drag || m_options.b_banner)
            std::ranges::copy(StageScenarios(), std::back_inserter(all));
        if (m_options.b_touch) all.push_back({"Start", "a game that waits", {PlayAndLeave}});
        std::erase_if(all,
                      [this](const Scenario& one) { return !m_options.Includes(one) || !m_options.IsInShare(one); });
        return all;
    }

    // Starts the game in each of two shapes.
    bool CompareShapes() {
        if (m_options.l_sizes.size() != 2) m_options.l_sizes = {{720, 1280}, {1280, 720}};
        LocalizationController::Instance->SetCurrentLanguage(m_options.l_languages.front(), true);
        Shapes::Check check;
        for (const bool isSecond : {false, true}) {
            const Size own = m_options.l_sizes[isSecond], other = m_options.l_sizes[!isSecond];
            SetSize(own);
            Relaunch();
            std::vector<Shapes::Check::Scenario> scenarios;
            for (const Scenario& scenario : FindScenarios()) {
                scenarios.push_back({scenario.s_name, [scenario] {
                                         for (const std::function<void()>& step : scenario.l_steps) {
                                             if (&step != &scenario.l_steps.front()) Settle();
                                             step();
                                         }
                                     }});
            }
            i_checks += static_cast<int>(scenarios.size());
            check.Visit(scenarios, own, other, Settle);
        }
        for (const auto& [name, faults] : check.FindFaults()) {
            for (const ScreenCheck::Fault& fault : faults) {
                if (!IsAccepted(ACCEPTED_SHAPES, fault.s_place)) d_faults[name][fault].push_back(s_configuration);
            }
        }
        return Report();
    }

    // Without screenshots, each screen has a process of its own.
    bool DragEdge() {
        if (m_options.l_sizes.size() != 2) m_options.l_sizes = {{1920, 1080}, {608, 1080}};
        const std::vector<Size> sizes = Drag::Sizes(m_options.l_sizes[0], m_options.l_sizes[1]);
        LocalizationController::Instance->SetCurrentLanguage(m_options.l_languages.front(), true);
        SetSize(sizes.front());
        const std::vector<Scenario> scenarios = FindScenarios();
        i_checks += static_cast<int>(scenarios.size());
        if (HasPictures()) {
            for (const Scenario& scenario : scenarios) {
                m_sheet.BeginRow();
                OpenScreen(scenario);
                AddDragFaults(scenario, Drag::FindFaults(
                                            sizes, [this](Size size) { SetWindow(size); }, [this] { TakePicture(); }));
                SetSize(sizes.front());
                BackToTheTitle();
            }
            return Report();
        }
        std::vector<ForkedTasks::Task> tasks;
        for (const Scenario& scenario : scenarios) {
            tasks.emplace_back([&sizes, scenario] {
                OpenScreen(scenario);
                return Drag::Write(Drag::FindFaults(sizes, SetWindow));
            });
        }
        const auto told = ForkedTasks::Run(tasks);
        for (size_t i = 0; i < told.size(); ++i) {
            AddDragFaults(scenarios[i], told[i] ? Drag::Read(*told[i])
                                                : Drag::Faults{{{scenarios[i].s_name, "ends or hangs"}, {"dragged"}}});
        }
        return Report();
    }

    static void OpenScreen(const Scenario& scenario) {
        for (const std::function<void()>& step : scenario.l_steps) step(), Settle();
    }

    void AddDragFaults(const Scenario& scenario, const Drag::Faults& faults) {
        for (const auto& [fault, sizes] : faults) {
            const bool isAccepted = ::IsAccepted(fault) ||
                                    IsAccepted(ACCEPTED_DRAGS, fault.s_place + " " + fault.s_what) ||
                                    (fault.s_what.starts_with("jumps") && IsAccepted(ACCEPTED_SHAPES, fault.s_place));
            if (!isAccepted) d_faults[scenario.s_name][fault] = sizes;
        }
    }

    void VisitAll() {
        for (const Scenario& scenario : FindScenarios()) {
            if (m_options.b_motion) {
                CheckTransitions(scenario);
                continue;
            }
            if (m_options.b_rich) RichPlayer::Create();
            for (const std::function<void()>& step : scenario.l_steps) {
                step();
                if (m_options.b_touch) Report(scenario.s_name, Taps::WaitForArrival());
                Settle();
            }
            if (m_options.b_banner) ShowOffers(), ShowBanner();
            const std::string view = Screens().currentView();
            const bool isNext = scenario.s_view == "GameOver" && view == "Result";  // follows by itself
            if (view != scenario.s_view && !isNext)
                d_faults[scenario.s_name][{view, "opened instead"}].push_back(s_configuration);
            if (m_options.b_keys) PrintFirstButton(scenario.s_name);
            if (m_options.b_touch)
                CheckTaps(scenario.s_name);
            else
                CheckScreen(scenario.s_name);
            if (m_options.b_banner) EndVideos();
            BackToTheTitle();
        }
    }

    static void PlayAndLeave() {
        Session().Play(false);
        Settle();
        Screens().Game_Home();
    }

    // Opens the screen and leaves it with the back key, then again with each button that hasn't been tested yet.
    void CheckTransitions(const Scenario& scenario) {
        constexpr const char* BACK_KEY = "";
        for (const std::string& button : CheckTransition(scenario, BACK_KEY)) {
            if (l_testedButtons.insert(button).second) CheckTransition(scenario, button);
        }
    }

    // Returns the paths of the buttons that can be pressed on the screen.
    std::vector<std::string> CheckTransition(const Scenario& scenario, const std::string& button) {
        constexpr int AFTERWARDS = 45;
        FrameWatch watch;
        m_frameWatch = &watch;
        const auto checkFrames = [](bool on) {
            Frame::GetSteps().m_draw = on ? +[] { m_frameWatch->CheckFrame(); } : nullptr;
        };
        checkFrames(button.empty());  // opening was checked the first time
        for (const std::function<void()>& step : scenario.l_steps) {
            step();
            Settle();
            Pace::Frames(AFTERWARDS);
        }
        checkFrames(true);
        const auto buttons = FindButtons();
        if (const auto found = buttons.find(button); found != buttons.end()) {
            found->second->clicked();
            Pace::Frames(AFTERWARDS);
            Settle();
        }
        if (scenario.s_view == "Game_mp") checkFrames(false);  // players can't leave a match like this
        BackToTheTitle();
        Pace::Frames(AFTERWARDS);
        WaitForScene();
        checkFrames(false);
        if (!IsAtTheBeginning()) Relaunch();
        ++i_checks;
        const std::string transition = button.empty() ? scenario.s_name : scenario.s_name + ", " + button;
        for (const FrameWatch::Fault& fault : watch.Faults()) {
            const std::string frame = fmt::format("frame {}:", fault.i_frame);
            if (!IsAccepted(ACCEPTED_TRANSITIONS, transition + " " + frame))
                d_faults[transition][{frame, fault.s_what}].push_back(s_configuration);
        }
        if (HasPictures() && (m_options.b_film || !watch.Faults().empty())) {
            m_sheet.BeginRow();
            for (const Window::Pixels& picture : m_options.b_film ? watch.Film() : watch.FaultPictures())
                m_sheet.Add(picture);
        }
        std::vector<std::string> paths;
        for (const auto& entry : buttons) paths.push_back(entry.first);
        return paths;
    }

    static bool IsAtTheBeginning() {
        return Screens().currentView() == "Start" && Screens().viewController->l_menuStack().size() == 1 &&
               Session().m_state == GameState::Start && Session().m_mode == GameMode::Normal &&
               GameController::sceneTheme == "US";
    }

    // Returns the buttons of the top screen that can be touched, by path.
    static std::map<std::string, GenericMenuViewBtn*> FindButtons() {
        std::map<std::string, GenericMenuViewBtn*> buttons;
        const GenericMenuViewComponent* top = Screens().FindScreen(Screens().currentViewEnum());
        if (!top) return buttons;
        for (GenericMenuViewBtn* button : top->Object().GetAllInChildren<GenericMenuViewBtn>()) {
            const auto* area = button->Object().Get<Collider>();
            if (!area || !area->IsActiveAndEnabled()) continue;
            const Vec3 middle = button->Object().PointToWorld(area->Area().Centre());
            if (UiCamera::ColliderAt(UiCamera::Current()->GetCamera()->WorldToScreen(middle)) == area)
                buttons[button->Object().Path()] = button;
        }
        return buttons;
    }

    void CheckTaps(const std::string& name) {
        ++i_checks;
        // Enough to pay for every hasty tap.
        PlayerData::Instance().i_coins = 1'000'000;
        PlayerData::Instance().i_Ticket = PlayerData::Instance().i_mpCoins = 100'000;
        Report(name, Taps::FindFaults());
    }

    void Report(const std::string& name, const std::vector<ScreenCheck::Fault>& faults) {
        for (const ScreenCheck::Fault& fault : faults) {
            if (!IsAcceptedTap(fault)) d_faults[name][fault].push_back(s_configuration);
        }
    }

    template <class List>
    static bool IsAccepted(const List& list, const std::string& line) {
        return std::ranges::any_of(list, [&line](const char* part) { return line.find(part) != std::string::npos; });
    }

    static void PrintFirstButton(const std::string& name) {
        Input::Press(Key::Down, true);
        Input::Press(Key::Down, false);
        Pace::Frames(3);
        const GenericMenuViewComponent* top = Screens().FindScreen(Screens().currentViewEnum());
        const GenericMenuViewBtn* button = top ? top->m_keys.Selected() : nullptr;
        std::printf("%s: %s\n", name.c_str(), button ? button->Object().Path().c_str() : "nothing");
    }

    void CheckScreen(const std::string& name) {
        ++i_checks;
        for (const ScreenCheck::Fault& fault : FindUnexpectedFaults()) d_faults[name][fault].push_back(s_configuration);
        if (HasPictures()) TakePicture();
    }

    void TakePicture() {
        Renderer::Invalidate();
        Renderer::DrawFrame();
        m_sheet.Add(Window::ReadPixels());
    }

    // Prints one line per fault, with the windows in which it appears.
    bool Report() const {
        size_t count = 0;
        for (const auto& [screen, faults] : d_faults) {
            std::printf("%s\n", screen.c_str());
            for (const auto& [fault, places] : faults) {
                ++count;
                std::printf("  %s %s  [%s%s]\n", fault.s_place.c_str(), fault.s_what.c_str(), places[0].c_str(),
                            places.size() > 1 ? fmt::format(" and {} more", places.size() - 1).c_str() : "");
            }
        }
        if (HasPictures() && !m_sheet.Save(m_options.s_sheet))
            std::printf("Can't write %s\n", m_options.s_sheet.c_str());
        std::printf("%d screens checked, %zu faults\n", i_checks, count);
        return count == 0 && (i_checks > 0 || m_options.i_shareCount > 1);
    }

    static inline FrameWatch* m_frameWatch = nullptr;
    std::set<std::string> l_testedButtons;  // by path
    TourOptions m_options;
    PictureSheet m_sheet{0};
    std::string s_configuration;
    int i_checks = 0;
    std::map<std::string, std::map<ScreenCheck::Fault, std::vector<std::string>>> d_faults;
};

}  // namespace

int main(int count, char** words) {
    CrashReport::Install();
    const TemporaryFolder folder;
    Preferences::Open(folder);
    const bool isGood = Tour().Run(count, words);
    Platform::Stop();
    return isGood ? 0 : 1;
}
