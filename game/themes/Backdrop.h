#pragma once

#include "engine/draw/Drawable.h"

// A wide rectangle with a vertical gradient, for sky and ground.
class Backdrop : public Drawable {
public:
    void SetColours(Colour above, Colour below);
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    Vec2 v2_size{4000, 1000};  // extends downwards from the object's position
    Colour m_lowerColour;
};
