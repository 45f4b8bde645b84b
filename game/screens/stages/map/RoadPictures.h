#pragma once

#include "engine/draw/Drawable.h"

#include <array>

// What the road of stages is drawn with. The road is made of copies of one point and one piece of scenery, which
// differ in nothing but their place: these dress themselves by it when they come into sight.
//
// They draw nothing below the units of the road, so their own place in the order is enough: ground, stones, then
// houses, the nearer before the farther.

// The ground as far as one sees, in the colours of the countries.
class RoadGround : public Drawable {
public:
    void OnCreate() override;

protected:
    void OnFill(Geometry& geometry) override;
    bool IsGround() const override { return true; }

private:
    const Sprite* m_meadow = nullptr;
};

// Stepping stones from the point before to the one that holds this. Its scale lets them grow out of there.
class RoadStones : public Drawable {
public:
    void OnEnable() override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    Vec2 v2_way;
    const Sprite* m_stone = nullptr;
};

// A house, a tree or something that only this country has. At a border, the badge of what begins there.
// Two more stand far aside, where only wide windows look.
class RoadScenery : public Drawable {
public:
    void OnEnable() override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    struct Piece {
        const Sprite* sprite = nullptr;
        Vec2 foot;  // from this object's place
    };
    void Dress();
    std::array<Piece, 3> l_pieces;
};
