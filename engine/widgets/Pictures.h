#pragma once

#include "engine/widgets/Widget.h"

// What the widgets that show a picture have in common.
class PictureWidget : public Widget {
public:
    SpriteStyle Style() const { return m_fill.m_style; }
    void SetStyle(SpriteStyle style);
    float FillAmount() const { return m_fill.f_amount; }  // 0..1, of a filled one
    void SetFillAmount(float amount);

    // Units of the picture as it was made, with its cut-away edge; zero without a picture.
    virtual Vec2 NaturalSize() const = 0;
    void TakeNaturalSize();

    void Bind(Binder& binder) override;

protected:
    SpriteFill m_fill;
};

// A sprite from an atlas, by name. The name that was set reads back even when no such sprite exists.
class SpriteWidget : public PictureWidget {
public:
    const std::string& AtlasName() const { return s_atlas; }
    // A name of that atlas, or "ATLAS/SPRITE"; empty shows nothing.
    const std::string& SpriteName() const { return s_sprite; }
    void SetSpriteName(const std::string& sprite);
    void SetSprite(const std::string& atlas, const std::string& sprite);
    const Sprite* GetSprite() const { return m_sprite; }  // none when missing

    float PixelSize() const;  // units that a pixel of the atlas takes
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

// Any sprite, whatever atlas it lies in: pictures that code hands over.
class Sprite2DWidget : public PictureWidget {
public:
    const Sprite* GetSprite() const { return m_sprite; }
    void SetSprite(const Sprite* sprite);
    const std::string& SpriteName() const { return s_sprite; }  // "ATLAS/SPRITE"
    void SetSpriteName(const std::string& name);

    Vec2 SpriteBounds() const;  // world units, as a sprite renderer would draw it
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

// A whole texture: what a camera sees, a picture from the net, or plain white.
class TextureWidget : public PictureWidget {
public:
    const TexturePtr& GetTexture() const { return m_texture; }
    void SetTexture(TexturePtr texture);
    const UvRect& Part() const { return m_part; }
    void SetPart(const UvRect& part);  // 0..1 of the texture, from its top
    Vec2 NaturalSize() const override { return m_texture ? m_texture->NaturalSize() : Vec2{}; }

    void OnEnable() override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    TexturePtr m_texture;
    UvRect m_part;
    bool b_showsPart = false;
};
