/*
 * Tests the wheel on two levels: the arm alone, stepped by hand with chosen frame times, and the
 * whole screen, driven by frames and presses. An arm gets its goal before _Start and turns until
 * _Update returns true. The screen picks that goal before it turns, and tells of its end through
 * OnFinish.
 */
#include "game/older/screens/RewardWheelComponent.h"

#include "game/older/screens/OlderMatch.h"
#include "tests/game/older/OlderFixture.h"
#include "tests/support/Allocations.h"

#include <cmath>

namespace {

class RewardWheelArmTest : public SceneFixture {};

}  // namespace

TEST_F(RewardWheelArmTest, EachSpinEndsAtItsGoalAndOnlyEverSlowsDown) {
    // A fixed seed, so that a failing spin can be repeated.
    Random chance(7);
    for (int spin = 0; spin < 1000; ++spin) {
        const bool isBoard = spin % 4 != 0;
        const float step = spin % 2 == 0 ? 1 / 30.0f : 1 / 60.0f, angle = 360 * static_cast<float>(spin) / 999;
        SCOPED_TRACE(fmt::format("{} at {}, {} s a frame", isBoard ? "board" : "arm", angle, step));
        RewardWheelArm arm;
        // The angle runs from 0 to 360 over the spins, so a board's goal lies between 360 and 720
        // and an arm's between 0 and -360.
        arm.f_goalAngle = isBoard ? angle + 360 : -angle;
        const float speed = isBoard ? chance.Float(-540, -480) : chance.Float(-720, -660);
        arm._Start(Curve({{0, 0, 0, 0}, {1, 1, 1.4f, 0}}), speed, chance.Float(0.9f, 1.3f),
                   isBoard ? chance.Int(6, 8) : 5);
        // Begins one above the starting speed so that the first comparison passes. From then on
        // each damped frame is held against the one before.
        float seconds = 0, slowest = std::abs(speed) + 1;
        while (!arm._Update(step)) {
            seconds += step;
            if (arm.m_b_dampingVelocity) {
                ASSERT_LE(std::abs(arm.m_velocity), slowest + 0.5f);
                ASSERT_GE(arm.m_wheelAngle, arm.f_goalAngle - 0.01f);  // never passes the goal
                slowest = std::abs(arm.m_velocity);
            }
            ASSERT_LT(seconds, 10);
        }
        EXPECT_FLOAT_EQ(arm.m_wheelAngle, arm.f_goalAngle);
    }
}

TEST_F(RewardWheelArmTest, FewTurnsAndLongFramesReachTheGoal) {
    for (const int turns : {0, 1, 4}) {
        RewardWheelArm arm;
        arm.f_goalAngle = 719;
        arm._Start(Curve(), -500, 1, turns);
        for (int i = 0; i < 90; ++i) arm._Update(1 / 60.0f);
        // A single frame of five seconds after 1.5 seconds of normal ones. The angle must stay
        // finite and still end on the goal.
        arm._Update(5);
        while (!arm._Update(1 / 60.0f)) ASSERT_TRUE(std::isfinite(arm.m_wheelAngle));
        EXPECT_FLOAT_EQ(arm.m_wheelAngle, 719);
    }
}

namespace {

class RewardWheelTest : public OlderFixture {
protected:
    void SetUp() override {
        OlderFixture::SetUp();
        m_wheel = &Screen<RewardWheelComponent>(UIView::Surv_Reward);
    }
    void Show(const std::vector<float>& chances, int chosen) {
        using Power = RewardWheelComponent::Power;
        // The chosen index may equal the number of chances; it then means the section without a
        // prize.
        m_wheel->init(std::vector<Power>(chances.size(), Power::Swap), chances, chosen);
        m_wheel->OnFinish = [this] { ++i_finished; };
        Screens().AddViewOnTop(UIView::Surv_Reward, false, false);
        Frames(60);
    }
    Ref<RewardWheelComponent> m_wheel;
    int i_finished = 0;
};

}  // namespace

TEST_F(RewardWheelTest, ThePrizeIsFixedBeforeItTurnsAndReportedOnce) {
    for (int i = 0; i < 40; ++i) {
        m_wheel->init({RewardWheelComponent::Power::Swap, RewardWheelComponent::Power::Add}, {0.2f, 0.6f}, 0);
        m_wheel->OnBeginShow();
        // The chances add up to 0.8, so the first 0.2 of the circle, 72 degrees, is empty. Prize 0
        // takes the next 72, from 72 to 144, and the goal keeps 1.5 degrees away from both edges.
        // Forty rounds try different points in it.
        ASSERT_GE(m_wheel->board->f_goalAngle - 360, 73.5f - 0.01f);
        ASSERT_LE(m_wheel->board->f_goalAngle - 360, 142.5f + 0.01f);
    }
    EXPECT_NEAR(m_wheel->l_fillSpr[0]->FillAmount(), 0.8f, 1e-5f);  // the first 72 degrees have no prize

    Show({0.2f, 0.6f}, 0);
    const float goal = m_wheel->board->f_goalAngle;
    m_wheel->OnClickNext();
    m_wheel->OnClickNext();  // ignored while it is turning
    Frames(60 * 10);
    EXPECT_FLOAT_EQ(m_wheel->board->m_wheelAngle, goal);
    // The wheel has stopped, but the end isn't reported yet. The presses below bring it about, and
    // two of them still count once.
    EXPECT_EQ(i_finished, 0);
    Frames(60 * 2);
    m_wheel->OnClickNext();
    m_wheel->OnClickNext();
    Frames(60 * 8);
    EXPECT_EQ(i_finished, 1);
}

TEST_F(RewardWheelTest, ClosesByItselfWithoutAPrizeOrAPress) {
    Show({0.4f, 0.4f}, 2);  // a section without a prize
    Frames(60);
    // Show has already run 60 frames, so the hint is still hidden after 120 and visible after 190.
    EXPECT_FALSE(m_wheel->go_hint->IsActiveSelf());
    Frames(70);
    EXPECT_TRUE(m_wheel->go_hint->IsActiveSelf());
    m_wheel->OnClickNext();
    Frames(60 * 10);
    EXPECT_EQ(i_finished, 1);

    Screens().RemoveAllViews(UIView::Surv_Reward);
    Frames(60);
    Show({0.5f, 0.5f}, 1);
    m_wheel->OnClickNext();
    // No second press follows here: with a prize, too, the wheel ends by itself, and the count
    // goes from 1 to 2.
    Frames(60 * 16);
    EXPECT_EQ(i_finished, 2);
}

TEST_F(RewardWheelTest, APreselectedPrizeFillsTheWheel) {
    m_wheel->init({RewardWheelComponent::Power::Swap, RewardWheelComponent::Power::Remove}, {0.5f, 0.5f}, 1);
    // Set after init and before the view opens, because the wheel is filled with the chosen prize
    // during the opening.
    m_wheel->param.b_chosenAtStart = true;
    Screens().AddViewOnTop(UIView::Surv_Reward, false, false);
    Frames(150);
    EXPECT_FLOAT_EQ(m_wheel->l_fillSpr[1]->FillAmount(), 1);
    m_wheel->OnClickNext();
    Frames(10);
    EXPECT_NE(m_wheel->board->m_velocity, 0);
}

TEST_F(RewardWheelTest, TurningDoesntAllocate) {
    Show({0.5f, 0.5f}, 1);
    m_wheel->OnClickNext();
    // Leaves the start of the turn out of the count, which may still allocate.
    Frames(120);
    const long before = Allocations::Count();
    Frames(120);
    EXPECT_EQ(Allocations::Count() - before, 0);
    // Shows that the counted frames reached the slowing down and didn't cover only the even
    // turning.
    EXPECT_TRUE(m_wheel->board->m_b_dampingVelocity);
}
