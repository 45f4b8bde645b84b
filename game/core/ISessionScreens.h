#pragma once

// What the session asks of the screens. Without screens nothing happens.
//   ISessionScreens::Current().RefreshGame();
class ISessionScreens {
public:
    virtual ~ISessionScreens() = default;

    virtual void RefreshGame() {}       // the in-game screen
    virtual void PopPendingReward() {}  // hides the in-game screen's reward at once
    virtual void RefreshTopBarForTitle() {}
    virtual void OpenNewGameTitle() {}
    virtual void OpenMilestoneDraw() {}
    virtual void StopWorldMapSimulation() {}
    virtual void SwitchEnvironmentOn() {}  // the backdrop of the theme
    virtual void PauseStageClock() {}
    virtual void ResumeStageClock() {}
    virtual void ShowFinger() {}  // the player rests: points at something to do
    virtual void HideFingers(bool /*adBoxToo*/) {}
    virtual void TellPlayerActed() {}  // the stage screen takes its finger down

    static ISessionScreens& Current();
    static void SetCurrent(ISessionScreens* screens);  // none: silence again
};
