#pragma once

#include "engine/draw/Drawable.h"

#include <array>

// The pictures of the road. Its objects are copies that differ only in their position; these components choose the
// matching picture when the object becomes visible.
//
// Drawing order: ground, stones, then houses from far to near.

// The visible ground, in the colours of the countries.
class RoadGround : public Drawable {
public:
    void OnCreate() override;

protected:
    void OnFill(Geometry& geometry) override;
    bool IsGapless() const override { return true; }

private:
    const Sprite* m_meadow = nullptr;
};

// Stepping stones from the previous point to this object's point. Scaling the object animates them from there.
class RoadStones : public Drawable {
public:
    void OnEnable() override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    Vec2 v2_way;
    const Sprite* m_stone = nullptr;
};

// A house, a tree or a piece specific to the country; at a border, the flag of the next country. Four more pieces stand
// outside the area of a phone screen, for wide windows.
class RoadScenery : public Drawable {
public:
    void OnEnable() override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    struct Piece {
        const Sprite* sprite = nullptr;
        Vec2 foot;  // base point relative to this object
    };
    void UpdateSprites();
    std::array<Piece, 5> l_pieces;
};
