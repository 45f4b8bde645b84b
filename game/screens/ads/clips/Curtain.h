#pragma once

#include "engine/draw/Drawable.h"

// Two halves of cloth over the whole window, drawn aside from the middle.
class Curtain : public Drawable {
public:
    void SetOpen(float open);  // 0 shut, 1 out of sight
    float Open() const { return f_open; }

protected:
    void OnFill(Geometry& geometry) override;

private:
    void AddHalf(Geometry& geometry, float side, Vec2 half) const;
    float f_open = 1;
};
