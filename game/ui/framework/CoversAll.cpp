#include "game/ui/framework/CoversAll.h"

REGISTER_COMPONENT(CoversAll);
