/*
 * Adds up the horizontal drag distance and draws the visible marks from it, so no marks are
 * stored.
 */
#include "game/debug/overlay/DragStrip.h"

REGISTER_COMPONENT(DragStrip);

void DragStrip::OnDrag(Vec2 pixels) {
    // The lower limit avoids a division by zero.
    f_distance += pixels.x / std::max(Widgets::PixelsPerUnit(Object()), 0.01f);
    MarkChanged();
    onDrag.Run();
}

void DragStrip::OnFill(Geometry& geometry) {
    constexpr float GAP = 11, LINE_WIDTH = 2, FADE_WIDTH = 60;
    constexpr int MAJOR_INTERVAL = 5;  // every fifth mark is longer
    const Rect area = Area();
    geometry.SetTexture(Texture::White());
    // Starts with the first mark at or right of the left edge: a distance of 25 gives i = -2 and x
    // = 3.
    for (int i = int(std::ceil(-f_distance / GAP)); f_distance + float(i) * GAP + LINE_WIDTH <= area.width; ++i) {
        const float x = f_distance + float(i) * GAP, height = area.height * (i % MAJOR_INTERVAL == 0 ? 0.8f : 0.45f);
        // Marks fade towards both edges; 30 units from one, alpha is 0.5.
        const float alpha = Maths::Clamp01(std::min(x, area.width - x) / FADE_WIDTH);
        geometry.AddQuad({area.x + x, area.y + (area.height - height) / 2, LINE_WIDTH, height}, {},
                         geometry.TintColour().WithAlpha(alpha));
    }
}
