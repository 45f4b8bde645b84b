#pragma once

#include "engine/scene/Component.h"

// Beside a screen: nothing shines through it. So the next screen stands before this one goes, and this one before
// the last one does.
class CoversAll : public Component {};
