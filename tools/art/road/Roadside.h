#pragma once

#include <string>

#include "tools/art/kit/Model.h"

// Objects beside the road of stages, each centred in its cell.
struct Roadside {
    const char* code;
    void (*tree)(Model&);
    void (*own)(Model&);    // unique to this country
    void (*other)(Model&);  // unique to this country
};
const Roadside* RoadsideOf(const std::string& code);

void Post(Model& m);
void SteppingStone(Model& m);
void Globe(Model& m);
