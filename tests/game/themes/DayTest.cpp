/*
 * Plays through a day in each country and fails if the picture changes too fast. MeasureColours()
 * reduces a frame to the average colours of 48 sections, and Difference() returns the largest
 * change between two such results. The test compares neighbouring looks for sudden jumps and more
 * distant moments for changes that are steady but too quick.
 */
#include "engine/data/Preferences.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Window.h"
#include "game/board/TileViewController.h"
#include "game/model/player/GameSettings.h"
#include "tests/game/screens/GameFixture.h"

#include <cmath>

namespace {

// Average colours of the screen's 6 x 8 sections, from 0 to 255.
using Fields = std::array<std::array<float, 3>, 48>;

// Watches a whole day in the game, which lasts two minutes, over a full board.
class Day : public GameFixture, public testing::WithParamInterface<const char*> {
protected:
    static Fields MeasureColours() {
        Renderer::DrawFrame();
        const auto picture = Window::ReadPixels();
        Fields fields{};
        const int width = picture.i_width, height = picture.i_height;
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                // The divisions are done in whole numbers and from left to right, so the order of
                // the factors matters. At 180 x 320, the pixel at x = 90, y = 100 is in row 2 and
                // column 3, which is field 15.
                auto& field = fields[static_cast<size_t>(y * 8 / height * 6 + x * 6 / width)];
                const uint8_t* pixel = &picture.l_bytes[static_cast<size_t>(y * width + x) * 4];
                for (size_t c = 0; c < 3; ++c) field[c] += static_cast<float>(pixel[c]);
            }
        }
        const float area = static_cast<float>(width * height) / 48;
        for (auto& field : fields) {
            for (float& value : field) value /= area;
        }
        return fields;
    }
    static float Difference(const Fields& a, const Fields& b) {
        float most = 0;
        for (size_t i = 0; i < a.size(); ++i) {
            // Takes the maximum and not the average, so that a jump in a single section isn't
            // hidden by 47 calm ones.
            for (size_t c = 0; c < 3; ++c) most = std::max(most, std::fabs(a[i][c] - b[i][c]));
        }
        return most;
    }
};

TEST_P(Day, HasNoJumps) {
    SkipTutorials();
    PlayerData::Instance().s_theme = GetParam();
    Preferences::SetInt("quality", 1);
    // The settings are written before the relaunch, because the new launch has to start with them.
    PlayerData::SaveAndWrite();
    ASSERT_TRUE(Window::Open({.i_width = 180, .i_height = 320}));
    Relaunch();
    Click(Title().btn_sp);
    SetBoard("16,15,14,13/12,11,10,9/8,7,6,5/4,3,2,1");
    Screens().tileView->InitFromPlayer();
    Frames(120);
    // Compares screenshots every half second, and over longer periods of five seconds: the sky must change gradually.
    constexpr int MOMENTS = 24, LOOKS = 10, FRAMES = 30;
    constexpr float MAX_BETWEEN_MOMENTS = 90, MAX_BETWEEN_LOOKS = 18;
    Fields moment = MeasureColours(), look = moment;
    // 24 moments of 10 looks of 30 frames are 7200 frames, which is the whole day of two minutes.
    for (int i = 0; i < MOMENTS; ++i) {
        for (int k = 0; k < LOOKS; ++k) {
            Frames(FRAMES);
            const Fields next = MeasureColours();
            EXPECT_LE(Difference(look, next), MAX_BETWEEN_LOOKS) << "after moment " << i << ", look " << k;
            look = next;
        }
        // Ten looks may each stay below 18 and still add up to 180, so the longer period has a
        // limit of its own.
        EXPECT_LE(Difference(moment, look), MAX_BETWEEN_MOMENTS) << "after moment " << i;
        moment = look;
    }
}

INSTANTIATE_TEST_SUITE_P(Countries, Day, testing::ValuesIn(GameSettings::themes));

}  // namespace
