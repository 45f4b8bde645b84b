#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Geometry.h"

#include <memory>
#include <vector>

// Tracks which parts of a render texture contain anything. Around a planet most of it is empty: those parts are neither
// painted nor shown.
//
// A texture's picture is a list of items. Each is reported before painting.
class FilledParts {
public:
    // The pixels that quads may cover, for any kind of camera.
    static Rect PixelsOf(const Geometry& geometry, const Camera::Matrix& toClip, Vec2 picture);

    // Reports a picture.
    void Begin() { m_told = {}; }
    void Add(const Rect& pixels);
    // The area that differs from the texture's content: the old part and the new one.
    Rect Changed(const RenderTexture& texture) const;
    // Call after painting.
    void Keep(const std::shared_ptr<RenderTexture>& texture);

    // The part of a quad's bounds in which its texture has content.
    Rect SeenOf(const Geometry& geometry, const Rect& bounds) const;

private:
    Rect FilledOf(const RenderTexture& texture) const;

    struct Known {
        std::weak_ptr<const RenderTexture> m_texture;
        Rect m_filled;  // in pixels, from the lower left
    };
    std::vector<Known> l_known;
    Rect m_told;
};
