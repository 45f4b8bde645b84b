#pragma once

#include "engine/base/Curve.h"
#include "engine/draw/Atlas.h"
#include "engine/scene/Component.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

// Components that only hold data, for developers' scenes. While the inspector is open it draws the first three over
// the picture.

// Draws the outline of the collider beside it.
class GizmoCollider : public Component {
public:
    Colour color{1, 0, 0, 1};
    void Bind(Binder& binder) override;
};

// Where a text lies beside its place.
enum class TextAnchor {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};
constexpr std::array<std::string_view, 9> NamesOf(TextAnchor) {
    return {"upperLeft",   "upperCentre", "upperRight",  "middleLeft", "middleCentre",
            "middleRight", "lowerLeft",   "lowerCentre", "lowerRight"};
}

// Writes the object's name there, in the format of the nearest GizmoLabelColorFormat above.
class GizmoLabel : public Component {};
class GizmoLabelColorFormat : public Component {
public:
    std::string s_format = ">{0}<";
    Colour color{1, 0, 0, 1};
    TextAnchor anchor = TextAnchor::UpperCenter;
    void Bind(Binder& binder) override;
};

// Carries a packaged sprite: "ATLAS/SPRITE".
class SpritePrefab : public Component {
public:
    std::string m_Sprite;
    void Bind(Binder& binder) override;
};

class DemoBehaviour : public Component {
public:
    std::vector<std::string> wishlist;
    std::vector<Vec2> points;
    void Bind(Binder& binder) override;
};

class DependencyTool : public Component {};

class GradientTest : public Component {
public:
    Gradient grad;
    void Bind(Binder& binder) override;
};
