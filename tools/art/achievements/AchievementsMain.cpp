// Renders the medals: `art_achievements FOLDER THEMES... ICONS` writes the atlas achievements. The folder must already
// contain the atlases of the countries and of the icons.

#include <fmt/format.h>

#include "tools/art/achievements/Things.h"
#include "tools/art/interface/Interface.h"
#include "tools/art/picture/AtlasReader.h"

namespace {

constexpr int pixelsPerUnit = 2, medalUnits = 112, size = medalUnits * pixelsPerUnit;

struct Background {
    const char* country;
    unsigned sky;
};
// Countries of the medals from level 3 on, in rotation, with their background colours.
constexpr Background backgrounds[] = {{"US", 0x9FDCF0}, {"RU", 0xC9C6F2}, {"UK", 0xBFD3E2},
                                      {"HK", 0xFFC2AE}, {"FR", 0xD9C4F2}, {"CN", 0xA8DCC2}};

// The shorter side sets the scale: 448 pixels give 448 / 10.6 / 1.414 = 29.9. Rim uses the same
// formula, so a change to one of them belongs in both.
Picture RenderPicture(void (*build)(Model&), int width, int height) {
    Model model;
    build(model);
    const float pixels = static_cast<float>(std::min(width, height));
    return Render(model, {.width = width,
                          .height = height,
                          .middle = {static_cast<float>(width) / 2, static_cast<float>(height) / 2},
                          .scale = pixels / 10.6f / 1.41421356f,
                          .samples = 4,
                          .hasGround = false})
        .day;
}

// Three nested discs: gold, a darker one that stays visible as a ring between the radii 3.95 and
// 4.15, and the sky colour in the middle.
Picture Rim(unsigned sky) {
    Model model;
    model.Within(FacingCamera(0, 0), [&] {
        Shape(model, Circle(5.1f, 72), Metal(0xFFCB3D), Metal(0xF0A020), 1.2f, 0.45f);
        Shape(model, Circle(4.15f, 72), Metal(0xE0941A), Metal(0xE0941A), 1.25f, 0.03f);
        Shape(model, Circle(3.95f, 72), {sky}, {sky}, 1.3f, 0.03f);
    });
    return Render(model, {.width = size,
                          .height = size,
                          .middle = {size / 2.0f, size / 2.0f},
                          .scale = size / 10.6f / 1.41421356f,
                          .hasGround = false})
        .day;
}

// Fits an object into the medal. Its top may extend over the rim, its bottom may not.
void Set(Picture& medal, const Picture& thing, float share) {
    // Measures the visible part, so transparent margins don't count; at least one pixel must be
    // visible. The longer side becomes size * share: with a share of 0.78, 300 x 200 shrinks to
    // 174 x 116.
    const Region seen = thing.VisibleRegion();
    const float scale = size * share / static_cast<float>(std::max(seen.width, seen.height));
    const int width = static_cast<int>(static_cast<float>(seen.width) * scale);
    const int height = static_cast<int>(static_cast<float>(seen.height) * scale);
    const Picture small = thing.Crop(seen).Resized(width, height);
    Picture placed(size, size);
    // Centred, unless the bottom would then lie below 84% of the size, which is pixel 188. A
    // height of 116 stays centred at 54, one of 174 moves up from 25 to 14.
    placed.Draw(small, (size - width) / 2, std::min((size - height) / 2, static_cast<int>(size * 0.84f) - height));
    // Cuts the lower half along a circle of 224 * 0.372 = 83.3 pixels, with a soft edge one pixel
    // wide. That is close to 3.95 / 10.6 of the size, the radius of the inner disc in Rim. The
    // upper half stays uncut.
    for (int y = size / 2; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const float far = std::hypot(static_cast<float>(x - size / 2), static_cast<float>(y - size / 2));
            placed.At(x, y) = placed.At(x, y) * std::clamp(size * 0.372f - far, 0.0f, 1.0f);
        }
    }
    medal.Draw(placed, 0, 0);
}

Picture Tag(const std::string& text) {
    Canvas canvas(medalUnits, medalUnits);
    // The three characters of "16+" need the wider tag. The text's middle, 94.5, is that of the
    // box: 79 + 31 / 2.
    const double width = text.size() > 2 ? 56 : 46;
    const Canvas::Box tag{(medalUnits - width) / 2, 79, width, 31};
    canvas.Round(tag, 15).Fill(colours::ink);
    canvas.Round(tag.Inset(1.5), 14).Stroke(3, 0xFFCB3D);
    canvas.Text(text, 20, medalUnits / 2.0, 94.5).Fill(colours::white);
    return canvas.ToPicture();
}

void AddMedals(Atlas& atlas, const std::string& folder) {
    constexpr int FIRST_LEVEL = 3, LAST_LEVEL = 16;
    for (int level = FIRST_LEVEL; level <= LAST_LEVEL; ++level) {
        // Level 3 takes US, level 8 CN and level 9 US again; level 16 has the index 13 % 6 = 1,
        // which is RU.
        const Background& background = backgrounds[static_cast<size_t>(level - FIRST_LEVEL) % std::size(backgrounds)];
        AtlasReader theme;
        theme.Load(folder, fmt::format("theme_{}", background.country));
        Picture medal = Rim(background.sky);
        Set(medal, theme.Get(fmt::format("tile_building_{:02}", level)), 0.78f);
        medal.Draw(Tag(level == LAST_LEVEL ? "16+" : std::to_string(level)), 0, 0);
        atlas.Add(fmt::format("Achievement_Lvl{}", level), medal);
    }
    const std::tuple<const char*, void (*)(Model&), unsigned> others[] = {
        {"Achievement_UFO", Saucer, 0x8FB4E8},
        {"Achievement_ads", Reel, 0xFFD9A0},
        {"Achievement_stageFinish", Finish, 0xB5E3B0}};
    for (const auto& [name, build, sky] : others) {
        Picture medal = Rim(sky);
        // Set brings the longer visible side to 224 * 0.64 = 143 pixels, so the object is rendered
        // larger, at 448, to be reduced rather than enlarged.
        Set(medal, RenderPicture(build, 2 * size, 2 * size), 0.64f);
        atlas.Add(name, medal);
    }
}

Picture Icon(void (*build)(Model&), int units) {
    return RenderPicture(build, units * pixelsPerUnit, units * pixelsPerUnit);
}

Picture Grey(Picture picture) {
    for (int y = 0; y < picture.Height(); ++y) {
        for (int x = 0; x < picture.Width(); ++x) {
            Pixel& p = picture.At(x, y);
            const float light = 0.3f * p.r + 0.55f * p.g + 0.15f * p.b;
            // The weights of the light add up to 1, so it never exceeds the largest channel. Blue
            // alone is raised, by 1.02, and could pass alpha, which premultiplied colours must not
            // do; hence the limit.
            p = {light * 0.9f, light * 0.94f, std::min(p.a, light * 1.02f), p.a};
        }
    }
    return picture;
}

void AddTaskPictures(Atlas& atlas, const std::string& folder) {
    const std::pair<const char*, ButtonColours> buttons[] = {
        {"Task_img_btn_blue", {colours::accent, colours::accentLip}},
        {"Task_img_btn_gray", {colours::off, colours::offLip}}};
    for (const auto& [name, colours] : buttons) {
        // The capture with an initialiser is needed because C++17 doesn't let a lambda capture a
        // structured binding directly. Within this loop, colours means the binding and not the
        // namespace.
        Draw(atlas, name, 60, 74, {26, 32, 26, 26}, [&colours = colours](Canvas& canvas, const Canvas::Box& area) {
            DrawButton(canvas, area, 24, 6, colours);
        });
    }
    const Picture ticket = Icon(CinemaTicket, 64);
    atlas.Add("icon_ticket", ticket);
    atlas.Add("Task_icon_ticket_gray", Grey(ticket));

    AtlasReader icons;
    icons.Load(folder, "icons");
    for (const auto& [name, icon] : {std::pair{"Task_img_icon_star_light", "icon_mission_state_done"},
                                     std::pair{"Task_img_icon_star_bg", "icon_mission_state_notdone"}})
        atlas.Add(name, ScaledToFit(icons.Get(icon), 36 * pixelsPerUnit, 36 * pixelsPerUnit));
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    Atlas atlas(100 * pixelsPerUnit);
    AddMedals(atlas, arguments[1]);
    AddTaskPictures(atlas, arguments[1]);
    atlas.Add("seal", Icon(Seal, 88));
    // Chest, lid and jack share the size of 96 units and thus one scale, so their parts match when
    // shown together.
    atlas.Add("chest", Icon(Chest, 96));
    atlas.Add("chest_lid", Icon(ChestLid, 96));
    atlas.Add("jack", Icon(Jack, 96));
    atlas.Write(arguments[1], "achievements");
}
