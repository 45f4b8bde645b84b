#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Geometry.h"
#include "engine/draw/Material.h"
#include "engine/draw/PanelState.h"

#include <array>
#include <vector>

// A clip area in the form used by the shader: maps positions to -1..1 between its edges.
struct ClipTransform {
    const PanelState* m_panel = nullptr;
    Vec3 v3_x, v3_y;  // factors of x, y and 1 in world coordinates
    Vec2 v2_sharpness;

    static ClipTransform Of(const PanelState& panel);
    enum class Side { Inside, Cut, Outside };
    Side Test(const Rect& world) const;
};

// Collects quads in drawing order, and draws consecutive ones with the same texture, material and clip area in one
// call.
class Batcher {
public:
    using Parts = std::vector<Rect>;  // areas of the picture, in whole pixels

    struct Item {
        const Geometry* m_geometry = nullptr;
        Material* m_material = nullptr;
        const PanelState* m_panel = nullptr;    // panel of the clip area, if any
        const ClipTransform* m_clip = nullptr;  // null: not clipped, or entirely inside the clip area
        bool b_hasGamma = false, b_isMinified = false;
        Vec2 v2_offset;  // shift to align with the pixel grid
        // Index of a quad that isn't scaled down, such as the large centre of a panel, and can be sampled faster
        int i_unscaledQuad = -1;
        Rect m_pixels;  // area of the picture that it may cover
        PictureSize m_size = PictureSize::Full;
    };
    void Add(const Item& item);
    // Draws and removes all items. parts: null draws the whole picture.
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
        int i_first = 0, i_count = 0;  // in quads
        size_t i_firstItem = 0;        // index of its first item in l_items
        Rect m_pixels;
    };
    // The quads of one item, to skip those beside a part of the picture.
    struct Range {
        int i_first = 0, i_end = 0;
        Rect m_pixels;
    };
    bool Joins(const Batch& batch, const Item& item) const;
    void AddQuads(const Item& item, int begin, int end);
    void MakeBuffers();
    void DrawBatch(size_t index, const Camera::Matrix& toClip, const Parts* parts);
    void DrawPart(const Batch& batch, size_t itemsEnd, const Rect& part);
    static void DrawQuads(int begin, int end);
    void WarmUp();

    std::vector<Vertex> l_vertices;
    std::vector<Batch> l_batches;
    std::vector<Range> l_items;  // of all batches
    std::vector<ClipTransform> l_clips;
    unsigned i_vertexArray = 0, i_vertexBuffer = 0, i_indexBuffer = 0;
    int i_warmedPrograms = 0;  // number of feature sets already used by WarmUp
};
