#pragma once

#include "engine/scene/Component.h"

// Loads every template that the game has: what is broken shows in the log.
class ResourceWidgetTool : public Component {
public:
    int LoadAll();  // how many there are
    void Bind(Binder& binder) override;
};
