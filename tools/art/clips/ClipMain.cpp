// Renders the pictures of one short film: `clip_NAME FOLDER` writes the atlases clip_NAME and clip_NAME_land.

#include <fmt/format.h>

#include <filesystem>

#include "tools/art/clips/Clip.h"
#include "tools/art/places/Land.h"

namespace {

RenderResult RenderView(const FilmView& view, int density, const std::function<void(Model&)>& build) {
    const auto pixelsPerUnit = float(density);
    constexpr float toCaster = 1 / 1.4142136f;  // the caster's scale is measured along the edge of a cell
    Model model;
    model.Within(FacingCamera(view.turn, view.tilt), [&] { build(model); });
    // Pixels count downwards and film units upwards, hence the minus for y. A view of 130 x 64
    // with origin (0, -28) at density 2 becomes 260 x 128 pixels, with the model's origin at (130,
    // 120), which is 8 pixels above the lower edge.
    return Render(model, {.width = int(view.size.x) * density,
                          .height = int(view.size.y) * density,
                          .middle = {(view.size.x / 2 + view.origin.x) * pixelsPerUnit,
                                     (view.size.y / 2 - view.origin.y) * pixelsPerUnit},
                          .scale = view.unit * pixelsPerUnit * toCaster,
                          .samples = density > 1 ? 2 : 3,  // per row and column of each pixel
                          .hasGround = false,
                          .night = view.night});
}

}  // namespace

RenderResult FilmArt::RenderBackground(const FilmView& view, const std::function<void(Model&)>& build) const {
    return RenderView(view, 1, build);
}

RenderResult FilmArt::RenderObject(const FilmView& view, const std::function<void(Model&)>& build) const {
    return RenderView(view, 2, build);
}

void FilmArt::AddObject(const std::string& name, const FilmView& view, const std::function<void(Model&)>& build) {
    const RenderResult result = RenderObject(view, build);
    AddObject(name, result.day);
    // Without visible lights no second picture is stored, so a film can't count on the "_lights"
    // name for each object.
    if (result.lights.VisibleRegion().width > 0) AddObject(name + "_lights", result.lights);
}

void FilmArt::Write(const std::string& folder, const std::string& name) const {
    m_objects.Write(folder, name);
    m_backgrounds.Write(folder, name + "_land");
}

Picture PaintSky(int width, int height, const std::vector<GradientStop>& stops) {
    Picture sky(width, height);
    for (int y = 0; y < height; y++) {
        const float at = (float(y) + 0.5f) / float(height);
        Pixel colour = Colour(stops.front().rgb);
        // Each stop that has been passed overwrites the colour of the one before, so the stops
        // must be in rising order, and there must be at least one. With stops at 0, 0.7 and 1, a
        // position of 0.79 first gets the full colour of 0.7 and then a blend 30% of the way to
        // the last stop. The min holds the last colour beyond the end.
        for (size_t i = 1; i < stops.size(); i++) {
            const GradientStop &above = stops[i - 1], &below = stops[i];
            if (at >= above.at)
                colour = Lerp(above.rgb, below.rgb, std::min((at - above.at) / (below.at - above.at), 1.0f));
        }
        for (int x = 0; x < width; x++) sky.At(x, y) = colour;
    }
    return sky;
}

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    FilmArt art;
    DrawFilm(art);
    // The atlas names come from the name of the program, so renaming the program renames its
    // output.
    art.Write(arguments[1], std::filesystem::path(arguments[0]).filename());
    return 0;
}
