#pragma once

#include "engine/draw/Drawable.h"

// A sprite in the world, at its own pixels per unit, its middle on the object's place. The name that
// was set reads back even when no such sprite exists.
class SpriteRenderer : public Drawable {
public:
    const Sprite* GetSprite() const { return m_sprite; }
    void SetSprite(const Sprite* sprite);
    // "ATLAS/SPRITE"; empty shows nothing.
    const std::string& SpriteName() const { return s_sprite; }
    void SetSpriteName(const std::string& name);

    // In units, for sliced and tiled ones; zero: the sprite's own.
    Vec2 Size() const;
    void SetSize(Vec2 size);
    void SetStyle(SpriteStyle style);

    Rect LocalBounds() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    std::string s_sprite;
    const Sprite* m_sprite = nullptr;
    SpriteStyle m_style = SpriteStyle::Simple;
    Vec2 v2_size;
    bool b_flipX = false, b_flipY = false;
};
