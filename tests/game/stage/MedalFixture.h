/*
 * Extends the session fixture with the two achievement controllers, which tests reach through
 * Counts() and Marks(). They are added again after each relaunch, because a test continues with
 * the services of the new launch.
 */
#pragma once

#include "game/stage/milestones/model/KeshGameAchievementController.h"
#include "game/stage/model/AchievementController.h"
#include "tests/game/core/SessionFixture.h"

// A session with both that count: medals for good, milestones for one game.
class MedalFixture : public SessionFixture {
protected:
    using Medals = AchievementController;
    using Milestones = KeshGameAchievementController;

    void SetUp() override {
        SessionFixture::SetUp();
        AddServices();
    }
    void Relaunch() {
        SessionFixture::Relaunch();
        AddServices();
    }
    static void AddServices() {
        SceneObject& services = SceneObject::Make("Services");
        services.Add<Medals>();
        services.Add<Milestones>();
        // A frame passes before Init() is called through the static instance.
        Frames(1);
        Medals::Instance->Init();
    }
    static Medals& Counts() { return *Medals::Instance; }
    static Milestones& Marks() { return *Milestones::Instance; }
};
