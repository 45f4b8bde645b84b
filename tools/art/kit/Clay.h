#pragma once

#include <functional>
#include <vector>

#include "tools/art/kit/Model.h"

// Organic shapes: blobs that blend into each other, for animals and other rounded objects.
//
//   Clay(0.3f).Egg({0, 0, 2.6f}, {1.8f, 1.5f, 2}).Limb({1, 0, 1}, {1, -0.3f, 0.4f}, 0.6f, 0.5f).Into(model, fur);
//
// A body can also be its own clothing: body.Thicker(0.1f).Above(1.5f).Into(model, wool).
class Clay {
public:
    // A signed distance field, approximately: negative inside, positive outside.
    using Field = std::function<float(Vec3)>;
    // A point of a tube and the tube's radius there.
    struct Knot {
        Vec3 at;
        float radius;
    };

    // `melt`: distance within which neighbouring shapes blend; `grain`: cell size of the generated mesh.
    explicit Clay(float melt = 0.3f, float grain = 0.11f) : m_melt(melt), m_grain(grain) {}

    // Half axes along x, y and z. Angles in degrees: tilt to the right, and forward.
    Clay& Egg(Vec3 middle, Vec3 halves, float lean = 0, float nod = 0);
    Clay& Ball(Vec3 middle, float radius);
    Clay& Limb(Vec3 from, Vec3 to, float fromRadius, float toRadius);
    Clay& Curve(const std::vector<Knot>& knots, int steps = 8);  // interpolates smoothly between the knots

    Clay& Only(Field keep);  // keeps the part where the field is negative
    Clay& Above(float z);
    Clay& Below(float z);
    Clay& Between(float low, float high);
    Clay& Without(const Clay& other);
    Clay Thicker(float by) const;

    void Into(Model& model, Paint paint) const;

private:
    struct Part {
        Vec3 middle, halves;  // bounding box
        Field field;
    };

    Clay& Add(Vec3 middle, Vec3 halves, Field field);
    float At(Vec3 p) const;
    Vec3 Slope(Vec3 p) const;  // gradient, points away from the body

    std::vector<Part> m_parts;
    std::vector<Field> m_keep;
    Vec3 m_low{1e9f, 1e9f, 1e9f}, m_high{-1e9f, -1e9f, -1e9f};
    float m_melt, m_grain, m_grown = 0;
};
