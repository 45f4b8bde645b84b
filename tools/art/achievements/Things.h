#pragma once

#include "tools/art/icons/IconKit.h"

// Each object fits into a radius of 10 units around (0, 0).
void Saucer(Model& m);
void Reel(Model& m);
void Finish(Model& m);
void CinemaTicket(Model& m);
void Seal(Model& m);

void Chest(Model& m);
void ChestLid(Model& m);
void Jack(Model& m);
