#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Geometry.h"

#include <memory>
#include <vector>

// What cameras fill of their textures. Around a planet most of one stays clear: there it is neither painted nor shown.
//
// A texture's picture is a row of items. Before it is painted each of them is told.
class FilledParts {
public:
    // The pixels that quads may touch, as any camera sees them.
    static Rect PixelsOf(const Geometry& geometry, const Camera::Matrix& toClip, Vec2 picture);

    // Telling the picture.
    void Begin() { m_told = {}; }
    void Add(const Rect& pixels);
    // Where it differs from what the texture holds: the old part and the new one.
    Rect Changed(const RenderTexture& texture) const;
    // It is painted.
    void Keep(const std::shared_ptr<RenderTexture>& texture);

    // Of a quad's bounds, where it shows what its texture holds.
    Rect SeenOf(const Geometry& geometry, const Rect& bounds) const;

private:
    Rect FilledOf(const RenderTexture& texture) const;

    struct Known {
        std::weak_ptr<const RenderTexture> m_texture;
        Rect m_filled;  // pixels, from the lower left
    };
    std::vector<Known> l_known;
    Rect m_told;
};
