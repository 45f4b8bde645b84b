#pragma once

#include "engine/draw/Drawable.h"

// A plain house of the first scene. It rises when it is shown, each a little after the one before it.
class House : public Drawable {
public:
    void OnEnable() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    float f_height = 40, f_width = 34;   // units of its object
    float f_seconds = 0.4f;              // that it takes to rise
    float f_delay = 0.1f;                // for each house before it
    Colour m_windows = Colour::Hex(0xffd98a);
    float f_age = 0;
};

// A wide plate whose colour turns into another one downwards: sky and ground.
class Backdrop : public Drawable {
public:
    void SetColours(Colour above, Colour below);
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    Vec2 v2_size{4000, 1000};   // hangs down from its object's place
    Colour m_below;
};
