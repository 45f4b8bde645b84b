/*
 * Derives animation weights from a picture instead of from the mesh. EncodeParts paints each
 * triangle with its weights, the render of that model is spread by DilateColours, and the
 * constructor samples it at the grid's vertices. Project finds the pivots in the same view, so it
 * must agree with the renderer's camera. The constructor leaves `shadow`, `eyes` and `glow` at
 * zero; they have to be assigned before Write to appear in the file.
 */
#include "tools/art/characters/Rig.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <fstream>

namespace {

// The ground point (5, 5) lands on `view.middle`. The camera looks down at 30 degrees, so heights
// shrink to 0.866; y is subtracted because picture rows run downwards.
Vec2 Project(Vec3 point, const View& view) {
    const Vec3 o = point - Vec3{5, 5, 0};
    const float unit = view.scale * 1.4142136f;
    return {view.middle.x + (o.x - o.y) * 0.7071068f * unit,
            view.middle.y - ((o.x + o.y) * 0.3535534f + o.z * 0.8660254f) * unit};
}

// Encodes the parts as colours: red for the head, green for the hand, blue for the back.
Model EncodeParts(const Body& body, const Frame& standing) {
    // At most one weight is above zero: the head wins, then y decides between back and hand. In
    // front, x = -2.1 gives the hand (2.1 - 1.7) / 0.8 = 0.5; behind, x = 1.9 or -1.9 gives the
    // back 0.5.
    return body.Filtered([&](Triangle& t, size_t number) {
        if (body.IsInPart(CLOSED_EYES, number)) return false;
        const Vec3 o = (t.a + t.b + t.c) * (1 / 3.0f) - standing.origin;
        const float x = Dot(o, standing.x), y = Dot(o, standing.y);
        const bool isHead = body.IsInPart(HEAD, number), isBehind = y >= 0.45f;
        const float hand = isHead || isBehind ? 0 : std::clamp((-x - 1.7f) / 0.8f, 0.0f, 1.0f);
        const float back = isHead || !isBehind ? 0 : std::clamp((std::fabs(x) - 0.8f) / 2.2f, 0.0f, 1.0f);
        t.paint = Lamp(unsigned(isHead * 255) << 16 | unsigned(hand * 255) << 8 | unsigned(back * 255));
        return true;
    });
}

// Extends the parts beyond the outline, so that grid cells at the edge move with the nearest part.
Picture DilateColours(const Picture& parts) {
    Picture spread(parts.Width(), parts.Height());
    // The radii must ascend: a pixel keeps the first colour that reaches it, so wide blurs fill
    // only what is still empty.
    for (const float radius : {4.0f, 10.0f, 24.0f, 60.0f}) {
        const Picture blurred = parts.Blurred(radius);
        for (int y = 0; y < parts.Height(); y++)
            for (int x = 0; x < parts.Width(); x++) {
                // Dividing by alpha undoes the dilution by empty surroundings: red 0.25 at alpha
                // 0.25 becomes 1. It also sets alpha to 1, which marks the pixel as filled.
                const Pixel& p = blurred.At(x, y);
                if (spread.At(x, y).a == 0 && p.a > 0.01f) spread.At(x, y) = p * (1 / p.a);
            }
    }
    return spread;
}

}  // namespace

Rig::Rig(const Body& body, const Frame& standing, Vec3 neck, const View& view) {
    const Picture parts = DilateColours(Render(EncodeParts(body, standing), view).day);
    // Both ends are included, which gives 17 x 13 = 221 vertices.
    for (int row = 0; row <= ROWS; row++)
        for (int column = 0; column <= COLUMNS; column++) {
            // The last column would fall just outside the picture, at 560 of 560 pixels, hence the
            // limit.
            const int x = std::min(column * view.width / COLUMNS, view.width - 1);
            const int y = std::min(row * view.height / ROWS, view.height - 1);
            const Pixel& part = parts.At(x, y);
            head.push_back(part.r), hand.push_back(part.g), back.push_back(part.b);
        }
    const auto place = [&](Vec3 point) {
        const Vec2 at = Project(standing.TransformPoint(point), view);
        // One factor serves both axes, so the view needs the proportions of WIDTH x HEIGHT.
        const float size = float(WIDTH) / view.width;
        return Vec2{at.x * size, HEIGHT - at.y * size};
    };
    neckAt = place(neck + Vec3{0, 0, 0.3f});
    handAt = place({-1.5f, 0, 3.6f});
    backAt = place({0.8f, 1, 1.5f});
}

void Rig::Write(const std::string& path) const {
    const auto point = [](Vec2 p) { return fmt::format("[{:.1f}, {:.1f}]", p.x, p.y); };
    const auto place = [](const Place& p) {
        return fmt::format("[{:.1f}, {:.1f}, {:.1f}, {:.1f}]", p.x, p.y, p.width, p.height);
    };
    std::ofstream file(path);
    // Doubled braces print as single ones. The grid's size is not written, so a reader has to know
    // COLUMNS and ROWS.
    file << fmt::format("{{\"neck\": {}, \"hand\": {}, \"back\": {},\n", point(neckAt), point(handAt), point(backAt))
         << fmt::format("\"shadow\": {}, \"eyes\": {}, \"glow\": {},\n", place(shadow), place(eyes), place(glow))
         << fmt::format("\"ofHead\": [{:.2f}],\n\"ofHand\": [{:.2f}],\n\"ofBack\": [{:.2f}]}}\n", fmt::join(head, ", "),
                        fmt::join(hand, ", "), fmt::join(back, ", "));
}
