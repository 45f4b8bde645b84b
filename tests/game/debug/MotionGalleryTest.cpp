/*
 * Loads the motion scene and checks that the tween set "Show" runs to its end and back again
 * without new errors or warnings.
 */
#include "engine/base/Log.h"
#include "game/debug/galleries/MotionGallery.h"
#include "tests/support/SceneFixture.h"

namespace {

class MotionGalleryTest : public SceneFixture {};

TEST_F(MotionGalleryTest, PlaysForwardsAndBackWithAllMembers) {
    // Messages logged before the scene loads are left out by comparing with this count.
    const int errors = Log::Count(Log::Level::Error) + Log::Count(Log::Level::Warning);
    Scenes::Load("Motion");
    Frames(60);
    auto* gallery = Scenes::FindFirst<MotionGallery>();
    auto* sets = Scenes::FindFirst<UITweenerAnimation>();
    ASSERT_TRUE(gallery && sets);
    EXPECT_TRUE(sets->IsPlaying("Show"));
    Frames(120);
    EXPECT_FALSE(sets->IsPlaying("Show"));
    // A factor of 1 means that a tween has reached its end, and 0 that it is back at its start.
    for (const Ref<UITweener>& member : sets->Get("Show")->twns) {
        ASSERT_TRUE(member);
        EXPECT_EQ(member->tweenFactor(), 1) << member->Object().Path() << member->ClassName();
    }
    gallery->Backwards();
    Frames(180);
    for (const Ref<UITweener>& member : sets->Get("Show")->twns) EXPECT_EQ(member->tweenFactor(), 0);
    EXPECT_EQ(Log::Count(Log::Level::Error) + Log::Count(Log::Level::Warning), errors);
}

}  // namespace
