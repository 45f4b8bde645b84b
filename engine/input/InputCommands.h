#pragma once

#include "engine/base/Maths.h"

#include <string>

// The driver's hands: tap, drag, key and type go through the same events as real ones.
namespace InputCommands {

// The middle of a thing in pixels of the picture. Throws a Driver::Error that names what covers it, or
// why it is deaf. Given by the widgets, who know what lies where.
inline Vec2 (*locate)(const std::string& path) = nullptr;

}  // namespace InputCommands
