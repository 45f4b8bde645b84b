#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Geometry.h"

#include <memory>
#include <vector>

// Tracks which parts of their target textures the cameras have filled. Around a planet, for example, most of the
// texture stays transparent and needn't be painted or shown.
//
// Before a texture is painted, all of its items are reported.
class FilledParts {
public:
    // Returns the pixels that the quads may cover, for any camera.
    static Rect PixelsOf(const Geometry& geometry, const Camera::Matrix& toClip, Vec2 picture);

    // --- Report of the current picture
    void Begin() { m_reported = {}; }
    void Add(const Rect& pixels);
    // Returns the area that has changed: the union of the old and the new content.
    Rect Changed(const RenderTexture& texture) const;
    // Call when the texture was painted.
    void MarkPainted(const std::shared_ptr<RenderTexture>& texture);

    // Returns the part of a quad's bounds in which its texture has content.
    Rect VisiblePart(const Geometry& geometry, const Rect& bounds) const;

private:
    Rect FilledOf(const RenderTexture& texture) const;

    struct Entry {
        std::weak_ptr<const RenderTexture> m_texture;
        Rect m_filled;  // in pixels, from the bottom left
    };
    std::vector<Entry> l_paintedTextures;
    Rect m_reported;
};
