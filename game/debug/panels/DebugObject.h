#pragma once

#include "engine/scene/Component.h"

// Marks an object that is there for developers.
class DebugObject : public Component {};
