#pragma once

#include "engine/scene/Component.h"
#include "game/model/player/GameSettings.h"

// Prints the board and the player's inventory to standard error whenever they change, and starts a session. Play with
// the driver's commands "swipe" and "board" and with "call Session.GameController.Play false".
class TextBoard : public Component {
public:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

    void Swap(int fromX, int fromY, int toX,
              int toY);  // completes the selection opened by "call Session.GameController.Swap true"

private:
    GameSettings m_settings;
    std::string s_printedText;
};
