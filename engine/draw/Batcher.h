#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Geometry.h"
#include "engine/draw/Material.h"
#include "engine/draw/PanelState.h"

#include <array>
#include <vector>

// A clipping area for the shader: converts a world position to -1..1 across the area.
struct ClipPlane {
    const PanelState* m_panel = nullptr;
    Vec3 v3_x, v3_y;  // factors for world x, y and 1
    Vec2 v2_sharpness;

    static ClipPlane Of(const PanelState& panel);
    enum class Side { Inside, Cut, Outside };
    Side Test(const Rect& world) const;
};

// Collects quads in drawing order. Consecutive ones with the same texture, material and clipping area become one draw
// call.
class Batcher {
public:
    using Parts = std::vector<Rect>;  // of the picture, in whole pixels

    struct Item {
        const Geometry* m_geometry = nullptr;
        Material* m_material = nullptr;
        const PanelState* m_panel = nullptr;  // whose clipping area may apply
        const ClipPlane* m_clip = nullptr;    // null: not clipped, or entirely inside
        bool b_hasGamma = false, b_isMinified = false;
        Vec2 v2_offset;  // alignment to the pixel grid
        // index of a large quad that isn't minified, such as the centre of a plate; it needs no mipmaps
        int i_plain = -1;
        Rect m_pixels;  // the pixels that it may cover
    };
    void Add(const Item& item);
    // Draws everything collected and clears the list. An empty list of parts means the whole picture.
    void Draw(const Camera::Matrix& toClip, const Parts* parts = nullptr);

    int BatchCount() const { return int(l_batches.size()); }
    int QuadCount() const { return int(l_vertices.size() / 4); }
    void ReleaseUnused();
    void Shutdown();

private:
    struct Batch {
        Texture* m_texture = nullptr;
        Material* m_material = nullptr;
        int i_clip = -1;  // index in l_clips
        bool b_hasGamma = false, b_isMinified = false;
        int i_first = 0, i_count = 0;  // quads
        Rect m_pixels;
    };
    bool Joins(const Batch& batch, const Item& item) const;
    void AddQuads(const Item& item, int begin, int end);
    void MakeBuffers();
    void DrawBatch(const Batch& batch, const Camera::Matrix& toClip, const Parts* parts);
    void DrawQuads(const Batch& batch);
    void WarmUp();

    std::vector<Vertex> l_vertices;
    std::vector<Batch> l_batches;
    std::vector<ClipPlane> l_clips;
    unsigned i_array = 0, i_vertices = 0, i_indices = 0;
    int i_warmed = 0;  // number of shader variants compiled in advance
};
