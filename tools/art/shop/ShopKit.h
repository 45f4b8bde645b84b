#pragma once

#include "tools/art/icons/IconKit.h"

// Pictures of the shop's goods. Each is 14 units wide and 10 high, on a ground with a soft shadow; (0, 0) is the centre
// of the floor.

// Adds an object that was made for an icon: x to the right and z up from the centre of the floor, `near` towards the
// viewer. Its full size is 10; it is tilted to the left by degrees.
struct Spot {
    float x = 0, z = 0, size = 1, near = 0, lean = 0;
};
void Put(Model& m, const Spot& spot, void (*thing)(Model&));

// The same, relative to a point of the model.
void PutAt(Model& m, Vec3 at, float size, float lean, void (*thing)(Model&));

// A token for continuing a lost game.
void Continue(Model& m);

// Consumable goods: the heap grows with the size of the pack.
void Tools1(Model& m);
void Tools2(Model& m);
void Tools3(Model& m);
void Continues1(Model& m);
void Continues2(Model& m);
void Continues3(Model& m);
void Hearts1(Model& m);
void Hearts2(Model& m);
void Hearts3(Model& m);
void Gems1(Model& m);
void Gems2(Model& m);
void Gems3(Model& m);
void Gems4(Model& m);

// Permanent goods.
void Toolbox(Model& m);
void EmptyToolbox(Model& m);  // not for sale: shown when the player has no tools left
void Boards(Model& m);
void Mirror(Model& m);
void Belt(Model& m);
void Shelf3(Model& m);
void Cupboard(Model& m);
void Crane(Model& m);
void Chest1(Model& m);
void Chest2(Model& m);
void Chest3(Model& m);
void Cat(Model& m);

// An open chest in the centre of the floor; returns the height of its rim.
float OpenChest(Model& m, float width, float depth, float height, Paint body, Paint bands);
