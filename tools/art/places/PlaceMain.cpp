// Renders the landscape of one country: `place_US FOLDER` writes the atlas place_US.

#include <fmt/format.h>

#include <algorithm>

#include "tools/art/caster/Caster.h"
#include "tools/art/picture/Atlas.h"
#include "tools/art/places/Land.h"
#include "tools/art/places/Place.h"

namespace {

// Each kind of picture has the same size for all countries, so that one template can show them.
constexpr int rowWidth = 1440, rowHeight = 440, horizon = 420, groundHeight = 960;
constexpr float toCaster = 1 / 1.4142136f;  // the caster's scale is measured along the edge of a cell

RenderResult RenderWithGlow(const std::function<void(Model&)>& build, const Frame& frame, const View& view) {
    Model model;
    model.Within(frame, [&] { build(model); });
    RenderResult result = Render(model, view);
    // Lights glow a little into the air around them.
    Picture glowing = result.lights.Blurred(6);
    glowing.Tint({1, 1, 1, 0.6f});
    glowing.Draw(result.lights, 0, 0);
    result.lights = glowing;
    return result;
}

RenderResult DrawRow(const Row& row) {
    return RenderWithGlow(row.build, FacingCamera(0, row.tilt),
                          {.width = rowWidth,
                           .height = rowHeight,
                           .middle = {rowWidth / 2.0f, horizon},
                           .scale = 10 * toCaster,
                           .samples = 3,
                           .hasGround = false});
}

// Same camera angle and shadow as the board.
RenderResult DrawGroup(const Group& group) {
    const Frame frame = Moved({5, 5, 0});
    return RenderWithGlow(
        group, Turned(-45, {}).Within(frame),
        {.width = 600, .height = 480, .middle = {300, 320}, .scale = 30 * toCaster, .samples = 3, .groundReach = 30});
}

RenderResult DrawMovingObject(const MovingObject& object) {
    return RenderWithGlow(object.build, FacingCamera(0, object.tilt),
                          {.width = int(2 * object.width),
                           .height = int(2 * object.height),
                           .middle = {2 * object.foot.x, 2 * object.foot.y},
                           .scale = 2 * object.scale * toCaster,
                           .samples = 4,
                           .hasGround = false});
}

// The reflection of a strip: upside down, stretched, and distorted by waves that grow towards the viewer.
Pixel Reflection(const Picture& row, int x, int below) {
    const float wave = 5 * Smoothstep(0, 160, below) * std::sin(below * 0.55f + 3 * std::sin(x * 0.013f));
    const int fromX = std::clamp(int(x + wave), 0, rowWidth - 1), fromY = horizon - int(below * 1.15f) - 1;
    return fromY < 0 ? Pixel{} : row.At(fromX, fromY);
}

Picture DrawGround(const Place& place, const Picture& near) {
    const int width = place.groundWidth;
    Picture ground(width, groundHeight);
    for (int y = 0; y < groundHeight; y++) {
        const float clearness = place.mirror * (1 - 0.6f * Smoothstep(0, 420, y));
        for (int x = 0; x < width; x++) {
            Pixel& pixel = ground.At(x, y);
            pixel = place.ground(x + 0.5f - width / 2.0f, y + 0.5f);
            if (clearness > 0) {
                const Pixel mirrored = Reflection(near, x, y) * clearness;
                pixel = mirrored + pixel * (1 - mirrored.a);
            }
            pixel = pixel * Smoothstep(-1, 3, y);
        }
    }
    return ground;
}

// Reflections of lamps and windows, which aren't part of the ground's daytime picture.
Picture DrawGroundLights(const Place& place, const Picture& nearLights) {
    constexpr int reach = 300;
    Picture lights(rowWidth, groundHeight);
    for (int y = 0; y < reach; y++) {
        for (int x = 0; x < rowWidth; x++)
            lights.At(x, y) = Reflection(nearLights, x, y) * (place.mirror * (1 - Smoothstep(0, reach, y)));
    }
    return lights;
}

// White, denser at the bottom; tinted with the haze colour of the time of day.
Picture DrawMist() {
    Picture mist(16, 128);
    for (int y = 0; y < mist.Height(); y++)
        for (int x = 0; x < mist.Width(); x++)
            mist.At(x, y) = Pixel{1, 1, 1, 1} * Smoothstep(0, mist.Height(), y + 0.5f);
    return mist;
}

class PlaceAtlas {
public:
    // Without lights, no picture of lights is added.
    void Add(const std::string& name, const RenderResult& result) {
        m_atlas.Add(name, result.day);
        AddLights(name, result.lights);
    }
    void AddLights(const std::string& name, const Picture& lights) {
        if (lights.VisibleRegion().width > 0) m_atlas.Add(name + "_lights", lights);
    }
    void Add(const std::string& name, const Picture& picture) { m_atlas.Add(name, picture); }
    void Write(const std::string& folder, const std::string& name) const { m_atlas.Write(folder, name); }

private:
    Atlas m_atlas{100};
};

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    const Place place = DescribePlace();
    PlaceAtlas atlas;
    atlas.Add("far", DrawRow(place.far));
    const RenderResult near = DrawRow(place.near);
    atlas.Add("near", near);
    atlas.Add("ground", DrawGround(place, near.day));
    if (place.mirror > 0) atlas.AddLights("ground", DrawGroundLights(place, near.lights));
    atlas.Add("front_left", DrawGroup(place.left));
    atlas.Add("front_right", DrawGroup(place.right));
    for (const MovingObject& object : place.objects) atlas.Add(object.name, DrawMovingObject(object));
    for (const Painting& painting : place.paintings) atlas.Add(painting.name, painting.paint());
    atlas.Add("mist", DrawMist());
    atlas.Write(arguments[1], "place_" + DescribeCountry().code);
    return 0;
}
