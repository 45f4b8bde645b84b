#pragma once

#include "tools/art/clips/Clip.h"
#include "tools/art/kit/Outlines.h"

// Paper cut-outs shared by the book and the banner.
namespace Paper {

constexpr Paint white{0xFBF6EA}, cream{0xF0E3C6}, teal{0x4FA7A0}, pine{0x2F7F73}, mint{0x9AD0B0}, sky{0x8FC1DE};
constexpr Paint coral{0xF08A6C}, red{0xE0503F}, plum{0x8E5C86}, blue{0x4A78B4}, gold{0xF6C14B}, dark{0x3C4460},
    wood{0xB07A50};

using Outline = Model::Outline;
inline const Wall sheet{{-1, 0, 0}, {1, 0, 0}, 1};  // faces the viewer; the origin is the centre of its lower edge

// A coloured paper shape on a slightly larger white one, moved forward by a number of layers.
void CutOut(Model& m, const Outline& outline, Paint paint, float layer = 0, float edge = 0.16f);
void Fir(Model& m, float x, float size, Paint paint, float layer);

// The train, heading right.
void Engine(Model& m);
void Coach(Model& m, Paint paint);
void Puff(Model& m);

}  // namespace Paper
