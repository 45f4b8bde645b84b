#pragma once

#include <functional>
#include <string>

#include "tools/art/caster/Caster.h"
#include "tools/art/picture/Atlas.h"

// The pictures of one little world. Sizes and places count in units of its film, which is 720 x 1280; y
// upwards. The middle of a picture is what the film moves and turns it by.

struct Photo {
    Vec2 size;         // of the picture
    Vec2 origin = {};  // where the model's (0, 0, 0) lies, from the picture's middle
    float unit = 10;   // so many units of the film for one of the model
    float turn = 0;    // degrees to the left, seen from above
    float tilt = 0;    // how far one looks down on it; 30 with a turn of 45 is the view of the boards
    Night night = {.panes = 1};
};

class ClipArt {
public:
    // Wide things, one pixel a unit: sky, hills, water.
    Shot TakeLand(const Photo& photo, const std::function<void(Model&)>& build) const;
    void AddLand(const std::string& name, const Picture& picture) { m_land.Add(name, picture); }

    // What moves, two pixels a unit: sharp on large screens too. What shines of it at night becomes a
    // picture of its own, "NAME_lights".
    Shot TakeThing(const Photo& photo, const std::function<void(Model&)>& build) const;
    void AddThing(const std::string& name, const Picture& picture) { m_things.Add(name, picture); }
    void AddThing(const std::string& name, const Photo& photo, const std::function<void(Model&)>& build);

    void Write(const std::string& folder, const std::string& name) const;

private:
    Atlas m_land{100}, m_things{200};
};

// From the top down, colours at places from 0 to 1.
struct Shade {
    float at;
    unsigned rgb;
};
Picture PaintSky(int width, int height, const std::vector<Shade>& shades);

// Each world's file in worlds/ holds one.
void DrawWorld(ClipArt& art);
