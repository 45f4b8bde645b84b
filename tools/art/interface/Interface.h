#pragma once

#include "tools/art/interface/Canvas.h"
#include "tools/art/picture/Atlas.h"

// The flat half of the look: everything that is pressed, read or counted. README.md lists it.
void AddPlates(Atlas& atlas);
void AddButtons(Atlas& atlas);
void AddControls(Atlas& atlas);
void AddSigns(Atlas& atlas);
void AddStages(Atlas& atlas);
void AddLesson(Atlas& atlas);
void AddTitle(Atlas& atlas);

namespace colours {
constexpr unsigned white = 0xFFFFFF, ink = 0x2B3A5C, secondText = 0x5C6B8A, veil = 0x1B2647;
constexpr unsigned accent = 0xF2663B, accentLip = 0xC94A22;
constexpr unsigned confirm = 0x1FA673, confirmLip = 0x14805A;
constexpr unsigned paper = 0xF3EEE4, whiteLip = 0xC9D2E2;
constexpr unsigned off = 0xDDE2EA, offLip = 0xC3CBD8, offText = 0x8A95AB;
}  // namespace colours

// Corners that keep their size when a plate stretches, in units.
struct Corners {
    int left = 0, bottom = 0, right = 0, top = 0;
    constexpr Corners() = default;
    constexpr Corners(int all) : left(all), bottom(all), right(all), top(all) {}
    constexpr Corners(int l, int b, int r, int t) : left(l), bottom(b), right(r), top(t) {}
};

// Draws a sprite for an area of this size; shadows may fall around it.
void Draw(Atlas& atlas, const std::string& name, int width, int height, Corners corners,
          const std::function<void(Canvas& canvas, const Canvas::Box& area)>& draw);

struct Face {
    unsigned rgb, lip;
};
// A face on its lip, with light from above and a soft shadow. The area holds both.
void DrawButton(Canvas& canvas, const Canvas::Box& area, double radius, double lip, Face face);

struct Sign {
    const char* name;
    void (*draw)(Canvas& canvas, unsigned rgb);  // around (0, 0), within -24 to 24
};
// Signs by name ("home"), for buttons that carry one.
void DrawSign(Canvas& canvas, const std::string& name, double x, double y, double scale, unsigned rgb);
