/*
 * Registers an empty marker component that adds no behaviour of its own.
 */
#include "game/debug/panels/DebugObject.h"

REGISTER_COMPONENT(DebugObject);
