#pragma once

#include "engine/scene/Component.h"

// Marks a screen as opaque. Whenever it appears or disappears, the screen manager shows the new screen before it hides
// the old one.
class OpaqueScreen : public Component {};
