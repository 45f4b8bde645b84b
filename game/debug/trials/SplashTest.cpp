/*
 * Activates go_splash again on each frame, so hiding it lasts a frame at most. The routine ends
 * once the reference is empty.
 */
#include "game/debug/trials/SplashTest.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(SplashTest);

void SplashTest::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_splash);
}

void SplashTest::OnFirstFrame() { StartRoutine(Show(), "splash"); }

Routine SplashTest::Show() {
    while (go_splash) {
        go_splash->SetActive(true);
        co_await NextFrame{};
    }
}
