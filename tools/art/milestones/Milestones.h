/*
 * Declares the model builders that the main program hands to its renderer.
 */
#pragma once

#include "tools/art/icons/IconKit.h"

// --- House.cpp
void House(Model& m);
void Shutters(Model& m);
void SmallWire(Model& m);

// --- Crane.cpp
void Crane(Model& m);
