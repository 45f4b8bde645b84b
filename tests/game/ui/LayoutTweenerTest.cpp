/*
 * Tests of components that move, hide, scale or reorder scene objects by themselves. The grid
 * cases build a clipped column with MakeGrid, change its tweener, put the rows at their start with
 * ResetToBeginning, start it with Play, let frames pass and read the rows back with X. Later cases
 * check adapters for cells, scales and depths, then a few small motions. Frame counts stand for
 * time at 60 frames a second, except in the rotation test, which sets its own step.
 */
#include "engine/widgets/Grid.h"
#include "engine/widgets/Panel.h"
#include "game/model/shell/MainThreadCall.h"
#include "game/ui/LayoutAdapters.h"
#include "game/ui/SmallMotions.h"
#include "game/ui/TweenGrid.h"
#include "tests/engine/widgets/WidgetFixture.h"

namespace {

class LayoutTweenerTest : public WidgetFixture {
protected:
    // Makes a column of rows, each 100 high, in an area that shows `visible` of them.
    TweenGrid& MakeGrid(int rows, int visible) {
        SceneObject& holder = SceneObject::Make("Panel");
        Panel& panel = holder.Add<Panel>();
        panel.SetClips(true);
        // The view's edges lie between rows, so no row is a borderline case. Three visible rows
        // give a height of 290, from 45 down to -245, which holds the rows at 0, -100 and -200 but
        // not the one at -300.
        const auto height = static_cast<float>(visible) * 100 - 10;
        panel.SetClipRegion({0, 45 - height / 2}, {90, height});
        SceneObject& object = SceneObject::Make("Grid", &holder);
        Grid& grid = object.Add<Grid>();
        grid.f_cellWidth = grid.f_cellHeight = 100;
        grid.i_maxPerLine = 1;
        grid.v2_pivot = {0, 1};
        for (int i = 0; i < rows; ++i) SceneObject::Make("Row", &object);
        TweenGrid& tween = object.Add<TweenGrid>();
        // Keeps the rows still until a test calls Play.
        tween.SetEnabled(false);
        // An offset from a row's final place and not a position: a row that belongs at x 200
        // begins at 700.
        tween.from = {500, 0, 0};
        tween.f_perDelay = 0.1f;
        tween.f_perDuration = 0.3f;
        return tween;
    }
    static float X(const TweenGrid& tween, int row) { return tween.Object().Child(row)->LocalPosition().x; }
};

TEST_F(LayoutTweenerTest, VisibleChildrenAppearInSequence) {
    SceneObject::Make("Shell").Add<MainThreadCall>();
    TweenGrid& tween = MakeGrid(4, 3);
    std::vector<int> started, arrived(4);
    tween.OnItemStarted.Add(&tween, [&started](int index) { started.push_back(index); });
    for (int i = 0; i < 4; ++i) tween.per_OnFinished.push_back([&arrived, i] { ++arrived[static_cast<size_t>(i)]; });
    // One delay for each animated row plus the run of a single row: 3 * 0.1 + 0.3 = 0.6. The
    // fourth row is outside the view and adds nothing.
    EXPECT_FLOAT_EQ(tween.totalDuration(), 0.6f);
    tween.ResetToBeginning();
    Layout::Run();
    EXPECT_EQ(X(tween, 0), 500);  // the grid's own layout hasn't moved it to its final position
    EXPECT_EQ(X(tween, 3), 0);    // outside the visible area, so not animated
    tween.Play();
    // After 0.2 s the rows are staggered, and the first, which needs 0.3 s, is still on its way.
    Frames(12);
    EXPECT_LT(X(tween, 0), X(tween, 1));
    EXPECT_LT(X(tween, 1), X(tween, 2));
    EXPECT_EQ(arrived[0], 0);
    Frames(30);
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(tween.Object().Child(i)->LocalPosition(), Vec3(0, static_cast<float>(-100 * i)));
    EXPECT_EQ(started, (std::vector{0, 1, 2}));
    // A row's callback is repeated after its arrival, so these are counts of calls, and a row that
    // came in earlier has the higher count.
    EXPECT_GT(arrived[0], arrived[2]);
    EXPECT_GT(arrived[2], 0);
}

TEST_F(LayoutTweenerTest, OrderRangesAndEnds) {
    TweenGrid& tween = MakeGrid(3, 3);
    tween.b_reverse = true;
    tween.ResetToBeginning();
    tween.Play();
    Frames(9);
    EXPECT_LT(X(tween, 2), X(tween, 1));
    // Stops the unfinished reversed run before the settings change.
    tween.SetEnabled(false);

    tween.b_reverse = false;
    tween.SetExclude(true, 0, 0);
    // Neither the grid nor the tween would put a row at 7, so finding it there shows that the
    // excluded row was left alone.
    tween.Object().Child(0)->SetLocalPosition({7, 7});
    tween.ResetToBeginning();
    EXPECT_EQ(X(tween, 0), 7);
    // Two rows remain: 2 * 0.1 + 0.3 = 0.5.
    EXPECT_FLOAT_EQ(tween.totalDuration(), 0.5f);

    TweenGrid& empty = MakeGrid(0, 1);
    empty.delay = 0.2f;
    // Without rows only the delay counts; the 0.3 s of a row's run isn't added.
    EXPECT_FLOAT_EQ(empty.totalDuration(), 0.2f);
}

TEST_F(LayoutTweenerTest, ASnappingGridKeepsEachChildsOwnPlace) {
    TweenGrid& tween = MakeGrid(1, 1);
    tween.Object().Get<Grid>()->m_arrangement = GridArrangement::CellSnap;
    tween.SetInclude(true, 0, 0);
    tween.Object().Child(0)->SetLocalPosition({190, 20});
    // The child's place is 200, the snapped position for 190, so it starts at 200 + 500 = 700. The
    // second run must start there too, which fails if an offset is added to an earlier start.
    for (int run = 0; run < 2; ++run) {
        tween.ResetToBeginning();
        EXPECT_EQ(X(tween, 0), 700);
        tween.Play();
        Frames(40);
        EXPECT_EQ(X(tween, 0), 200);
    }
}

TEST_F(LayoutTweenerTest, TablesAnimateTheirRows) {
    SceneObject& object = SceneObject::Make("Table");
    object.Add<Table>();
    for (int i = 0; i < 2; ++i) Add("Row", 40, 30, &object);
    TweenTable& tween = object.Add<TweenTable>();
    tween.from = {100, 0, 0};
    tween.f_perDuration = tween.f_perDelay = 0.1f;
    EXPECT_FLOAT_EQ(tween.totalDuration(), 0.3f);
    tween.ResetToBeginning();
    const float start = object.Child(0)->LocalPosition().x;
    // No call of Play is needed, because this tweener was left enabled. Its 0.3 s are over well
    // within these 30 frames.
    Frames(30);
    EXPECT_FLOAT_EQ(object.Child(0)->LocalPosition().x, start - 100);
    EXPECT_FLOAT_EQ(object.Child(1)->LocalPosition().y, object.Child(0)->LocalPosition().y - 30);
}

// --- Adapters

TEST_F(LayoutTweenerTest, HiddenCellsAreInactiveUntilScrolledIntoView) {
    TweenGrid& tween = MakeGrid(4, 2);
    SceneObject& rows = tween.Object();
    // Rows that are switched off must keep their cells: the second check relies on the last two
    // still being at -200 and -300.
    rows.Get<Grid>()->b_hidesInactive = false;
    Frames(1);
    auto& disabling = rows.Add<DisableGridItemIfNonOverlap>();
    disabling.panel = rows.Parent()->Get<Panel>();
    disabling.grid = rows.Get<Grid>();
    const auto seen = [&rows] {
        std::string text;
        for (const SceneObject* row : rows.Children()) text += row->IsActiveSelf() ? '+' : '-';
        return text;
    };
    Frames(1);
    EXPECT_EQ(seen(), "++--");
    // Moves the view from 45...-145 to -155...-345, which leaves the first two rows and takes in
    // the last two.
    disabling.panel->SetClipOffset({0, -200});
    Frames(1);
    EXPECT_EQ(seen(), "--++");
}

TEST_F(LayoutTweenerTest, AChildUndoesTheScaleOfItsRoot) {
    Window::SetSize(1080, 1920);
    SceneObject& root = SceneObject::Make("Root");
    auto& scale = root.Add<ScaleWithResolution>();
    auto& reverse = SceneObject::Make("Child", &root).Add<ReverseScale>();
    reverse.scaleWithResolution = &scale;
    for (const Vec2 reference : {Vec2{640, 960}, Vec2{0, 0}}) {  // without a reference height the last scale is kept
        scale.v2_orgResolution = reference;
        scale.calScreenRatio();
        reverse.updateScale();
        // The window's width to height divided by that of the reference: (1080 / 1920) / (640 /
        // 960) = 0.84375. The child gets the reciprocal, 1 / 0.84375 = 1.1852, so that the two
        // cancel out.
        EXPECT_FLOAT_EQ(root.LocalScale().x, 0.84375f);
        EXPECT_NEAR(reverse.Object().LocalScale().x, 1.1852f, 0.0001f);
    }
}

TEST_F(LayoutTweenerTest, DepthsFollowTheirNeighbours) {
    Widget& below = Add("Below", 10, 10);
    Widget& above = Add("Above", 10, 10, &below.Object());
    below.SetDepth(7);
    above.Object().Add<WidgetDepthOffset>().depthOffset = 2;
    Frames(1);
    EXPECT_EQ(above.Depth(), 9);
    below.SetDepth(20);
    Frames(1);
    EXPECT_EQ(above.Depth(), 9);  // set only once

    Panel& target = SceneObject::Make("Target").Add<Panel>();
    Panel& panel = SceneObject::Make("Panel").Add<Panel>();
    auto& offset = panel.Object().Add<PanelOffset>();
    offset.targetPanel = &target;
    offset.i_offset = 3;
    // Unlike the widget's offset above, the panel's is applied again when the depth of its target
    // changes.
    for (const int depth : {4, 8}) {
        target.SetDepth(depth);
        Frames(1);
        EXPECT_EQ(panel.Depth(), depth + 3);
    }
}

// --- Small animations

class SmallMotionsTest : public SceneFixture {};

TEST_F(SmallMotionsTest, ATurnTakesASecondAtAnyFrameRateAboutAnyAxis) {
    for (const int rate : {30, 60}) {
        for (const Vec3 axis : {Vec3{0, 0, 1}, Vec3{1, 0, 0}}) {
            Clock::SetManualStep(1.0 / rate);
            auto& turning = SceneObject::Make("Turning").Add<RotateBy>();
            turning.euler = axis * 135;
            // As many steps as there are in a second, so the expected turn is the whole of `euler`
            // at either rate.
            Frames(rate);
            const Quat expected = Quat::FromAxis(axis, 135), found = turning.Object().LocalRotation();
            // A quaternion and its negative are the same rotation. The absolute dot product is 1
            // for equal rotations, whichever sign was found.
            EXPECT_NEAR(
                std::abs(expected.x * found.x + expected.y * found.y + expected.z * found.z + expected.w * found.w), 1,
                0.001f);
        }
    }
}

TEST_F(SmallMotionsTest, ChildrenAwakeThreeFramesApart) {
    SceneObject& parent = SceneObject::Make("Parent");
    for (int i = 0; i < 3; ++i) SceneObject::Make("Child", &parent, false);
    parent.Add<AwakeSlowly>();
    std::vector<int> awakened;
    for (int frame = 1; frame <= 10; ++frame) {
        Frames(1);
        // A loop rather than a single check, so that children waking in the same frame are
        // recorded with the same number. The size test keeps the index within the three children.
        while (awakened.size() < 3 && parent.Child(static_cast<int>(awakened.size()))->IsActiveSelf())
            awakened.push_back(frame);
    }
    EXPECT_EQ(awakened, (std::vector{2, 5, 8}));
}

TEST_F(SmallMotionsTest, ShakesReturnToRestAndSpinnersWaitForTheirCall) {
    auto& shaking = SceneObject::Make("Shaking").Add<KeshRotationShake>();
    shaking.interval = 0.2f;
    shaking.duration = 0.3f;  // longer than the interval
    shaking.strength = {0, 0, 10};
    shaking.vibrato = 10;
    auto& spinner = SceneObject::Make("Spinner").Add<AutoRotate>();
    Frames(100);
    EXPECT_EQ(spinner.Object().LocalRotation(), Quat());
    spinner.activeLoading(true);
    Frames(60);
    EXPECT_NEAR(spinner.Object().LocalEuler().z, 10, 0.01f);
    shaking.StopCalls();
    // Half a second is enough for a shake of 0.3 s that is still running to die away.
    Frames(30);
    EXPECT_NEAR(shaking.Object().LocalEuler().z, 0, 0.001f);
}

}  // namespace
