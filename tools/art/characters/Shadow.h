#pragma once

#include "tools/art/caster/Caster.h"

// What a figure leaves on the ground, as the caster would show it, but without the figure: it is
// drawn apart, since the figure moves and its shadow lies on whatever is there.
Picture ShadowOf(const Model& model, const View& view);
