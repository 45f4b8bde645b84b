/*
 * Draws the buttons of the interface and puts them into an atlas, along with further names for the
 * same pictures. AddButtons goes through the colour kinds and passes each size to Draw, which
 * prepares a canvas with a margin, lets a callback paint on it and hands the pixels to the atlas.
 * The callbacks use DrawButton for the body, and round buttons get a sign on top. Sizes are in
 * canvas units until Draw converts them to pixels.
 */
#include <array>

#include "tools/art/interface/Interface.h"

using namespace colours;

namespace {

struct Kind {
    const char* name;
    ButtonColours colours;
};
// The name becomes the end of button_large_ and button_small_, which the list of other names in
// AddButtons refers to.
constexpr std::array kinds = {
    Kind{"white", {white, whiteLip}},
    Kind{"accent", {accent, accentLip}},
    Kind{"confirm", {confirm, confirmLip}},
    Kind{"off", {off, offLip}},
};

void AddRoundButton(Atlas& atlas, const char* name, int size, const char* sign, ButtonColours colours,
                    unsigned signColour) {
    Draw(atlas, name, size, size, {}, [&](Canvas& canvas, const Canvas::Box& area) {
        const double lip = size > 60 ? 6 : 4;
        // The radius is half the height without the lip: size 104 has a lip of 6 and a radius of
        // 49. The sign is centred on this raised part too, and is drawn at 104 / 80 = 1.3 times
        // its size.
        DrawButton(canvas, area, (size - lip) / 2.0, lip, colours);
        DrawSign(canvas, sign, area.x + size / 2.0, area.y + (size - lip) / 2, size / 80.0, signColour);
    });
}

}  // namespace

void Draw(Atlas& atlas, const std::string& name, int width, int height, Borders borders,
          const std::function<void(Canvas&, const Canvas::Box&)>& draw) {
    constexpr int room = 48;  // margin for the widest shadow
    constexpr int scale = Canvas::pixelsPerUnit;
    Canvas canvas(width + 2 * room, height + 2 * room);
    draw(canvas, {room, room, double(width), double(height)});
    // The region excludes the margin but the picture includes it, so the shadow can reach beyond
    // the button's nominal size.
    atlas.AddShaded(name, canvas.ToPicture(), {room * scale, room * scale, width * scale, height * scale},
                    {borders.left * scale, borders.bottom * scale, borders.right * scale, borders.top * scale});
}

void DrawButton(Canvas& canvas, const Canvas::Box& area, double radius, double lip, ButtonColours colours) {
    const Canvas::Box top{area.x, area.y, area.width, area.height - lip};
    // The order matters: the shadow comes first, and its part under the button is cleared so that
    // it does not darken the edges. The lip then fills the whole area, and the top covers all but
    // its lowest strip.
    canvas.Shadow(lip * 0.75, lip * 2.5, ink, 0.22, [&](Canvas& c) { c.Round(area.Inset(1), radius).Fill(ink); });
    canvas.Round(area, radius).Clear();
    canvas.Round(area, radius).Fill(colours.lip);
    canvas.Round(top, radius).Fill(colours.rgb);
    canvas.Round(top, radius).Fill({{0, white, 0.2}, {0.5, white, 0}});
    // The radius shrinks with the inset, which keeps the highlight parallel to the edge.
    canvas.Round(top.Inset(2), radius - 2).Stroke(2, {{0, white, 0.75}, {0.6, white, 0}});
}

void AddButtons(Atlas& atlas) {
    for (const Kind& kind : kinds) {
        const std::string name = kind.name;
        // The borders are wider than the corner radius of 32, and the one of 42 includes the lip
        // of 8. The small button follows the same rule with 24, 26 and 6.
        Draw(atlas, "button_large_" + name, 76, 92, {34, 42, 34, 34},
             [&](Canvas& canvas, const Canvas::Box& area) { DrawButton(canvas, area, 32, 8, kind.colours); });
        Draw(atlas, "button_small_" + name, 60, 74, {26, 32, 26, 26},
             [&](Canvas& canvas, const Canvas::Box& area) { DrawButton(canvas, area, 24, 6, kind.colours); });
    }
    const std::array<std::array<const char*, 2>, 11> names = {{
        {"btn_gen_1_enable", "button_large_white"},
        {"btn_gen_1_disable", "button_large_off"},
        {"btn_gen_2_enable", "button_large_accent"},
        {"btn_gen_2_disable", "button_large_off"},
        {"btn_gen_3_1_enable", "button_small_accent"},
        {"btn_gen_3_2_enable", "button_small_white"},
        {"btn_gen_3_disable", "button_small_off"},
        {"btn_0", "button_small_accent"},
        {"btn_2", "button_small_white"},
        {"btn_ingameArc_draw_on", "button_large_accent"},
        {"btn_ingameArc_draw_off", "button_large_off"},
    }};
    for (const auto& [name, existing] : names) atlas.AddAlias(name, existing);

    AddRoundButton(atlas, "confirm", 104, "check", {confirm, confirmLip}, white);
    AddRoundButton(atlas, "cancel", 104, "close", {white, whiteLip}, ink);
    AddRoundButton(atlas, "button_plus", 48, "plus", {confirm, confirmLip}, white);
    AddRoundButton(atlas, "button_close", 64, "close", {white, whiteLip}, ink);
}
