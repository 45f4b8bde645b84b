#pragma once

#include "engine/scene/Component.h"
#include "game/board/TileViewController.h"

// Sets the board up for every game. Not yet.
class ViewController : public Component {
public:
    static inline Ref<ViewController> Instance;
    Ref<TileViewController> tileView_self;
    void RestartView() {}
};
