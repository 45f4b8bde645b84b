/*
 * Tests that flights which should begin and end out of sight do so in windows of different shapes.
 * One case samples a position tween whose ends are adjusted by a component, the other plays an
 * animator track with the matching flag. Both go through the same list of window sizes with one
 * bird, so an adjustment must also hold when it follows an earlier one.
 */
#include "game/ui/LeavesWindow.h"

#include "engine/platform/Window.h"
#include "engine/widgets/Widget.h"
#include "game/ui/Animator.h"
#include "tests/support/SceneFixture.h"
#include "tests/support/WindowShapes.h"

namespace {

class LeavesWindowTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        ASSERT_TRUE(Window::Open());
        m_root = &SceneObject::Make("Root");
        // A height of 2 in the scene divided by 1 / 640 gives the 1280 units.
        m_root->SetLocalScale(1 / 640.0f);  // 1280 units high
        m_bird = &SceneObject::Make("Bird", m_root);
        SceneObject& wing = SceneObject::Make("Wing", m_bird);
        // The picture is off the centre of the moving object, so the object's own position doesn't
        // tell whether the bird can still be seen.
        wing.SetLocalPosition({-40, 0, 0});
        wing.Add<Widget>().SetSize(60, 20);
    }
    bool IsVisible() const { return WindowShapes::IsVisible(*m_bird); }

    SceneObject *m_root = nullptr, *m_bird = nullptr;
};

TEST_F(LeavesWindowTest, FlightsAreAsFastInEveryWindowAndBothEndsAreOutside) {
    auto& flight = m_bird->Add<TweenPosition>();
    // The test moves the bird itself through Sample, so no frames have to pass.
    flight.SetEnabled(false);
    flight.from = {-400, 100};
    flight.to = {400, 300};
    flight.duration = 10;
    m_bird->Add<LeavesWindow>();
    for (const Vec2 size : WindowShapes::ALL) {
        SCOPED_TRACE(fmt::format("{} x {}", size.x, size.y));
        WindowShapes::Resize(size);
        flight.ResetToBeginning();
        EXPECT_FALSE(IsVisible());
        flight.Sample(0.5f, false);
        EXPECT_TRUE(IsVisible());
        flight.Sample(1, true);
        EXPECT_FALSE(IsVisible());
        // The ends and the duration are read back because they may have been changed. Speed must
        // stay at sqrt(800² + 200²) / 10 = 82.46 units a second and the slope at 200 / 800 = 0.25,
        // however far the path was extended.
        const Vec3 way = flight.to - flight.from;
        EXPECT_NEAR(way.Length() / flight.duration, Vec2(800, 200).Length() / 10, 0.01f);
        EXPECT_NEAR(way.y / way.x, 0.25f, 1e-4f);
    }
}

TEST_F(LeavesWindowTest, TheMiddleOfAnAnimatedPathStaysTheSame) {
    auto& animator = m_bird->Add<Animator>();
    Animator::State state{.s_name = "fly", .f_duration = 2};
    // Both curves are straight lines: x covers 1000 units in 2 s, which equals its tangents of
    // 500, and y covers 400 with tangents of 200. The middle is therefore reached after exactly
    // one second.
    state.l_tracks.push_back({.m_object = m_bird,
                              .m_x = Curve({{0, -500, 0, 500}, {2, 500, 500, 0}}),
                              .m_y = Curve({{0, -200, 0, 200}, {2, 200, 200, 0}}),
                              .b_leavesWindow = true});
    animator.l_states = {state};
    for (const Vec2 size : WindowShapes::ALL) {
        SCOPED_TRACE(fmt::format("{} x {}", size.x, size.y));
        WindowShapes::Resize(size);
        animator.Play("fly");
        EXPECT_FALSE(IsVisible());
        Frames(60);
        EXPECT_NEAR(m_bird->LocalPosition().x, 0, 1);
        // One frame more than the remaining second, so that the end of the state is surely
        // reached.
        Frames(61);
        EXPECT_FALSE(IsVisible());
    }
}

}  // namespace
