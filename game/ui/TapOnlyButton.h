#pragma once

#include "game/ui/GenericMenuViewBtn.h"

// A large button that players may try to drag, such as a globe: a finger that moves across it doesn't press it.
class TapOnlyButton : public GenericMenuViewBtn {
public:
    void OnPress(bool down) override;
    void OnDrag(Vec2 pixels) override;
    void OnClick() override;

private:
    Vec2 v2_dragged;
};
