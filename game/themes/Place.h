#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

class UIGradientAnimation;

// The land around the board as its scene describes it: an atlas of pictures, and the colours of four moments.
// The day of the sky is made of them: nine keys, some of them halfway between two moments.
//
// What stands in the land looks for its Place above itself.
class Place : public Component {
public:
    struct Moment {
        std::vector<Colour> sky;  // from the sun outwards, at 0, 0.1, 0.35, 0.7 and 1 of the way
        Vec2 centre;              // of the sky, in screens from the middle
        Colour haze;              // what is far away fades into it
        Colour land, tiles;       // tints
        Colour clouds;

        void Bind(Binder& binder);
    };

    Ref<UIGradientAnimation> sky;
    std::string atlas;
    Moment dawn, day, dusk, night;

    Colour Haze() const;
    float Lights() const;

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    static Moment Halfway(const Moment& from, const Moment& to);
    void Add(const Moment& moment, float lights);

    std::vector<Colour> l_haze;  // by the keys of the day; alpha: the lights
};
