#include "tools/art/caster/Caster.h"

#include <algorithm>
#include <atomic>
#include <thread>

#include "tools/art/caster/Tree.h"

namespace {

const Vec3 toRight{0.7071068f, -0.7071068f, 0};
const Vec3 toTop{0.3535534f, 0.3535534f, 0.8660254f};
const Vec3 intoPicture{0.6123724f, 0.6123724f, -0.5f};
const Vec3 toSun = Unit({-0.60f, 0.06f, 0.80f});
const Vec3 toGlow = Unit({-0.1f, -0.9f, 0.35f});

// Light adds up in linear colours; pictures keep them as the screen wants them.
float ToLinear(float c) { return c <= 0.04045f ? c / 12.92f : std::pow((c + 0.055f) / 1.055f, 2.4f); }
float ToScreen(float c) {
    c = std::clamp(c, 0.0f, 1.0f);
    return c <= 0.0031308f ? 12.92f * c : 1.055f * std::pow(c, 1 / 2.4f) - 0.055f;
}
Vec3 Linear(unsigned rgb) {
    const Pixel c = Colour(rgb);
    return {ToLinear(c.r), ToLinear(c.g), ToLinear(c.b)};
}

// Bright colours approach white slowly instead of burning out.
float RollOff(float v) { return v < 0.72f ? v : 0.72f + 0.28f * (1 - std::exp(-(v - 0.72f) / 0.28f)); }

uint32_t Scramble(uint32_t n) {
    n = (n ^ n >> 16) * 0x7feb352dU;
    n = (n ^ n >> 15) * 0x846ca68bU;
    return n ^ n >> 16;
}

// Evenly spread points that begin anew at each pixel: little noise from few rays, and the same
// picture on every build. Each use has a row of its own: a row shared by turns would have gaps.
class Dice {
public:
    enum Use { Place, Sun, Sky };

    Dice(int x, int y) {
        uint32_t seed = uint32_t(x) * 4099 + uint32_t(y) * 65537 + 1;
        for (Row& row : m_rows) row = {seed = Scramble(seed + 1), seed = Scramble(seed + 1)};
    }
    Vec2 Next(Use use) {
        Row& row = m_rows[use];
        row.x += 3242174889U;  // steps of the plastic number: any first n points fill the square
        row.y += 2447445414U;
        return {float(row.x >> 8) / 16777216.0f, float(row.y >> 8) / 16777216.0f};
    }

private:
    struct Row {
        uint32_t x, y;
    };
    Row m_rows[3];
};

struct Sample {
    Vec3 colour{};
    float alpha = 0;
    bool isModel = false;
    Vec3 light{};
    float lit = 0;  // how much of the light covers what is there by day
};

class Caster {
public:
    Caster(const Model& model, const View& view) : m_view(view), m_triangles(model.Triangles()), m_tree(m_triangles) {
        for (const Triangle& triangle : m_triangles) m_colours.push_back(Linear(triangle.paint.colour));
    }

    void DrawRow(int y, Shot& shot) const {
        for (int x = 0; x < m_view.width; x++) DrawPixel(x, y, shot);
    }

private:
    void DrawPixel(int x, int y, Shot& shot) const {
        Dice dice(x, y);
        Vec3 colour, light;
        float alpha = 0, cover = 0, lit = 0;
        const int side = m_view.samples;
        for (int i = 0; i < side * side; i++) {
            const Vec2 jitter = dice.Next(Dice::Place);
            const Sample s = Trace(x + (i % side + jitter.x) / side, y + (i / side + jitter.y) / side, dice);
            colour = colour + s.colour * s.alpha;
            alpha += s.alpha;
            cover += s.isModel;
            light = light + s.light * s.lit;
            lit += s.lit;
        }
        const float share = 1.0f / (side * side);
        const auto pixel = [&](Vec3 sum, float weight) {
            const Vec3 mean = sum * (1 / weight);
            return Pixel{ToScreen(mean.x), ToScreen(mean.y), ToScreen(mean.z), 1} * (weight * share);
        };
        if (alpha > 0) {
            const Vec3 mean = colour * (1 / alpha);
            shot.day.At(x, y) = pixel(Vec3{RollOff(mean.x), RollOff(mean.y), RollOff(mean.z)} * alpha, alpha);
        }
        if (lit > 0) shot.lights.At(x, y) = pixel(light, lit);
        shot.mask.At(x, y) = Pixel{1, 1, 1, 1} * (cover * share);
    }

    Sample Trace(float x, float y, Dice& dice) const {
        const float unit = m_view.scale * 1.4142136f;  // pixels for one unit across the picture
        const Vec3 from = Vec3{5, 5, 0} + toRight * ((x - m_view.middle.x) / unit) +
                          toTop * ((m_view.middle.y - y) / unit) - intoPicture * 60;
        const Tree::Hit hit = m_tree.Nearest(from, intoPicture, 1000);
        if (hit.triangle < 0) return m_view.hasGround ? Ground(from, dice) : Sample{};
        return Surface(from + intoPicture * hit.distance, hit, dice);
    }

    float SunAt(Vec3 point, Vec3 normal, Dice& dice) const {
        const Vec2 a = dice.Next(Dice::Sun);
        const Vec3 shaken = Unit(toSun + Vec3{a.x - 0.5f, a.y - 0.5f, 0} * 0.1f);
        return Dot(normal, shaken) > 0 && !m_tree.IsBlocked(point, shaken, 100) ? 1.0f : 0.0f;
    }

    // How much of the sky is seen: corners and the feet of walls are dark.
    float OpennessAt(Vec3 point, Vec3 normal, Dice& dice) const {
        constexpr float reach = 3;
        const Vec3 side = Unit(std::fabs(normal.x) > 0.5f ? Cross({0, 1, 0}, normal) : Cross({1, 0, 0}, normal));
        const Vec3 other = Cross(normal, side);
        float openness = 0;
        for (int i = 0; i < 2; i++) {
            const Vec2 a = dice.Next(Dice::Sky);
            const float angle = a.x * tau, radius = std::sqrt(a.y);
            const Vec3 ray =
                side * (std::cos(angle) * radius) + other * (std::sin(angle) * radius) + normal * std::sqrt(1 - a.y);
            const bool meetsGround = m_view.hasGround && point.z + ray.z * reach < 0;
            if (!meetsGround && !m_tree.IsBlocked(point, ray, reach)) openness += 0.5f;
        }
        return openness;
    }

    struct Exposure {
        float sun, openness;
    };

    Sample Ground(Vec3 from, Dice& dice) const {
        const Vec3 point = from + intoPicture * (from.z / -intoPicture.z);
        const float toEdge = m_view.groundReach - std::max(std::fabs(point.x - 5), std::fabs(point.y - 5)) - 0.3f;
        if (toEdge <= 0) return {};
        const Vec3 above = point + Vec3{0, 0, 0.01f};
        const float light = 0.55f * SunAt(above, {0, 0, 1}, dice) + 0.45f * OpennessAt(above, {0, 0, 1}, dice);
        static const Vec3 shadow = Linear(0x23304F);
        return {shadow, 0.62f * (1 - light) * std::min(1.0f, toEdge / 0.8f)};
    }

    Sample Surface(Vec3 point, const Tree::Hit& hit, Dice& dice) const {
        const Triangle& t = m_triangles[hit.triangle];
        Vec3 normal = Unit(t.normalA * (1 - hit.u - hit.v) + t.normalB * hit.u + t.normalC * hit.v);
        Vec3 flat = Unit(Cross(t.b - t.a, t.c - t.a));
        if (Dot(flat, intoPicture) > 0) flat = flat * -1;
        if (Dot(normal, flat) < 0) normal = normal * -1;

        const Vec3 above = point + flat * 0.01f;
        const float sun = SunAt(above, normal, dice), openness = OpennessAt(above, normal, dice);
        const Vec3 light =
            Vec3{1, 0.93f, 0.80f} * (0.92f * std::max(0.0f, Dot(normal, toSun)) * sun) +
            Vec3{0.62f, 0.72f, 0.95f} * ((0.34f + 0.18f * normal.z) * (0.35f + 0.65f * openness)) +
            Vec3{1, 0.86f, 0.78f} * (0.17f * std::max(0.0f, Dot(normal, toGlow)) * (0.4f + 0.6f * openness));

        Sample sample{m_colours[hit.triangle] * light * 1.28f, 1, true};
        Finishing(sample, t, hit.triangle, point, normal, {sun, openness});
        return sample;
    }

    void Finishing(Sample& sample, const Triangle& t, int index, Vec3 point, Vec3 normal, Exposure exposed) const {
        const auto [sun, openness] = exposed;
        if (t.paint.courses > 0) {
            const float row = point.z / t.paint.courses;
            if (row - std::floor(row) < 0.2f) sample.colour = sample.colour * 0.76f;
        }
        switch (t.paint.finish) {
            case Finish::Matte: Flood(sample, point, openness); break;
            case Finish::Glass: {
                const float wave = 0.5f + 0.5f * std::sin(point.z * 1.3f + (point.x - point.y) * 0.9f);
                const float mirror = (normal.x < -0.5f ? 0.32f : 0.16f) + 0.18f * wave * wave;
                static const Vec3 sky = Linear(0xBFE6F5);
                sample.colour = sample.colour * (1 - mirror) + sky * (mirror * 0.8f);
                LightPane(sample, t.pane);
                if (sample.lit == 0) Flood(sample, point, openness);
                break;
            }
            case Finish::Metal: {
                const float shine = std::pow(std::max(0.0f, Dot(normal, Unit(toSun - intoPicture))), 24.0f);
                sample.colour = sample.colour * 1.12f + Vec3{1, 0.9f, 0.6f} * (0.55f * shine * sun);
                Flood(sample, point, openness);
                break;
            }
            case Finish::Lamp:
                sample.colour = sample.light = m_colours[index];
                sample.lit = 1;
                break;
        }
    }

    void LightPane(Sample& sample, int pane) const {
        const uint32_t chance = Scramble(uint32_t(pane) * 2654435761U + 11);
        if (float(chance % 100) >= 100 * m_view.night.panes) return;
        sample.light = Linear(m_view.night.warmth) * (0.8f + 0.2f * float(chance / 100 % 100) / 99);
        sample.lit = 1;
    }

    // Floodlights stand on the ground around the house.
    void Flood(Sample& sample, Vec3 point, float openness) const {
        if (m_view.night.flood <= 0) return;
        const float fall = 0.65f + 0.35f * std::exp(-std::max(0.0f, point.z) / 5);
        sample.light = sample.colour * Linear(m_view.night.floodlight) * (0.9f + 0.4f * openness);
        sample.lit = m_view.night.flood * fall;
    }

    const View& m_view;
    const std::vector<Triangle>& m_triangles;
    Tree m_tree;
    std::vector<Vec3> m_colours;
};

}  // namespace

Shot TakePicture(const Model& model, const View& view) {
    const Picture empty(view.width, view.height);
    Shot shot{empty, empty, empty};
    const Caster caster(model, view);
    std::atomic<int> nextRow = 0;
    const auto work = [&] {
        for (int y = nextRow++; y < view.height; y = nextRow++) caster.DrawRow(y, shot);
    };
    std::vector<std::jthread> helpers;
    for (unsigned i = 1; i < std::thread::hardware_concurrency(); i++) helpers.emplace_back(work);
    work();
    helpers.clear();  // waits for all of them
    return shot;
}

Frame FacingCamera(float turn, float tilt) {
    const Frame camera{{5, 5, 0}, toRight, intoPicture, toTop};
    const float angle = tilt / 360 * tau, c = std::cos(angle), s = std::sin(angle);
    const Frame tilted{{}, {1, 0, 0}, {0, c, s}, {0, -s, c}};
    return Turned(turn, {}).Within(tilted).Within(camera);
}
