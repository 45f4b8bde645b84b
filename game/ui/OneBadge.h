#pragma once

#include "engine/scene/Component.h"

#include <vector>

class SceneObject;

// Several badges share the corner of a button. Each is active while it has something to tell, but only the most
// important one is drawn: a locked door doesn't invite.
class OneBadge : public Component {
public:
    std::vector<Ref<SceneObject>> l_badges;  // the most important first

    void OnLateFrame() override;
    void Bind(Binder& binder) override;
};
