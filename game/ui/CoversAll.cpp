#include "game/ui/CoversAll.h"

REGISTER_COMPONENT(CoversAll);
