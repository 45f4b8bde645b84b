#include "engine/base/Clock.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Trail.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"

#include <gtest/gtest.h>

namespace {

class Effect : public testing::Test {
protected:
    void SetUp() override {
        Scenes::Clear();
        Clock::Reset();
        Clock::UseManual(0);
        Clock::SetManualStep(0.1);
    }
    void TearDown() override {
        Scenes::Clear();
        Clock::Reset();
    }
    static void Run(int frames) {
        for (int i = 0; i < frames; ++i) Frame::Run();
    }
    // Disabled until its settings are assigned.
    static ParticleSystem& AddSystem(const ParticleSettings& settings, SceneObject* parent = nullptr) {
        SceneObject& object = SceneObject::Make("Sparks", parent, false);
        auto& system = object.Add<ParticleSystem>();
        system.m_settings = settings;
        object.SetActive(true);
        return system;
    }
};

TEST_F(Effect, EmitsBurstsAndARate) {
    ParticleSystem& system = AddSystem({.f_duration = 1, .f_rate = 20, .l_bursts = {{0, 5}, {0.55f, 3}}, .m_life = 10});
    Run(5);
    EXPECT_NEAR(system.Particles().size(), 15, 1);
    Run(6);
    EXPECT_NEAR(system.Particles().size(), 28, 1);
    EXPECT_FALSE(system.IsPlaying());
    EXPECT_TRUE(system.IsAlive());
    Run(5);
    EXPECT_NEAR(system.Particles().size(), 28, 1);
}

TEST_F(Effect, StopEndsEmissionButKeepsLivingParticles) {
    const ParticleSettings settings{.b_loops = true, .f_rate = 10, .m_life = 0.5f};
    ParticleSystem& outer = AddSystem(settings);
    ParticleSystem& inner = AddSystem(settings, &outer.Object());
    Run(20);
    EXPECT_NEAR(inner.Particles().size(), 5, 1);
    outer.Stop();
    Run(1);
    EXPECT_GE(inner.Particles().size(), 3u);
    Run(6);
    EXPECT_FALSE(inner.IsAlive());
    outer.Play(false);
    EXPECT_FALSE(inner.IsPlaying());
}

TEST_F(Effect, DragSlowsDownAndOwnSpaceMovesAlong) {
    ParticleSystem& system = AddSystem({.l_bursts = {{0, 1}}, .m_angle = 0, .m_life = 100, .m_speed = 10, .f_drag = 5});
    Run(40);
    EXPECT_LT(system.Particles().at(0).v2_velocity.Length(), 0.001f);
    const Vec3 place = system.Particles()[0].v3_place;
    EXPECT_GT(place.x, 1);
    EXPECT_LT(place.x, 3);

    system.Object().SetLocalPosition({100, 0});
    system.Object().SetLocalScale(2);
    system.SetWorldSpace(true);  // must not move the particles visibly
    EXPECT_NEAR(system.Particles()[0].v3_place.x, 100 + 2 * place.x, 0.001f);
    EXPECT_NEAR(system.WorldBounds().Centre().x, 100 + 2 * place.x, 0.001f);
}

TEST_F(Effect, TrailFadesAndNeverLeadsBack) {
    Trail& trail = SceneObject::Make("Comet").Add<Trail>();
    trail.f_seconds = 0.5f;
    for (int i = 0; i < 10; ++i) {
        trail.Object().SetLocalPosition({float(i), 0});
        Run(1);
    }
    EXPECT_NEAR(trail.WorldBounds().x, 4, 0.6f);  // where it was half a second ago
    EXPECT_NEAR(trail.WorldBounds().Right(), 9, 0.001f);

    trail.SetEnabled(false);
    trail.Object().SetLocalPosition({-50, 0});
    trail.SetEnabled(true);
    Run(1);
    trail.Object().SetLocalPosition({-51, 0});
    Run(1);
    EXPECT_NEAR(trail.WorldBounds().width, 1, 0.001f);
    Run(10);
    EXPECT_EQ(trail.WorldBounds().width, 0);
}

TEST_F(Effect, TrailWidthsAtItsEnds) {
    Trail& trail = SceneObject::Make("Comet").Add<Trail>();
    trail.m_width = Curve({{0, 0.03f}, {1, 0}});
    trail.f_widthMultiplier = 0.03f;
    trail.SetStartWidth(0.03f);
    trail.SetEndWidth(0);
    EXPECT_FLOAT_EQ(trail.StartWidth(), 0.03f);
    EXPECT_EQ(trail.EndWidth(), 0);
}

}  // namespace
