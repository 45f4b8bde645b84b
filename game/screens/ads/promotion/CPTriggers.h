#pragma once

#include "engine/scene/Component.h"
#include "game/ui/UIView.h"

// Decides when other games are shown: never to new players, and once per session in a bubble on the title screen, after
// a finished game.
class CPTriggers : public Component {
public:
    int i_quietGames = 3;  // number of completed games before other games are shown

    void OnCreate() override;
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    void OnFinishedShowView(UIView view);
    bool b_hasFinishedGame = false, b_hasShownBubble = false;
};
