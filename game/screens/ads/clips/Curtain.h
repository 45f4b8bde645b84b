#pragma once

#include "engine/draw/Drawable.h"

// A curtain of two halves over the whole window, which opens from the middle.
class Curtain : public Drawable {
public:
    void SetOpen(float open);  // 0: closed, 1: open and out of sight
    float Open() const { return f_open; }

protected:
    void OnFill(Geometry& geometry) override;

private:
    void AddHalf(Geometry& geometry, float side, Vec2 halfWindow) const;
    float f_open = 1;
};
