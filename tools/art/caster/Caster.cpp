#include "tools/art/caster/Caster.h"

#include <algorithm>
#include <atomic>
#include <functional>
#include <numeric>
#include <thread>

#include "tools/art/caster/Bvh.h"

namespace {

const Vec3 toRight{0.7071068f, -0.7071068f, 0};
const Vec3 toTop{0.3535534f, 0.3535534f, 0.8660254f};
const Vec3 intoPicture{0.6123724f, 0.6123724f, -0.5f};
const Vec3 toSun = Unit({-0.60f, 0.06f, 0.80f});
const Vec3 toGlow = Unit({-0.1f, -0.9f, 0.35f});

// Light is added in linear colours; pictures are stored in sRGB.
float ToLinear(float c) { return c <= 0.04045f ? c / 12.92f : std::pow((c + 0.055f) / 1.055f, 2.4f); }
float ToSrgb(float c) {
    c = std::clamp(c, 0.0f, 1.0f);
    return c <= 0.0031308f ? 12.92f * c : 1.055f * std::pow(c, 1 / 2.4f) - 0.055f;
}
Vec3 Linear(unsigned rgb) {
    const Pixel c = Colour(rgb);
    return {ToLinear(c.r), ToLinear(c.g), ToLinear(c.b)};
}

// Bright colours approach white gradually instead of clipping.
float ToneMap(float v) { return v < 0.72f ? v : 0.72f + 0.28f * (1 - std::exp(-(v - 0.72f) / 0.28f)); }

uint32_t Hash(uint32_t n) {
    n = (n ^ n >> 16) * 0x7feb352dU;
    n = (n ^ n >> 15) * 0x846ca68bU;
    return n ^ n >> 16;
}

// A low-discrepancy sequence per pixel: little noise with few rays, and the same picture in every build. Each use has
// its own sequence, because sharing one would leave gaps.
class Sampler {
public:
    enum Use { Place, Sun, Sky };

    Sampler() = default;
    Sampler(int x, int y) {
        uint32_t seed = uint32_t(x) * 4099 + uint32_t(y) * 65537 + 1;
        for (Row& row : m_rows) row = {seed = Hash(seed + 1), seed = Hash(seed + 1)};
        // All pixels sample similar directions of the sky, because neighbouring rays that are almost parallel are
        // faster to trace.
        m_rows[Sky].x /= 4;
        m_rows[Sky].y /= 4;
    }
    Vec2 Next(Use use) {
        Row& row = m_rows[use];
        row.x += 3242174889U;  // powers of the plastic number: any first n points cover the square evenly
        row.y += 2447445414U;
        return {float(row.x >> 8) / 16777216.0f, float(row.y >> 8) / 16777216.0f};
    }

private:
    struct Row {
        uint32_t x, y;
    };
    Row m_rows[3]{};
};

// The result of a camera ray: a point on the model, on the ground, or nothing.
struct SurfacePoint {
    Vec3 point{}, above{};  // `above` is moved away from the surface, to avoid self-shadowing
    Vec3 normal{};
    int triangle = -1;
    float shadow = 0;  // on the ground: maximum darkness
    float sun = 0, openness = 0;

    bool IsThere() const { return triangle >= 0 || shadow > 0; }
};

struct Sample {
    Vec3 colour{};
    float alpha = 0;
    bool isModel = false, isGround = false;
    Vec3 light{};
    float lit = 0;  // opacity of the light over the daytime picture

    bool IsLike(const Sample& other) const {
        constexpr float VISIBLE_DIFFERENCE = 0.01f;
        if (isGround) return false;  // even the faintest shadow matters, because it determines the size of the picture
        return isModel == other.isModel && std::fabs(alpha - other.alpha) < VISIBLE_DIFFERENCE &&
               std::fabs(lit - other.lit) < VISIBLE_DIFFERENCE && Length(colour - other.colour) < VISIBLE_DIFFERENCE &&
               Length(light - other.light) < VISIBLE_DIFFERENCE;
    }
};

// Accumulates the samples of one pixel.
class Sum {
public:
    void Add(const Sample& sample) {
        if (m_count++ == 0) m_first = sample;
        m_isUniform = m_isUniform && sample.IsLike(m_first);
        m_colour = m_colour + sample.colour * sample.alpha;
        m_light = m_light + sample.light * sample.lit;
        m_alpha += sample.alpha;
        m_lit += sample.lit;
        m_cover += sample.isModel;
    }
    bool IsUniform() const { return m_isUniform; }  // all samples are alike

    void Draw(int x, int y, RenderResult& result) const {
        const float share = 1.0f / float(m_count);
        const auto pixel = [&](Vec3 sum, float weight) {
            const Vec3 mean = sum * (1 / weight);
            return Pixel{ToSrgb(mean.x), ToSrgb(mean.y), ToSrgb(mean.z), 1} * (weight * share);
        };
        if (m_alpha > 0) {
            const Vec3 mean = m_colour * (1 / m_alpha);
            result.day.At(x, y) = pixel(Vec3{ToneMap(mean.x), ToneMap(mean.y), ToneMap(mean.z)} * m_alpha, m_alpha);
        }
        if (m_lit > 0) result.lights.At(x, y) = pixel(m_light, m_lit);
        result.mask.At(x, y) = Pixel{1, 1, 1, 1} * (m_cover * share);
    }

private:
    Sample m_first;
    bool m_isUniform = true;
    int m_count = 0;
    Vec3 m_colour, m_light;
    float m_alpha = 0, m_lit = 0, m_cover = 0;
};

// Avoids z-fighting: moves each layer slightly closer to the camera than the previous one. The offset wraps around
// after some layers, because only adjacent layers overlap.
std::vector<Triangle> OffsetLayers(std::vector<Triangle> triangles) {
    constexpr float LAYER_OFFSET = 0.00015f;
    constexpr int LAYER_PERIOD = 64;
    for (Triangle& triangle : triangles) {
        const Vec3 nearer = intoPicture * (-LAYER_OFFSET * float(triangle.layer % LAYER_PERIOD));
        for (Vec3* corner : {&triangle.a, &triangle.b, &triangle.c}) *corner = *corner + nearer;
    }
    return triangles;
}

// The order in which the samples of a pixel are taken. If possible, the first few share no row or column, so that they
// don't miss thin objects.
constexpr int EARLY_SAMPLES = 4;
std::vector<int> OrderOfSamples(int side) {
    const auto isEarly = [side](int place) {
        constexpr int columns[EARLY_SAMPLES] = {1, 3, 0, 2};
        const auto spread = [side](int i) { return (2 * i + 1) * side / (2 * EARLY_SAMPLES); };
        for (int row = 0; row < EARLY_SAMPLES; row++)
            if (place == spread(row) * side + spread(columns[row])) return true;
        return false;
    };
    std::vector<int> order(size_t(side) * side);
    std::iota(order.begin(), order.end(), 0);
    std::stable_partition(order.begin(), order.end(), isEarly);
    return order;
}

// Pixels are rendered in squares, whose rays are traced together.
constexpr int BLOCK_SIDE = 4, BLOCK_PIXELS = BLOCK_SIDE * BLOCK_SIDE;
static_assert(BLOCK_PIXELS == Bvh::PACKET_SIZE);
template <class T>
using PerPixel = std::array<T, BLOCK_PIXELS>;

class Caster {
public:
    Caster(const Model& model, const View& view)
        : m_view(view),
          m_triangles(model.Triangles()),
          m_bvh(OffsetLayers(m_triangles)),
          m_order(OrderOfSamples(view.samples)) {
        for (const Triangle& triangle : m_triangles) m_colours.push_back(Linear(triangle.paint.colour));
    }

    void RenderPixels(int left, int top, RenderResult& result) const {
        PerPixel<Sampler> samplers;
        PerPixel<Sum> sums;
        for (int i = 0; i < BLOCK_PIXELS; i++) samplers[i] = {left + i % BLOCK_SIDE, top + i / BLOCK_SIDE};
        for (size_t taken = 0; taken < m_order.size(); taken++) {
            // If the first samples of every pixel are alike, skip the others.
            if (taken == EARLY_SAMPLES && std::all_of(sums.begin(), sums.end(), std::mem_fn(&Sum::IsUniform))) break;
            TakeSamples(left, top, m_order[taken], samplers, sums);
        }
        for (int i = 0; i < BLOCK_PIXELS; i++) {
            const int x = left + i % BLOCK_SIDE, y = top + i / BLOCK_SIDE;
            if (x < m_view.width && y < m_view.height) sums[i].Draw(x, y, result);
        }
    }

private:
    // Takes one sample of each pixel, all at the same position within the pixel.
    void TakeSamples(int left, int top, int place, PerPixel<Sampler>& samplers, PerPixel<Sum>& sums) const {
        const float unit = m_view.scale * 1.4142136f;  // pixels per unit across the picture
        const int side = m_view.samples;
        Bvh::Rays rays;
        for (int i = 0; i < BLOCK_PIXELS; i++) {
            const Vec2 jitter = samplers[i].Next(Sampler::Place);
            const float x = left + i % BLOCK_SIDE + (place % side + jitter.x) / side;
            const float y = top + i / BLOCK_SIDE + (place / side + jitter.y) / side;
            const Vec3 from = Vec3{5, 5, 0} + toRight * ((x - m_view.middle.x) / unit) +
                              toTop * ((m_view.middle.y - y) / unit) - intoPicture * 60;
            rays[i] = {from, intoPicture, 1000};
        }
        const PerPixel<Bvh::Hit> hits = m_bvh.Nearest(rays);
        PerPixel<SurfacePoint> surfaces;
        for (int i = 0; i < BLOCK_PIXELS; i++) {
            if (hits[i].triangle >= 0)
                surfaces[i] = OnModel(rays[i].from, hits[i]);
            else if (m_view.hasGround)
                surfaces[i] = OnGround(rays[i].from);
        }
        if (std::any_of(surfaces.begin(), surfaces.end(), std::mem_fn(&SurfacePoint::IsThere)))
            TraceLight(surfaces, samplers);
        for (int i = 0; i < BLOCK_PIXELS; i++)
            sums[i].Add(surfaces[i].triangle >= 0 ? Surface(surfaces[i]) : Ground(surfaces[i]));
    }

    SurfacePoint OnModel(Vec3 from, const Bvh::Hit& hit) const {
        const Triangle& t = m_triangles[hit.triangle];
        Vec3 normal = Unit(t.normalA * (1 - hit.u - hit.v) + t.normalB * hit.u + t.normalC * hit.v);
        Vec3 flat = Unit(Cross(t.b - t.a, t.c - t.a));
        if (Dot(flat, intoPicture) > 0) flat = flat * -1;
        if (Dot(normal, flat) < 0) normal = normal * -1;
        const Vec3 point = from + intoPicture * hit.distance;
        return {.point = point, .above = point + flat * 0.01f, .normal = normal, .triangle = hit.triangle};
    }

    SurfacePoint OnGround(Vec3 from) const {
        const Vec3 point = from + intoPicture * (from.z / -intoPicture.z);
        const float toEdge = m_view.groundReach - std::max(std::fabs(point.x - 5), std::fabs(point.y - 5)) - 0.3f;
        return {.point = point,
                .above = point + Vec3{0, 0, 0.01f},
                .normal = {0, 0, 1},
                .shadow = 0.62f * std::clamp(toEdge / 0.8f, 0.0f, 1.0f)};
    }

    // Samples how much of the sun and sky is visible, for shadows and ambient occlusion.
    void TraceLight(PerPixel<SurfacePoint>& surfaces, PerPixel<Sampler>& samplers) const {
        const std::bitset<BLOCK_PIXELS> sunny = FindUnblocked(surfaces, samplers, SampleSun, 100);
        for (int i = 0; i < BLOCK_PIXELS; i++) surfaces[i].sun = sunny[i];
        for (int look = 0; look < 2; look++) {
            const std::bitset<BLOCK_PIXELS> open = FindUnblocked(surfaces, samplers, SampleSky, 3);
            for (int i = 0; i < BLOCK_PIXELS; i++) surfaces[i].openness += 0.5f * float(open[i]);
        }
    }

    std::bitset<BLOCK_PIXELS> FindUnblocked(const PerPixel<SurfacePoint>& surfaces, PerPixel<Sampler>& samplers,
                                            Vec3 (*direction)(Vec3 normal, Sampler& sampler), float reach) const {
        Bvh::Rays rays;
        for (int i = 0; i < BLOCK_PIXELS; i++) {
            const SurfacePoint& surface = surfaces[i];
            if (!surface.IsThere()) continue;
            const Vec3 to = direction(surface.normal, samplers[i]);
            const bool meetsGround = m_view.hasGround && surface.above.z + to.z * reach < 0;
            if (Dot(surface.normal, to) > 0 && !meetsGround) rays[i] = {surface.above, to, reach};
        }
        std::bitset<BLOCK_PIXELS> open = ~m_bvh.FindBlocked(rays);
        for (int i = 0; i < BLOCK_PIXELS; i++) open[i] = open[i] && rays[i].reach > 0;
        return open;
    }

    static Vec3 SampleSun(Vec3, Sampler& sampler) {
        const Vec2 a = sampler.Next(Sampler::Sun);
        return Unit(toSun + Vec3{a.x - 0.5f, a.y - 0.5f, 0} * 0.1f);
    }

    static Vec3 SampleSky(Vec3 normal, Sampler& sampler) {
        const Vec3 side = Unit(std::fabs(normal.x) > 0.5f ? Cross({0, 1, 0}, normal) : Cross({1, 0, 0}, normal));
        const Vec3 other = Cross(normal, side);
        const Vec2 a = sampler.Next(Sampler::Sky);
        const float angle = a.x * tau, radius = std::sqrt(a.y);
        return side * (std::cos(angle) * radius) + other * (std::sin(angle) * radius) + normal * std::sqrt(1 - a.y);
    }

    static Sample Ground(const SurfacePoint& surface) {
        static const Vec3 shadow = Linear(0x23304F);
        const float alpha = surface.shadow * (1 - 0.55f * surface.sun - 0.45f * surface.openness);
        return {.colour = shadow, .alpha = alpha, .isGround = surface.shadow > 0};
    }

    Sample Surface(const SurfacePoint& surface) const {
        const Vec3 normal = surface.normal;
        const Vec3 light =
            Vec3{1, 0.93f, 0.80f} * (0.92f * std::max(0.0f, Dot(normal, toSun)) * surface.sun) +
            Vec3{0.62f, 0.72f, 0.95f} * ((0.34f + 0.18f * normal.z) * (0.35f + 0.65f * surface.openness)) +
            Vec3{1, 0.86f, 0.78f} * (0.17f * std::max(0.0f, Dot(normal, toGlow)) * (0.4f + 0.6f * surface.openness));

        Sample sample{m_colours[surface.triangle] * light * 1.28f, 1, true};
        ApplyFinish(sample, surface);
        return sample;
    }

    void ApplyFinish(Sample& sample, const SurfacePoint& surface) const {
        const Triangle& t = m_triangles[surface.triangle];
        const Vec3 point = surface.point, normal = surface.normal;
        if (t.paint.courses > 0) {
            const float row = point.z / t.paint.courses;
            if (row - std::floor(row) < 0.2f) sample.colour = sample.colour * 0.76f;
        }
        switch (t.paint.finish) {
            case Finish::Matte: AddFloodlight(sample, surface); break;
            case Finish::Glass: {
                const float wave = 0.5f + 0.5f * std::sin(point.z * 1.3f + (point.x - point.y) * 0.9f);
                const float mirror = (normal.x < -0.5f ? 0.32f : 0.16f) + 0.18f * wave * wave;
                static const Vec3 sky = Linear(0xBFE6F5);
                sample.colour = sample.colour * (1 - mirror) + sky * (mirror * 0.8f);
                LightPane(sample, t.pane);
                if (sample.lit == 0) AddFloodlight(sample, surface);
                break;
            }
            case Finish::Metal: {
                const float shine = std::pow(std::max(0.0f, Dot(normal, Unit(toSun - intoPicture))), 24.0f);
                sample.colour = sample.colour * 1.12f + Vec3{1, 0.9f, 0.6f} * (0.55f * shine * surface.sun);
                AddFloodlight(sample, surface);
                break;
            }
            case Finish::Lamp:
                sample.colour = sample.light = m_colours[surface.triangle];
                sample.lit = 1;
                break;
        }
    }

    void LightPane(Sample& sample, int pane) const {
        const uint32_t chance = Hash(uint32_t(pane) * 2654435761U + 11);
        if (float(chance % 100) >= 100 * m_view.night.panes) return;
        sample.light = Linear(m_view.night.warmth) * (0.8f + 0.2f * float(chance / 100 % 100) / 99);
        sample.lit = 1;
    }

    // Floodlights are on the ground around the building.
    void AddFloodlight(Sample& sample, const SurfacePoint& surface) const {
        if (m_view.night.flood <= 0) return;
        const float fall = 0.65f + 0.35f * std::exp(-std::max(0.0f, surface.point.z) / 5);
        sample.light = sample.colour * Linear(m_view.night.floodlight) * (0.9f + 0.4f * surface.openness);
        sample.lit = m_view.night.flood * fall;
    }

    const View& m_view;
    const std::vector<Triangle>& m_triangles;
    Bvh m_bvh;
    std::vector<int> m_order;
    std::vector<Vec3> m_colours;
};

}  // namespace

RenderResult Render(const Model& model, const View& view) {
    const Picture empty(view.width, view.height);
    RenderResult result{empty, empty, empty};
    const Caster caster(model, view);
    std::atomic<int> nextRow = 0;
    const auto work = [&] {
        for (int y = nextRow.fetch_add(BLOCK_SIDE); y < view.height; y = nextRow.fetch_add(BLOCK_SIDE))
            for (int x = 0; x < view.width; x += BLOCK_SIDE) caster.RenderPixels(x, y, result);
    };
    std::vector<std::jthread> helpers;
    for (unsigned i = 1; i < std::thread::hardware_concurrency(); i++) helpers.emplace_back(work);
    work();
    helpers.clear();  // joins the threads
    return result;
}

Frame FacingCamera(float turn, float tilt) {
    const Frame camera{{5, 5, 0}, toRight, intoPicture, toTop};
    const float angle = tilt / 360 * tau, c = std::cos(angle), s = std::sin(angle);
    const Frame tilted{{}, {1, 0, 0}, {0, c, s}, {0, -s, c}};
    return Turned(turn, {}).Within(tilted).Within(camera);
}
