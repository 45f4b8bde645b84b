/*
 * The settings are a direct member, so the pointer published in OnCreate is valid only while this
 * component lives.
 */
#pragma once

#include "engine/scene/Component.h"
#include "game/data/tuning/GameSettings.h"

// Owns the game's tuning record.
class GameSettingsController : public Component {
public:
    static inline Ref<GameSettingsController> Instance;

    GameSettings settings;

    void Init() {}

    void OnCreate() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;
};
