#pragma once

#include "engine/scene/Component.h"

#include <utility>
#include <vector>

class Sprite2DWidget;

// Shows pictures of buildings outside the board in the light of the board, with lit windows at night.
class TownLight {
public:
    enum class Part { Ground, Building, Windows };  // Windows: a picture of their light
    void Add(Sprite2DWidget& picture, Part part);
    void Clear() { l_parts.clear(); }
    void Update() const;

private:
    std::vector<std::pair<Ref<Sprite2DWidget>, Part>> l_parts;
};
