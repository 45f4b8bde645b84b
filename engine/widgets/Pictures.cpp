/*
 * Each of these widgets holds one picture and adds it to the geometry in OnFill(), with its Area()
 * and the shared m_fill. The setters return early when nothing differs and otherwise call
 * MarkChanged(). Bound fields hold only names and plain values, so OnFieldsChanged() finds the
 * sprite or texture first and then calls the base class.
 */
#include "engine/widgets/Pictures.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"

REGISTER_COMPONENT(SpriteWidget);
REGISTER_COMPONENT(Sprite2DWidget);
REGISTER_COMPONENT(TextureWidget);

void PictureWidget::Bind(Binder& binder) {
    Widget::Bind(binder);
    binder.Field("style", m_fill.m_style);
    binder.Field("filledFrom", m_fill.m_from);
    binder.Field("fillAmount", m_fill.f_amount);
    binder.Field("flipX", m_fill.b_flipX);
    binder.Field("flipY", m_fill.b_flipY);
}

void PictureWidget::SetStyle(SpriteStyle style) {
    if (m_fill.m_style == style) return;
    m_fill.m_style = style;
    MarkChanged();
}

void PictureWidget::SetFillAmount(float amount) {
    // Clamps before comparing, so that 1.5 on a picture already filled to 1 counts as no change.
    amount = Maths::Clamp01(amount);
    if (m_fill.f_amount == amount) return;
    m_fill.f_amount = amount;
    MarkChanged();
}

void PictureWidget::UseNaturalSize() {
    const Vec2 size = NaturalSize();
    // Zero means that there is no picture, and the widget keeps its size. Otherwise rounds to
    // whole units: 33.6 becomes 34.
    if (size != Vec2{}) SetSize(Maths::RoundToInt(size.x), Maths::RoundToInt(size.y));
}

// --- sprites of an atlas

void SpriteWidget::Bind(Binder& binder) {
    PictureWidget::Bind(binder);
    binder.Field("atlas", s_atlas);
    binder.Field("sprite", s_sprite);
}

void SpriteWidget::OnFieldsChanged() {
    FindSprite();
    PictureWidget::OnFieldsChanged();
}

void SpriteWidget::SetSpriteName(const std::string& sprite) {
    if (s_sprite == sprite) return;
    s_sprite = sprite;
    FindSprite();
}

void SpriteWidget::SetSprite(const std::string& atlas, const std::string& sprite) {
    if (s_atlas == atlas && s_sprite == sprite) return;
    s_atlas = atlas;
    s_sprite = sprite;
    FindSprite();
}

void SpriteWidget::FindSprite() {
    // Comes before the lookup and its early return, because an empty or unknown name also has to
    // replace the picture shown so far.
    MarkChanged();
    // A name with a slash brings its own atlas and ignores s_atlas. With the atlas "interface",
    // "star" is looked up as "interface/star", but "icons/star" as it is.
    const bool isWhole = s_sprite.find('/') != std::string::npos;
    m_sprite = s_sprite.empty() ? nullptr : Atlas::FindSprite(isWhole ? s_sprite : s_atlas + "/" + s_sprite);
    if (s_sprite.empty() || m_sprite) return;
    Log::Error("widgets: sprite '{}' of '{}' not found, atlas '{}'", s_sprite, Object().Path(), s_atlas);
}

float SpriteWidget::PixelSize() const { return m_sprite ? m_sprite->m_atlas->WidgetScale() : 1; }

Vec2 SpriteWidget::NaturalSize() const { return m_sprite ? m_sprite->Size() * PixelSize() : Vec2{}; }

void SpriteWidget::OnFill(Geometry& geometry) {
    Widget::OnFill(geometry);
    if (!m_sprite) return;
    // Set on each fill, because the sprite may by now come from an atlas with another scale.
    m_fill.f_pixelScale = PixelSize();
    geometry.AddSprite(*m_sprite, Area(), m_fill);
}

// --- sprites set by code

void Sprite2DWidget::Bind(Binder& binder) {
    PictureWidget::Bind(binder);
    binder.Field("sprite", s_sprite);
}

void Sprite2DWidget::OnFieldsChanged() {
    // Empties the field first: SetSpriteName() returns early for an equal name and would never
    // look up the sprite.
    const std::string name = std::exchange(s_sprite, {});
    SetSpriteName(name);
    PictureWidget::OnFieldsChanged();
}

void Sprite2DWidget::SetSprite(const Sprite* sprite) {
    if (m_sprite == sprite) return;
    m_sprite = sprite;
    // Keeps the name in step with the sprite, so that a later SetSpriteName() compares with what
    // is shown.
    s_sprite = sprite ? sprite->m_atlas->Name() + "/" + sprite->s_name : "";
    MarkChanged();
}

void Sprite2DWidget::SetSpriteName(const std::string& name) {
    if (s_sprite == name) return;
    s_sprite = name;
    m_sprite = Atlas::FindSprite(name);
    if (!name.empty()) Ensure(m_sprite, "widgets: sprite '{}' of '{}' not found", name, Object().Path());
    MarkChanged();
}

Vec2 Sprite2DWidget::WorldSize() const { return m_sprite ? m_sprite->WorldSize() : Vec2{}; }

void Sprite2DWidget::OnFill(Geometry& geometry) {
    Widget::OnFill(geometry);
    if (!m_sprite) return;
    m_fill.f_pixelScale = m_sprite->m_atlas->WidgetScale();
    geometry.AddSprite(*m_sprite, Area(), m_fill);
}

// --- textures

void TextureWidget::Bind(Binder& binder) {
    PictureWidget::Bind(binder);
    binder.Field("isPlain", b_isPlain);
}

void TextureWidget::OnFieldsChanged() {
    // White only fills the gap: a texture that is already set stays.
    if (b_isPlain && !m_texture) m_texture = Texture::White();
    PictureWidget::OnFieldsChanged();
}

void TextureWidget::SetTexture(TexturePtr texture) {
    if (m_texture == texture) return;
    m_texture = std::move(texture);
    MarkChanged();
}

void TextureWidget::SetPart(const UvRect& part) {
    // The first call has to pass even if the part equals the initial m_part, since the whole
    // texture is shown until b_showsPart is set.
    if (b_showsPart && m_part == part) return;
    m_part = part;
    b_showsPart = true;
    MarkChanged();
}

void TextureWidget::OnFill(Geometry& geometry) {
    Widget::OnFill(geometry);
    if (m_texture) geometry.AddTexture(m_texture, Area(), m_fill, b_showsPart ? &m_part : nullptr);
}
