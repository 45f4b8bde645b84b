#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"

#include <gtest/gtest.h>

// An empty scene with the manual clock at 60 frames a second. Frames run only when the test asks for them.
class SceneFixture : public testing::Test {
protected:
    void SetUp() override {
        Empty();
        Random::SeedAll(1);
    }
    void TearDown() override { Empty(); }
    static void Frames(int count) {
        for (int i = 0; i < count; ++i) Frame::Run();
    }

private:
    static void Empty() {
        Timelines::KillAll();
        Scenes::Clear();
        Clock::Reset();
        Clock::UseManual(0);
    }
};
