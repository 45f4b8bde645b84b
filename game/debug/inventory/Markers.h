#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Enums.h"
#include "engine/draw/Atlas.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

// Components that only store data, for debug scenes. While the inspector is open, it draws the first three over the
// picture.

// Draws the outline of the collider on the same object.
class GizmoCollider : public Component {
public:
    Colour color{1, 0, 0, 1};
    void Bind(Binder& binder) override;
};

// The position of a text relative to its object.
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
constexpr EnumNames<TextAnchor> NamesOf(TextAnchor) {
    return {"upperLeft",   "upperCentre", "upperRight",  "middleLeft", "middleCentre",
            "middleRight", "lowerLeft",   "lowerCentre", "lowerRight"};
}

// Shows the object's name, in the format of the nearest GizmoLabelColorFormat above.
class GizmoLabel : public Component {};
class GizmoLabelColorFormat : public Component {
public:
    std::string s_format = ">{0}<";
    Colour color{1, 0, 0, 1};
    TextAnchor anchor = TextAnchor::UpperCenter;
    void Bind(Binder& binder) override;
};

// Refers to a sprite: "ATLAS/SPRITE".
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
