#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layout.h"
#include "tests/engine/widgets/WidgetFixture.h"
#include "tests/support/Allocations.h"

namespace {

using Layouts = WidgetFixture;

TEST_F(Layouts, AnchoredRectFollowsItsTarget) {
    Panel& panel = SceneObject::Make("Panel").Add<Panel>();
    panel.SetClipRegion({}, {720, 1280});
    Widget& widget = Add("Bar", 10, 40, &panel.Object());
    widget.SetAnchors({&panel.Object(), 0, -300}, {&panel.Object(), 1, 300}, {}, {&panel.Object(), 1, -10});
    Frames(1);
    EXPECT_EQ(widget.Width(), 1320);
    EXPECT_TRUE(IsNear(widget.Object().LocalPosition(), {0, 610})) << "10 below the panel's top edge";

    panel.SetClipRegion({100, 0}, {500, 1280});
    Frames(1);
    EXPECT_EQ(widget.Width(), 1100);
    EXPECT_TRUE(IsNear(widget.Object().LocalPosition(), {100, 610}));

    // After MoveBy the widget keeps its new offset and still follows the panel.
    widget.MoveBy({7, -5});
    Frames(1);
    EXPECT_TRUE(IsNear(widget.Object().LocalPosition(), {107, 605}));
    panel.SetClipRegion({}, {500, 1280});
    Frames(1);
    EXPECT_TRUE(IsNear(widget.Object().LocalPosition(), {7, 605}));
}

TEST_F(Layouts, APanelWithoutAnchorsStaysAsLargeAsTheScreen) {
    Panel& panel = SceneObject::Make("Panel").Add<Panel>();
    panel.UpdateAnchors();
    const Rect before = panel.Area();
    panel.Object().SetLocalScale(0.5f);
    EXPECT_FLOAT_EQ(panel.Area().width, before.width * 2);
}

TEST_F(Layouts, ChainsOfAnchorsSettleInOneFrame) {
    Widget& first = Add("First", 100, 100);
    Widget& third = Add("Third", 10, 10);
    Widget& second = Add("Second", 10, 10);
    third.AnchorTo(second.Object(), 5, -5, 5, -5);
    second.AnchorTo(first.Object(), 10, -10, 10, -10);
    first.AnchorTo(third.Object());  // circular anchors must not hang
    first.RemoveAnchors();
    first.SetSize(300, 200);
    Frames(1);
    EXPECT_EQ(third.Width(), 270);
    EXPECT_EQ(third.Height(), 170);
}

TEST_F(Layouts, AnchorPinsToTheScreen) {
    SceneObject& parent = SceneObject::Make("Parent");
    parent.SetLocalScale(2);
    auto& anchor = SceneObject::Make("Corner", &parent).Add<Anchor>();
    anchor.SetSide(ScreenSide::TopRight);
    anchor.SetFraction({-0.5f, 0});
    anchor.SetOffset({3, -10});
    Frames(1);
    EXPECT_TRUE(IsNear(anchor.Object().Position(), {6, 380}));
    Window::SetSize(400, 400);
    Frames(1);
    EXPECT_TRUE(IsNear(anchor.Object().Position(), {6, 380}));
    Camera& other = SceneObject::Make("Other").Add<Camera>();
    other.f_halfHeight = 100;
    anchor.SetCamera(&other);
    Frames(1);
    EXPECT_TRUE(IsNear(anchor.Object().Position(), {6, 80}));
}

struct GridCase {
    GridArrangement m_arrangement;
    int i_mostInLine;
    Vec2 v2_pivot;
    Vec2 v2_first, v2_last;
};

TEST_F(Layouts, GridPutsItsChildrenIntoCells) {
    const GridCase cases[] = {
        {GridArrangement::Horizontal, 2, {0.5f, 0.5f}, {-50, 50}, {-50, -50}},
        {GridArrangement::Horizontal, 2, {0, 1}, {0, 0}, {0, -100}},
        {GridArrangement::Horizontal, 0, {1, 0}, {-400, 0}, {0, 0}},
        {GridArrangement::Vertical, 2, {0, 1}, {0, 0}, {200, 0}},
        {GridArrangement::Vertical, 0, {0, 0.5f}, {0, 100}, {0, -100}},
    };
    for (const GridCase& one : cases) {
        Grid& grid = SceneObject::Make("Grid").Add<Grid>();
        grid.f_cellWidth = 100;
        grid.f_cellHeight = 50;
        grid.m_arrangement = one.m_arrangement;
        grid.i_maxPerLine = one.i_mostInLine;
        grid.v2_pivot = one.v2_pivot;
        for (int i = 0; i < 5; ++i) SceneObject::Make("Item", &grid.Object());
        Frames(1);
        EXPECT_TRUE(IsNear(grid.Item(0)->LocalPosition(), one.v2_first));
        EXPECT_TRUE(IsNear(grid.Item(4)->LocalPosition(), one.v2_last));

        grid.Item(2)->SetActive(false);
        grid.Item(2)->Destroy();  // previously the fourth
        EXPECT_EQ(grid.Items().size(), 3u);
        EXPECT_EQ(grid.Item(3), nullptr);
    }
}

TEST_F(Layouts, TableMakesRoomForWhatIsVisible) {
    Table& table = SceneObject::Make("Table").Add<Table>();
    table.i_columns = 2;
    table.v2_padding = {5, 10};
    std::vector<SceneObject*> items;
    for (const int height : {40, 100, 20, 30}) items.push_back(&Add("Item", 50, height, &table.Object()).Object());
    Add("Note", 50, 400, items[1]).Object().SetActive(false);
    Frames(1);
    EXPECT_TRUE(IsNear(items[0]->LocalPosition(), {30, -30}));
    EXPECT_TRUE(IsNear(items[1]->LocalPosition(), {90, -60}));
    EXPECT_TRUE(IsNear(items[2]->LocalPosition(), {30, -140})) << "below the tallest item of the first row";

    items[1]->Find("Note")->SetActive(true);
    table.MarkForReposition();
    Frames(1);
    EXPECT_TRUE(IsNear(items[2]->LocalPosition(), {30, -440}));

    table.b_measuresContent = false;
    items[1]->SetLocalScale(0.5f);  // as while it appears
    table.MarkForReposition();
    Frames(1);
    EXPECT_TRUE(IsNear(items[2]->LocalPosition(), {30, -140}));
}

TEST_F(Layouts, TableFillsItsColumnsEvenly) {
    Table& table = SceneObject::Make("Table").Add<Table>();
    table.i_columns = 2;
    table.b_fillsColumns = true;
    std::vector<SceneObject*> items;
    for (const int height : {40, 30, 200, 60, 50}) items.push_back(&Add("Item", 50, height, &table.Object()).Object());
    Frames(1);
    const Vec2 places[] = {{25, -20}, {25, -55}, {75, -100}, {25, -100}, {25, -155}};
    for (size_t i = 0; i < items.size(); ++i) EXPECT_TRUE(IsNear(items[i]->LocalPosition(), places[i])) << i;
}

TEST_F(Layouts, PanelsPassOnAlphaAndClipping) {
    Panel& outer = SceneObject::Make("Outer").Add<Panel>();
    outer.SetAlpha(0.5f);
    outer.SetClips(true);
    outer.SetClipRegion({}, {100, 100});
    Panel& inner = SceneObject::Make("Inner", &outer.Object()).Add<Panel>();
    inner.SetAlpha(0.5f);
    inner.Object().SetLocalPosition({30, 0});
    Widget& widget = Add("Widget", 10, 10, &inner.Object());
    Frames(1);
    EXPECT_FLOAT_EQ(widget.FinalAlpha(), 0.25f);
    EXPECT_FLOAT_EQ(inner.FinalAlpha(), 0.25f);
    EXPECT_TRUE(inner.HasClippingParent());
    EXPECT_TRUE(widget.Panel().Clips()) << "clipped by the parent's panel";
    EXPECT_TRUE(IsNear(widget.Panel().Clip().v2_centre, {-30, 0}));

    inner.SetClips(true);
    inner.SetClipRegion({}, {100, 40});
    Frames(1);
    EXPECT_TRUE(IsNear(widget.Panel().Clip().v2_size, {70, 40}));
    EXPECT_TRUE(inner.Shows({40, 10}));
    EXPECT_FALSE(inner.Shows({60, 10}));

    outer.SetAlpha(1);
    Frames(1);
    EXPECT_FLOAT_EQ(widget.FinalAlpha(), 0.5f);
}

TEST_F(Layouts, WidgetsFadeTheirChildrenWhenAsked) {
    Widget& button = Add("Button", 10, 10);
    auto& label = Add<TextureWidget>("Label", 10, 10, &button.Object());
    label.SetTexture(Texture::White());
    const auto brightness = [] {  // of the centre, drawn on black
        Renderer::DrawFrame();
        return static_cast<int>(*Window::ReadPixels().At(200, 400));
    };
    button.SetAlpha(0.5f);
    EXPECT_EQ(brightness(), 255);
    button.SetFadesChildren(true);
    EXPECT_NEAR(brightness(), 128, 1);
    button.SetAlpha(0.2f);
    EXPECT_NEAR(brightness(), 51, 1);
    button.SetEnabled(false);
    EXPECT_EQ(brightness(), 255) << "no effect while disabled";
    EXPECT_FLOAT_EQ(label.FinalAlpha(), 1);
}

TEST_F(Layouts, LabelsGrowWithTheirText) {
    Label& label = Add<Label>("Label", 100, 20);
    label.SetOverflow(TextOverflow::GrowFreely);
    label.SetText("One");
    const int width = label.Width();
    label.SetText("One more house");
    EXPECT_GT(label.Width(), 2 * width);
    EXPECT_EQ(label.LineCount(), 1);
    label.SetOverflow(TextOverflow::GrowHeight);
    const int height = label.Height();
    label.SetWidth(label.Width() / 2 + 5);
    EXPECT_GT(label.Height(), height * 3 / 2);
}

TEST_F(Layouts, TextIsRenderedAgainOnlyAtItsFinalSize) {
    Label& label = Add<Label>("Label", 100, 20);
    label.SetText("One");
    Frames(10);
    const TextLayout* small = &label.Layout();
    for (int i = 1; i <= 10; ++i) {
        label.Object().SetLocalScale(1 + 0.1f * static_cast<float>(i));
        Frames(1);
        EXPECT_EQ(&label.Layout(), small);
    }
    const std::shared_ptr<const TextLayout> kept = TextLayout::Get("One", label.Style(), {100, 20}, 1);
    Frames(10);
    EXPECT_NE(&label.Layout(), small) << "rendered again at the new size";
}

TEST_F(Layouts, MissingSpriteKeepsItsName) {
    auto& sprite = Add<SpriteWidget>("Sprite", 10, 10);
    const int lines = Log::Count(Log::Level::Error);
    sprite.SetSprite("no atlas", "nothing");
    sprite.SetSprite("no atlas", "nothing");
    EXPECT_EQ(sprite.SpriteName(), "nothing");
    EXPECT_GE(Log::Count(Log::Level::Error), lines + 1);
    EXPECT_NE(Log::LastText().find("Sprite"), std::string::npos);
}

TEST_F(Layouts, IdleFramesDontAllocate) {
    Panel& panel = SceneObject::Make("Panel").Add<Panel>();
    Grid& grid = SceneObject::Make("Grid", &panel.Object()).Add<Grid>();
    for (int i = 0; i < 50; ++i) {
        Widget& row = Add("Row", 100, 20, &grid.Object());
        Add<Label>("Text", 80, 20, &row.Object()).SetText("Row");
        Add("Mark", 1, 1, &row.Object()).AnchorTo(row.Object(), 1, -1, 1, -1);
    }
    Frames(10);
    const auto before = Allocations::Count();
    Frames(10);
    EXPECT_EQ(Allocations::Count(), before);
}

}  // namespace
