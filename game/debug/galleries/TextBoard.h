#pragma once

#include "engine/scene/Component.h"
#include "game/model/player/GameSettings.h"

// Shows the session in the terminal: the board and the purse, on standard error, whenever they
// change. Starts what the session needs; everything else is the session's own. Played by the
// driver's "swipe" and "board" and by "call Session.GameController.Play false".
class TextBoard : public Component {
public:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

    void Swap(int fromX, int fromY, int toX,
              int toY);  // after "call Session.GameController.Swap true"

private:
    GameSettings m_settings;
    std::string s_shown;
};
