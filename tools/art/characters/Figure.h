#pragma once

#include "tools/art/kit/SdfShape.h"

// Shared parts of all characters: toy proportions, bead eyes, and a head that looks up at the camera. x points to the
// right of the picture, y away from the viewer, z up. The origin is between the feet; the top of a bare head is at a
// height of about 10.

// Parts that move or shine separately, as bit flags.
enum Part : unsigned { HEAD = 1, OPEN_EYES = 2, CLOSED_EYES = 4, GLOW = 8 };

// A model that stores the part of each triangle.
class Body : public Model {
public:
    // Adds the triangles of `build` to this part.
    void AddPart(Part part, const std::function<void()>& build);
    bool IsInPart(Part part, size_t triangle) const { return triangle < m_parts.size() && m_parts[triangle] & part; }

private:
    std::vector<unsigned> m_parts;  // for each triangle
};

// The section of the figure shown in its icons, and their background colour.
struct Bust {
    float width, middle;  // width of the section, and height of its centre
    unsigned background;
};

struct Figure {
    void (*build)(Body&, int clothes);  // clothes: 1 or 2
    Vec3 neck;                          // pivot of the swaying head
    Bust bust;
    float turn = -14;  // degrees; slightly towards the light
};
extern const Figure figure;  // defined by each character's source, which is compiled into its own program

// --- the head

// A frame that is tilted backwards and leans to the left, in degrees.
Frame Tilted(Vec3 origin, float back, float lean);
// Adds the parts of `build` as the head, tilted up to the camera.
void Head(Body& m, Vec3 neck, float back, float lean, const std::function<void()>& build);

// An egg-shaped head with facial features.
struct Skull {
    Vec3 middle, halfSize;

    Vec3 At(float right, float up, float out = 0) const;  // angles in degrees from the front
    Skull Wider(Vec3 by) const { return {middle, halfSize + by}; }
};

struct EyeOptions {
    float apart = 27, up = 4, size = 0.4f;
    bool hasLashes = false;
};
void Eyes(Body& m, const Skull& skull, const EyeOptions& options);
void Cheeks(Body& m, const Skull& skull, Paint paint, float apart, float up);
void Smile(Body& m, Vec3 middle, float width, Paint paint = {0x4A2F2C});  // below the nose
void Teeth(Body& m, Vec3 middle, Vec3 size, float apart);                 // two of them

// --- the body

struct Proportions {
    Vec3 torso{1.75f, 1.5f, 1.95f};
    float torsoHeight = 2.65f;  // height of the torso's middle
    float legs = 0.62f;
    Vec3 foot{0.72f, 1.0f, 0.42f};
    float apart = 0.95f;
};
SdfShape Torso(const Proportions& proportions);
void Legs(Body& m, const Proportions& proportions, Paint leg, Paint shoe);

struct Sleeve {
    Paint cloth, hand;
    float radius = 0.47f;
};
void Arm(Body& m, Vec3 shoulder, Vec3 elbow, Vec3 hand, const Sleeve& sleeve);

// --- small things

inline constexpr Paint white{0xFFFFFF}, red{0xE0402F}, yellow{0xF6C945}, gold = Metal(0xF2BE3A), ink{0x2A2230};
inline constexpr float sides[] = {-1, 1};

// Flat shapes are attached to this wall, which faces the viewer; `forward` moves it closer.
void Shape(Body& m, const Model::Outline& outline, Paint paint, float forward = 0, float thickness = 0.2f);
void Shine(Body& m, Vec3 at, float radius);                     // a white highlight
void Flower(Body& m, Vec3 middle, float radius, Paint petals);  // five petals that face the viewer
void Goggles(Body& m, Vec3 middle, float apart, float radius, Paint ring, Paint glass);
// Keeps the part in front of the body's centre that lies within an ellipse.
SdfShape::Field FrontOval(Vec2 middle, Vec2 halves);
