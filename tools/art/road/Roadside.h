#pragma once

#include <string>

#include "tools/art/kit/Model.h"

// What stands beside the road of stages, each around the middle of its cell.
struct Roadside {
    const char* code;
    void (*tree)(Model&);
    void (*own)(Model&);    // nobody else has it
    void (*other)(Model&);  // nor this
};
const Roadside* RoadsideOf(const std::string& code);

void Post(Model& m);
void SteppingStone(Model& m);
void Globe(Model& m);
