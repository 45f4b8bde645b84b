/*
 * Builds two kinds of contact sheet from one country's art. The building preview renders each
 * wanted level afresh and shows it by day above and by night below. The full sheet works from
 * finished atlases: it lists all sixteen levels in two rows and then has a board drawn twice, once
 * as a day screen and once as a night screen. A board screen is layered from back to front,
 * starting with sky and landscape, then tiles with their buildings, then lights, then buttons.
 * Night is a dark tint over the finished picture, so lights have to be drawn after it to stay
 * bright.
 */
#include "tools/art/theme/Sheet.h"

#include <fmt/format.h>

#include <algorithm>

#include "tools/art/picture/AtlasReader.h"
#include "tools/art/theme/Cells.h"
#include "tools/art/theme/Portrait.h"

namespace {

constexpr Pixel night{0.42f, 0.46f, 0.74f, 1};
constexpr int screenWidth = 720, screenHeight = 1000;

Pixel Lerp(Pixel from, Pixel to, float share) { return from * (1 - share) + to * share; }

Picture Sky(const Country& country) {
    Picture sky(screenWidth, screenHeight);
    for (int y = 0; y < screenHeight; y++) {
        // The lower sky colour is reached at y = 760 and held from there to the bottom edge.
        const Pixel colour = Lerp(Colour(country.sky.top), Colour(country.sky.bottom), std::min(1.0f, y / 760.0f));
        for (int x = 0; x < screenWidth; x++) sky.At(x, y) = colour;
    }
    return sky;
}

// Atlas sprites are twice as large as they appear on the sheet.
Picture HalfSize(const Picture& picture) { return picture.Resized(picture.Width() / 2, picture.Height() / 2); }

class Board {
public:
    Board(const Country& country, const AtlasReader& atlases) : m_country(country), m_atlases(atlases) {}

    // Goes from row 6 at the back to row 0 in front, so that nearer buildings paint over farther
    // ones. A row holds the cells with equal x + y: the middle of the cell x = 3, y = 2 is 80
    // right of the centre line and at 620 - 40 * 5 = 420.
    Picture Draw(bool isNight, bool isTallInFront) const {
        Picture screen = Sky(m_country);
        DrawBackdrop(screen);
        std::vector<std::pair<Picture, Vec2>> lights;
        for (int row = 6; row >= 0; row--) {
            // These limits keep both x and y = row - x between 0 and 3: row 5 has only x = 2 and x
            // = 3.
            for (int x = std::max(0, row - 3); x <= std::min(3, row); x++) {
                const int y = row - x, order = row * 4 + x;
                const int level = Level(order, isTallInFront);
                const Vec2 middle{360 + 80.0f * (x - y), 620 - 40.0f * (x + y)};
                DrawSprite(screen, fmt::format("tile_{:02}", level), middle);
                DrawSprite(screen, fmt::format("tile_building_{:02}", level), middle);
                // Must come before CoverLights, which takes the last entry for the building's own
                // lights and leaves it alone.
                lights.push_back({HalfSize(m_atlases.Get(fmt::format("tile_buildingLight_{:02}", level))), middle});
                if (isNight)
                    CoverLights(lights, HalfSize(m_atlases.Get(fmt::format("tile_building_{:02}", level))), middle);
            }
        }
        // The lights go on top of all buildings here, which is why CoverLights has already removed
        // what nearer buildings hide.
        if (isNight) {
            screen.Tint(night);
            for (const auto& [light, middle] : lights) DrawCentred(screen, light, middle);
        }
        DrawInterface(screen);
        return screen;
    }

private:
    // All sixteen levels once, arranged by their row on the board.
    int Level(int order, bool isTallInFront) const {
        // Holds the order value of each cell, ascending, so that the position in the list is the
        // cell's rank from the front. Order 0 has rank 0, giving level 1, or 16 with the tall ones
        // in front; order 5 has rank 2, giving level 3 or 14.
        static const std::vector<int> rows = [] {
            std::vector<int> places;
            for (int x = 0; x < 4; x++)
                for (int y = 0; y < 4; y++) places.push_back((x + y) * 4 + x);
            std::sort(places.begin(), places.end());
            return places;
        }();
        const int rank = int(std::find(rows.begin(), rows.end(), order) - rows.begin());
        return isTallInFront ? 16 - rank : rank + 1;
    }

    static void DrawCentred(Picture& screen, const Picture& picture, Vec2 middle) {
        // The centre of the cell is 72 below the centre of every picture.
        screen.Draw(picture, int(middle.x) - picture.Width() / 2, int(middle.y) - 72 - picture.Height() / 2);
    }
    void DrawSprite(Picture& screen, const std::string& sprite, Vec2 middle) const {
        DrawCentred(screen, HalfSize(m_atlases.Get(sprite)), middle);
    }

    // Buildings in front hide the lights behind them.
    static void CoverLights(std::vector<std::pair<Picture, Vec2>>& lights, const Picture& building, Vec2 middle) {
        for (size_t i = 0; i + 1 < lights.size(); i++) {
            auto& [light, at] = lights[i];
            // Both pictures are placed by their centres, so the distance between the cells is also
            // the offset between their pixels, provided that the two have the same size. The loops
            // visit only the overlap.
            const int dx = int(at.x - middle.x), dy = int(at.y - middle.y);
            for (int y = std::max(0, -dy); y < std::min(light.Height(), building.Height() - dy); y++) {
                for (int x = std::max(0, -dx); x < std::min(light.Width(), building.Width() - dx); x++)
                    light.At(x, y) = light.At(x, y) * (1 - building.At(x + dx, y + dy).a);
            }
        }
    }

    // The landscape of the country, if its atlas exists.
    void DrawBackdrop(Picture& screen) const {
        // The board's centre is at y = 500. The shadow is 420 high, so subtracting 210 centres it
        // 40 below that.
        constexpr int horizon = 360, left = -360;
        for (const char* row : {"far", "near"}) screen.Draw(m_atlases.Get(row), left, horizon - 420);
        const Picture ground = m_atlases.Get("ground");
        screen.Draw(ground, (screen.Width() - ground.Width()) / 2, horizon);
        Picture shadow = m_atlases.Get("shadow");
        shadow.Tint(Colour(0x2B3A5C));
        screen.Draw(shadow.Resized(720, 420), 0, 500 + 40 - 210, 0.4f);
    }

    void DrawInterface(Picture& screen) const {
        const char* tools[] = {"icon_rewind", "icon_remove", "icon_swap", "icon_upgrade"};
        for (int i = 0; i < 4; i++) {
            // Four buttons of 150 with gaps of 16 leave 36 free on both sides: the last one spans
            // 534 to 684 of 720. The icon of 96 is centred by (150 - 96) / 2 = 27.
            const int x = 36 + i * 166;
            m_atlases.DrawSprite(screen, "btn_gen_1_enable", {x, 800, 150, 138});
            if (m_atlases.Has(tools[i])) screen.Draw(m_atlases.Get(tools[i]).Resized(96, 96), x + 27, 812);
        }
        if (m_atlases.Has("icon_gem")) screen.Draw(m_atlases.Get("icon_gem").Resized(72, 72), 24, 20);
    }

    // Only references: country and atlases must outlive the board.
    const Country& m_country;
    const AtlasReader& m_atlases;
};

}  // namespace

void WriteBuildingPreview(const Country& country, const std::string& file, const std::vector<int>& levels) {
    constexpr int width = 336, height = 500;
    Picture preview(width * int(levels.size()), 2 * height, Colour(country.sky.top));
    for (size_t i = 0; i < levels.size(); i++) {
        const RenderResult result = RenderBuilding(country, levels[i]);
        Picture day(width, height, Colour(country.sky.top));
        day.Draw(DrawCell(country, CellStyleOf(levels[i])), 0, -16);
        day.Draw(result.day, 0, 0);
        preview.Draw(day, width * int(i), 0);
        // The day picture is already copied into the preview, so it can be darkened in place for
        // the night.
        day.Tint(night);
        day.Draw(result.lights, 0, 0);
        preview.Draw(day, width * int(i), height);
    }
    preview.Write(file);
}

void WriteSheet(const Country& country, const std::string& file, const std::string& folder) {
    AtlasReader atlases;
    for (const std::string& name :
         {"theme_" + country.code, "place_" + country.code, std::string("interface"), std::string("icons")})
        atlases.Load(folder, name);

    // Eight columns of 180 are exactly as wide as the two screens below. Level 9 starts the second
    // row at x = 0, y = 252.
    constexpr int column = 180, row = 252;
    Picture sheet(2 * screenWidth, 2 * row + screenHeight, Colour(country.sky.top));
    for (int level = 1; level <= 16; level++) {
        const int x = (level - 1) % 8 * column, y = (level - 1) / 8 * row;
        sheet.Draw(HalfSize(atlases.Get(fmt::format("tile_{:02}", level))), x + 6, y + 2);
        sheet.Draw(HalfSize(atlases.Get(fmt::format("tile_building_{:02}", level))), x + 6, y + 10);
    }
    const Board board(country, atlases);
    sheet.Draw(board.Draw(false, false), 0, 2 * row);
    sheet.Draw(board.Draw(true, true), screenWidth, 2 * row);
    sheet.Write(file);
}
