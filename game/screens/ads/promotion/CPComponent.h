#pragma once

#include "game/ui/GenericMenuViewComponent.h"

// Beside a screen's own component: the drawer of other games comes and goes with that screen.
class CPComponent : public GenericMenuViewComponent {
public:
    void OnBeginShow() override;
    void OnBeginHide() override;
};

// The question whether to leave, in a drawer full of games: the view CP_Quit. It closes when the drawer goes.
class CPQuitComponent : public GenericMenuViewComponent {
public:
    void OnBeginShow() override;
    void TakeKeys(bool back, bool enter) override;
    void OnDestroy() override;

private:
    void _OnCPClosed();
    void StopListening();
};
