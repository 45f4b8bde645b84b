#pragma once

#include "engine/scene/Component.h"

// Its object, from the root down, stays when another scene takes the place of this one.
class DontDestoryObj : public Component {
public:
    void OnCreate() override;
};

// Tells how long the start took: created, first frame, first update.
class EmptySceneLog : public Component {
public:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    bool b_started = false;
};
