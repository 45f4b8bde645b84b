#pragma once

#include "engine/widgets/Widget.h"

// Common base of the widgets that show a picture.
class PictureWidget : public Widget {
public:
    SpriteStyle Style() const { return m_fill.m_style; }
    void SetStyle(SpriteStyle style);
    float FillAmount() const { return m_fill.f_amount; }  // 0..1, for SpriteStyle::Filled
    void SetFillAmount(float amount);

    // The original size of the picture, including trimmed transparent edges. Zero without a picture.
    virtual Vec2 NaturalSize() const = 0;
    void UseNaturalSize();

    void Bind(Binder& binder) override;

protected:
    SpriteFill m_fill;
};

// A sprite from an atlas, by name. Keeps the name even if the sprite doesn't exist.
class SpriteWidget : public PictureWidget {
public:
    const std::string& AtlasName() const { return s_atlas; }
    // A sprite of the atlas, or "ATLAS/SPRITE". Empty: shows nothing.
    const std::string& SpriteName() const { return s_sprite; }
    void SetSpriteName(const std::string& sprite);
    void SetSprite(const std::string& atlas, const std::string& sprite);
    const Sprite* GetSprite() const { return m_sprite; }  // null if it doesn't exist

    float PixelSize() const;  // size of an atlas pixel in units
    Vec2 NaturalSize() const override;

    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    void FindSprite();

    std::string s_atlas = "interface";
    std::string s_sprite;
    const Sprite* m_sprite = nullptr;
};

// Shows any sprite, set by code.
class Sprite2DWidget : public PictureWidget {
public:
    const Sprite* GetSprite() const { return m_sprite; }
    void SetSprite(const Sprite* sprite);
    const std::string& SpriteName() const { return s_sprite; }  // "ATLAS/SPRITE"
    void SetSpriteName(const std::string& name);

    Vec2 WorldSize() const;  // in world units, the same as for a SpriteRenderer
    Vec2 NaturalSize() const override {
        return m_sprite ? m_sprite->Size() * m_sprite->m_atlas->WidgetScale() : Vec2{};
    }

    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    std::string s_sprite;
    const Sprite* m_sprite = nullptr;
};

// Shows a whole texture: the view of a camera, a downloaded picture, or a plain rectangle. Shows nothing until it has a
// texture.
class TextureWidget : public PictureWidget {
public:
    const TexturePtr& GetTexture() const { return m_texture; }
    void SetTexture(TexturePtr texture);
    const UvRect& Part() const { return m_part; }
    void SetPart(const UvRect& part);  // 0..1 of the texture, from the top
    Vec2 NaturalSize() const override { return m_texture ? m_texture->NaturalSize() : Vec2{}; }

    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    TexturePtr m_texture;
    bool b_isPlain = false;  // white without a texture: to be tinted, or painted by a shader
    UvRect m_part;
    bool b_showsPart = false;
};
