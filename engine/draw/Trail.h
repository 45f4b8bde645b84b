#pragma once

#include "engine/base/Curve.h"
#include "engine/draw/Drawable.h"

#include <vector>

// A ribbon behind a moving object. After being disabled, it starts anew, without a line from the last position.
class Trail : public Drawable {
public:
    enum class TextureMode { Stretch, Tile };

    float f_seconds = 0.5f;
    float f_minDistance = 0.1f;  // minimum distance between points in world units
    float f_widthMultiplier = 1;
    Curve m_width = Curve::Constant(1);  // by position along the ribbon: 0 at the object, 1 at the end
    Gradient m_gradient;
    TextureMode m_textureMode = TextureMode::Stretch;
    bool b_isEmitting = true;
    float f_tileLength = 1;  // length of a texture tile in world units
    // The ribbon moves with this object, for example with a rotating globe. Null: it stays in the world.
    Ref<SceneObject> m_space;
    // Normal of the surface on which the ribbon lies, in local coordinates. Zero: it lies in the world's xy plane.
    Vec3 v3_up;

    // Width at both ends, including the multiplier. Setting one end keeps the other.
    float StartWidth() const;
    float EndWidth() const;
    void SetStartWidth(float width);
    void SetEndWidth(float width);

    void SetTexture(TexturePtr texture);  // null: white with soft edges
    void SetSprite(const Sprite* sprite);
    void Clear();

    void OnEnable() override;
    void OnLateFrame() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;
    bool UsesWorldSpace() const override { return true; }

private:
    struct Point {
        Vec3 v3_place;  // relative to m_space
        double d_born = 0;
        float f_distance = 0;  // distance from the object along the ribbon
    };
    void Follow(Vec3 place, double now);
    Vec3 SideOf(Vec3 along) const;
    void AddRibbon(Geometry& geometry, float length) const;
    std::vector<Point> l_points;  // oldest first; the last one moves with the object
    std::string s_sprite;
    const Sprite* m_sprite = nullptr;
    TexturePtr m_texture;
};
