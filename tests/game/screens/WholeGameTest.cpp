#include <SDL.h>
#include <epoxy/gl.h>
#include <pwd.h>
#include <unistd.h>

#include <nlohmann/json.hpp>

#include "engine/draw/Renderer.h"
#include "engine/platform/Driver.h"
#include "engine/platform/Window.h"
#include "tests/game/screens/GameFixture.h"

#include <fstream>

namespace {

// A new player's first games, controlled only by the driver's keys and swipes.
class WholeGame : public GameFixture {
protected:
    static nlohmann::json Ask(const std::string& command) {
        nlohmann::json answer = nlohmann::json::parse(Driver::Execute(command));
        EXPECT_TRUE(answer["ok"]) << command << answer;
        return answer;
    }
    static void PressKeys(std::initializer_list<const char*> names) {
        for (const char* name : names) Ask(std::string("key ") + name);
        Ask("frames 90");
    }
    static std::string State() { return Ask("board")["state"]; }
    // Plays until the board is stuck. Returns the number of moves.
    static int PlayToTheEnd() {
        constexpr int MAX_MOVES = 5000;
        static constexpr std::array<const char*, 4> SWIPES{"swipe down", "swipe left", "swipe right", "swipe up"};
        int moves = 0, missed = 0;
        while (State() == "Playing" && moves < MAX_MOVES) {
            const bool hasMoved = Ask(SWIPES[static_cast<size_t>(missed % 4)])["moved"];
            Ask("frames 40");
            missed = hasMoved ? 0 : missed + 1;
            moves += hasMoved;
        }
        return moves;
    }
};

// No value in a report contains the user's name, the machine's name or a path.
void ExpectNothingPersonal(const std::filesystem::path& log) {
    std::array<char, 256> host{};
    gethostname(host.data(), host.size() - 1);
    const passwd* user = getpwuid(getuid());
    std::vector<std::string> names{host.data(), "/", "@"};
    if (user) names.insert(names.end(), {user->pw_name, user->pw_dir});

    int values = 0;
    std::ifstream file(log);
    for (std::string line; std::getline(file, line);) {
        const nlohmann::json report = nlohmann::json::parse(line);
        for (const auto& [key, value] : report["values"].items()) {
            ++values;
            for (const std::string& name : names)
                EXPECT_EQ(value.get<std::string>().find(name), std::string::npos) << line;
        }
    }
    EXPECT_GT(values, 30);
}

TEST_F(WholeGame, FromTheFirstLessonToTheSecondGame) {
    EventRecorder::Open(m_folder);
    PressKeys({"Left", "Enter"});
    TakeTheFirstCountry();
    EXPECT_EQ(View(), "Game");
    EXPECT_FALSE(Ask("swipe left")["moved"]);
    EXPECT_TRUE(Ask("swipe up")["moved"]);
    Ask("frames 60");
    EXPECT_TRUE(Ask("swipe right")["moved"]);
    Ask("frames 60");
    EXPECT_EQ(Ask("board")["rows"].dump(), "[[0,0,0,2],[0,0,0,0],[0,0,0,0],[0,1,0,1]]");
    Ask("swipe left");  // any swipe ends the tutorial
    EXPECT_TRUE(PlayerData::Instance().b_showedTutorial);

    EXPECT_GT(PlayToTheEnd(), 20);
    EXPECT_EQ(State(), "AskForContinue");
    const int score = Ask("board")["score"];
    Ask("frames 100");
    EXPECT_EQ(View(), "Reorder_Building");
    PressKeys({"Escape"});
    EXPECT_EQ(View(), "Popup");
    PressKeys({"Escape"});  // declines to continue
    Ask("frames 120");      // the result follows the counted score
    EXPECT_EQ(CountReports("sp_score"), 1u);
    EXPECT_EQ(View(), "Result");
    EXPECT_EQ(PlayerData::Instance().I_hScore(), score);
    EXPECT_FALSE(Session().gc_save.b_hasSave());

    PressKeys({"Right", "Enter"});
    EXPECT_EQ(View(), "Game");
    EXPECT_EQ(State(), "Playing");
    EXPECT_EQ(Ask("board")["score"], 0);

    EventRecorder::Close();
    ExpectNothingPersonal(m_folder / "reports.log");
}

// The system discards the contents of a covered window and reports when it becomes visible again. The game must then
// redraw it completely, even if nothing has changed, and the result must match what was shown before.
TEST_F(WholeGame, CoveredWindowsAreRedrawn) {
    SkipTutorials();
    ASSERT_TRUE(Window::Open({.i_width = 360, .i_height = 640}));
    const auto before = std::exchange(Frame::GetSteps().m_draw, Renderer::DrawFrame);
    PressKeys({"Up", "Enter"});
    const auto drawAll = [] {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glClearColor(1, 0, 1, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = SDL_WINDOWEVENT_EXPOSED;
        SDL_PushEvent(&event);
        Window::PollEvents();
        Renderer::DrawFrame();
    };
    // Layers that are cached below moving things are rounded once more each.
    const auto isSame = [](uint8_t one, uint8_t other) { return std::abs(one - other) <= 3; };
    for (const char* swipe : {"swipe down", "swipe left", "swipe up"}) {
        Ask(swipe);
        for (const char* wait : {"frames 1", "frames 9", "frames 15", "frames 200"}) {
            Ask(wait);
            const std::vector<uint8_t> shown = Window::ReadPixels().l_bytes;
            drawAll();
            EXPECT_TRUE(std::ranges::equal(Window::ReadPixels().l_bytes, shown, isSame)) << swipe << ", " << wait;
        }
    }
    Ask("set SP/World/Root/Sky.TweenValue.enabled false");  // stops the time of day
    Ask("set SP/World/Root/Fit/Land.active false");         // stops clouds and birds
    Ask("frames 400");                                      // until the sign of a new building has disappeared
    const int pictures = Renderer::DrawnFrameCount();
    Ask("frames 20");
    EXPECT_EQ(Renderer::DrawnFrameCount(), pictures);  // nothing is redrawn
    Frame::GetSteps().m_draw = before;
}

}  // namespace
