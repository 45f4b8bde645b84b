/*
 * Builds the shared pieces of a character, nearly all in pairs that loop over `sides`, and appends
 * their triangles to a Body. Functions that take a Skull or Proportions place everything relative
 * to it, so the features follow when a head or torso changes size. Head and Eyes pass through
 * AddPart, which flags the new triangles; Rig later reads these flags. Torso and FrontOval add
 * nothing themselves but return a shape and a field for the caller to combine.
 */
#include "tools/art/characters/Figure.h"

#include "tools/art/kit/Outlines.h"

// Calls may be nested, because flags are combined with OR over the range of triangles that `build`
// appended. If a head adds triangles 100 to 499 and its open eyes are 300 to 349, those end up
// with 2 | 1 = 3.
void Body::AddPart(Part part, const std::function<void()>& build) {
    const size_t first = Triangles().size();
    build();
    // Triangles added earlier without a part get 0 here; flags that are already set survive.
    m_parts.resize(Triangles().size());
    for (size_t i = first; i < m_parts.size(); i++) m_parts[i] |= part;
}

// --- the head

Frame Tilted(Vec3 origin, float back, float lean) {
    const float a = back / 360 * tau, b = lean / 360 * tau;
    // The up axis tips away from the viewer, so the face, at negative y, rises. At 14 degrees it
    // is (0, 0.24, 0.97).
    const Frame tilt{origin, {1, 0, 0}, {0, std::cos(a), -std::sin(a)}, {0, std::sin(a), std::cos(a)}};
    // A positive lean tips the top towards positive x.
    const Frame roll{{}, {std::cos(b), 0, -std::sin(b)}, {0, 1, 0}, {std::sin(b), 0, std::cos(b)}};
    return roll.Within(tilt);
}

void Head(Body& m, Vec3 neck, float back, float lean, const std::function<void()>& build) {
    m.AddPart(HEAD, [&] { m.Within(Tilted(neck, back, lean), build); });
}

// The angles apply to a unit sphere that is then stretched, and `out` lengthens all three half
// axes. With halves (2.3, 1.95, 1.85) around (0, 0, 1.9), 27 right and 9 up give about (1.03,
// -1.72, 2.19).
Vec3 Skull::At(float right, float up, float out) const {
    const float a = right / 360 * tau, b = up / 360 * tau;
    const Vec3 direction{std::sin(a) * std::cos(b), -std::cos(a) * std::cos(b), std::sin(b)};
    return middle + direction * (halfSize + Vec3{out, out, out});
}

void Eyes(Body& m, const Skull& skull, const EyeOptions& options) {
    const float s = options.size;
    for (const float side : sides) {
        const Vec3 at = skull.At(side * options.apart, options.up, -0.06f);
        // Closed and open eyes occupy the same place; their flags let a renderer leave one of them
        // out.
        m.AddPart(CLOSED_EYES, [&] {
            SdfShape(0.05f, 0.05f)
                .Curve({{at + Vec3{-s * 0.95f, -0.04f, -s * 0.3f}, 0.07f},
                        {at + Vec3{0, -0.2f, s * 0.25f}, 0.1f},
                        {at + Vec3{s * 0.95f, -0.04f, -s * 0.3f}, 0.07f}})
                .AddTo(m, ink);
        });
        m.AddPart(OPEN_EYES, [&] {
            SdfShape(0, 0.05f).Ellipsoid(at, {s * 0.86f, 0.24f, s * 1.08f}).AddTo(m, ink);
            // The offsets ignore `side`, so both eyes catch the light from the same direction.
            Shine(m, at + Vec3{-s * 0.28f, -0.2f, s * 0.42f}, s * 0.3f);
            m.Ball(at + Vec3{s * 0.3f, -0.2f, -s * 0.42f}, s * 0.15f, Lamp(0xC9D4EA));
            // Leaves only this lambda; the loop still builds the other eye.
            if (!options.hasLashes) return;
            // Fractions of a full turn: 47, 68 and 90 degrees, from the outer corner to the top.
            for (const float turn : {0.13f, 0.19f, 0.25f}) {
                const Vec3 out{side * std::cos(turn * tau), -0.1f, std::sin(turn * tau)};
                m.Beam(at + out * (s * 0.9f), at + out * (s * 1.5f), 0.05f, ink, 6, 0.02f);
            }
        });
    }
}

void Cheeks(Body& m, const Skull& skull, Paint paint, float apart, float up) {
    for (const float side : sides)
        SdfShape(0, 0.06f).Ellipsoid(skull.At(side * apart, up, -0.1f), {0.36f, 0.2f, 0.25f}).AddTo(m, paint);
}

void Smile(Body& m, Vec3 middle, float width, Paint paint) {
    for (const float side : sides)
        SdfShape(0, 0.045f)
            .Curve({{middle, 0.055f},
                    {middle + Vec3{side * width * 0.5f, 0.02f, -0.2f}, 0.06f},
                    {middle + Vec3{side * width, 0.14f, -0.03f}, 0.045f}})
            .AddTo(m, paint);
}

void Teeth(Body& m, Vec3 middle, Vec3 size, float apart) {
    // Boxes start at a corner, so only x is centred on `middle`; y and z are the near lower edge.
    for (const float side : sides)
        m.Box({middle.x + side * apart - size.x / 2, middle.y, middle.z, size.x, size.y, size.z}, {0xFFFCF2}, 0.06f);
}

// --- the body

SdfShape Torso(const Proportions& p) {
    // Returned unmeshed, so that clothes can be cut from thicker copies of the same shape.
    return SdfShape(0.45f, 0.075f)
        .Ellipsoid({0, 0, p.torsoHeight}, p.torso)
        .Ellipsoid({0, 0.05f, p.torsoHeight + p.torso.z * 0.45f}, p.torso * Vec3{0.78f, 0.8f, 0.75f});
}

void Legs(Body& m, const Proportions& p, Paint leg, Paint shoe) {
    for (const float side : sides) {
        SdfShape(0.2f)
            .Capsule({side * p.apart * 0.9f, 0, 1.3f}, {side * p.apart, -0.05f, 0.45f}, p.legs * 1.1f, p.legs)
            .AddTo(m, leg);
        // The foot would reach 0.36 - 0.42 = -0.06 by default; the cut gives it a flat sole on the
        // ground.
        SdfShape(0.2f, 0.09f).Ellipsoid({side * (p.apart + 0.05f), -0.38f, 0.36f}, p.foot).KeepAbove(0).AddTo(m, shoe);
    }
}

void Arm(Body& m, Vec3 shoulder, Vec3 elbow, Vec3 hand, const Sleeve& sleeve) {
    const float r = sleeve.radius;
    // The sleeve ends at 80% of the forearm, and the hand's ball covers its end.
    SdfShape(0.1f, 0.09f)
        .Curve({{shoulder, r * 1.1f}, {elbow, r}, {elbow + (hand - elbow) * 0.8f, r * 0.98f}})
        .AddTo(m, sleeve.cloth);
    SdfShape(0.1f, 0.08f).Ball(hand, r * 1.08f).AddTo(m, sleeve.hand);
}

// --- small things

void Shape(Body& m, const Model::Outline& outline, Paint paint, float forward, float thickness) {
    m.Plate({{-1, -forward, 0}, {1, -forward, 0}, 1}, outline, thickness, thickness * 0.2f, paint, paint);
}

void Shine(Body& m, Vec3 at, float radius) { m.Ball(at, radius, Lamp(0xFFFFFF)); }

void Flower(Body& m, Vec3 middle, float radius, Paint petals) {
    for (int i = 0; i < 5; i++) {
        const float turn = i * tau / 5;
        SdfShape(0, 0.06f)
            .Ellipsoid(middle + Vec3{std::cos(turn) * radius, 0, std::sin(turn) * radius},
                       {radius * 0.75f, 0.12f, radius * 0.75f})
            .AddTo(m, petals);
    }
}

void Goggles(Body& m, Vec3 middle, float apart, float radius, Paint ring, Paint glass) {
    for (const float side : sides) {
        const Frame lens{middle + Vec3{side * apart, 0, 0},
                         {0.94f, side * 0.34f, 0},
                         {side * -0.3f, 0.83f, -0.47f},
                         {side * -0.16f, 0.44f, 0.88f}};
        m.Within(lens, [&] {
            // The ring is a full disc, so the glass must lie further forward to be seen.
            Shape(m, Circle(radius, 32), ring, 0, 0.35f);
            Shape(m, Circle(radius * 0.69f, 32), glass, 0.3f, 0.1f);
            Shine(m, {-0.17f, -0.4f, 0.17f}, 0.1f);
        });
    }
}

SdfShape::Field FrontOval(Vec2 middle, Vec2 halves) {
    // Negative values are inside. Everything behind the centre gets 9, clearly outside; halfway
    // from the middle to the edge gives -0.5. The captures are copies, so the field outlives this
    // call.
    return [=](Vec3 p) {
        if (p.y > 0) return 9.0f;
        return std::hypot((p.x - middle.x) / halves.x, (p.z - middle.y) / halves.y) - 1;
    };
}
