#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "tools/art/kit/Geometry.h"
#include "tools/art/kit/Paint.h"

// The building kit. A building is a function that adds solids, roofs, windows and trees to a Model, which the caster
// then renders.
//
//   Block house = model.Box({2.6, 3.2, 0, 4.8, 4.2, 3.6}, white);
//   model.GableRoof(house, 2.1, blue, white);
//   model.Windows(house.Left(), {.columns = 2, .rows = 2});
//
// Solids may overlap freely; hidden parts, shadows and edges are rendered correctly.

struct Triangle {
    Vec3 a, b, c;
    Vec3 normalA, normalB, normalC;
    Paint paint;
    int pane;   // triangles with the same pane are lit together
    int layer;  // changes with the paint: of two coplanar faces, the later one is visible
};

// Direction of ridges and stripes: along x (to the upper right) or along y (to the upper left).
enum class Axis { X, Y };

// Options for solids of revolution. With a stripe colour, the sides alternate in `stripes` stripes.
struct LatheOptions {
    int sides = 24;
    bool faceted = false;  // true: flat sides, for tents and octagonal towers
    std::optional<Paint> stripe = std::nullopt;
    int stripes = 8;
    float twist = 0;    // rotation from bottom to top, in stripes; for onion domes
    bool open = false;  // without top and bottom: rings, courtyards, bowls
};

struct Panes {
    int columns = 1, rows = 1;
    float width = 0.7f, height = 1.0f;
    Paint frame{0xF6EFE2};
    Paint glass = Glass(0x4D6E8C);
    bool arched = false;
    bool sill = true;
    float border = 0.13f;
};

struct Dormers {
    int left = 2, right = 2;
    Paint frame{0xF6EFE2};
    Paint glass = Glass(0x4D6E8C);
};

class Model {
public:
    using Outline = std::vector<Vec2>;
    struct Ring {
        float radius, height;
    };

    const std::vector<Triangle>& Triangles() const { return m_triangles; }

    // Everything that `build` adds is transformed by this frame: Turned(45), Resized(1.2), Moved({1, 0, 0}).
    void Within(const Frame& frame, const std::function<void()>& build);
    // The same, relative to a wall: x along it, y into it, z up from its lower edge.
    void OnWall(const Wall& wall, const std::function<void()>& build);

    // -- Solids (Solids.cpp) --

    // Chamfer: 0.05 to 0.1 for houses, 0.25 for vehicles. Returns the block, for adding roofs and walls to it.
    Block Box(const Block& block, Paint paint, float chamfer = 0.07f);
    // An extruded outline; `taper` scales the top around the outline's centre.
    void Prism(const Outline& outline, float z, float height, Paint paint, float taper = 1);
    // An upright outline in x and z, extruded along y: bridges, gates, stairs.
    void Profile(const Outline& outline, float y, float depth, Paint paint);
    // A surface between two rings with the same number of points, with optional end caps: hulls, shells, sails.
    void Loft(const std::vector<Vec3>& from, const std::vector<Vec3>& to, Paint paint, bool closeFrom = true,
              bool closeTo = true);
    void Beam(Vec3 from, Vec3 to, float radius, Paint paint, int sides = 6, float endRadius = -1);
    // A profile: radius by height above `foot`, from bottom to top.
    void Lathe(Vec3 foot, const std::vector<Ring>& rings, Paint paint, const LatheOptions& options = {});
    void Cylinder(Vec3 foot, float radius, float height, Paint paint, const LatheOptions& options = {});
    void Cone(Vec3 foot, float radius, float height, Paint paint, const LatheOptions& options = {});
    void Dome(Vec3 foot, float radius, float height, Paint paint, const LatheOptions& options = {});
    void Onion(Vec3 foot, float radius, float height, Paint paint, const LatheOptions& options = {});
    void Ball(Vec3 middle, float radius, Paint paint, float squash = 1);
    void Columns(Vec3 foot, float ringRadius, float height, float radius, int count, Paint paint);
    // Terrain: a surface over an area, raised by `height` and coloured per field, with smooth shading.
    struct Area {
        float x, y, width, depth;
    };
    void Terrain(const Area& area, float step, const std::function<float(float x, float y)>& height,
                 const std::function<Paint(Vec3 place)>& paint);
    // A flat shape with thickness and a bevelled front, seen from outside `wall`: stars, arrows, clock hands, letters.
    // (0, 0) is the centre of the wall's lower edge.
    void Plate(const Wall& wall, const Outline& outline, float thickness, float bevel, Paint face, Paint edge);

    // -- Roofs (Roofs.cpp): each function takes the block to cover --

    void GableRoof(const Block& house, float rise, Paint roof, Paint gable, Axis ridge = Axis::X,
                   float overhang = 0.4f);
    // A hip roof. `ridge` is the length of the ridge: 0 makes a pyramid.
    void HipRoof(const Block& house, float rise, Paint roof, float overhang = 0.3f, float ridge = 0);
    // A mansard roof: steep sides with a row of dormers, and a flat top.
    void MansardRoof(const Block& house, float rise, Paint roof, const Dormers& dormers);
    // Concave slopes with raised corners. `top` is the size of the ridge relative to the eaves.
    void PagodaRoof(const Block& house, float rise, Paint roof, Paint trim, float overhang = 0.9f,
                    Vec2 top = {0.05f, 0.05f}, float lift = 0.6f);
    void Battlements(const Block& tower, Paint paint, float size = 0.45f);
    void Chimney(Vec3 foot, float height, Paint paint, int pots = 0);

    // -- On walls (Walls.cpp) --

    // A grid of evenly spaced windows.
    void Windows(const Wall& wall, const Panes& panes);
    // The same on both visible walls.
    void Windows(const Block& house, const Panes& left, const Panes& right);
    // A glass wall: a pane in every field, with thin bars between.
    void GlassWall(const Wall& wall, int columns, int rows, Paint bars, Paint glass, float bar = 0.12f);
    // Centred on the wall; for another position, first cut the wall with Span.
    void Door(const Wall& wall, float width, float height, Paint paint, Paint frame);
    void Awning(const Wall& wall, float height, float depth, Paint first, Paint second, int stripes = 6);
    // A raised board that covers the whole wall.
    void Panel(const Wall& wall, float thickness, Paint paint, float chamfer = 0.05f);
    // A board with a border around a lit face.
    void Sign(const Wall& wall, float thickness, Paint border, Paint face);
    void Clock(const Wall& wall, float height, float radius, Paint face, Paint hands);
    void Steps(const Wall& wall, float width, float height, int count, Paint paint);

    // -- Around the house (Garden.cpp) --

    void Tree(Vec3 foot, float size, Paint leaves = {0x6FAE4E});
    void Fir(Vec3 foot, float size, Paint leaves = {0x3F7F59});
    void Hedge(const Block& block, Paint leaves = {0x5E9C48});
    void Bench(Vec3 foot, Axis axis, Paint paint = {0x9A6A43});
    // Street lamp, about 2 high, lit at night.
    void Lantern(Vec3 foot, float height = 2, Paint light = Lamp(0xFFE7A0));
    // On a pole; the cloth points to the right of the picture.
    void Flag(Vec3 foot, float height, Paint cloth, Paint pole = {0xE8ECEF});
    void Bulbs(Vec3 from, Vec3 to, int count, Paint light = Lamp(0xFFE7A0), float sag = 0.3f);

private:
    void Add(Vec3 a, Vec3 b, Vec3 c, Paint paint);
    void AddSmooth(const Vec3 (&corners)[3], const Vec3 (&normals)[3], Paint paint);
    void Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Paint paint);
    void Polygon(const std::vector<Vec3>& ring, Paint paint);
    void Dormer(const Wall& slope, const Dormers& dormers, Paint roof, int count);

    std::vector<Triangle> m_triangles;
    Frame m_frame;
    int m_pane = 0;

public:
    // -- Soft bodies (SdfShape.cpp) --

    // A smooth surface through points with normals; each four `corners` are the indices of one quad.
    void Mesh(const std::vector<Vec3>& points, const std::vector<Vec3>& normals, const std::vector<int>& corners,
              Paint paint);
    // Copies the triangles that `keep` accepts. It gets each triangle with its index and may change its paint.
    Model Filtered(const std::function<bool(Triangle& triangle, size_t number)>& keep) const;
};
