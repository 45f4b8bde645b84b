#include <cmath>
#include <stdexcept>

#include "tools/art/interface/Interface.h"

namespace {

constexpr double thick = 6;

void Home(Canvas& canvas, unsigned rgb) {
    canvas.Line({{-21, -1}, {0, -20}, {21, -1}}).Stroke(thick, rgb);
    canvas.Line({{-14, -4}, {-14, 19}, {-5, 19}, {-5, 8}, {5, 8}, {5, 19}, {14, 19}, {14, -4}}).Stroke(thick, rgb);
}
void Back(Canvas& canvas, unsigned rgb) {
    canvas.Line({{-2, -17}, {-19, 0}, {-2, 17}}).Stroke(thick, rgb);
    canvas.Line({{-18, 0}, {19, 0}}).Stroke(thick, rgb);
}
void Next(Canvas& canvas, unsigned rgb) { canvas.Line({{-8, -17}, {9, 0}, {-8, 17}}).Stroke(thick, rgb); }
void Previous(Canvas& canvas, unsigned rgb) { canvas.Line({{8, -17}, {-9, 0}, {8, 17}}).Stroke(thick, rgb); }
void Close(Canvas& canvas, unsigned rgb) {
    canvas.Line({{-15, -15}, {15, 15}}).Line({{15, -15}, {-15, 15}}).Stroke(thick, rgb);
}
void Menu(Canvas& canvas, unsigned rgb) {
    for (const double y : {-14, 0, 14}) canvas.Line({{-18, y}, {18, y}}).Stroke(thick, rgb);
}
void Plus(Canvas& canvas, unsigned rgb) {
    canvas.Line({{-16, 0}, {16, 0}}).Line({{0, -16}, {0, 16}}).Stroke(thick, rgb);
}
void Minus(Canvas& canvas, unsigned rgb) { canvas.Line({{-16, 0}, {16, 0}}).Stroke(thick, rgb); }
void Check(Canvas& canvas, unsigned rgb) { canvas.Line({{-17, 1}, {-6, 13}, {17, -12}}).Stroke(thick, rgb); }
void Flame(Canvas& canvas, unsigned rgb) {
    canvas.Line({{3, -23}}).Curve(5, -12, 18, -7, 18, 6).Curve(18, 16, 10, 22, 0, 22).Curve(-10, 22, -18, 16, -18, 6);
    canvas.Curve(-18, -2, -13, -6, -12, -12).Curve(-8, -9, -6, -5, -5, -4).Curve(-4, -10, -2, -18, 3, -23).Fill(rgb);
    canvas.Line({{0, 1}}).Curve(2, 6, 7, 8, 7, 13).Curve(7, 21, -7, 21, -7, 13).Curve(-7, 9, -2, 6, 0, 1).Clear();
}
void Lock(Canvas& canvas, unsigned rgb) {
    canvas.Line({{-10, -2}, {-10, -9}}).Arc(0, -9, 10, 180, 360).Stroke(thick, rgb);
    canvas.Line({{10, -9}, {10, -2}}).Stroke(thick, rgb);
    canvas.Round({-18, -4, 36, 26}, 7).Fill(rgb);
    canvas.Line({{0, 6}, {0, 12}}).Clear(5);
}
void Gear(Canvas& canvas, unsigned rgb) {
    for (int tooth = 0; tooth < 8; tooth++)
        canvas.Within(0, 0, tooth * 45, 1, [&] { canvas.Line({{0, -15}, {0, -19.5}}).Stroke(8, rgb); });
    canvas.Circle(0, 0, 12.5).Stroke(8, rgb);
}
void Speaker(Canvas& canvas, unsigned rgb) {
    canvas.Line({{-17, -6}, {-10, -6}, {-1, -14}, {-1, 14}, {-10, 6}, {-17, 6}}, true).Fill(rgb);
    canvas.Line({{-17, -6}, {-10, -6}, {-1, -14}, {-1, 14}, {-10, 6}, {-17, 6}}, true).Stroke(thick, rgb);
}
void Sound(Canvas& canvas, unsigned rgb) {
    Speaker(canvas, rgb);
    canvas.Arc(0, 0, 11, -42, 42).Stroke(thick - 0.5, rgb);
    canvas.Arc(0, 0, 21, -42, 42).Stroke(thick - 0.5, rgb);
}
void Mute(Canvas& canvas, unsigned rgb) {
    Speaker(canvas, rgb);
    canvas.Line({{10, -7}, {22, 7}}).Line({{22, -7}, {10, 7}}).Stroke(thick - 0.5, rgb);
}
void Music(Canvas& canvas, unsigned rgb) {
    canvas.Line({{-8, 14}, {-8, -14}, {16, -19}, {16, 9}}).Stroke(thick, rgb);
    canvas.Line({{-8, -8}, {16, -13}}).Stroke(thick, rgb);
    for (const auto& [x, y] : {std::pair{-13.0, 15.0}, std::pair{11.0, 10.0}}) canvas.Circle(x, y, 8).Fill(rgb);
}
void Language(Canvas& canvas, unsigned rgb) {
    canvas.Circle(0, 0, 19.5).Stroke(5, rgb);
    canvas.Line({{-19, 0}, {19, 0}}).Stroke(4.5, rgb);
    canvas.Line({{0, -19}}).Curve(-12, -8, -12, 8, 0, 19).Curve(12, 8, 12, -8, 0, -19);
    canvas.Stroke(4.5, rgb);
}
void Play(Canvas& canvas, unsigned rgb) {
    const std::vector<std::pair<double, double>> triangle{{-9, -14}, {15, 0}, {-9, 14}};
    canvas.Line(triangle, true).Fill(rgb);
    canvas.Line(triangle, true).Stroke(8, rgb);
}
void Pause(Canvas& canvas, unsigned rgb) {
    canvas.Line({{-9, -14}, {-9, 14}}).Line({{9, -14}, {9, 14}}).Stroke(9, rgb);
}
void Again(Canvas& canvas, unsigned rgb) {
    constexpr double end = 220;
    canvas.Arc(0, 1, 17, -45, end).Stroke(thick, rgb);
    canvas.Within(0, 1, end, 1, [&] {
        const std::vector<std::pair<double, double>> head{{10, 0}, {17, 11}, {24, 0}};
        canvas.Line(head, true).Fill(rgb);
        canvas.Line(head, true).Stroke(4, rgb);
    });
}
void Share(Canvas& canvas, unsigned rgb) {
    canvas.Line({{0, 6}, {0, -19}}).Line({{-10, -10}, {0, -20}, {10, -10}}).Stroke(thick, rgb);
    canvas.Line({{-10, 0}, {-17, 0}, {-17, 20}, {17, 20}, {17, 0}, {10, 0}}).Stroke(thick, rgb);
}
void Camera(Canvas& canvas, unsigned rgb) {
    canvas.Line({{-20, -9}, {-10, -9}, {-6, -16}, {6, -16}, {10, -9}, {20, -9}, {20, 16}, {-20, 16}}, true);
    canvas.Stroke(thick, rgb);
    canvas.Circle(0, 3, 6.5).Stroke(5, rgb);
}
void Video(Canvas& canvas, unsigned rgb) {
    canvas.Round({-20, -15, 40, 30}, 8).Stroke(thick, rgb);
    canvas.Line({{-4, -5}, {5, 0}, {-4, 5}}, true).Fill(rgb);
    canvas.Line({{-4, -5}, {5, 0}, {-4, 5}}, true).Stroke(4, rgb);
}
void Bell(Canvas& canvas, unsigned rgb) {
    canvas.Line({{-17, 10}}).Curve(-10, 4, -13, -16, 0, -16).Curve(13, -16, 10, 4, 17, 10);
    canvas.Stroke(thick, rgb);
    canvas.Line({{-17, 10}, {17, 10}}).Stroke(thick, rgb);
    canvas.Line({{0, -19}, {0, -17}}).Stroke(thick, rgb);
    canvas.Line({{-3, 20}, {3, 20}}).Stroke(thick, rgb);
}
void Info(Canvas& canvas, unsigned rgb) {
    canvas.Circle(0, 0, 20).Stroke(5, rgb);
    canvas.Line({{0, -1}, {0, 10}}).Stroke(thick, rgb);
    canvas.Circle(0, -9.5, 3.5).Fill(rgb);
}
void Eye(Canvas& canvas, unsigned rgb) {
    canvas.Line({{-21, 0}}).Curve(-11, -18, 11, -18, 21, 0).Curve(11, 18, -11, 18, -21, 0);
    canvas.Stroke(5, rgb);
    canvas.Circle(0, 0, 6.5).Fill(rgb);
}
void Star(Canvas& canvas, unsigned rgb) {
    std::vector<std::pair<double, double>> points;
    for (int i = 0; i < 10; i++) {
        const double angle = i * 0.628318530718, radius = i % 2 ? 9 : 19;
        points.push_back({radius * std::sin(angle), 1 - radius * std::cos(angle)});
    }
    canvas.Line(points, true).Fill(rgb);
    canvas.Line(points, true).Stroke(4, rgb);
}

void Pencil(Canvas& canvas, unsigned rgb) {
    canvas.Line({{-19, 19}, {-16, 7}, {9, -18}, {18, -9}, {-7, 16}}, true).Stroke(5, rgb);
    canvas.Line({{2, -11}, {11, -2}}).Stroke(5, rgb);
}

void Spanner(Canvas& canvas, unsigned rgb) {
    canvas.Within(0, 0, 45, 1, [&] {
        canvas.Line({{0, -4}, {0, 20}}).Stroke(9, rgb);
        canvas.Arc(0, -12, 9, -55, 235).Stroke(8, rgb);  // the jaw of the spanner opens upwards
    });
}

constexpr Sign signs[] = {
    {"home", Home},     {"back", Back},       {"next", Next},     {"previous", Previous}, {"close", Close},
    {"menu", Menu},     {"plus", Plus},       {"minus", Minus},   {"check", Check},       {"lock", Lock},
    {"gear", Gear},     {"sound", Sound},     {"mute", Mute},     {"music", Music},       {"language", Language},
    {"play", Play},     {"pause", Pause},     {"again", Again},   {"share", Share},       {"video", Video},
    {"bell", Bell},     {"info", Info},       {"eye", Eye},       {"star", Star},         {"flame", Flame},
    {"pencil", Pencil}, {"spanner", Spanner}, {"camera", Camera},
};

}  // namespace

void DrawSign(Canvas& canvas, const std::string& name, double x, double y, double scale, unsigned rgb) {
    for (const Sign& sign : signs) {
        if (sign.name != name) continue;
        // Drawn on a separate canvas, because an icon may cut holes into itself.
        Canvas own(canvas.Width(), canvas.Height());
        own.Within(x, y, 0, scale, [&] { sign.draw(own, rgb); });
        canvas.DrawPicture(own.ToPicture());
        return;
    }
    throw std::invalid_argument("no sign '" + name + "'");
}

namespace {

// Whether a player wants a rematch: a raised hand (yes), a closed door (no) or an hourglass (undecided).
void DrawVote(Canvas& canvas, double x, double y, int vote) {
    constexpr unsigned GREEN = colours::confirm, GREY = colours::offText, SAND = 0xE39A1C;
    canvas.Within(x, y, 0, 1, [&] {
        canvas.Circle(0, 0, 26).Fill(vote == 0 ? GREEN : vote == 1 ? GREY : SAND);
        if (vote == 0) {
            canvas.Round({-9, -4, 18, 19}, 7).Fill(colours::white);
            for (const double finger : {-7.0, -2.3, 2.3, 7.0})
                canvas.Line({{finger, 2}, {finger, finger > -3 && finger < 3 ? -15.0 : -12.0}})
                    .Stroke(4.2, colours::white);
            canvas.Line({{-8, 8}, {-14, 1}}).Stroke(4.2, colours::white);
        } else if (vote == 1) {
            canvas.Round({-10, -15, 20, 30}, 3).Fill(colours::white);
            canvas.Circle(5, 1, 2.2).Fill(GREY);
        } else {
            canvas.Line({{-9, -14}, {9, -14}, {-9, 14}, {9, 14}}, true).Fill(colours::white);
            canvas.Line({{-11, -14}, {11, -14}}).Stroke(4, colours::white);
            canvas.Line({{-11, 14}, {11, 14}}).Stroke(4, colours::white);
        }
    });
}

// A player who can't be reached at the moment: a signal, crossed out.
void DrawUnreachable(Canvas& canvas, double x, double y) {
    constexpr unsigned AMBER = 0xE39A1C, BROWN = 0x5C3200;
    canvas.Within(x, y, 0, 1, [&] {
        canvas.Circle(0, 0, 28).Fill(colours::white);
        canvas.Circle(0, 0, 25).Fill(AMBER);
        canvas.Circle(0, 11, 3.6).Fill(colours::white);
        for (const double radius : {11.0, 20.0}) canvas.Arc(0, 11, radius, -135, -45).Stroke(4.2, colours::white);
        canvas.Line({{-15, 14}, {15, -14}}).Stroke(4.5, BROWN);
    });
}

}  // namespace

void AddSigns(Atlas& atlas) {
    for (const Sign& sign : signs) {
        for (const bool isWhite : {false, true}) {
            const std::string name = std::string("sign_") + sign.name + (isWhite ? "_white" : "");
            Draw(atlas, name, 56, 56, {}, [&](Canvas& canvas, const Canvas::Box& area) {
                DrawSign(canvas, sign.name, area.x + 28, area.y + 28, 1, isWhite ? colours::white : colours::ink);
            });
        }
    }
    constexpr const char* votes[] = {"yes", "no", "wait"};
    for (int vote = 0; vote < 3; vote++) {
        Draw(atlas, std::string("icon_rematch_") + votes[vote], 56, 56, {},
             [&](Canvas& canvas, const Canvas::Box& area) { DrawVote(canvas, area.x + 28, area.y + 28, vote); });
    }
    Draw(atlas, "icon_away", 56, 56, {},
         [](Canvas& canvas, const Canvas::Box& area) { DrawUnreachable(canvas, area.x + 28, area.y + 28); });
    atlas.AddAlias("icon_home", "sign_home");
    atlas.AddAlias("icon_back", "sign_back");
}
