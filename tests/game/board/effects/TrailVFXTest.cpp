/*
 * Sends a gem from the chest to the counter and follows it by frame count: a landing after about
 * 44 frames, then half a second of fading, then off. Several tests start a new flight before the
 * old one has ended, to check that old timers don't end the new one. The last test covers the
 * trails which TrailRendererController adds to objects.
 */
#include "game/board/effects/TrailVFX.h"

#include "engine/scene/Template.h"
#include "game/ui/TrailRendererController.h"
#include "tests/support/Allocations.h"
#include "tests/support/SceneFixture.h"

namespace {

class TrailVFXTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        m_flight = Template::MakeFrom("templates/effects/flights/Gem")->Get<TrailVFX>();
    }
    bool IsOn() const { return m_flight->Object().IsActiveSelf(); }
    float DistanceTo(Vec3 place) const { return (m_flight->Object().Position() - place).Length(); }

    static constexpr Vec3 CHEST{-0.3f, -0.5f, 0}, COUNTER{0.2f, 0.8f, 0};
    TrailVFX* m_flight = nullptr;
};

TEST_F(TrailVFXTest, ArrivesFadesAndReturnsToItsStart) {
    // The loop raises frame before it runs it, so the callback notes the frame it is called in.
    // The limit of 200 keeps a flight that doesn't end from hanging the test.
    int landedAt = 0, frame = 0;
    m_flight->Play(CHEST, COUNTER, [&] {
        landedAt = frame;
        EXPECT_LT(DistanceTo(COUNTER), 0.01f);
    });
    while (m_flight->IsPlaying() && ++frame < 200) Frames(1);
    EXPECT_NEAR(landedAt, 42 + 2, 2);      // 0.7 s and two frames
    EXPECT_NEAR(frame - landedAt, 30, 1);  // fades for half a second
    EXPECT_FALSE(IsOn());
    EXPECT_LT(DistanceTo(CHEST), 0.001f);
}

TEST_F(TrailVFXTest, BelongsToItsNewestFlight) {
    int first = 0, second = 0;
    m_flight->Play(CHEST, COUNTER, [&] { ++first; });
    Frames(30);
    m_flight->Play(COUNTER, CHEST, [&] { ++second; });
    // Frame 50: the first flight was due at about 44 and the second, started at 30, is due at
    // about 74.
    Frames(20);
    EXPECT_EQ(first, 1);  // called on time, even though the gem now flies elsewhere
    Frames(28);
    EXPECT_EQ(second, 1);
    EXPECT_LT(DistanceTo(CHEST), 0.01f);
    Frames(10);  // the first flight would have ended here
    EXPECT_TRUE(IsOn() && m_flight->IsPlaying());
    Frames(40);
    EXPECT_FALSE(IsOn() || m_flight->IsPlaying());
    EXPECT_EQ(first + second, 2);
}

TEST_F(TrailVFXTest, ReusedEffectsStayForTheirWholeTime) {
    m_flight->Show(CHEST);
    m_flight->PlayOnce(CHEST, 1);
    Frames(40);
    m_flight->Show(COUNTER);
    m_flight->PlayOnce(COUNTER, 1);
    // 90 frames after the first start, which would have ended at 60, but only 50 after the second.
    // 15 more take that one past its second.
    Frames(50);
    EXPECT_TRUE(IsOn());
    Frames(15);
    EXPECT_FALSE(IsOn());
}

TEST_F(TrailVFXTest, EndsWithItsScene) {
    m_flight->Play(CHEST, COUNTER, [] { ADD_FAILURE(); });
    // Destroyed in mid-flight. The 100 frames below pass the time of landing, and the callback
    // must not run without its object.
    Frames(10);
    m_flight->Object().DestroyNow();
    Frames(100);
}

TEST_F(TrailVFXTest, RepeatedFlightsDontAllocate) {
    const auto fly = [this] {
        m_flight->Play(CHEST, COUNTER, [this] { m_flight->Duration(); });
        // Long enough for landing and fading, about 74 frames, so each flight begins at rest.
        Frames(90);
    };
    for (int i = 0; i < 3; ++i) fly();
    const long before = Allocations::Count();
    fly();
    EXPECT_EQ(Allocations::Count(), before);
}

TEST_F(TrailVFXTest, BodiesTakeTheLookOfTheirModelsOnce) {
    SceneObject& object = *Template::MakeFrom("templates/effects/flights/BuildProgress");
    auto& trails = *object.Get<TrailRendererController>();
    trails.CollectTrail();
    trails.AddTrail();
    Trail* trail = trails.trailObjs[0]->Get<Trail>();
    ASSERT_TRUE(trail);
    EXPECT_FLOAT_EQ(trail->f_seconds, trails.trail_forCopy[0]->f_seconds);
    EXPECT_FLOAT_EQ(trail->StartWidth(), 0.03f);
    EXPECT_FLOAT_EQ(trail->EndWidth(), 0);

    // A changed value shows whether the second call copies the model again; it must neither add
    // another trail nor overwrite this one.
    trail->f_seconds = 5;
    trails.AddTrail();
    EXPECT_EQ(trails.trailObjs[0]->GetAll<Trail>().size(), 1u);
    EXPECT_FLOAT_EQ(trail->f_seconds, 5);
}

}  // namespace
