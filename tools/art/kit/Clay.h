#pragma once

#include <functional>
#include <vector>

#include "tools/art/kit/Model.h"

// Soft bodies: blobs that melt together, for animals and whatever else has no edges.
//
//   Clay(0.3f).Egg({0, 0, 2.6f}, {1.8f, 1.5f, 2}).Limb({1, 0, 1}, {1, -0.3f, 0.4f}, 0.6f, 0.5f).Into(model, fur);
//
// A body can be worn as its own clothes: body.Thicker(0.1f).Above(1.5f).Into(model, wool).
class Clay {
public:
    // Below zero inside, above it outside, and about as far as the surface is away.
    using Field = std::function<float(Vec3)>;
    // A point of a tube, with the tube's radius there.
    struct Knot {
        Vec3 at;
        float radius;
    };

    // `melt`: how far neighbours flow into each other; `grain`: size of the fields that its skin is made of.
    explicit Clay(float melt = 0.3f, float grain = 0.11f) : m_melt(melt), m_grain(grain) {}

    // Half axes along x, y and z. Degrees: it leans to the right and nods forward.
    Clay& Egg(Vec3 middle, Vec3 halves, float lean = 0, float nod = 0);
    Clay& Ball(Vec3 middle, float radius);
    Clay& Limb(Vec3 from, Vec3 to, float fromRadius, float toRadius);
    Clay& Curve(const std::vector<Knot>& knots, int steps = 8);  // smooth between the knots

    Clay& Only(Field keep);  // what lies where the field is below zero
    Clay& Above(float z);
    Clay& Below(float z);
    Clay& Between(float low, float high);
    Clay& Without(const Clay& other);
    Clay Thicker(float by) const;

    void Into(Model& model, Paint paint) const;

private:
    struct Part {
        Vec3 middle, halves;  // the box around it
        Field field;
    };

    Clay& Add(Vec3 middle, Vec3 halves, Field field);
    float At(Vec3 p) const;
    Vec3 Slope(Vec3 p) const;  // away from the body

    std::vector<Part> m_parts;
    std::vector<Field> m_keep;
    Vec3 m_low{1e9f, 1e9f, 1e9f}, m_high{-1e9f, -1e9f, -1e9f};
    float m_melt, m_grain, m_grown = 0;
};
