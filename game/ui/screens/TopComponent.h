#pragma once

#include "game/ui/framework/GenericMenuViewBtn.h"
#include "game/ui/framework/GenericMenuViewComponent.h"
#include "game/ui/framework/UIView.h"

// The bar of buttons that lead away from a screen. What it shows follows from view and mode.
class TopComponent : public GenericMenuViewComponent {
public:
    Ref<GenericMenuViewBtn> btn_home;       // its action comes from the in-game screen

    void _UpdateView(UIView view);
    void FitPositionOfRightTopUI();
    void UpdateGrid();                      // the first lesson has ended
    void UpdateBtns();                      // something was bought
    void HideTop();                         // for the shop
    void ShowTop();
    void NewHighestLevel();
    void PlayRestartAni(UIView view);
};
