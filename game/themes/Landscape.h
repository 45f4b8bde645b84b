#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

class UIGradientAnimation;

// The land around the board as described in the scene: an atlas of pictures, and palettes for four times of day.
// The day consists of nine keys, some of them halfway between two palettes.
//
// Objects in the land find their Landscape among their parents.
class Landscape : public Component {
public:
    struct Palette {
        std::vector<Colour> sky;  // from the sun outwards, at 0, 0.1, 0.35, 0.7 and 1
        Vec2 centre;              // of the sky, in screens relative to the centre
        Colour haze;              // colour of distant objects
        Colour land, tiles;       // tints
        Colour clouds;

        void Bind(Binder& binder);
    };

    Ref<UIGradientAnimation> sky;
    std::string atlas;
    Palette dawn, day, dusk, night;

    Colour Haze() const;
    float Lights() const;

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    static Palette Halfway(const Palette& from, const Palette& to);
    void Add(const Palette& palette, float lights);  // the next key of the day

    std::vector<Colour> l_haze;  // by the keys of the day; alpha is the brightness of lights
};
