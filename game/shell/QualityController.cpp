#include "game/shell/QualityController.h"

#include "game/data/PlayerDataController.h"

REGISTER_COMPONENT(QualityController);

void QualityController::OnEnable() {
    PlayerDataController::OnQualityChanged.Add(this, &QualityController::OnQualityChanged);
}
void QualityController::OnDisable() {
    PlayerDataController::OnQualityChanged.Remove(this, &QualityController::OnQualityChanged);
}
