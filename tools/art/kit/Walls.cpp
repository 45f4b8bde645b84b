/*
 * Dresses walls with windows, glass, doors, awnings, signs, clocks and steps. Each piece is laid
 * out in the frame that OnWall sets up and then built from the basic solids, so a position is a
 * distance along the wall, a negative distance before it and a height. Where parts overlap, small
 * differences in depth decide which one is seen in front, so those numbers belong together.
 */
#include <algorithm>

#include "tools/art/kit/Model.h"
#include "tools/art/kit/Outlines.h"

namespace {

// The opening of a window around (u, z): counter-clockwise as seen from outside, starting at the lower left.
Model::Outline Opening(float u, float z, float width, float height, bool isArched) {
    Model::Outline outline{{u - width / 2, z}, {u + width / 2, z}};
    if (!isArched) {
        outline.push_back({u + width / 2, z + height});
        outline.push_back({u - width / 2, z + height});
        return outline;
    }
    // The half circle takes the upper width / 2 of the height: 2 wide and 3 high gives a radius of
    // 1, and the arch starts 2 above z. The height must be at least half the width.
    const float radius = width / 2, spring = z + height - radius;
    for (int i = 0; i <= 8; i++) {
        const float angle = i / 16.0f * tau;
        outline.push_back({u + radius * std::cos(angle), spring + radius * std::sin(angle)});
    }
    return outline;
}

std::vector<Vec3> OffsetOutline(const Model::Outline& outline, float out) {
    std::vector<Vec3> ring;
    for (const Vec2& p : outline) ring.push_back({p.x, -out, p.y});
    return ring;
}

}  // namespace

// The frame protrudes and the pane is recessed, so that the frame casts a shadow on it.
void Model::Windows(const Wall& wall, const Panes& panes) {
    constexpr float frameOut = 0.15f, paneOut = 0.03f;
    OnWall(wall, [&] {
        for (int row = 0; row < panes.rows; row++) {
            for (int column = 0; column < panes.columns; column++) {
                const float u = wall.Width() * (column + 0.5f) / panes.columns;
                const float z = wall.height * (row + 0.5f) / panes.rows - panes.height / 2;
                const Outline inner = Opening(u, z, panes.width, panes.height, panes.arched);
                // A negative inset widens the opening by the border. Loft needs both outlines to
                // match point by point.
                const Outline outer = Inset(inner, -panes.border);
                Loft(OffsetOutline(outer, 0), OffsetOutline(outer, frameOut), panes.frame, false, false);
                Loft(OffsetOutline(outer, frameOut), OffsetOutline(inner, frameOut), panes.frame, false, false);
                // Running back towards the wall turns these faces into the opening.
                Loft(OffsetOutline(inner, frameOut), OffsetOutline(inner, paneOut), panes.frame, false, false);
                // Polygon does not start a pane by itself; without this the glass would share the
                // number of the frame.
                m_pane++;
                Polygon(OffsetOutline(inner, paneOut), panes.glass);
                if (!panes.sill) continue;
                const float reach = panes.width / 2 + panes.border + 0.06f;
                Box({u - reach, -0.25f, z - panes.border - 0.06f, 2 * reach, 0.28f, 0.16f}, panes.frame, 0.02f);
            }
        }
    });
}

void Model::Windows(const Block& house, const Panes& left, const Panes& right) {
    Windows(house.Left(), left);
    Windows(house.Right(), right);
}

void Model::GlassWall(const Wall& wall, int columns, int rows, Paint bars, Paint glass, float bar) {
    const float width = wall.Width(), fieldWidth = width / columns, fieldHeight = wall.height / rows;
    OnWall(wall, [&] {
        for (int row = 0; row < rows; row++) {
            for (int column = 0; column < columns; column++) {
                const float u = column * fieldWidth, z = row * fieldHeight;
                m_pane++;
                Quad({u, -0.02f, z}, {u + fieldWidth, -0.02f, z}, {u + fieldWidth, -0.02f, z + fieldHeight},
                     {u, -0.02f, z + fieldHeight}, glass);
            }
        }
        if (bar <= 0) return;
        // One bar more than there are fields, centred on their borders, so the outer ones stand
        // out by half a bar.
        for (int i = 0; i <= columns; i++)
            Box({i * fieldWidth - bar / 2, -0.1f, 0, bar, 0.12f, wall.height}, bars, 0.01f);
        // These stick out 0.02 further than the upright bars, so that the fronts do not coincide
        // where they cross.
        for (int i = 0; i <= rows; i++)
            Box({-bar / 2, -0.12f, i * fieldHeight - bar / 2, width + bar, 0.14f, bar}, bars, 0.01f);
    });
}

void Model::Door(const Wall& wall, float width, float height, Paint paint, Paint frame) {
    const float u = wall.Width() / 2;
    OnWall(wall, [&] {
        // The posts cover 0.02 of the leaf on either side, and the lintel stands 0.02 before and
        // above them. The leaf's front is 0.1 behind that of the posts.
        Box({u - width / 2 - 0.16f, -0.16f, 0, 0.18f, 0.2f, height + 0.16f}, frame, 0.03f);
        Box({u + width / 2 - 0.02f, -0.16f, 0, 0.18f, 0.2f, height + 0.16f}, frame, 0.03f);
        Box({u - width / 2 - 0.16f, -0.18f, height, width + 0.32f, 0.22f, 0.18f}, frame, 0.03f);
        Box({u - width / 2, -0.06f, 0, width, 0.1f, height}, paint, 0.02f);
    });
}

void Model::Awning(const Wall& wall, float height, float depth, Paint first, Paint second, int stripes) {
    const float drop = depth * 0.5f, hem = 0.28f;
    OnWall(wall, [&] {
        for (int i = 0; i < stripes; i++) {
            // Neighbours compute their shared border with the same expression, so no gap opens
            // between stripes.
            const float u0 = wall.Width() * i / stripes, u1 = wall.Width() * (i + 1) / stripes;
            const auto profile = [&](float u) {
                return std::vector<Vec3>{{u, 0, height},
                                         {u, -depth, height - drop},
                                         {u, -depth, height - drop - hem},
                                         {u, -depth + 0.06f, height - drop - hem},
                                         {u, -depth + 0.06f, height - drop - 0.08f},
                                         {u, 0, height - 0.1f}};
            };
            Loft(profile(u0), profile(u1), i % 2 ? second : first, false, false);
        }
    });
}

void Model::Panel(const Wall& wall, float thickness, Paint paint, float chamfer) {
    OnWall(wall, [&] { Box({0, -thickness, 0, wall.Width(), thickness + 0.05f, wall.height}, paint, chamfer); });
}

void Model::Sign(const Wall& wall, float thickness, Paint border, Paint face) {
    // At most a fifth of the shorter side, which leaves at least three fifths for the face: a sign
    // 0.5 high gets a rim of 0.1.
    const float rim = std::min(0.16f, 0.2f * std::min(wall.Width(), wall.height));
    Panel(wall, thickness, border, 0.08f);
    Panel(wall.Band(rim, wall.height - rim).Span(rim, wall.Width() - rim), thickness + 0.05f, face, 0.03f);
}

void Model::Clock(const Wall& wall, float height, float radius, Paint face, Paint hands) {
    // Moves the zero height of the plates to the centre of the dial. Plate does not use the height
    // of the band.
    const Wall at = wall.Band(height, height + 1);
    Plate(at, Circle(radius + 0.14f), 0.14f, 0.05f, hands, hands);
    // The thicknesses 0.14, 0.18 and 0.24 put the dial before its rim and the hands before the
    // dial.
    Plate(at, Circle(radius), 0.18f, 0.02f, face, face);
    const float thick = std::max(0.05f, radius * 0.09f);
    const auto hand = [&](float degrees, float length) {
        const Outline shape{{-thick, -thick}, {thick, -thick}, {thick, length}, {-thick, length}};
        Plate(at, Placed(shape, degrees), 0.24f, 0.02f, hands, hands);
    };
    hand(0, radius * 0.8f);
    hand(-60, radius * 0.55f);
}

void Model::Steps(const Wall& wall, float width, float height, int count, Paint paint) {
    const float tread = 0.32f, u = wall.Width() / 2 - width / 2;
    OnWall(wall, [&] {
        for (int i = 0; i < count; i++) {
            // Each step is a block that reaches back to the wall, so the lowest is the deepest:
            // three steps are 0.96, 0.64 and 0.32 deep and rise to a third, two thirds and all of
            // the height.
            const float out = tread * (count - i);
            Box({u, -out, 0, width, out, height * (i + 1) / count}, paint, 0.03f);
        }
    });
}
