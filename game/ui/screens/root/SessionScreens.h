#pragma once

#include "game/core/ISessionScreens.h"

// Leads the session's wishes to the screens that are there.
class SessionScreens : public ISessionScreens {
public:
    static void Begin();
    static void End();

    void RefreshGame() override;
    void PopPendingReward() override;
    void RefreshTopBarForTitle() override;
    void OpenNewGameTitle() override;
    void StopWorldMapSimulation() override;
    void SwitchEnvironmentOn() override;
    void ShowFinger() override;
    void HideFingers(bool adBoxToo) override;
};
