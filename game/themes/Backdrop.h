#pragma once

#include "engine/draw/Drawable.h"

// A wide plate whose colour turns into another one downwards: sky and ground.
class Backdrop : public Drawable {
public:
    void SetColours(Colour above, Colour below);
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    Vec2 v2_size{4000, 1000};  // hangs down from its object's place
    Colour m_below;
};
