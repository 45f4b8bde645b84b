#include "tools/art/world/Vehicles.h"

#include "tools/art/caster/Caster.h"
#include "tools/art/kit/Outlines.h"

namespace {

constexpr Paint white{0xFBF7EF}, red{0xF0523F}, navy{0x3B5F9C}, wood{0xE3B87C}, darkWood{0xA8703F};
constexpr Paint gold{0xFFCB3D}, green{0x4CC26B}, blue{0x5B8DEF}, dark{0x46536E};

// Flat parts are attached to this wall and raised towards the camera; x points right, y to the bow.
const Wall ground{{-1, 0, 0}, {1, 0, 0}, 1};

void Shape(Model& m, const Model::Outline& outline, float from, float height, Paint top, Paint sides,
           float bevel = 0.15f) {
    m.Within(Moved({0, -from, 0}), [&] { m.Plate(ground, outline, height, bevel, top, sides); });
}

Model::Outline Box(float x, float y, float width, float length) {
    return {{x - width / 2, y - length / 2},
            {x + width / 2, y - length / 2},
            {x + width / 2, y + length / 2},
            {x - width / 2, y + length / 2}};
}

// Round at the stern, pointed at the bow.
Model::Outline Hull(float width, float length, float bow = 0.36f) {
    Model::Outline hull;
    const float half = width / 2, end = length / 2;
    for (int i = 0; i <= 8; i++) {
        const float angle = tau / 2 + tau / 2 * i / 8;
        hull.push_back({half * std::cos(angle) * 0.92f, -end + half * 0.6f + half * 0.6f * std::sin(angle)});
    }
    for (int i = 0; i <= 8; i++) {
        const float t = i / 8.0f;
        hull.push_back({half * std::sqrt(1 - t * t), end - length * bow * (1 - t)});
    }
    for (int i = 7; i >= 0; i--) {
        const float t = i / 8.0f;
        hull.push_back({-half * std::sqrt(1 - t * t), end - length * bow * (1 - t)});
    }
    return hull;
}

void Liner(Model& m) {
    Shape(m, Hull(3.4f, 9.6f), 0, 0.9f, wood, navy);
    Shape(m, Hull(2.6f, 6.6f, 0.25f), 0.9f, 0.7f, white, white);
    Shape(m, Hull(1.9f, 4.8f, 0.25f), 1.6f, 0.6f, white, white);
    for (const float y : {-1.2f, 0.7f}) Shape(m, Circle(0.55f, 20, {0, y}), 2.2f, 1.0f, dark, red, 0.1f);
}

void Freighter(Model& m) {
    Shape(m, Hull(3.5f, 9.6f, 0.24f), 0, 0.9f, {0xC9D2DC}, red);
    const Paint loads[] = {blue, gold, green, {0xF2883B}, red, white};
    for (int i = 0; i < 8; i++) {
        const float x = i % 2 ? 0.68f : -0.68f, y = -1.6f + float(i / 2) * 1.35f;
        Shape(m, Box(x, y, 1.22f, 1.2f), 0.9f, i % 3 ? 0.9f : 0.6f, loads[(i * 5 + 1) % 6], loads[(i * 5 + 1) % 6],
              0.08f);
    }
    Shape(m, Box(0, -3.4f, 2.6f, 1.3f), 0.9f, 1.6f, white, white);
    Shape(m, Box(0, -3.6f, 0.8f, 0.6f), 2.5f, 0.5f, dark, gold, 0.1f);
}

void Sailboat(Model& m) {
    Shape(m, Hull(2.7f, 7.0f, 0.5f), 0, 0.7f, wood, darkWood);
    Shape(m, Hull(1.5f, 2.6f, 0.4f), 0.7f, 0.2f, white, white, 0.08f);
    // The sails, blown out to one side.
    Shape(m, {{0, -2.6f}, {1.7f, -1.5f}, {1.9f, -0.5f}, {0.15f, 1.2f}}, 1.2f, 0.3f, white, white, 0.1f);
    Shape(m, {{0.1f, 1.5f}, {1.3f, 1.3f}, {0.1f, 3.4f}}, 1.2f, 0.3f, red, red, 0.1f);
}

}  // namespace

void Plane(Model& m, Paint accent) {
    const float x[] = {0.5f, 4.8f, 4.8f, 0.5f};
    for (const float side : {1.0f, -1.0f}) {
        Model::Outline wing{{side * x[0], 1.4f}, {side * x[1], -1.0f}, {side * x[2], -1.9f}, {side * x[3], -0.9f}};
        Model::Outline tip{
            {side * 4.0f, -0.52f}, {side * 4.95f, -1.05f}, {side * 4.95f, -1.98f}, {side * 4.0f, -1.73f}};
        Model::Outline tail{{side * 0.2f, -3.1f}, {side * 2.0f, -4.2f}, {side * 2.0f, -4.8f}, {side * 0.2f, -4.4f}};
        if (side > 0) {  // counter-clockwise, as outlines must be
            for (Model::Outline* outline : {&wing, &tip, &tail}) std::reverse(outline->begin(), outline->end());
        }
        Shape(m, wing, 0.3f, 0.4f, white, white, 0.1f);
        Shape(m, tip, 0.32f, 0.45f, accent, accent, 0.1f);
        Shape(m, tail, 0.3f, 0.4f, accent, accent, 0.1f);
        Shape(m, Circle(0.42f, 16, {side * 2.1f, 0.75f}), 0, 0.9f, {0xC9D2DC}, {0xC9D2DC}, 0.1f);
    }
    Shape(m, Hull(1.7f, 9.6f, 0.2f), 0, 1.5f, white, white, 0.5f);
    Shape(m, Box(0, 3.65f, 0.95f, 0.5f), 1.4f, 0.2f, dark, dark, 0.05f);
    Shape(m, Box(0, -3.9f, 0.3f, 1.7f), 1.4f, 1.4f, accent, accent, 0.1f);
}

namespace {

void Buoy(Model& m) {
    Shape(m, Circle(2.2f, 28), 0, 0.5f, {0x9BE3DC}, {0x9BE3DC}, 0.2f);  // the ripple around it
    Shape(m, Circle(1.5f, 28), 0.5f, 0.8f, red, red, 0.3f);
    Shape(m, Circle(0.95f, 24), 1.3f, 0.7f, white, white, 0.2f);
    Shape(m, Circle(0.5f, 20), 2.0f, 0.8f, red, red, 0.2f);
}

constexpr int side = 88;

Picture Draw(const std::function<void(Model&)>& build) {
    Model model;
    model.Within(FacingCamera(), [&] { build(model); });
    return Render(model, {.width = side,
                          .height = side,
                          .middle = {side / 2, side / 2},
                          .scale = 5.4f,
                          .samples = 6,
                          .hasGround = false})
        .day;
}

}  // namespace

void AddVehicles(Atlas& atlas) {
    atlas.Add("liner", Draw(Liner));
    atlas.Add("freighter", Draw(Freighter));
    atlas.Add("sailboat", Draw(Sailboat));
    atlas.Add("buoy", Draw(Buoy));
    const Picture plane = Draw([](Model& m) { Plane(m, red); });
    atlas.Add("plane_a", plane);
    atlas.Add("plane_b", Draw([](Model& m) { Plane(m, blue); }));
    Picture shadow = plane;
    shadow.Tint({0, 0, 0, 0.4f});
    atlas.Add("plane_shadow", shadow.Blurred(1.5f));
}
