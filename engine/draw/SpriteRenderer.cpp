#include "engine/draw/SpriteRenderer.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(SpriteRenderer);

void SpriteRenderer::Bind(Binder& binder) {
    Drawable::Bind(binder);
    binder.Field("sprite", s_sprite);
    binder.Field("style", m_style);
    binder.Field("size", v2_size);
    binder.Field("flipX", b_flipX);
    binder.Field("flipY", b_flipY);
}

void SpriteRenderer::OnFieldsChanged() {
    Drawable::OnFieldsChanged();
    const std::string name = std::exchange(s_sprite, {});
    SetSpriteName(name);
}

void SpriteRenderer::SetSprite(const Sprite* sprite) {
    if (m_sprite == sprite) return;
    m_sprite = sprite;
    s_sprite.clear();  // keeps its memory, because tiles change their sprites frequently
    if (sprite) s_sprite.append(sprite->m_atlas->Name()).append("/").append(sprite->s_name);
    MarkChanged();
}

void SpriteRenderer::SetSpriteName(const std::string& name) {
    if (s_sprite == name) return;
    s_sprite = name;
    m_sprite = Atlas::FindSprite(name);
    if (!name.empty()) Ensure(m_sprite, "draw: sprite '{}' of '{}' not found", name, Object().Path());
    MarkChanged();
}

void SpriteRenderer::SetStyle(SpriteStyle style) {
    if (m_style == style) return;
    m_style = style;
    MarkChanged();
}

void SpriteRenderer::SetSize(Vec2 size) {
    if (v2_size == size) return;
    v2_size = size;
    MarkChanged();
}

Vec2 SpriteRenderer::Size() const {
    if (v2_size != Vec2{}) return v2_size;
    return m_sprite ? m_sprite->WorldSize() : Vec2{};
}

Rect SpriteRenderer::LocalBounds() {
    const Vec2 size = Size();
    return {-size.x / 2, -size.y / 2, size.x, size.y};
}

void SpriteRenderer::OnFill(Geometry& geometry) {
    if (!m_sprite) return;
    geometry.AddSprite(*m_sprite, LocalBounds(),
                       {.m_style = m_style,
                        .f_pixelScale = 1 / m_sprite->m_atlas->PixelsPerUnit(),
                        .b_flipX = b_flipX,
                        .b_flipY = b_flipY});
}
