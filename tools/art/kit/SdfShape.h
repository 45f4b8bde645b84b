#pragma once

#include <functional>
#include <vector>

#include "tools/art/kit/Model.h"

// Organic shapes: blobs that blend into each other, for animals and other rounded objects.
//
//   SdfShape(0.3f).Ellipsoid({0, 0, 2.6f}, {1.8f, 1.5f, 2}).Capsule({1, 0, 1}, {1, -0.3f, 0.4f}, 0.6f,
//   0.5f).AddTo(model, fur);
//
// A body can also be its own clothing: body.Thicker(0.1f).KeepAbove(1.5f).AddTo(model, wool).
class SdfShape {
public:
    // A signed distance field, approximately: negative inside, positive outside.
    using Field = std::function<float(Vec3)>;
    // A point of a tube and the tube's radius there.
    struct Knot {
        Vec3 at;
        float radius;
    };

    // `melt`: distance within which neighbouring shapes blend; `grain`: cell size of the generated mesh.
    explicit SdfShape(float melt = 0.3f, float grain = 0.11f) : m_blendRadius(melt), m_cellSize(grain) {}

    // Half axes along x, y and z. Angles in degrees: tilt to the right, and forward.
    SdfShape& Ellipsoid(Vec3 middle, Vec3 halves, float lean = 0, float nod = 0);
    SdfShape& Ball(Vec3 middle, float radius);
    SdfShape& Capsule(Vec3 from, Vec3 to, float fromRadius, float toRadius);
    SdfShape& Curve(const std::vector<Knot>& knots, int steps = 8);  // interpolates smoothly between the knots

    SdfShape& Intersect(Field keep);  // keeps the part where the field is negative
    SdfShape& KeepAbove(float z);
    SdfShape& KeepBelow(float z);
    SdfShape& KeepBetween(float low, float high);
    SdfShape& Subtract(const SdfShape& other);
    SdfShape Thicker(float by) const;

    void AddTo(Model& model, Paint paint) const;

private:
    struct Part {
        Vec3 middle, halfSize;  // bounding box
        Field field;
    };

    SdfShape& Add(Vec3 middle, Vec3 halves, Field field);
    float At(Vec3 p) const;
    Vec3 Normal(Vec3 p) const;  // gradient, points away from the body

    std::vector<Part> m_parts;
    std::vector<Field> m_intersections;
    Vec3 m_low{1e9f, 1e9f, 1e9f}, m_high{-1e9f, -1e9f, -1e9f};
    float m_blendRadius, m_cellSize, m_growth = 0;
};
