#pragma once

#include "engine/scene/Component.h"

// Marks objects that exist only for developers.
class DebugObject : public Component {};
