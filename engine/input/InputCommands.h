#pragma once

#include "engine/base/Maths.h"

#include <string>

// Simulated input for the driver: tap, drag, key and type use the same events as real input.
namespace InputCommands {

// Returns the centre of an object in pixels of the picture. Throws a Driver::Error that names the object covering it,
// or why it ignores input. Set by the widgets, which know the layout.
inline Vec2 (*locate)(const std::string& path) = nullptr;

}  // namespace InputCommands
