//   build/development/shown_in_window
//
// Presses the game's keys on the keyboards of other countries. Compares what a virtual display shows with the game's
// picture while the window is covered, resized, minimised and switched to full screen: a part that wasn't sent to the
// display is reported. Then returns from another program's window by mouse, opens the window again in the size that it
// had, and on a display without GLX. Needs Xvfb and openbox.

#include "engine/data/Preferences.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Input.h"
#include "engine/input/InputCommands.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#include "game/board/TileViewController.h"
#include "game/model/player/PlayerData.h"
#include "game/rules/BoardText.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"
#include "tests/bench/TitleScreen.h"
#include "tests/trial/window/VirtualDisplay.h"

#include <cstdio>
#include <cstdlib>

#include <SDL.h>
#include <epoxy/gl.h>
#include <fmt/ranges.h>

namespace {

constexpr int FEW_FRAMES = 3, MANY_FRAMES = 40;  // enough for clouds and windmills to move
// Difference from a complete redraw: gradients are rounded differently, and slow movements are drawn less often. On a
// busy computer, the globe's coasts have moved by up to 9 levels.
constexpr int COLOUR_TOLERANCE = 12;

void Expect(bool isRight, const std::string& what) {
    if (!isRight) throw std::runtime_error("wrong: " + what);
    std::printf("%s\n", what.c_str());
}

class ShownGame {
public:
    void Run() {
        setenv("DISPLAY", m_display.Name().c_str(), 1);
        setenv("LIBGL_ALWAYS_INDIRECT", "1", 1);  // left by instructions for remote displays; must not matter
        PlayGame();
        CheckNextSizes();
        Window::Close();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);  // otherwise SDL would end the program together with the display
    }

private:
    void PlayGame() {
        const TitleScreen title;
        if (!title.b_isOpen || Window::IsOffscreen()) throw std::runtime_error("the game has no window");
        CheckKeyboards();
        CheckPicture("the title");
        GameController::Instance->Play(false);
        CheckPicture("a board");
        CheckChanges("covered", [&] { m_display.Cover(true); }, [&] { m_display.Cover(false); });
        CheckChanges("partly outside", [&] { m_display.MoveWindow(-200, 300); }, [&] { m_display.MoveWindow(0, 0); });
        for (const auto& [width, height] : {std::pair{500, 900}, {700, 400}, {721, 1281}, {720, 1280}})
            CheckChanges("resized", [&] { m_display.ResizeWindow(width, height); });
        // The window changes between two frames, and while a frame is drawn.
        for (int i = 0; i < MANY_FRAMES; ++i) {
            m_display.ResizeWindow(400 + 7 * i, 1000 - 9 * i);
            Frame::Run();
        }
        CheckChanges("resized quickly", [&] { m_display.ResizeWindow(640, 1100); });
        CheckChanges(
            "lower resolution", [] { DebugSettings::Instance().f_resDownscale = 2; },
            [] { DebugSettings::Instance().f_resDownscale = 1; });

        m_display.StartWindowManager();
        CheckPicture("framed");
        CheckChanges("minimised", [&] { m_display.Minimise(true); }, [&] { m_display.Minimise(false); });
        CheckChanges("full screen", [] { Window::SetFullScreen(true); }, [] { Window::SetFullScreen(false); });
        CheckReturn();
    }

    // --- keyboards of other countries

    // Returns the keys that reach the game, without running it.
    std::string PressedKeys() {
        std::string names;
        m_display.WaitUntilIdle();
        for (int empty = 0; empty < 3; ++empty) {
            Frame::GetSteps().m_pollInput();
            if (Input::HasPending()) empty = 0;
            for (const char* name : {"+", "=", "1", "2", "3", "4", "H", "S", "A", "G", "T", "D", "Left"}) {
                if (Input::WentDown(Input::KeyByName(name))) names += name;
            }
        }
        return names;
    }
    void CheckKeyboards() {
        constexpr unsigned ONE = 10, NUM_LOCK = 77, PAD_FOUR = 83;  // places
        constexpr std::pair<const char*, unsigned> LETTERS[] = {{"h", 43}, {"s", 39}, {"a", 38},
                                                                {"g", 42}, {"t", 28}, {"d", 40}};
        for (const char* layout : {"us", "gb", "de", "ch", "fr", "jp", "tr", "th", "es", "br", "ru", "gr", "cz"}) {
            m_display.SetLayout(layout);
            const auto expect = [&](const std::string& key, const std::string& pressed) {
                if (pressed == key) return;
                throw std::runtime_error(fmt::format("keyboard {}: {} instead of {}", layout, pressed, key));
            };
            if (!m_display.Type("plus")) throw std::runtime_error(fmt::format("no plus: {}", layout));
            expect("+", PressedKeys());
            for (unsigned i = 0; i < 4; ++i) {
                const std::string digit = std::to_string(i + 1);
                if (m_display.Type(digit)) expect(digit, PressedKeys());
                m_display.PressPlace(ONE + i);
                const std::string pressed = PressedKeys();
                expect(pressed == "+" ? "+" : digit, pressed);
            }
            for (const auto& [letter, place] : LETTERS) {
                if (!m_display.Type(letter)) m_display.PressPlace(place);
                expect(std::string(1, static_cast<char>(std::toupper(*letter))), PressedKeys());
            }
        }
        m_display.SetLayout("us");
        m_display.PressPlace(PAD_FOUR);
        const std::string arrow = PressedKeys();
        m_display.PressPlace(NUM_LOCK);
        m_display.PressPlace(PAD_FOUR);
        Expect(arrow == "Left" && PressedKeys() == "4", "the number pad has arrows without NumLock");
        m_display.PressPlace(NUM_LOCK);
        Expect(true, "all keyboards have all keys");
    }

    // A click on the window behind presses its button. But whoever only wants to see the game again must not play by
    // that, not even if the mouse moves.
    void CheckReturn() {
        PlayerData::Instance().b_showedTutorial = true;
        GameController::Instance->Play(false);
        RunFrames(MANY_FRAMES);
        GC::GC_TileMap& rules = GameController::Instance->gc_tileMap;
        std::string error;
        BoardText::Read("0,0,0,0/0,1,0,0/0,0,0,0/0,0,0,0", rules.self_tileMap, rules.d_self_tileInstances, error);
        UIController::Instance->tileView->InitFromPlayer();
        const std::string before = rules.self_tileMap.ToIDs();
        const auto hasMovedAfterSwipe = [&] {
            m_display.Drag(Window::Width() / 2, Window::Height() / 2, -120, 60);
            m_display.WaitUntilIdle();  // the window manager passes the press on after it has moved the focus
            RunFrames(MANY_FRAMES);
            return rules.self_tileMap.ToIDs() != before;
        };
        m_display.OpenOther(true);
        RunFrames(FEW_FRAMES);
        Expect(!hasMovedAfterSwipe() && m_display.HasFocus(), "the swipe that returns to the window moves no tile");
        Expect(hasMovedAfterSwipe(), "the next one does");
        m_display.OpenOther(false);

        m_display.OpenOther(true);
        RunFrames(FEW_FRAMES);
        const Vec2 shop = InputCommands::locate("Interface/Screens/Top/Root/Body/Row/Ways/Doors/Shop");
        m_display.Tap(int(shop.x), Window::Height() - int(shop.y));
        m_display.WaitUntilIdle();
        RunFrames(MANY_FRAMES);
        Expect(UIController::Instance->currentView() == "IAP",
               "the click that returns to the window presses its button");
        m_display.OpenOther(false);
    }

    // The window opens as the player left it, but not as the game or the window manager has chosen it.
    void CheckNextSizes() {
        constexpr int WIDTH = 500, HEIGHT = 400;
        const auto resize = [this](int width, int height) {
            return [this, width, height] { m_display.ResizeWindow(width, height); };
        };
        const auto remember = [](int width, int height) {
            return [width, height] {
                Preferences::SetInt("windowWidth", width);
                Preferences::SetInt("windowHeight", height);
            };
        };
        Reopen();
        const int width = Window::Width(), height = Window::Height();
        struct Case {
            const char* s_name;
            std::function<void()> m_change;
            int i_width, i_height;
        };
        for (const Case& one : std::initializer_list<Case>{
                 {"unchanged", [] {}, width, height},
                 {"resized", resize(WIDTH, HEIGHT), WIDTH, HEIGHT},
                 {"opened in a given size", [this] { Reopen({.i_width = 300, .i_height = 300}); }, WIDTH, HEIGHT},
                 {"full screen", [] { Window::SetFullScreen(true); }, WIDTH, HEIGHT},
                 {"remembered too small", remember(3, HEIGHT), width, height},
                 {"remembered without a height", remember(WIDTH, 0), width, height},
                 {"resized again", resize(WIDTH, HEIGHT), WIDTH, HEIGHT}}) {
            one.m_change();
            Settle();
            Reopen();
            ExpectSize(one.s_name, one.i_width, one.i_height);
        }
        for (const SDL_Point size : {SDL_Point{WIDTH, HEIGHT}, {0, 0}}) {  // 0: the game chooses
            remember(size.x, size.y)();
            Reopen();
            m_display.Maximise(true);
            Settle();
            Reopen();
            Expect(SDL_GetWindowFlags(SDL_GL_GetCurrentWindow()) & SDL_WINDOW_MAXIMIZED, "still maximised");
            m_display.Maximise(false);
            Settle();
            ExpectSize("as before it was maximised", size.x ? WIDTH : width, size.y ? HEIGHT : height);
            Expect(Preferences::Int("windowWidth") == size.x, "nothing else was chosen");
        }

        m_display.MoveWindow(30, 60);
        Settle();
        const auto place = Place();
        for (const bool isFull : {true, false, true, false}) {
            Window::SetFullScreen(isFull);
            Settle();
        }
        Expect(Place() == place, "after full screen, the window is where it was");

        // From a larger screen: it fits here, and returns to its size there.
        remember(3000, 1000)();
        Reopen();
        Expect(Window::Width() <= 800 && std::abs(Window::Width() - 3 * Window::Height()) <= 3,
               "smaller on this screen");
        Expect(Preferences::Int("windowWidth") == 3000, "as large as before on the other one");
    }
    static std::pair<int, int> Place() {
        std::pair<int, int> place;
        SDL_GetWindowPosition(SDL_GL_GetCurrentWindow(), &place.first, &place.second);
        return place;
    }
    void Reopen(const Window::Options& options = {}) {
        Window::Close();
        if (!Window::Open(options)) throw std::runtime_error("the window doesn't open again");
        Settle();
    }
    // Until neither the window manager nor the game answers the other.
    void Settle() {
        do {
            Window::PollEvents();
            m_display.WaitUntilIdle();
            SDL_PumpEvents();
        } while (SDL_HasEvent(SDL_WINDOWEVENT));
    }
    static void ExpectSize(const char* name, int width, int height) {
        Expect(Window::Width() == width && Window::Height() == height,
               fmt::format("{}x{}, {}; expected {}x{}", Window::Width(), Window::Height(), name, width, height));
    }

    template <class... Change>
    void CheckChanges(const char* name, Change... changes) {
        for (const auto& change : {std::function<void()>(changes)...}) {
            change();
            CheckPicture(name);
        }
    }

    // The window manager may clear the window after the game has drawn it: after "minimised", it shows an animation. It
    // always tells the game, which must then draw all again.
    void CheckPicture(const char* name) {
        constexpr int MAX_ANIMATION_MS = 1000;
        m_display.WaitUntilIdle();
        for (const int frames : {FEW_FRAMES, MANY_FRAMES}) {
            std::string difference;
            do {
                RunFrames(frames);
                difference = FindDifference();
            } while (!difference.empty() && SDL_WaitEventTimeout(nullptr, MAX_ANIMATION_MS) != 0);
            if (!difference.empty()) throw std::runtime_error(fmt::format("{}: {}", name, difference));
        }
        std::printf("%dx%d, %s: right\n", Window::Width(), Window::Height(), name);
    }

    // The game may ask for another size or place after a change. The window manager's answer, which may arrive late,
    // clears the window.
    void RunFrames(int count) {
        do {
            for (int i = 0; i < count; ++i) Platform::RunFrame();
            SDL_PumpEvents();  // also sends what was asked for
            m_display.WaitUntilIdle();
            SDL_PumpEvents();
        } while (SDL_HasEvent(SDL_WINDOWEVENT));
    }

    std::string FindDifference() {
        const VirtualDisplay::Picture shown = m_display.ReadWindow();
        if (shown.l_pixels.empty()) return {};  // minimised, covered or partly outside
        const std::string difference = FindDifference(shown, Window::ReadPixels(), 0);
        if (!difference.empty()) return difference;
        Renderer::DrawAllAgain();
        return FindDifference(shown, Window::ReadPixels(), COLOUR_TOLERANCE);
    }

    static std::string FindDifference(const VirtualDisplay::Picture& shown, const Window::Pixels& expected,
                                      int tolerance) {
        if (shown.i_width != expected.i_width || shown.i_height != expected.i_height)
            return fmt::format("the window has {}x{} pixels, the picture {}x{}", shown.i_width, shown.i_height,
                               expected.i_width, expected.i_height);
        const auto isNear = [&](int a, int b) { return std::abs(a - b) <= tolerance; };
        for (int y = 0; y < shown.i_height; ++y) {
            for (int x = 0; x < shown.i_width; ++x) {
                const uint8_t* pixel = expected.At(x, y);
                const uint32_t seen = shown.l_pixels[size_t(y) * size_t(shown.i_width) + size_t(x)];
                const std::array<int, 3> colour{int(seen >> 16), int(seen >> 8 & 255), int(seen & 255)};
                if (!std::equal(colour.begin(), colour.end(), pixel, isNear))
                    return fmt::format("the window shows {} at {}, {}, expected {} {} {}", fmt::join(colour, " "), x, y,
                                       pixel[0], pixel[1], pixel[2]);
            }
        }
        return {};
    }

    VirtualDisplay m_display;
};

// As on some remote displays.
void CheckWithoutGlx() {
    VirtualDisplay display(false);
    setenv("DISPLAY", display.Name().c_str(), 1);
    if (!Window::Open()) throw std::runtime_error("no window without GLX");
    glClearColor(1, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    Window::Show();
    SDL_PumpEvents();  // sends the picture
    display.WaitUntilIdle();
    const std::vector<uint32_t> shown = display.ReadWindow().l_pixels;
    const auto isRed = [](uint32_t pixel) { return pixel == 0xFF0000; };
    Expect(!shown.empty() && std::ranges::all_of(shown, isRed), "a picture without GLX");
    display.DestroyWindow();
    Window::Close();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    Expect(true, "refused requests don't end the game");
}

}  // namespace

int main() {
    try {
        ShownGame().Run();
        CheckWithoutGlx();
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "%s\n", problem.what());
        return 1;
    }
}
