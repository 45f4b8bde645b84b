#pragma once

#include <array>

#include "tools/art/caster/Caster.h"
#include "tools/art/kit/Outlines.h"
#include "tools/art/picture/Atlas.h"

// Shared parts of the match pictures. Each source file draws one kind of object and adds it to the atlas.

// Colours of the seats 1 to 4, the same as their rockets; the last one is neutral.
inline constexpr std::array<unsigned, 5> seatColours{0xF0523F, 0x3D8BFF, 0x35B56A, 0xFFB62E, 0x6B7686};

inline Picture RenderPicture(void (*build)(Model&), const View& view = {}) {
    Model model;
    build(model);
    return Render(model, view).day;
}

// The same pictures as on tiles, also used small on tags.
Picture Stone(unsigned band, unsigned rock = 0x9AA3B0);
Picture Bomb(unsigned band);
Picture Flask(char kind, unsigned juice);  // 'A' to 'C'
void Cup(Model& m);

void AddStones(Atlas& atlas);   // stone_01 to stone_05, and the crystals that grow on them
void AddBombs(Atlas& atlas);    // bomb_01 to bomb_04, their studs and their glow
void AddDiamond(Atlas& atlas);  // diamond
void AddFlasks(Atlas& atlas);   // flaskA_01 to flaskC_04
void AddMarkers(Atlas& atlas);  // tag_01 to tag_06 and highlight_01 to highlight_05: announce incoming objects
// behind a board: the well with its lamps and the launch pad; also the flag of a player who gave up
void AddLandmarks(Atlas& atlas);
void AddTable(Atlas& atlas);       // mats, the road around the table and its arrowheads
void AddMatchSigns(Atlas& atlas);  // small icons beside names and counters
void AddPlaza(Atlas& atlas);       // the square where players meet, and the pictures on its screens
