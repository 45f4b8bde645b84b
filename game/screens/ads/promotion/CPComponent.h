#pragma once

#include "game/ui/GenericMenuViewComponent.h"

// Added next to a screen's own component: shows and hides the drawer of other games with that screen.
class CPComponent : public GenericMenuViewComponent {
public:
    void OnBeginShow() override;
    void OnBeginHide() override;
};

// The exit confirmation (view CP_Quit), with a drawer full of other games. It closes together with the drawer.
class CPQuitComponent : public GenericMenuViewComponent {
public:
    void OnBeginShow() override;
    void HandleKeys(bool back, bool enter) override;
    void OnDestroy() override;

private:
    void _OnCPClosed();
    void StopListening();
};
