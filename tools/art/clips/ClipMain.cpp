// Renders the pictures of one short film: `clip_NAME FOLDER` writes the atlases clip_NAME and clip_NAME_land.

#include <fmt/format.h>

#include <filesystem>

#include "tools/art/clips/Clip.h"
#include "tools/art/places/Land.h"

namespace {

RenderResult RenderView(const FilmView& photo, int density, const std::function<void(Model&)>& build) {
    const auto fine = float(density);
    constexpr float toCaster = 1 / 1.4142136f;  // the caster's scale is measured along the edge of a cell
    Model model;
    model.Within(FacingCamera(photo.turn, photo.tilt), [&] { build(model); });
    return Render(model,
                  {.width = int(photo.size.x) * density,
                   .height = int(photo.size.y) * density,
                   .middle = {(photo.size.x / 2 + photo.origin.x) * fine, (photo.size.y / 2 - photo.origin.y) * fine},
                   .scale = photo.unit * fine * toCaster,
                   .samples = density > 1 ? 2 : 3,  // per row and column of each pixel
                   .hasGround = false,
                   .night = photo.night});
}

}  // namespace

RenderResult FilmArt::RenderBackground(const FilmView& photo, const std::function<void(Model&)>& build) const {
    return RenderView(photo, 1, build);
}

RenderResult FilmArt::RenderObject(const FilmView& photo, const std::function<void(Model&)>& build) const {
    return RenderView(photo, 2, build);
}

void FilmArt::AddObject(const std::string& name, const FilmView& photo, const std::function<void(Model&)>& build) {
    const RenderResult shot = RenderObject(photo, build);
    AddObject(name, shot.day);
    if (shot.lights.VisibleRegion().width > 0) AddObject(name + "_lights", shot.lights);
}

void FilmArt::Write(const std::string& folder, const std::string& name) const {
    m_things.Write(folder, name);
    m_land.Write(folder, name + "_land");
}

Picture PaintSky(int width, int height, const std::vector<GradientStop>& shades) {
    Picture sky(width, height);
    for (int y = 0; y < height; y++) {
        const float at = (float(y) + 0.5f) / float(height);
        Pixel colour = Colour(shades.front().rgb);
        for (size_t i = 1; i < shades.size(); i++) {
            const GradientStop &above = shades[i - 1], &below = shades[i];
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
    art.Write(arguments[1], std::filesystem::path(arguments[0]).filename());
    return 0;
}
