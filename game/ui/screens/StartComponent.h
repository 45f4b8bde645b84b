#pragma once

#include "game/ui/framework/GenericMenuViewComponent.h"

// The title.
class StartComponent : public GenericMenuViewComponent {
public:
    void ShowCont(bool _b);                 // the panel that continues a game, or the title's own
    void TitleStart();                      // plays, or offers to continue
    void ContinueGame();
};
