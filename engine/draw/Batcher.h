#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Geometry.h"
#include "engine/draw/Material.h"
#include "engine/draw/PanelState.h"

#include <array>
#include <vector>

// A clip area as the shader reads it: the place in it, -1..1 from edge to edge.
struct ClipPlane {
    const PanelState* m_panel = nullptr;
    Vec3 v3_x, v3_y;  // factors of world x, y and 1
    Vec2 v2_sharpness;

    static ClipPlane Of(const PanelState& panel);
    enum class Side { Inside, Cut, Outside };
    Side Test(const Rect& world) const;
};

// Collects quads in their order and draws runs of equal texture, material and clip area at once.
class Batcher {
public:
    using Parts = std::vector<Rect>;  // of the picture, in whole pixels

    struct Item {
        const Geometry* m_geometry = nullptr;
        Material* m_material = nullptr;
        const PanelState* m_panel = nullptr;  // whose clip area may be in use
        const ClipPlane* m_clip = nullptr;    // none: lies inside it entirely, or there is none
        bool b_hasGamma = false, b_isMinified = false;
        Vec2 v2_offset;    // onto the pixel grid
        int i_plain = -1;  // a quad that isn't minified, such as a plate's wide middle: read in the cheaper way
        Rect m_pixels;     // of the picture that it may touch
    };
    void Add(const Item& item);
    // Draws and forgets all. No parts: all of the picture.
    void Draw(const Camera::Matrix& toClip, const Parts* parts = nullptr);

    int BatchCount() const { return int(l_batches.size()); }
    int QuadCount() const { return int(l_vertices.size() / 4); }
    void ReleaseUnused();
    void Shutdown();

private:
    struct Batch {
        Texture* m_texture = nullptr;
        Material* m_material = nullptr;
        int i_clip = -1;  // in l_clips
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
    int i_warmed = 0;  // feature sets that were drawn once
};
