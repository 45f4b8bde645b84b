/*
 * Tests how the screens' scale follows the shape of the window, and how that scale sets the units
 * available to a panel. Each case changes the window size and lets some frames pass, since the new
 * scale and the notice about it arrive in different frames.
 */
#include "game/ui/ScaleWithResolution.h"

#include "engine/draw/Camera.h"
#include "engine/platform/Window.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/UiRoot.h"
#include "game/ui/LayoutAdapters.h"
#include "tests/support/SceneFixture.h"

namespace {

class ScaleWithResolutionTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        ASSERT_TRUE(Window::Open({.i_width = 720, .i_height = 1280}));
        Window::SetSize(720, 1280);
        // The screens hang below a UiRoot, so a panel's units result from the root's scale and the
        // one tested here together.
        SceneObject::Make("Camera").Add<Camera>();
        SceneObject& root = SceneObject::Make("Root");
        root.Add<UiRoot>();
        m_screens = &SceneObject::Make("Screens", &root);
        m_screens->Add<ScaleWithResolution>();
    }
    SceneObject* m_screens = nullptr;
};

TEST_F(ScaleWithResolutionTest, ScreensHaveTheExpectedUnits) {
    struct Case {
        int i_width, i_height;
        float f_scale;
        Vec2 v2_units;
    };
    // The scale is width / height divided by 640 / 960, at most 1. The units' height is 1080 /
    // scale and their width follows the window's shape. For 1080 x 2340 that is 0.4615 / 0.6667 =
    // 0.6923, thus 1560 high and 720 wide; 768 x 1024 would give 1.125 and is held at 1.
    const Case cases[] = {{720, 1280, 0.84375f, {720, 1280}}, {1080, 1920, 0.84375f, {720, 1280}},
                          {1080, 2340, 0.6923f, {720, 1560}}, {768, 1024, 1, {810, 1080}},
                          {900, 900, 1, {1080, 1080}},        {1000, 700, 1, {1543, 1080}}};
    Panel& panel = SceneObject::Make("Panel", m_screens).Add<Panel>();
    for (const Case& one : cases) {
        Window::SetSize(one.i_width, one.i_height);
        Frames(2);
        EXPECT_NEAR(m_screens->LocalScale().x, one.f_scale, 0.0001f);
        EXPECT_NEAR(panel.Area().width, one.v2_units.x, 0.5f) << one.i_width;
        EXPECT_NEAR(panel.Area().height, one.v2_units.y, 0.5f) << one.i_width;
    }
}

TEST_F(ScaleWithResolutionTest, LowScreensShrinkWhatIsTooHigh) {
    m_screens->Add<Panel>();
    SceneObject& sheet = SceneObject::Make("Sheet", m_screens);
    sheet.Add<FitHeight>();
    // A window of 720 x 960 offers 1080 units of height, and 1080 / 1280 = 0.84375. With 1280
    // units or more the sheet keeps its full size.
    for (const auto& [height, scale] : {std::pair{1280, 1.0f}, {960, 0.84375f}, {1600, 1.0f}}) {
        Window::SetSize(720, height);
        Frames(3);
        EXPECT_NEAR(sheet.LocalScale().x, scale, 0.001f) << height;
    }
}

TEST_F(ScaleWithResolutionTest, TheNoticeFollowsOneFrameLater) {
    int notices = 0;
    // Lets the size set by SetUp take effect first, so that the counter starts from a quiet state.
    Frames(2);
    Layout::OnScreenResized.Add(m_screens, [&notices] { ++notices; });
    Window::SetSize(900, 900);
    Frames(1);
    EXPECT_FLOAT_EQ(m_screens->LocalScale().x, 1) << "in the same frame as the new size";
    EXPECT_EQ(notices, 0);
    Frames(1);
    EXPECT_EQ(notices, 1);
    // More frames without a new size must not bring a second notice.
    Frames(3);
    EXPECT_EQ(notices, 1);
}

}  // namespace
