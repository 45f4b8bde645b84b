#pragma once

#include "engine/scene/Component.h"

// Loads every template of the game, which logs invalid ones.
class ResourceWidgetTool : public Component {
public:
    int LoadAll();  // returns their number
    void Bind(Binder& binder) override;
};
