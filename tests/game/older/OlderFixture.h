#pragma once

#include "game/debug/galleries/TableMatch.h"
#include "game/older/screens/OlderMatch.h"
#include "game/screens/root/UIController.h"
#include "tests/game/match/MatchSceneFixture.h"

// The scene of matches with the older screens on top of it.
class OlderFixture : public MatchSceneFixture {
protected:
    void SetUp() override {
        MatchSceneFixture::SetUp();
        Scenes::Load("OlderMatch", LoadMode::Added);
        Frames(3);
    }

    static UIController& Screens() { return *UIController::Instance; }
    template <class T>
    static T& Screen(UIView view) {
        return dynamic_cast<T&>(*Screens().FindScreen(view));
    }
};
