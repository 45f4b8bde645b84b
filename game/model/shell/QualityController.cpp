/*
 * Subscribes to changes of the quality setting when enabled; the handler calls the empty
 * ApplySettings().
 */
#include "game/model/shell/QualityController.h"

#include "game/model/player/PlayerDataController.h"

REGISTER_COMPONENT(QualityController);

void QualityController::OnEnable() {
    Listen(PlayerDataController::OnQualityChanged, &QualityController::OnQualityChanged);
}
