#pragma once

#include "tools/art/caster/Caster.h"

// The shadow of a figure on the ground, as the caster renders it, but without the figure. They are separate pictures,
// because the figure moves and its shadow is drawn on different backgrounds.
Picture ShadowOf(const Model& model, const View& view);
