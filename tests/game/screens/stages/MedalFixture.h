#pragma once

#include "game/model/stages/AchievementController.h"
#include "game/session/milestones/KeshGameAchievementController.h"
#include "tests/game/session/SessionFixture.h"

// A session with medals, which are permanent, and milestones, which belong to one game.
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
        Frames(1);
        Medals::Instance->Init();
    }
    static Medals& GetMedals() { return *Medals::Instance; }
    static Milestones& GetMilestones() { return *Milestones::Instance; }
};
