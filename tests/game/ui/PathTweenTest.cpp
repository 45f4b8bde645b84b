/*
 * Tests of tweeners that follow curved or random paths, of records that set tweeners up, and of
 * the noise behind shakes. Most cases set a factor by hand through Sample and compare the
 * resulting position with a worked value. Those about random paths and about the end of a run let
 * frames pass instead, since the outcome depends on a whole run.
 */
#include "game/ui/Shaker.h"
#include "game/ui/TweenData.h"
#include "game/ui/TweenPosition3.h"
#include "game/ui/TweenPositionVariant.h"
#include "game/ui/TweenTransformVariant.h"
#include "game/ui/TweenUtils.h"
#include "tests/support/SceneFixture.h"

namespace {

class PathTweenTest : public SceneFixture {};

TEST_F(PathTweenTest, TheArcIsFlatAtBothEndsAndHighestHalfWay) {
    SceneObject& to = SceneObject::Make("to");
    SceneObject& object = SceneObject::Make("o");
    to.SetPosition({10, 0, 0});
    auto& tweener = object.Add<TweenTransformVariant>();
    tweener.from = &SceneObject::Make("from");
    tweener.to = &to;
    tweener.variant_y = 3;
    tweener.variant_right = 1;  // to the right of the direction of movement, which is down
    struct Case {
        float at, height;
    };
    // The two variants work against each other, which leaves a height of 3 - 1 = 2 at the middle.
    // The expected heights follow a sine: at 0.25 it is 2 * sin(45°) = 1.41421. Along x the
    // movement stays linear.
    for (const Case& c : {Case{0, 0}, {0.25f, 1.41421f}, {0.5f, 2}, {1, 0}}) {
        tweener.Sample(c.at, false);
        EXPECT_NEAR(object.Position().y, c.height, 1e-4);
        EXPECT_NEAR(object.Position().x, 10 * c.at, 1e-4);
        EXPECT_EQ(tweener.IsPlaying(), c.at > 0 && c.at < 1);
    }
    tweener.to = tweener.from;  // no distance, so there is no sideways direction
    tweener.Sample(0.5f, false);
    // Normalising a way of length zero must not put invalid numbers into the position.
    EXPECT_EQ(object.Position().x, 0);
}

TEST_F(PathTweenTest, EachResetTakesANewPathAndTheSameOneWithTheSameSeed) {
    auto& tweener = SceneObject::Make("o").Add<TweenPositionVariant>();
    tweener.SetEnabled(false);
    tweener.to = {10, 0, 0};
    tweener.duration = 1;
    tweener.var_y = {-5, 5};
    tweener.use_right_abs = true;
    tweener.var_right_abs = {1, 2};
    const auto fly = [&] {
        tweener.ResetToBeginning();
        tweener.Play();
        Frames(30);
        // Taken after half of the one second, where the sideways variation shows clearly. The 60
        // frames below then take the run past its end, where the variation must be gone.
        const float height = tweener.Object().LocalPosition().y;
        Frames(60);
        EXPECT_NEAR(tweener.Object().LocalPosition().y, 0, 1e-4);
        return height;
    };
    Random::Effects().Seed(5);
    // The two calls run in the order written, so `first` gets the first path drawn after the
    // seeding.
    const float first = fly(), second = fly();
    EXPECT_NE(first, second);
    Random::Effects().Seed(5);
    EXPECT_NEAR(fly(), first, 0.1);  // the very first run had one step more
}

TEST_F(PathTweenTest, AxesWithoutKeysStay) {
    auto& tweener = SceneObject::Make("o").Add<TweenPosition3>();
    tweener.from = {1, 2, 3};
    tweener.to = {11, 12, 13};
    // Flat tangents at both keys make this 3t² - 2t³. At 0.25 that is 0.15625, so x is 1 + 10 *
    // 0.15625 = 2.5625, while y and z stay at `from`.
    tweener.curve_x = Curve({{0, 0, 0, 0}, {1, 1, 0, 0}});
    tweener.SetTweenFactor(0.25f);
    tweener.Sample(0.9f, false);  // ignores the eased factor
    EXPECT_EQ(tweener.value(), Vec3(2.5625f, 2, 3));
}

TEST_F(PathTweenTest, RecordsSetUpARunAndMayEndTheTweener) {
    SceneObject& object = SceneObject::Make("o");
    auto& tweener = object.Add<TweenScale>();
    tweener.SetEnabled(false);
    TweenData_Vector3 data;
    data.from = {2, 2, 2};
    data.to = {4, 4, 4};
    data.duration = 0.2f;
    // The last argument makes the tweener remove itself when it has finished.
    TweenData::SetTweenData(tweener, data, true);
    EXPECT_EQ(object.LocalScale(), Vec3(2, 2, 2));

    auto& other = SceneObject::Make("other").Add<TweenScale>();
    TweenData::SetUITweener(tweener, other);
    EXPECT_EQ(other.to, data.to);
    EXPECT_EQ(other.duration, data.duration);
    auto& position = object.Add<TweenPosition>();
    TweenData::SetUITweener(tweener, position);  // ignored: another type of tweener
    EXPECT_EQ(position.duration, 1);

    tweener.Play();
    Frames(20);
    // The component is gone by now, so `tweener` must not be used below the frames above.
    EXPECT_EQ(object.Get<TweenScale>(), nullptr);
    EXPECT_EQ(object.LocalScale(), Vec3(4, 4, 4));
}

TEST_F(PathTweenTest, NoiseIsSmoothAndAdvancesOnlyWithTime) {
    Shaker shaker;
    shaker.frequency = 1;
    const Vec3 first = shaker.Position();
    // Reading twice gives the same value, because only Update moves the shaker on.
    EXPECT_EQ(shaker.Position(), first);
    float most = 0, jump = 0, last = shaker.Scalar();
    for (int i = 0; i < 600; ++i) {
        shaker.Update(0.01f);
        const float now = shaker.Scalar();
        jump = std::max(jump, std::abs(now - last));
        most = std::max(most, std::abs(now));
        last = now;
    }
    // Six seconds must show a real swing, but no step of 0.01 s may jump. The first bound rules
    // out noise that is stuck near zero, the second plain random numbers.
    EXPECT_GT(most, 0.3f);
    EXPECT_LT(jump, 0.1f);
    shaker.octave = 0;
    EXPECT_EQ(shaker.Position(), Vec3());
    // Gradient noise is zero at whole coordinates. The samples below lie between them, one with a
    // negative coordinate, where rounding towards zero would pick the wrong cell.
    EXPECT_EQ(Perlin::Noise(3, 7), 0);
    EXPECT_NEAR(Perlin::Noise(3.3f, 7.7f), 0.383028f, 1e-5);
    EXPECT_NEAR(Perlin::Noise(-1.25f, 0.5f), 0.0776367f, 1e-6);
}

}  // namespace
