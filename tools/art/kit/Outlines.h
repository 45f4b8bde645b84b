#pragma once

#include <array>
#include <vector>

#include "tools/art/kit/Geometry.h"

// Flat shapes: corners in order to the left (anticlockwise).

// Corner numbers of the triangles that fill a shape, hollow corners included.
std::vector<std::array<int, 3>> Triangulate(const std::vector<Vec2>& outline);

// The same shape, each edge moved inwards.
std::vector<Vec2> Inset(const std::vector<Vec2>& outline, float distance);

std::vector<Vec2> StarShape(int points, float outer, float inner, Vec2 middle = {});
std::vector<Vec2> Circle(float radius, int corners = 32, Vec2 middle = {});
std::vector<Vec2> RoundedRectangle(float width, float height, float radius, Vec2 middle = {});

// Turned to the left by degrees, then moved.
std::vector<Vec2> Placed(std::vector<Vec2> outline, float degrees, Vec2 by = {});
