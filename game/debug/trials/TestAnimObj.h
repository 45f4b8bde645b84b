#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

// Jumps from point to point, one per frame, forwards and backwards.
class TestAnimObj : public Component {
public:
    std::vector<Ref<SceneObject>> l_trans;
    static int PingPongIndex(int frame, int points);
    void OnFrame() override;
    void Bind(Binder& binder) override;
};
