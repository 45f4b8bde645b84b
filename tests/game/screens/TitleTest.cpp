#include "engine/draw/Screen.h"
#include "engine/widgets/Widget.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class TitleScreen : public GameFixture {
protected:
    void SetUp() override {
        Window::Close();  // left by another test
        GameFixture::SetUp();
    }
    void TearDown() override {
        Screen::SetSizeWithoutWindow(720, 1280);
        GameFixture::TearDown();
    }
};

// Corners begin at the bottom left; the screen is two units high.
float Low(const GenericMenuViewBtn& button) { return button.Object().Get<Widget>()->WorldCorners()[0].y; }
float High(const GenericMenuViewBtn& button) { return button.Object().Get<Widget>()->WorldCorners()[2].y; }

TEST_F(TitleScreen, ThePlanetIsLargeInEachWindowAndTheButtonsStayApart) {
    constexpr float MIN_SHARE = 0.6f;
    constexpr std::pair<int, int> SIZES[] = {{720, 1280}, {800, 1000}, {960, 1040}, {1100, 1040}, {1280, 1024}};
    for (const auto& [width, height] : SIZES) {
        SCOPED_TRACE(fmt::format("{}x{}", width, height));
        Screen::SetSizeWithoutWindow(width, height);
        Frames(10);
        const float planet = High(*Title().btn_Earth) - Low(*Title().btn_Earth);
        EXPECT_GE(planet, MIN_SHARE * 2 * std::min(Screen::Aspect(), 1.0f));
        EXPECT_GT(Low(*Title().btn_stage), High(*Title().btn_tutorial));
    }
}

}  // namespace
