#pragma once

#include "tools/art/kit/Clay.h"

// What all characters share: toy proportions, bead eyes, and a head that looks up to the camera.
// x runs to the right of the picture, y away from the viewer, z up. (0, 0, 0) lies between the feet, and the top
// of a bare head is about 10 high.

// What moves or shines by itself: one bit each.
enum Part : unsigned { HEAD = 1, OPEN_EYES = 2, CLOSED_EYES = 4, GLOW = 8 };

// A model that knows its parts.
class Body : public Model {
public:
    // What `build` adds belongs to that part, too.
    void Marked(Part part, const std::function<void()>& build);
    bool Is(Part part, size_t triangle) const { return triangle < m_parts.size() && m_parts[triangle] & part; }

private:
    std::vector<unsigned> m_parts;  // of each triangle
};

// The part of a figure that its icons show, and the colour behind it.
struct Bust {
    float width, middle;  // how wide a piece; how high its middle lies
    unsigned field;
};

struct Figure {
    void (*build)(Body&, int clothes);  // clothes 1 or 2
    Vec3 neck;                          // the head sways around it
    Bust bust;
    float turn = -14;  // looks a little into the light
};
extern const Figure figure;  // each file has one, and becomes a program of its own

// --- the head

// A frame that is tilted backwards and leans to the left, in degrees.
Frame Tilted(Vec3 origin, float back, float lean);
// What `build` adds is the head, and looks up to the camera.
void Head(Body& m, Vec3 neck, float back, float lean, const std::function<void()>& build);

// An egg that bears a face.
struct Skull {
    Vec3 middle, halves;

    Vec3 At(float right, float up, float out = 0) const;  // degrees, seen from in front of it
    Skull Wider(Vec3 by) const { return {middle, halves + by}; }
};

struct Look {
    float apart = 27, up = 4, size = 0.4f;
    bool hasLashes = false;
};
void Eyes(Body& m, const Skull& skull, const Look& look);
void Cheeks(Body& m, const Skull& skull, Paint paint, float apart, float up);
void Smile(Body& m, Vec3 middle, float width, Paint paint = {0x4A2F2C});  // below the nose
void Teeth(Body& m, Vec3 middle, Vec3 size, float apart);                 // two of them

// --- the body

struct Build {
    Vec3 torso{1.75f, 1.5f, 1.95f};
    float stand = 2.65f;  // height of the torso's middle
    float legs = 0.62f;
    Vec3 foot{0.72f, 1.0f, 0.42f};
    float apart = 0.95f;
};
Clay Torso(const Build& build);
void Legs(Body& m, const Build& build, Paint leg, Paint shoe);

struct Sleeve {
    Paint cloth, hand;
    float radius = 0.47f;
};
void Arm(Body& m, Vec3 shoulder, Vec3 elbow, Vec3 hand, const Sleeve& sleeve);

// --- small things

inline constexpr Paint white{0xFFFFFF}, red{0xE0402F}, yellow{0xF6C945}, gold = Metal(0xF2BE3A), ink{0x2A2230};
inline constexpr float sides[] = {-1, 1};

// Shapes hang on this wall and face the viewer; `forward` brings them nearer.
void Shape(Body& m, const Model::Outline& outline, Paint paint, float forward = 0, float thickness = 0.2f);
void Shine(Body& m, Vec3 at, float radius);                     // a white point of light
void Flower(Body& m, Vec3 middle, float radius, Paint petals);  // five petals that face the viewer
void Goggles(Body& m, Vec3 middle, float apart, float radius, Paint ring, Paint glass);
// Keeps what lies before the body's middle and within an oval.
Clay::Field FrontOval(Vec2 middle, Vec2 halves);
