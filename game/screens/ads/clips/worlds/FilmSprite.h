#pragma once

#include "engine/draw/Drawable.h"

#include <array>

struct Sprite;

// One picture of a film, its four corners anywhere.
class FilmSprite : public Drawable {
public:
    using Corners = std::array<Vec2, 4>;  // bottom left, bottom right, top right, top left
    // None: nothing.
    void Show(const Sprite* sprite, const Corners& corners);

protected:
    void OnFill(Geometry& geometry) override;

private:
    const Sprite* m_sprite = nullptr;
    Corners m_corners;
};
