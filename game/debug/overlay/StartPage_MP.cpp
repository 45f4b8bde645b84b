/*
 * Shows a button that toggles the overlay's p_mp page, and looks the overlay up anew at each
 * press.
 */
#include "game/debug/overlay/StartPage_MP.h"

#include "engine/data/Binder.h"
#include "game/debug/overlay/DebugTestUIController.h"
#include "game/debug/overlay/Sheet.h"

void StartPage_MP::Open() {
    Sheet::Open(parent, b_open);
    Sheet::Wire(btn_mp, [] { DebugTestUIController::Instance->p_mp.Toggle(); });
}

void StartPage_MP::Bind(Binder& binder) {
    FIELD(parent);
    FIELD(btn_mp);
}
