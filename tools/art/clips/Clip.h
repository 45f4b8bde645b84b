#pragma once

#include <functional>
#include <string>

#include "tools/art/caster/Caster.h"
#include "tools/art/picture/Atlas.h"

// The pictures of one short film. Sizes and positions are in units of the film, which is 720 x 1280; y points up. The
// film moves and rotates a picture around its centre.

struct FilmView {
    Vec2 size;         // of the picture
    Vec2 origin = {};  // position of the model's origin, from the centre of the picture
    float unit = 10;   // film units per model unit
    float turn = 0;    // degrees counter-clockwise, seen from above
    float tilt = 0;    // downward angle of the camera; a tilt of 30 and a turn of 45 match the view of the boards
    Night night = {.panes = 1};
};

class FilmArt {
public:
    // Renders wide backgrounds at one pixel per unit: sky, hills, water.
    RenderResult RenderBackground(const FilmView& view, const std::function<void(Model&)>& build) const;
    void AddBackground(const std::string& name, const Picture& picture) { m_backgrounds.Add(name, picture); }

    // Renders moving objects at two pixels per unit, for large screens. Parts that are lit at night become a separate
    // picture, "NAME_lights".
    RenderResult RenderObject(const FilmView& view, const std::function<void(Model&)>& build) const;
    void AddObject(const std::string& name, const Picture& picture) { m_objects.Add(name, picture); }
    void AddObject(const std::string& name, const FilmView& view, const std::function<void(Model&)>& build);

    void Write(const std::string& folder, const std::string& name) const;

private:
    Atlas m_backgrounds{100}, m_objects{200};
};

// A vertical gradient: colours at positions from 0 (top) to 1.
struct GradientStop {
    float at;
    unsigned rgb;
};
Picture PaintSky(int width, int height, const std::vector<GradientStop>& stops);

// Defined once by each file in films/.
void DrawFilm(FilmArt& art);
