/*
 * Binds one command, rat, which has the PopupManager open its question. Without a PopupManager
 * nothing happens.
 */
#include "game/debug/trials/TestBundles.h"

#include "engine/data/Binder.h"
#include "game/screens/root/PopupManager.h"

REGISTER_COMPONENT(TestBundles);

void TestBundles::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Method("rat", this, &TestBundles::rat);
}

void TestBundles::rat() {
    if (PopupManager::Instance) PopupManager::Instance->NewAskForLikePopup();
}
