#pragma once

#include <array>
#include <vector>

#include "tools/art/kit/Geometry.h"

// Flat shapes: corners in counter-clockwise order.

// Triangulates a shape, which may be concave. Returns the indices of the corners.
std::vector<std::array<int, 3>> Triangulate(const std::vector<Vec2>& outline);

// The same shape with all edges moved inwards.
std::vector<Vec2> Inset(const std::vector<Vec2>& outline, float distance);

std::vector<Vec2> StarShape(int points, float outer, float inner, Vec2 middle = {});
std::vector<Vec2> Circle(float radius, int corners = 32, Vec2 middle = {});
std::vector<Vec2> RoundedRectangle(float width, float height, float radius, Vec2 middle = {});

// Rotated counter-clockwise by degrees, then moved.
std::vector<Vec2> Placed(std::vector<Vec2> outline, float degrees, Vec2 by = {});
