#include "game/ui/WhenWide.h"

#include "engine/platform/Window.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/Widget.h"
#include "tests/support/SceneFixture.h"
#include "tests/support/TemporaryFolder.h"

#include <fstream>

namespace {

class WhenWideTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        ASSERT_TRUE(Window::Open({.i_width = 720, .i_height = 1280}));
        Resize(720, 1280);
    }
    void TearDown() override {
        Resize(720, 1280);
        SceneFixture::TearDown();
    }
    static void Resize(int width, int height) {
        Window::SetSize(width, height);
        Layout::OnScreenResized();
    }
};

TEST_F(WhenWideTest, MovesInWideWindowsAndBack) {
    SceneObject& bar = SceneObject::Make("Bar", nullptr, false);
    auto& widget = bar.Add<Widget>();
    auto& grid = bar.Add<Grid>();
    auto& wide = bar.Add<WhenWide>();
    widget.SetSize(600, 80);
    bar.SetLocalPosition({10, -20, 0});
    wide.m_wide.v2_position = Vec2{300, 0};
    wide.m_wide.f_height = 400;
    wide.m_wide.i_maxPerLine = 1;
    bar.SetActive(true);

    const auto expect = [&](Vec2 place, int height, int inLine) {
        EXPECT_EQ(Vec2(bar.LocalPosition()), place);
        EXPECT_EQ(widget.Width(), 600);
        EXPECT_EQ(widget.Height(), height);
        EXPECT_EQ(grid.i_maxPerLine, inLine);
    };
    expect({10, -20}, 80, 0);
    Resize(1280, 720);
    expect({300, 0}, 400, 1);
    bar.SetActive(false);  // hidden screens adapt, too
    Resize(800, 800);
    expect({10, -20}, 80, 0);
    bar.SetActive(true);
    Resize(1920, 1080);
    Resize(1280, 720);
    expect({300, 0}, 400, 1);
}

// Other objects read the places of hidden ones, and cards are copied from hidden originals.
TEST_F(WhenWideTest, ArrangesHiddenObjectsAndTheirCopies) {
    Resize(1280, 720);
    const TemporaryFolder folder;
    std::ofstream(folder / "Card.json") << R"({"name": "Card", "position": [10, -20], "components": {
        "WhenWide": {"position": [300, 0], "height": 400}, "Widget": {"width": 600, "height": 80}
    }})";
    SceneObject& card = Template::Read(folder / "Card.json")->Make(nullptr, false);
    const auto expect = [](const SceneObject& object, Vec2 place, int height) {
        EXPECT_EQ(Vec2(object.LocalPosition()), place);
        EXPECT_EQ(object.Get<Widget>()->Height(), height);
    };
    expect(card, {300, 0}, 400);
    SceneObject& copy = card.Copy(nullptr, true, true);
    expect(copy, {300, 0}, 400);
    Resize(720, 1280);
    expect(card, {10, -20}, 80);
    expect(copy, {10, -20}, 80);
}

TEST_F(WhenWideTest, NearlySquareWindowsHaveTheirOwnPositions) {
    SceneObject& plate = SceneObject::Make("Plate", nullptr, false);
    plate.Add<Widget>().SetSize(460, 100);
    auto& wide = plate.Add<WhenWide>();
    plate.SetLocalPosition({-114, 450, 0});
    wide.m_wide.v2_position = Vec2{0, 110};
    wide.m_wide.f_width = 656;
    wide.m_square.emplace().v2_position = Vec2{0, 450};
    plate.SetActive(true);
    Resize(1000, 1000);
    SceneObject& copy = plate.Copy(nullptr, true, true);
    struct Case {
        Vec2 window, position;
        int width;
    };
    for (const Case& one : {Case{{1000, 1000}, {0, 450}, 460},
                            {{1280, 720}, {0, 110}, 656},
                            {{960, 1040}, {0, 450}, 460},
                            {{720, 1280}, {-114, 450}, 460}}) {
        Resize(static_cast<int>(one.window.x), static_cast<int>(one.window.y));
        for (const SceneObject* object : {&plate, &copy}) {
            EXPECT_EQ(Vec2(object->LocalPosition()), one.position) << one.window.x;
            EXPECT_EQ(object->Get<Widget>()->Width(), one.width) << one.window.x;
        }
    }
}

TEST_F(WhenWideTest, MovesFurtherOnlyInWideWindows) {
    SceneObject& column = SceneObject::Make("Column", nullptr, false);
    auto& wide = column.Add<WhenWide>();
    column.SetLocalPosition({10, -20, 0});
    wide.m_wide.v2_position = Vec2{300, 0};
    column.SetActive(true);
    for (int i = 0; i < 2; ++i) {
        wide.MoveBy({50, 0});
        EXPECT_EQ(Vec2(column.LocalPosition()), (Vec2{10, -20}));
        Resize(1280, 720);
        EXPECT_EQ(Vec2(column.LocalPosition()), (Vec2{350, 0}));
        wide.MoveBy({80, 0});
        EXPECT_EQ(Vec2(column.LocalPosition()), (Vec2{380, 0}));
        Resize(720, 1280);
    }
}

TEST_F(WhenWideTest, ComesBackFromAnotherEdge) {
    SceneObject& window = SceneObject::Make("Window");
    window.Add<Widget>().SetSize(2000, 1000);
    SceneObject& bar = SceneObject::Make("Bar", &window, false);
    auto& widget = bar.Add<Widget>();
    widget.SetAnchors({}, {}, {&window, 0, 10}, {});
    bar.Add<WhenWide>().m_wide.m_anchors =
        WhenWide::Anchors{.m_left = {}, .m_right = {&window, 1, -10}, .m_bottom = {}, .m_top = {}};
    bar.SetLocalPosition({30, 0, 0});
    bar.SetActive(true);
    const auto corner = [&] {
        Layout::Run();
        const Rect area = widget.AreaInParent();
        return Vec2{area.Right(), area.y};
    };
    EXPECT_EQ(corner(), (Vec2{80, -490}));
    Resize(1280, 720);
    EXPECT_EQ(corner().x, 990);
    Resize(720, 1280);
    EXPECT_EQ(corner(), (Vec2{80, -490}));
}

TEST_F(WhenWideTest, AroundABoardNearlySquareWindowsAreWide) {
    SceneObject& screen = SceneObject::Make("Screen");
    SceneObject& page = SceneObject::Make("Page");
    screen.Add<AroundBoard>();
    const auto expect = [&](int width, int height, bool isScreenWide, bool isPageWide, float scale) {
        Resize(width, height);
        Frames(1);
        EXPECT_EQ(WhenWide::IsWide(screen), isScreenWide) << width;
        EXPECT_EQ(WhenWide::IsWide(page), isPageWide) << width;
        EXPECT_FLOAT_EQ(screen.LocalScale().x, scale) << width;
    };
    expect(720, 1280, false, false, 1);
    expect(720, 1080, false, false, 0.84375f);  // as if it were as high as a phone's
    expect(768, 1024, false, false, 0.84375f);
    expect(900, 1000, true, false, 0.9f);  // half of a desktop
    expect(1000, 1000, true, false, 1);
    expect(1280, 1024, true, true, 1);
}

}  // namespace
