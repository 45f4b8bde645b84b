/*
 * Fills the settings from stored values before publishing them as the global instance, and
 * withdraws that instance when destroyed.
 */
#include "game/data/GameSettingsController.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(GameSettingsController);

void GameSettingsController::OnCreate() {
    Instance = this;
    settings.ReadStoredValues();
    GameSettings::SetInstance(&settings);
}

void GameSettingsController::OnDestroy() { GameSettings::SetInstance(nullptr); }

void GameSettingsController::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("settings", settings);
}
