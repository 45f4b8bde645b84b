#pragma once

#include "engine/draw/Drawable.h"

// A sprite in the world, centred on its object and scaled by the atlas's pixels per unit. SpriteName returns the
// assigned name even if there is no such sprite.
class SpriteRenderer : public Drawable {
public:
    const Sprite* GetSprite() const { return m_sprite; }
    void SetSprite(const Sprite* sprite);
    // "ATLAS/SPRITE"; empty shows nothing.
    const std::string& SpriteName() const { return s_sprite; }
    void SetSpriteName(const std::string& name);

    // In units, for sliced and tiled sprites; zero: the sprite's own size.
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
