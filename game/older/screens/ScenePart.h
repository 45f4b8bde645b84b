#pragma once

#include "engine/data/Binder.h"

// For fields that a template wires once: the inspector keeps them until asked for everything.
constexpr FieldOptions PART{.onDemand = true};
