#pragma once

#include "engine/scene/Component.h"
#include "game/ui/UIView.h"

// When other games show themselves: never to somebody who is still new here, and once a run in a bubble over the
// title, after a finished game.
class CPOccasions : public Component {
public:
    int i_quietGames = 3;  // results without the drawer

    void OnCreate() override;
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    void OnFinishedShowView(UIView view);
    bool b_hasFinishedGame = false, b_hasShownBubble = false;
};
