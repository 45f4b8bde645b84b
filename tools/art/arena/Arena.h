#pragma once

#include "tools/art/caster/Caster.h"
#include "tools/art/picture/Atlas.h"

// The arena around the square and the table of a match: a horseshoe of stands, in the colours of the four seats. Its
// spectators are separate pictures, so that they can move.
namespace Arena {

inline constexpr Vec3 MIDDLE{5, 5, 0};
inline constexpr int PIXELS_PER_UNIT = 200;  // as the atlas
inline constexpr float SCALE = 16;           // as View::scale
inline constexpr float FIRST_ROW_RADIUS = 33, ROW_DEPTH = 2.7f, ROW_RISE = 1.7f, FIRST_ROW_HEIGHT = 1.6f;
inline constexpr int ROWS = 4;
inline constexpr float BEGIN_DEGREES = 84, END_DEGREES = 276;  // degrees, clockwise, starting at the front
inline constexpr int BLOCKS = 12;                              // of spectators
inline constexpr float BLOCK_DEGREES = (END_DEGREES - BEGIN_DEGREES) / BLOCKS;

Vec3 PlaceAt(float radius, float degrees, float height = 0);
int SeatAt(float degrees);       // 0 to 3: the seat that this part of the stands supports
void AddHaze(Picture& picture);  // so that everything in front of the stands stands out

void AddStands(Atlas& atlas);      // stands, their two ends, lawn and podium
void AddSpectators(Atlas& atlas);  // SHIRT_ANIMAL and SHIRT_ANIMAL_up (arms raised); wing: a straight stand
// Writes the places of the spectators, from back to front, in screen units from the arena's middle. Read by
// game/screens/matches/Spectators.cpp.
void WriteSeats(const std::string& path);

}  // namespace Arena
