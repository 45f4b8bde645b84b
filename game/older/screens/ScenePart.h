#pragma once

#include "engine/data/Binder.h"

// Options for fields that a template sets once; the inspector hides them by default.
constexpr FieldOptions PART{.onDemand = true};
