/*
 * Starts listening for quality changes whenever the component is enabled.
 */
#include "game/shell/QualityController.h"

#include "game/data/PlayerDataController.h"

REGISTER_COMPONENT(QualityController);

void QualityController::OnEnable() {
    Listen(PlayerDataController::OnQualityChanged, &QualityController::OnQualityChanged);
}
