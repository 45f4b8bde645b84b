#include "game/ui/OpaqueScreen.h"

REGISTER_COMPONENT(OpaqueScreen);
