#pragma once

#include "tools/art/interface/Canvas.h"
#include "tools/art/picture/Atlas.h"

// The flat pictures of the user interface: everything that is pressed, read or counted. README.md lists them.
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

// Borders that keep their size when a plate is stretched, in units.
struct Borders {
    int left = 0, bottom = 0, right = 0, top = 0;
    constexpr Borders() = default;
    constexpr Borders(int all) : left(all), bottom(all), right(all), top(all) {}
    constexpr Borders(int l, int b, int r, int t) : left(l), bottom(b), right(r), top(t) {}
};

// Draws a sprite for an area of this size; shadows may extend beyond it.
void Draw(Atlas& atlas, const std::string& name, int width, int height, Borders borders,
          const std::function<void(Canvas& canvas, const Canvas::Box& area)>& draw);

struct ButtonColours {
    unsigned rgb, lip;
};
// A button face with a darker lower edge, lit from above, with a soft shadow. The area contains face and edge.
void DrawButton(Canvas& canvas, const Canvas::Box& area, double radius, double lip, ButtonColours colours);

struct Sign {
    const char* name;
    void (*draw)(Canvas& canvas, unsigned rgb);  // around (0, 0), within -24 to 24
};
// Icons by name ("home"), for buttons.
void DrawSign(Canvas& canvas, const std::string& name, double x, double y, double scale, unsigned rgb);
