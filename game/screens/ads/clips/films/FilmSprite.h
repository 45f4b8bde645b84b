#pragma once

#include "engine/draw/Drawable.h"

#include <array>

struct Sprite;

// A picture of a film with four arbitrary corners.
class FilmSprite : public Drawable {
public:
    using Corners = std::array<Vec2, 4>;  // bottom left, bottom right, top right, top left
    // Null hides the picture.
    void Show(const Sprite* sprite, const Corners& corners);

protected:
    void OnFill(Geometry& geometry) override;

private:
    const Sprite* m_sprite = nullptr;
    Corners m_corners;
};
