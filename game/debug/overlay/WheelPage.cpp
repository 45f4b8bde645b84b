/*
 * Binds the wheel and its button; OnDone must be set by code.
 */
#include "game/debug/overlay/WheelPage.h"

#include "engine/data/Binder.h"

void WheelPage::Bind(Binder& binder) {
    FIELD(wheel);
    FIELD(btn);
}
