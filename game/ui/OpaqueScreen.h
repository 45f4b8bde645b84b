#pragma once

#include "engine/scene/Component.h"

// Marks a screen as opaque. The screen manager then shows the next screen before it hides this one, and shows this one
// before it hides the previous one.
class OpaqueScreen : public Component {};
