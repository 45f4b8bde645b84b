/*
 * Wires both buttons each time the page opens: one leads on to the result page, the other shares a
 * screenshot.
 */
#include "game/debug/overlay/GameOverPage.h"

#include "engine/data/Binder.h"
#include "game/debug/overlay/DebugTestUIController.h"
#include "game/debug/overlay/Sheet.h"
#include "game/screens/share/ShareController.h"

void GameOverPage::Open() {
    Sheet::Open(parent, b_open);
    Sheet::Wire(btn_return, [this] {
        // Close first, so that the two pages aren't open together.
        Close();
        DebugTestUIController::Instance->p_result.Open();
    });
    Sheet::Wire(btn_shareScreenshot, [] { ShareController::ShareScreenshot(); });
}

void GameOverPage::Close() { Sheet::Close(parent, b_open); }

void GameOverPage::Bind(Binder& binder) {
    FIELD(parent);
    FIELD(btn_return);
    FIELD(btn_shareScreenshot);
}
