/*
 * Renders or draws small pictures and stores them in the atlas under numbered names. A tag starts
 * as a rendered object, which is cropped, scaled and pasted onto a fresh bubble; a highlight is
 * drawn with canvas paths alone. AddMarkers runs both, and the position in its arrays decides the
 * number in the name.
 */
#include <fmt/format.h>

#include "tools/art/interface/Canvas.h"
#include "tools/art/match/Things.h"

// Announcements of incoming objects: a bubble with a picture, and a frame in the sender's colour.

namespace {

constexpr double cellWidth = 160, cellHeight = 80;

Picture Bubble() {
    constexpr Canvas::Box plate{4, 3, 56, 44};
    const auto shape = [plate](Canvas& canvas) {
        canvas.Round(plate, 13).Fill(0xFFFFFF);
        canvas.Line({{23, 45}, {41, 45}, {32, 55}}, true).Fill(0xFFFFFF);
    };
    Canvas canvas(64, 60);
    canvas.Shadow(2, 2.5, 0x1E2A44, 0.35, shape);
    shape(canvas);
    return canvas.ToPicture();
}

// A picture of an object of this atlas, scaled to fit into the bubble.
Picture Tag(const Picture& thing) {
    constexpr int MAX_SIZE = 76;  // pixels
    // In pixels, twice the centre of the plate in Bubble: 4 + 56 / 2 = 32 and 3 + 44 / 2 = 25. If
    // the plate moves, this has to follow.
    constexpr Vec2 BUBBLE_MIDDLE{64, 50};
    const Picture cut = thing.Crop(thing.VisibleRegion());
    // The longer side becomes 76 and the shape is kept: 152 x 100 gives 0.5, so 76 x 50.
    const float scale = static_cast<float>(MAX_SIZE) / static_cast<float>(std::max(cut.Width(), cut.Height()));
    const Picture small = cut.Resized(static_cast<int>(static_cast<float>(cut.Width()) * scale),
                                      static_cast<int>(static_cast<float>(cut.Height()) * scale));
    Picture tag = Bubble();
    tag.Draw(small, static_cast<int>(BUBBLE_MIDDLE.x) - small.Width() / 2,
             static_cast<int>(BUBBLE_MIDDLE.y) - small.Height() / 2);
    return tag;
}

Picture Highlight(unsigned colour) {
    constexpr double MARGIN = 6, INSET = 5;
    Canvas canvas(cellWidth + 2 * MARGIN, cellHeight + 2 * MARGIN);
    const double x = canvas.Width() / 2, y = canvas.Height() / 2;
    const auto diamond = [&](double inset) -> Canvas& {
        // Twice the inset across keeps the diamond at 2:1; an inset of 5 gives 70 and 35.
        const double wide = cellWidth / 2 - 2 * inset, high = cellHeight / 2 - inset;
        return canvas.Line({{x - wide, y}, {x, y - high}, {x + wide, y}, {x, y + high}}, true);
    };
    diamond(INSET).Fill(colour, 0.34);
    // Wider than the coloured line drawn over it, so 1.3 of white shows on both sides.
    diamond(INSET).Stroke(6, 0xFFFFFF, 0.75);
    diamond(INSET).Stroke(3.4, colour);
    return canvas.ToPicture();
}

}  // namespace

void AddMarkers(Atlas& atlas) {
    constexpr unsigned BLACK = 0x252B3A, PLAIN_COLOUR = 0x8FA2B8;
    const std::array<Picture, 6> things{Stone(seatColours[4]),    Bomb(PLAIN_COLOUR),       Stone(BLACK, BLACK),
                                        Flask('A', PLAIN_COLOUR), Flask('B', PLAIN_COLOUR), Flask('C', PLAIN_COLOUR)};
    for (size_t i = 0; i < things.size(); ++i) atlas.Add(fmt::format("tag_{:02}", i + 1), Tag(things[i]));
    // So highlight_01 is neutral and highlight_02 is seat 1, while the stones have their neutral
    // colour last.
    constexpr std::array<size_t, 5> order{4, 0, 1, 2, 3};  // the neutral colour first
    for (size_t i = 0; i < order.size(); ++i) {
        atlas.Add(fmt::format("highlight_{:02}", i + 1), Highlight(seatColours[order[i]]));
    }
}
